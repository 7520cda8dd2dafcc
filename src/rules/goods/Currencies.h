// The currencies. Items, shops and the purse each have an enumeration of their own for them.
#pragma once
#include "protocol/Enums.h"
#include "util/ItemKinds.h"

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
}
