/*
 * Members of the shop manager, each running NOT_BUILT(). They are static, so calling them needs no
 * instance.
 */
#include "server/ShopManager.h"
#include "engine/base/Log.h"

void ShopManager::ResetEntryType() {
    NOT_BUILT();
}

std::optional<ShopSaleInfo> ShopManager::TryGetSaleInfo(int /*productId*/) {
    NOT_BUILT();
    // No value, which the header defines as not on sale.
    return {};
}

std::vector<const Table::tb_Shop*> ShopManager::GetProductsForCharacter(int /*characterId*/) {
    NOT_BUILT();
    return {};
}
