// From the button to the thanks. Goods, price, bonus and record are one step; what is shown afterwards changes nothing.
#pragma once
#include "engine/base/Delegate.h"

enum class ShopEntryType;
namespace Table {
struct tb_Shop;
}

namespace ShopPurchases {
void BuyProduct(const Table::tb_Shop* row, Action bought = {}); // The action runs once the goods are there.
void BuySkinProduct(int productId);    // For the friends' page. A costume that is sold for a time is shown in the shop.
void BuyAgain(ShopEntryType wantedAt); // The product that was too dear there, once the player comes back from the shop.
void ClearPendingSkinProduct();
void TellMissing(int itemId, int price); // For goods that the shop can't bring.
void ClosePocketPopups();
}
