/*
 * Functions for sale periods, purchase checks, delivery and the shop bonus. Each runs NOT_BUILT(),
 * and those with a result return an empty initializer: false for the checks, 0 for ids and times,
 * null for the event pointer.
 */
#include "server/ShopSale.h"
#include "engine/base/Log.h"

namespace ServerData {
void RebuildPeriodShopEvents() {
    NOT_BUILT();
}
const ServerEventDB* GetPeriodShopEventByGroup(int /*productId*/) {
    NOT_BUILT();
    return {};
}
int GetPeriodShopEventUniqueId(int /*productId*/) {
    NOT_BUILT();
    return {};
}
int GetProductEventId(const Table::tb_Shop& /*row*/) {
    NOT_BUILT();
    return {};
}
uint32_t GetSaleEndTime(const Table::tb_Shop& /*row*/, uint32_t /*eventEnd*/) {
    NOT_BUILT();
    return {};
}
goodsTagTypeA GetSaleTagA(const Table::tb_Shop& /*row*/) {
    NOT_BUILT();
    return {};
}
std::vector<ShopSaleInfo> BuildShopSaleInfos() {
    NOT_BUILT();
    // An empty list, while the function below for a single row returns a default ShopSaleInfo,
    // which can't be told from a real one by a null test.
    return {};
}
ShopSaleInfo BuildShopSaleInfo(const ServerEventDB* /*event*/, const Table::tb_Shop& /*row*/) {
    NOT_BUILT();
    return {};
}
bool CanBuyProduct(const Table::tb_Shop& /*row*/, PurchaseCheck /*mode*/) {
    NOT_BUILT();
    return {};
}
bool IsSkinProductUseful(const Table::tb_Shop& /*row*/) {
    NOT_BUILT();
    return {};
}
bool CanShowProductBadge(const Table::tb_Shop& /*row*/, PurchaseCheck /*mode*/) {
    NOT_BUILT();
    return {};
}
std::vector<RewardInfo> GrantPurchasedProduct(const Table::tb_Shop& /*row*/) {
    NOT_BUILT();
    return {};
}
std::optional<std::vector<RewardInfo>> DeliverPurchaseOrder(const PMPurchaseOrder& /*order*/,
                                                            std::vector<std::string>& /*deliveredOrders*/) {
    // The outer optional is the empty one here: the result is no value, not a list with no
    // rewards. Callers must keep the two apart. deliveredOrders stays as the caller passed it in.
    NOT_BUILT();
    return {};
}
bool IsShopBonusActive(ShopCategoryType /*category*/) {
    NOT_BUILT();
    return {};
}
bool IsShopBonusActiveForProduct(int /*productId*/) {
    NOT_BUILT();
    return {};
}
bool IsShopBonusEventOpen() {
    NOT_BUILT();
    return {};
}
int GetShopBonusEventGroup() {
    NOT_BUILT();
    return {};
}
}
