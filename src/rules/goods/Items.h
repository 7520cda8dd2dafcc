// Items by id: their kind, their limit, and the currency that they are.
#pragma once
#include "protocol/Enums.h"

namespace Table {
struct tb_Item;
}

namespace Items {
// Packed ids: buffs hold their kind above and their minutes or amount below.
constexpr int PackedIdFactor = 10'000'000;
constexpr int GetIdLowPart(int id) {
    return id % PackedIdFactor;
}
constexpr int GetIdHighPart(int id) {
    return id / PackedIdFactor;
}
constexpr int MakePackedId(int kind, int value) {
    return kind * PackedIdFactor + value;
}

int GetMaxCount(const Table::tb_Item* row);
ItemType GetType(int itemId);
int GetCountOrZero(int itemId);
ShopGoodsType GetGoodsType(int itemId);
int GetIdOfGoodsType(ShopGoodsType goods);
int NormalizeEventCoinId(int itemId);
bool IsGoodsId(int itemId);
}
