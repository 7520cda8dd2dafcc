/*
 * Finds stage items by their use, and the chip element of an item by way of the IngameObject
 * table.
 */
#include "tables/ItemIngame.h"
#include "tables/IngameObject.h"

Table::ItemIngameTable Table::ItemIngame;

namespace Table {
ChipElement tb_ItemIngame::GetObjectElement() const {
    const auto* object = IngameObject.TryGetIngameObjectByNameId(ObjectName);
    return object ? object->Element : ChipElement::Invalid;
}

const tb_ItemIngame* ItemIngameTable::TryGetItemIngameByKind(IngameItemKind kind, IngameItemUseType use,
                                                             std::string_view objectName) const {
    // All three values must match; the first such row wins.
    for (const auto& [id, row] : GetRows())
        if (row.ItemType == kind && row.UseType == use && row.ObjectName == objectName) return &row;
    return nullptr;
}
}
