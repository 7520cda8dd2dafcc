// Opens the shop and remembers from where.
#pragma once
#include "core/MonoSingleton.h"
#include "server/ShopSale.h"

class ShopManager : public MonoSingleton<ShopManager> {
public:
    static void ResetEntryType();
    static std::optional<ShopSaleInfo> TryGetSaleInfo(int productId);                   // none: not on sale
    static std::vector<const Table::tb_Shop*> GetProductsForCharacter(int characterId); // that give it
    DESCRIBE(ShopManager, MonoSingleton<ShopManager>)
};
