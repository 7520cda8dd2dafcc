// The rewards of ranked events, by group and event.
#pragma once
#include "protocol/Enums.h"
#include "tables/Table.h"
#include <map>

namespace Table {
struct tb_RankReward {
    int Id = 0;
    ::EventType EventType = ::EventType::None;
    int EventTypeValue = 0; // The same as a number.
    int Group = 0, Number = 0;
    int Sum = 0; // The threshold of a grade.
    ::DataGroupType DataGroupType = ::DataGroupType::None;
    int RewardId = 0, RewardCount = 0, UIPosIndex = 0;
    int Grade = 0; // 0: none.
    COLUMNS(tb_RankReward, Id, EventType, EventTypeValue, Group, Number, Sum, DataGroupType, RewardId, RewardCount,
            UIPosIndex, Grade)
};

struct RankRewardTable : TableOf<&tb_RankReward::Id> {
    const tb_RankReward* TryGetRankRewardById(int id) const { return Find(id); }
    const RowList* TryGetRankRewardsByGroupAndEventType(int group, EventType event) const;
    const tb_RankReward* TryGetRankRewardByNumber(int group, EventType event, int number) const;
    RowList GetGradeRewards(EventType event, int group) const; // The first row of each grade, by falling threshold.
    const tb_RankReward* TryGetGradeRewardByValue(EventType event, int group, int value) const;
    void PostLoad() override;

private:
    std::map<std::pair<int, EventType>, RowList> byGroupAndEvent_;
};
extern RankRewardTable RankReward;
}
