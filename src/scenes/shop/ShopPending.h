// Purchases that failed for lack of gold, to be tried again when the player comes back from the shop.
#pragma once
#include "engine/base/Delegate.h"
#include <map>

enum class ShopEntryType;

namespace ShopPending {
inline std::map<ShopEntryType, int> Products; // Keyed by the place where the purchase failed.
inline Action Bought;                         // Runs once the last of them is bought.
inline int SkinProduct = 0;                   // A costume that was wanted in the friends' screen.
}
