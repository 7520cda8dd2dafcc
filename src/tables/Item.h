// Items: currencies, hearts, boosters, tickets, buffs, packages, boxes and event goods.
#pragma once
#include "protocol/Enums.h"
#include "tables/Table.h"

namespace Table {
struct tb_Item {
    int Id = 0;
    std::string Locale, LocaleDesc;
    ItemType Type = ItemType::None;
    int MaxCount = 0;   // The most that a player can hold; 0: no limit.
    int UiMaxCount = 0; // Higher counts are shown as this one with a plus.
    std::string Atlas, Icon;
    bool IsBoxItem = false;
    std::string SpecialInfo; // Boxes of charms have a weight for each grade here.
    COLUMNS(tb_Item, Id, Locale, LocaleDesc, Type, MaxCount, UiMaxCount, Atlas, Icon, IsBoxItem, SpecialInfo)
};

struct ItemTable : TableOf<&tb_Item::Id> {
    // The first row of its kind.
    const tb_Item *GoldItem = nullptr, *DiamondItem = nullptr, *SkinpartItem = nullptr, *PasscoinItem = nullptr;
    std::vector<int> WaffleIngredientIds;

    const tb_Item* TryGetItemById(int id) const { return Find(id); }
    void PostLoad() override;
};
extern ItemTable Item;
}
