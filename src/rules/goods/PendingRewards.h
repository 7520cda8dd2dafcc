// Rewards on their way to the player: amounts that are about to be granted, which popups add to those owned.
#pragma once
#include "userdata/RewardInfo.h"

namespace PendingRewards {
void SetLists(RewardLines rewards, RewardLines bonusRewards);
void ClearLists();
int GetCount(int id, bool includesBonus);
}
