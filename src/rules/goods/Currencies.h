// The currencies. Items, shops and the purse each have an enumeration of their own for them.
#pragma once
#include "protocol/Enums.h"
#include "rules/log/LogContext.h"
#include "util/ItemKinds.h"
#include <optional>

namespace Table {
struct tb_Item;
}

struct Currency {
    int itemId;
    ItemType itemType;
    ShopGoodsType shopGoods; // None if no shop takes it.
    GoodsType purse;         // Max: no purse shows it.
    int (*getCount)();
};

namespace Currencies {
// Null if there is no such currency.
const Currency* Find(int itemId);
const Currency* Find(ItemType type);
const Currency* Find(ShopGoodsType goods);
const Currency* Find(GoodsType purse);

// A step of RewardManager::ApplyItem: returns by how much the amount changed. Nullopt: the change is refused.
std::optional<int> Change(ItemApplyMode mode, const Table::tb_Item& item, int amount, MorvLogType logType, LogKey key);
}
