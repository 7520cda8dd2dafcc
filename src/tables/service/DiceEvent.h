// The dice event: rewards on the cells of a board, on the steps of a gauge, and one that is drawn.
#pragma once
#include "protocol/Enums.h"
#include "tables/Table.h"

namespace Table {
struct tb_DiceEvent {
    int Id = 0;
    std::string Title, Img;
    int ReqLevel = 0;
    bool Rotation = false;
    int DefaultDice = 0;
    COLUMNS(tb_DiceEvent, Id, Title, Img, ReqLevel, Rotation, DefaultDice)
};

struct DiceEventTable : TableOf<&tb_DiceEvent::Id> {
    const tb_DiceEvent* TryGetDiceEventById(int id) const { return Find(id); }
};
extern DiceEventTable DiceEvent;

struct tb_DiceEventReward {
    int Id = 0, GroupId = 0;
    DiceEventRewardType DiceRewardType = DiceEventRewardType::None;
    int Step = 0; // The cell, or the step of the gauge.
    ::DataGroupType DataGroupType = ::DataGroupType::None;
    int RewardId = 0, RewardCount = 0;
    COLUMNS(tb_DiceEventReward, Id, GroupId, DiceRewardType, Step, DataGroupType, RewardId, RewardCount)
};

struct DiceEventRewardTable : TableOf<&tb_DiceEventReward::Id> {
    const tb_DiceEventReward* TryGetDiceEventRewardById(int id) const { return Find(id); }
    // Null if the group has no such rows.
    const RowList* TryGetBoardRewardsByGroupId(int groupId) const { return boards_.Find(groupId); }
    const RowList* TryGetGageRewardsByGroupId(int groupId) const { return gauges_.Find(groupId); }
    int GetBoardCountByGroupId(int groupId) const;

    const tb_DiceEventReward* TryGetBoardRewardByGroupIdAndStep(int groupId, int step) const;
    const tb_DiceEventReward* TryGetGageRewardByGroupIdAndStep(int groupId, int step) const;
    const tb_DiceEventReward* TryGetRandomRewardByGroupId(int groupId) const;
    const tb_DiceEventReward* TryGetLastGageRewardByGroupId(int groupId) const; // The highest step's.
    const tb_DiceEventReward* TryGetCharacterGageRewardByGroupId(int groupId) const;
    const tb_DiceEventReward* TryGetLastBoardRewardByGroupId(int groupId) const;
    void PostLoad() override;

private:
    OrderedMap<int, RowList> boards_, gauges_, draws_;
};
extern DiceEventRewardTable DiceEventReward;
}
