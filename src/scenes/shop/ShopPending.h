// Purchases that failed for lack of gold, to be tried again when the player comes back from the shop.
#pragma once
#include "engine/base/Delegate.h"
#include <map>

enum class ShopEntryType;

namespace ShopPending {
inline std::map<ShopEntryType, int> products; // keyed by the place where the purchase failed
inline Action bought;                         // runs once the last of them is bought
inline int skinProduct = 0;                   // a costume that was wanted in the friends' screen
}
