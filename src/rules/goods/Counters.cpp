/*
 * Changes counters within 0 and their maximum, and saves the rows of money and account. Sums are
 * made in 64 bits before they are limited.
 */
#include "rules/goods/Counters.h"
#include "engine/base/Log.h"
#include "rules/goods/Items.h"
#include "tables/Item.h"
#include "userdata/UserData.h"

namespace Counters {
using UserData::GetAccountDB, UserData::GetMoneyDB;

int Within(int64_t amount, int maximum) {
    if (maximum < 1) { // A missing constant must not take away what the player has.
        Log::Error("expected a maximum above 0: the amount is not limited");
        maximum = INT32_MAX;
    }
    return int(std::clamp<int64_t>(amount, 0, maximum));
}

int Total(int paid, int free) {
    return Within(int64_t(paid) + free, INT32_MAX);
}

// Returns what was really added: 95 plus 10 with a maximum of 99 stores 99 and returns 4.
int Apply(ItemApplyMode mode, int& counter, int64_t amount, int maximum) {
    const int before = counter;
    counter = Within(mode == ItemApplyMode::Set ? amount : before + amount, maximum);
    return counter - before;
}

int GetMaxCountOf(int itemId) {
    return Items::GetMaxCount(Table::Item.TryGetItemById(itemId));
}

void StoreMoney() {
    GetMoneyDB().AddId();
    UserData::SaveRecord(GetMoneyDB());
}

void StoreAccount() {
    UserData::SaveRecord(GetAccountDB());
}
}
