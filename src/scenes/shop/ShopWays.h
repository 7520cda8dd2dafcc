// The ways into the shop, and back to where something was missing.
#pragma once
#include "core/ShopDoor.h"

namespace ShopWays {
void OpenShop(ShopTab tab, ShopEntryType from, int focusTarget);
// Tells which goods the player lacks, and leads to the shop and back once it is open.
void OpenNotEnoughGoodsPopup(ShopTab tab, ShopEntryType from, int price, int focusTarget);
}
