/*
 * Keeps rewards in memory in two separate stores: three lists that GetCount adds up, and the goods
 * of purchases, which it leaves out. SetLists replaces the lamp lists and empties the third, so
 * AddRewardLine has to come after it.
 */
#include "rules/goods/PendingRewards.h"
#include <map>

namespace PendingRewards {
namespace {
RewardLines lampRewards, lampBonusRewards, otherRewards;
std::map<std::pair<std::string, int>, RewardLines> purchaseRewards; // By key and product.
}

void SetLists(RewardLines rewards, RewardLines bonusRewards) {
    lampRewards = std::move(rewards);
    lampBonusRewards = std::move(bonusRewards);
    otherRewards.clear();
}
void ClearLists() {
    SetLists({}, {});
}
void AddRewardLine(const RewardInfo& line) {
    otherRewards.push_back(line);
}
int GetCount(int id) {
    int64_t count = 0;
    for (const RewardLines* lines : {&lampRewards, &lampBonusRewards, &otherRewards})
        for (const RewardInfo& line : *lines)
            if (line.id == id) count += line.count;
    // Added up in 64 bits and capped, so that a huge sum doesn't turn negative.
    return int(std::min<int64_t>(count, INT32_MAX));
}

// ---- Purchases ----

void RegisterPurchaseRewards(const std::string& key, int shopId, RewardLines rewards) {
    // A second call for the same key and product changes nothing; the first rewards stay until
    // they are removed.
    purchaseRewards.try_emplace({key, shopId}, std::move(rewards));
}
// The pointer is valid until this entry is removed or all are cleared.
const RewardLines* GetPurchaseRewards(const std::string& key, int shopId) {
    const auto found = purchaseRewards.find({key, shopId});
    return found == purchaseRewards.end() ? nullptr : &found->second;
}
void RemovePurchaseRewards(const std::string& key, int shopId) {
    purchaseRewards.erase({key, shopId});
}
void ClearPurchaseRewards() {
    purchaseRewards.clear();
}
}
