/*
 * Holds the shop's questions about goods, offers and suggestions, and the calls that start the
 * sale windows of goods. Each function runs NOT_BUILT() and, if it has a result, returns the empty
 * value of its type. No parameter is read, so the result doesn't vary with the row, the mode or
 * the time passed in.
 */
#include "util/ShopRules.h"
#include "engine/base/Log.h"

namespace GameUtil {
bool IsShopGoodsInCoolTime(const Table::tb_Shop& /*row*/, int /*now*/) {
    NOT_BUILT();
    return {};
}
bool AreShopUnlockTriggersMet(const Table::tb_Shop& /*row*/) {
    NOT_BUILT();
    return {};
}
bool AreShopSubTriggersMet(const Table::tb_Shop& /*row*/) {
    NOT_BUILT();
    return {};
}
bool CanStartShopGoodsWindow(const Table::tb_Shop& /*row*/, int /*now*/) {
    NOT_BUILT();
    return {};
}
// The result is false for every row, so a caller that keeps only goods on sale ends up with an
// empty list.
bool IsShopGoodsOnSale(const Table::tb_Shop& /*row*/, int /*time*/) {
    NOT_BUILT();
    return {};
}
void StartShopGoodsWindow(const Table::tb_Shop& /*row*/, int /*now*/) {
    NOT_BUILT();
}
void StartShopGoodsWindowById(int /*productId*/, int /*now*/) {
    NOT_BUILT();
}
void StartStageLevelGoodsWindows(int /*now*/) {
    NOT_BUILT();
}
void StartContinueGoodsWindows(ShopContinueMode /*mode*/, int /*now*/) {
    NOT_BUILT();
}
void StartBuyPrevGoodsWindows(int /*boughtProductId*/, int /*now*/) {
    NOT_BUILT();
}
void StartUnlockTypeGoodsWindows(ShopUnlockTriggerType /*type*/, int /*now*/) {
    NOT_BUILT();
}
// Empty braces give an enum the value 0, whatever mode was passed in.
ShopContinueMode ToShopContinueMode(IngameType /*mode*/) {
    NOT_BUILT();
    return {};
}
// The vector is empty, so a loop over it does nothing, but its first element must not be read.
std::vector<const Table::tb_Shop*> GetContinueModeGoods(ShopContinueMode /*mode*/) {
    NOT_BUILT();
    return {};
}
int GetContinueCount(ShopContinueMode /*mode*/) {
    NOT_BUILT();
    return {};
}
// The result is a null pointer, which callers have to check before they read the row.
const Table::tb_Shop* FindContinueOfferGoods(IngameType /*mode*/) {
    NOT_BUILT();
    return {};
}
const Table::tb_Shop* FindShopGoodsForCharacter(int /*characterId*/) {
    NOT_BUILT();
    return {};
}
const Table::tb_Shop* GetTowerTicketGoods() {
    NOT_BUILT();
    return {};
}
const Table::tb_ShopSuggest* FindShopSuggest(ShopSuggestBannerType /*type*/,
                                             const std::map<std::string, std::string>& /*values*/) {
    NOT_BUILT();
    return {};
}
const Table::tb_ShopSuggest* FindNotEnoughGoodsSuggest(ShopGoodsType /*goods*/, int /*amount*/) {
    NOT_BUILT();
    return {};
}
// The label isn't touched and keeps the text it had.
void SetValueRateText(const Table::tb_Shop& /*row*/, Label* /*label*/) {
    NOT_BUILT();
}
void SetDiscountRateText(const Table::tb_Shop& /*row*/, Label* /*label*/) {
    NOT_BUILT();
}
int GetRefundPeriodDays() {
    NOT_BUILT();
    return {};
}
bool IsRefundNoticeRegion() {
    NOT_BUILT();
    return {};
}
}
