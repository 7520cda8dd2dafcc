/*
 * Changes the total and used star counts. AddStars and UseStars also log the change, while the two
 * setters at the end write the account fields without a log.
 */
#include "rules/goods/Stars.h"
#include "rules/goods/Counters.h"
#include "rules/goods/GoodsLog.h"
#include "userdata/UserData.h"

namespace RewardManager {
void AddStars(int amount, MorvLogType logType, LogKey key) {
    if (amount == 0) return;
    UserData::SetStarCount(Counters::Within(int64_t(UserData::GetStarCount()) + amount, INT32_MAX));
    ClientLogManager::WriteGoodsChangeLog(FixedItemId::Star, amount, logType, key);
}

void UseStars(int amount, MorvLogType logType, LogKey key) {
    const int64_t used = int64_t(UserData::GetUsedStarCount()) + amount;
    // With 10 stars and 7 used, an amount of 3 passes and 4 changes nothing, without telling the
    // caller.
    if (amount == 0 || UserData::GetStarCount() < used) return;
    UserData::SetUsedStarCount(Counters::Within(used, INT32_MAX));
    ClientLogManager::WriteGoodsChangeLog(FixedItemId::Star, -amount, logType, key);
}

void SetStarCount(int count) {
    UserData::GetAccountDB().StarCount = count;
}
void SetUsedStarCount(int count) {
    UserData::GetAccountDB().UsedStarCount = count;
}
}
