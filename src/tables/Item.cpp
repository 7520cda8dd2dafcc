/*
 * Keeps shortcuts into the loaded rows: the first row of each of four types, and the ids of all
 * waffle ingredients.
 */
#include "tables/Item.h"

Table::ItemTable Table::Item;

namespace Table {
void ItemTable::PostLoad() {
    const auto firstOf = [this](ItemType type) -> const tb_Item* {
        for (const auto& [id, row] : GetRows())
            if (row.Type == type) return &row;
        // The pointer of a type without rows becomes null.
        return nullptr;
    };
    GoldItem = firstOf(ItemType::Gold);
    DiamondItem = firstOf(ItemType::Diamond);
    SkinpartItem = firstOf(ItemType::Skinpart);
    PasscoinItem = firstOf(ItemType::Passcoin);

    // Otherwise another load would append the ids again.
    WaffleIngredientIds.clear();
    for (const auto& [id, row] : GetRows())
        if (row.Type == ItemType::WaffleIngredient) WaffleIngredientIds.push_back(id);
}
}
