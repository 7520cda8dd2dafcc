// Rewards on their way to the player.
#pragma once
#include "userdata/RewardInfo.h"
#include <string>
#include <vector>

namespace RewardManager {
// Amounts that are about to be granted, which popups add to those owned.
void SetRewardList(RewardLines rewards, RewardLines bonusRewards);
void ClearRewardLists();
void AddRewardLine(const RewardInfo& line);
int GetPendingRewardCount(int id, bool includesBonus);

// What a purchase granted, until it is shown.
void RegisterPurchaseRewards(const std::string& key, int shopId, RewardLines rewards);
const RewardLines* GetPurchaseRewards(const std::string& key, int shopId);
void RemovePurchaseRewards(const std::string& key, int shopId);
void ClearPurchaseRewards();
}
