// Achievements and the quests of the season pass. A chain is a row of steps; only active rows take part in the game.
#pragma once
#include "protocol/Enums.h"
#include "tables/Table.h"

namespace Table {
struct tb_Quest {
    int Id = 0;
    std::string QuestDesc;
    int Group = 0;
    ::QuestCategoryType QuestCategoryType = ::QuestCategoryType::None;
    ::QuestTitleType QuestTitleType = ::QuestTitleType::None; // The tab of an achievement.
    ::QuestConditionType QuestConditionType = ::QuestConditionType::None;
    std::string ConnectId; // The object that the condition is about.
    int QuestGoalCount = 0;
    int Step = 0;
    ::DataGroupType DataGroupType = ::DataGroupType::None;
    int RewardId = 0, RewardCount = 0;
    std::string Icon;
    bool Active = false;

    bool IsActive() const { return Active; }

    COLUMNS(tb_Quest, Id, QuestDesc, Group, QuestCategoryType, QuestTitleType, QuestConditionType, ConnectId,
            QuestGoalCount, Step, DataGroupType, RewardId, RewardCount, Icon, Active)
};

struct QuestTable : TableOf<&tb_Quest::Id> {
    RowList ActiveQuests;
    RowList PassTimeQuests;
    RowList DailyResetQuests; // Cleared by each daily reset of a pass with a trail.
    const tb_Quest* PassBaseQuest = nullptr;

    const tb_Quest* TryGetQuestById(int id) const { return Find(id); }
    const tb_Quest* TryGetActiveQuestById(int id) const;
    int TryGetQuestIdByKey(std::string_view key) const; // 0, and a line in the log: none has it.
    const RowList* TryGetQuestsByGroup(int group) const;
    std::optional<RowList> TryGetQuestsByGroupAndCategory(int group, QuestCategoryType category) const;
    std::vector<int> GetRankConnectIdsAtLeast(QuestConditionType condition, int lowestRank) const;
    const tb_Quest* DrawPassTimeQuest(int excludedId) const;
    int GetDailyQuestIdByGroup(int group) const;
    void PostLoad() override;

private:
    void Index(const tb_Quest& row);

    std::unordered_map<std::string, int> idsByKey_;
    std::unordered_map<int, RowList> byGroup_;
    std::unordered_map<int, int> dailyIdsByGroup_;
    std::map<QuestConditionType, std::vector<int>> ranks_;
};
extern QuestTable Quest;
}

namespace Quests {
// Quests are found by a text that combines everything that identifies them.
std::string BuildLookupKey(int group, QuestCategoryType category, QuestConditionType condition,
                           std::string_view connectId, int step);
}
