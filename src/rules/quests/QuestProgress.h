// Quests: achievements, and those of the season pass. The game reports events in batches; each quest chain that waits
// for one advances, and is claimed step by step. Conditions are looked up in the tables each time, so nothing needs
// updating for a new day, pass or player.
#pragma once
#include "userdata/RewardInfo.h"
#include "userdata/SavedBlock.h"
#include "userdata/SmallRecords.h"

namespace Table {
struct tb_Quest;
}

struct QuestUpdateData {
    QuestConditionType type = QuestConditionType::None;
    std::string connectId; // The thing that it was done with or to; empty: it doesn't matter.
    int value = 0;

    QuestUpdateData() = default;
    QuestUpdateData(QuestConditionType type, int value) : type(type), value(value) {}
    QuestUpdateData(QuestConditionType type, std::string connectId, int value)
        : type(type), connectId(std::move(connectId)), value(value) {}
    QuestUpdateData(QuestConditionType type, int connectId, int value)
        : QuestUpdateData(type, std::to_string(connectId), value) {}
    DESCRIBE_RECORD(QuestUpdateData, void, type, connectId, value)
};

namespace QuestProgressUpdater {
using Batch = std::vector<QuestUpdateData>;

void ApplyQuestUpdates(const Batch& batch);
void ApplyAchieveQuestUpdates(const Batch& batch); // Leaves the pass quests out.
void RefreshCategories();                          // Begins a new day or week of the pass quests.
}

namespace UserData {
// The progress of one chain of quests.
class SavedQuest : public SavedBlock {
public:
    static constexpr SyncDataType Kind = SyncDataType::Quest;

    int id = 0;      // The chain's first quest.
    int questId = 0; // The present step; 0: the chain has not begun.
    int value = 0;   // One count over all steps.
    RewardStateType state = RewardStateType::None;
    int eventUniqueId = 0; // The run of the pass that the progress belongs to.
    std::vector<IdTime> clearTimes;
    int time = 0;  // The start of the present period.
    int atime = 0; // The last time that play reached a goal.

    SavedQuest() = default;
    explicit SavedQuest(int id);

    // Null if the tables have no such chain.
    static SavedQuest* GetSavedQuest(int id);
    static SavedQuest* GetSavedQuest(int group, QuestCategoryType category, QuestConditionType condition,
                                     std::string_view connectId);
    static SavedQuest* GetSavedQuest(const Table::tb_Quest& row);
    static SavedQuest* GetSavedAchieveQuest(QuestConditionType condition, std::string_view connectId = {});
    static std::vector<SavedQuest*> GetAllQuestInfo();
    static RewardStateType GetQuestState(int tableId);
    static bool ReceiveQuestReward(int tableId, const RewardLines& rewards);

    bool IsCleared(const Table::tb_Quest& row) const;
    RewardStateType AddValue(int addValue);
    RewardStateType SetNewQuest(int questId, int addValue);
    void AddClearTime(int questId);
    bool SetRewarded(const RewardLines& rewards);
    void SetAutoRewarded();
    void ResetByUniqueId(int uniqueId);
    void ResetQuestBaseData();
    void ResetQuestData();
    void MigrateNightZoneClear();

    // The pass quests begin again with each day or week.
    static bool CheckResetQuest(QuestCategoryType category);
    static bool CheckAndSetPassQuest(QuestCategoryType category, int dayValue); // True if a new period has begun.
    static void SetPassQuest(QuestCategoryType category, int dayValue);
    static void ResetQuest(QuestCategoryType category, int dayValue);
    static void SetPassQuestIndexTime(QuestCategoryType category);
    static void CheckNextQuestAtGameStart();

    void CheckValidation() override;
    void TakeDifference(SavedBlock& serverData) override;

    DESCRIBE(SavedQuest, SavedBlock, id, questId, value, state, eventUniqueId, clearTimes, time, atime)

private:
    bool MoveToNextStep(const Table::tb_Quest& row); // True if the next step is reached already.
    void KeepUnclaimedReward();
    void ContinueGrownChain(); // The chain continues if the table has a new step.
    void RemoveIfOfOldPass();
};
}
