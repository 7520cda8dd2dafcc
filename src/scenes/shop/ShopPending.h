// Purchases that failed for lack of gold, to be tried again when the player comes back from the shop.
#pragma once
#include "engine/base/Delegate.h"

namespace ShopPending {
inline int starterProduct = 0, boosterProduct = 0, skinProduct = 0;
inline Action bought; // what was to follow the last of them
}
