// Season passes and the steps of their rewards.
#pragma once
#include "protocol/Enums.h"
#include "tables/EventFormType.h"
#include "tables/Reward.h"
#include "tables/Table.h"

enum class PassSide { Free, Paid }; // Each step may have a reward for everyone, and one for buyers of the pass.

namespace Table {
struct tb_Pass {
    int Group = 0;
    std::string Title, Desc;
    ::EventFormType EventFormType = ::EventFormType::Default;
    std::string Img;
    int StageCoinMultiple = 0;
    ::DataGroupType DataGroupType = ::DataGroupType::None; // Comes with the purchase.
    int RewardId = 0, RewardCount = 0;
    ::DataGroupType GuildDataGroupType = ::DataGroupType::None;
    int GuildRewardId = 0, GuildRewardCount = 0;
    int TrialCharacterId = 0, MainSkinId = 0;
    int RepeatReqPoint = 0; // Medals for each further reward beyond the last step; 0: there are none.
    ::DataGroupType RepeatDataGroupType = ::DataGroupType::None;
    int RepeatRewardId = 0, RepeatRewardCount = 0;
    COLUMNS(tb_Pass, Group, Title, Desc, EventFormType, Img, StageCoinMultiple, DataGroupType, RewardId, RewardCount,
            GuildDataGroupType, GuildRewardId, GuildRewardCount, TrialCharacterId, MainSkinId, RepeatReqPoint,
            RepeatDataGroupType, RepeatRewardId, RepeatRewardCount)
};

struct PassTable : TableOf<&tb_Pass::Group> {
    const tb_Pass* TryGetPassByGroup(int group) const { return Find(group); }
};
extern PassTable Pass;

struct tb_PassReward {
    int Id = 0, Group = 0, Step = 0;
    int PreId = 0, NextId = 0; // 0: the first, the last step.
    int GoalCount = 0;         // Medals that reach it.
    DataGroupType FreeRewardDataGroupType = DataGroupType::None;
    int FreeRewardId = 0, FreeRewardCount = 0;
    DataGroupType PayRewardDataGroupType = DataGroupType::None;
    int PayRewardId = 0, PayRewardCount = 0;

    Rewards::RewardTriple GetReward(PassSide side) const { // Of type None if the step has no such reward.
        if (side == PassSide::Paid) return {PayRewardDataGroupType, PayRewardId, PayRewardCount};
        return {FreeRewardDataGroupType, FreeRewardId, FreeRewardCount};
    }

    COLUMNS(tb_PassReward, Id, Group, Step, PreId, NextId, GoalCount, FreeRewardDataGroupType, FreeRewardId,
            FreeRewardCount, PayRewardDataGroupType, PayRewardId, PayRewardCount)
};

struct PassRewardTable : TableOf<&tb_PassReward::Id> {
    const tb_PassReward* TryGetPassRewardById(int id) const { return Find(id); }
    const RowList* TryGetPassRewardsByGroup(int group) const { return byGroup_.Find(group); } // The order of the table.
    int GetFinalGoalCountByGroup(int group) const; // 0: the group has no last step.
    void PostLoad() override { byGroup_ = GroupBy(&tb_PassReward::Group); }

private:
    OrderedMap<int, RowList> byGroup_;
};
extern PassRewardTable PassReward;
}
