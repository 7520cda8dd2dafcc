// How the popups of packages look.
#pragma once
#include "tables/Table.h"

namespace Table {
struct tb_ShopPopupGroup {
    // Spelled ID, not Id as in the neighbouring tables; the column list and the key of the table
    // below must use the same spelling.
    int ID = 0;
    std::string TitleLocale, DescLocale;
    std::string DescTextColor, DescOutlineColor; // "#RRGGBB"; else the label keeps its own.
    std::string TitleAtlas, TitleName, BodAtlas, BodName, DecoAtlas, DecoName;
    std::string SingleInBodAtlas, SingleInBodName, MultipleInBodAtlas, MultipleInBodName;
    std::string BgName, ShopBodName, HudIcon;
    COLUMNS(tb_ShopPopupGroup, ID, TitleLocale, DescLocale, DescTextColor, DescOutlineColor, TitleAtlas, TitleName,
            BodAtlas, BodName, DecoAtlas, DecoName, SingleInBodAtlas, SingleInBodName, MultipleInBodAtlas,
            MultipleInBodName, BgName, ShopBodName, HudIcon)
};

struct ShopPopupGroupTable : TableOf<&tb_ShopPopupGroup::ID> {
    // Gives null for a number without a row, so check the result before reading any of its names.
    const tb_ShopPopupGroup* TryGetShopPopupGroupById(int id) const { return Find(id); }
};
extern ShopPopupGroupTable ShopPopupGroup;
}
