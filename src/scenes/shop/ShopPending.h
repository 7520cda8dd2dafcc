// Purchases that failed for lack of gold, to be tried again when the player comes back from the shop.
#pragma once
#include "engine/base/Delegate.h"
#include <map>

enum class ShopEntryType;

namespace ShopPending {
inline std::map<ShopEntryType, int> products; // by where they were wanted
inline Action bought;                         // what was to follow the last of them
inline int skinProduct = 0;                   // wanted on the screens of the friends
}
