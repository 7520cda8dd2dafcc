// Rewards that are about to be granted. Popups already add them to what the player owns.
#pragma once
#include "userdata/RewardInfo.h"
#include <string>

namespace PendingRewards {
inline bool WasAnyGranted = false; // Since the game has started.

void SetLists(RewardLines rewards, RewardLines bonusRewards);
void ClearLists();
void AddRewardLine(const RewardInfo& line);
int GetCount(int id);

// The goods of a purchase, until they are shown.
void RegisterPurchaseRewards(const std::string& key, int shopId, RewardLines rewards);
const RewardLines* GetPurchaseRewards(const std::string& key, int shopId);
void RemovePurchaseRewards(const std::string& key, int shopId);
void ClearPurchaseRewards();
}
