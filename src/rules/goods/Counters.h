// How amounts that are columns of the player's records change: within their limits, and stored at once. There is no
// second copy of them. Only the steps of RewardManager::ApplyItem use this.
#pragma once
#include "util/ItemKinds.h"

namespace Counters {
int Within(int64_t amount, int maximum);
int Total(int paid, int free);
int Apply(ItemApplyMode mode, int& counter, int64_t amount, int maximum); // Returns by how much the amount changed.
int GetMaxCountOf(int itemId);

void StoreMoney();
void StoreAccount();
}
