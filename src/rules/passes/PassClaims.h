// The rewards of a season's pass that can be received once.
#pragma once

namespace Table {
struct tb_Pass;
struct tb_PassReward;
}

namespace Rewards {
struct Claim; // rules/goods/RewardRules.h
Claim ClaimOf(const Table::tb_PassReward& step, bool isPaid);
// All that the coins beyond the last step have reached: ServerData::GetRepeatRewardCount times the repeated reward.
Claim ClaimOfRepeats(const Table::tb_Pass& pass);
}
