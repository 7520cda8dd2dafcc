// Which product the shop suggests, and when.
#pragma once
#include "tables/ShopSuggestCondition.h"
#include "tables/Table.h"

enum class ShopSuggestBannerType : int { None, NotEnoughGoods };
DESCRIBE_ENUM(ShopSuggestBannerType, None, NotEnoughGoods)

namespace Table {
struct tb_ShopSuggest {
    // Identifies the suggestion itself; the product that it offers is in ShopId.
    int Id = 0;
    ShopSuggestBannerType BannerType = ShopSuggestBannerType::None;
    std::string TitleLocale, DescLocale, EventFormType;
    std::string Param; // [CheckGoods,Gold[Range,1,500]][CheckGoods,Gold[Over,500]].
    int ShopId = 0;
    // Left out of COLUMNS, since it is no column. Until PostLoad has run it has no brackets, and
    // so it never fits.
    ShopSuggestConditionTree Condition; // Made of Param.

    const ShopSuggestConditionTree& GetCondition() const { return Condition; }

    COLUMNS(tb_ShopSuggest, Id, BannerType, TitleLocale, DescLocale, EventFormType, Param, ShopId)
};

struct ShopSuggestTable : TableOf<&tb_ShopSuggest::Id> {
    const RowList* TryGetShopSuggestsByBannerType(ShopSuggestBannerType type) const { return byType_.Find(type); }
    void PostLoad() override {
        // Parsed once here, so that each check only walks the finished tree. Rows() is used
        // because the rows are changed.
        for (auto& [id, row] : Rows()) row.Condition = ShopSuggestConditionTree(row.Param);
        // Replaces the whole index, so nothing of an earlier load remains in it.
        byType_ = GroupBy(&tb_ShopSuggest::BannerType);
    }

private:
    OrderedMap<ShopSuggestBannerType, RowList> byType_;
};
extern ShopSuggestTable ShopSuggest;
}
