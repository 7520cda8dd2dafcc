/*
 * Answers questions about item ids from the item table and the table of currencies. Unknown ids
 * are no error: they give None, 0 or the id itself.
 */
#include "rules/goods/Items.h"
#include "rules/goods/Currencies.h"
#include "rules/goods/RewardManager.h"
#include "tables/Item.h"
#include "util/Definitions.h"

namespace Items {
// A missing row, or a limit of 0 or less, means unlimited.
int GetMaxCount(const Table::tb_Item* row) {
    return row && row->MaxCount > 0 ? row->MaxCount : ScreenDefine::Unlimited;
}
ItemType GetType(int itemId) {
    const auto* row = Table::Item.TryGetItemById(itemId);
    return row ? row->Type : ItemType::None;
}
int GetCountOrZero(int itemId) {
    return itemId == 0 ? 0 : RewardManager::GetCount(itemId);
}

ShopGoodsType GetGoodsType(int itemId) {
    const Currency* currency = Currencies::Find(itemId);
    return currency ? currency->shopGoods : ShopGoodsType::None;
}
int GetIdOfGoodsType(ShopGoodsType goods) {
    const Currency* currency = Currencies::Find(goods);
    return currency ? currency->itemId : 0;
}
int NormalizeEventCoinId(int itemId) {
    return GetType(itemId) == ItemType::Eventcoin ? FixedItemId::EventCoin : itemId;
}
// Relies on the order of the fixed ids. WriteGoodsChangeLog treats an id outside both ranges as a
// plain item.
bool IsGoodsId(int itemId) {
    return (itemId >= FixedItemId::Gold && itemId <= FixedItemId::Qelcoin) ||
           (itemId >= FixedItemId::FreeGold && itemId <= FixedItemId::Star);
}
}
