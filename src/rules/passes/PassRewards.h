// The gifts for the medals of a season's pass: its steps, and the reward that repeats after the last of them.
#pragma once
#include "userdata/RewardInfo.h"

enum class PassSide;
namespace Table {
struct tb_Pass;
struct tb_PassReward;
}

namespace Rewards {
struct Claim; // See rules/goods/RewardRules.h.
Claim ClaimOf(const Table::tb_PassReward& step, PassSide side);
// Claims the repeated reward Passes::GetRepeatRewardCount times, for the medals beyond the last step.
Claim ClaimOfRepeats(const Table::tb_Pass& pass);
}

namespace Passes {
// ---- Steps ----

const Table::tb_PassReward* GetRewardStepForPoints(int group, int coins);
int GetReachedStep(int group, int coins);
int GetFocusStep();
bool HasRewardToReceive();

// ---- Claims ----

bool IsRewardReceived(int rewardId, PassSide side);
bool HasEnoughPoints(MorvLogType logType, int rewardId);
int GetRepeatPoints();      // Medals beyond the last step.
int GetRepeatRewardCount(); // How often these medals pay the repeated reward.
RewardLines ClaimRewards(int passId, int group);
bool MarkRewardReceived(int rewardId, PassSide side, const RewardLines& granted);
void GiveStepReward(int step, PassSide side);
void TakeBackStepReward(int step, PassSide side);
}
