// Rewards on their way to the player: amounts that are about to be granted, which popups add to those owned.
#pragma once
#include "userdata/RewardInfo.h"

namespace RewardManager {
void SetRewardList(RewardLines rewards, RewardLines bonusRewards);
void ClearRewardLists();
int GetPendingRewardCount(int id, bool includesBonus);
}
