// The waffle event: its recipes, and the rewards for their points.
#pragma once
#include "protocol/Enums.h"
#include "tables/Table.h"

namespace Table {
struct tb_Waffle {
    int Id = 0;
    std::string Locale;
    int Point = 0;
    std::vector<int> MaterialID;
    COLUMNS(tb_Waffle, Id, Locale, Point, MaterialID)
};

// Rows are only looked up by Id, so no index has to be built after loading, as it is for the
// rewards below.
struct WaffleTable : TableOf<&tb_Waffle::Id> {
    const tb_Waffle* TryGetWaffleById(int id) const { return Find(id); }
};
extern WaffleTable Waffle;

struct tb_WaffleReward {
    int Id = 0, Group = 0, ReqPoint = 0;
    ::DataGroupType DataGroupType = ::DataGroupType::None;
    int RewardId = 0, RewardCount = 0;
    COLUMNS(tb_WaffleReward, Id, Group, ReqPoint, DataGroupType, RewardId, RewardCount)
};

struct WaffleRewardTable : TableOf<&tb_WaffleReward::Id> {
    const tb_WaffleReward* TryGetWaffleRewardById(int id) const { return Find(id); }
    // Null for a group without rows. Nothing here sorts the list by ReqPoint, so a caller that
    // needs rising points must not take that order for granted.
    const RowList* TryGetWaffleRewardsByGroup(int group) const { return byGroup_.Find(group); }
    // Assigns a whole new index, so loading again does not add rows to the old one.
    void PostLoad() override { byGroup_ = GroupBy(&tb_WaffleReward::Group); }

private:
    OrderedMap<int, RowList> byGroup_;
};
extern WaffleRewardTable WaffleReward;
}
