// The player's progress in one chain of quests, which is claimed step by step.
#pragma once
#include "userdata/RewardInfo.h"
#include "userdata/SavedBlock.h"
#include "userdata/SmallRecords.h"

namespace Table {
struct tb_Quest;
}

namespace UserData {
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

    static int TimesReached(int value, int goal); // How often a counter has filled a goal.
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
