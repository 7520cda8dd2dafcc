#include "rules/shop/ShopManager.h"
#include "engine/base/Log.h"
#include "tables/Names.h"
#include "tables/TableManager.h"
#include "userdata/UserData.h"

DESCRIBED(ShopManager)

int ShopManager::GetOpenStage() {
    return TableManager::GetConstInt(ConstKey::ShopOpenStage);
}
bool ShopManager::IsShopUnlocked() {
    return UserData::GetMaxStageId() >= GetOpenStage();
}
void ShopManager::OpenShop(ShopTab /*tab*/, ShopEntryType /*from*/, int /*focusTarget*/) {
    NOT_BUILT();
}
void ShopManager::ResetEntryType() {
    NOT_BUILT();
}

void ShopManager::OpenNotEnoughGoodsPopup(ShopTab /*tab*/, ShopEntryType /*from*/, int /*price*/, int /*focusTarget*/) {
    NOT_BUILT();
}
bool ShopManager::HasNewProducts() {
    NOT_BUILT();
    return false;
}
std::vector<int> ShopManager::GetPopupGroupIds() {
    NOT_BUILT();
    return {};
}
std::vector<const Table::tb_Shop*> ShopManager::GetPopupGroupProducts(int /*groupId*/) {
    NOT_BUILT();
    return {};
}

std::optional<ShopSaleInfo> ShopManager::TryGetSaleInfo(int /*productId*/) {
    NOT_BUILT();
    return {};
}

std::vector<const Table::tb_Shop*> ShopManager::GetProductsForCharacter(int /*characterId*/) {
    NOT_BUILT();
    return {};
}
