/*
 * Keeps the wish lamp rows in rising order of Minute, so that a lookup can take the first row that
 * reaches the minutes asked for.
 */
#include "tables/CompleteCost.h"

Table::CompleteCostTable Table::CompleteCost;

namespace Table {
const tb_CompleteCost* CompleteCostTable::GetWishLampCostByMinutes(int minutes) const {
    // With rows for 10 and 60 minutes, 11 gives the row of 60; 90 passes both and gets the last
    // row, that of 60 too.
    for (const tb_CompleteCost* row : wishLamp_)
        if (row->Minute >= minutes) return row;
    return wishLamp_.empty() ? nullptr : wishLamp_.back();
}

void CompleteCostTable::PostLoad() {
    wishLamp_.clear();
    for (const auto& [id, row] : GetRows())
        if (row.CompleteType == CompleteType::Wishlamp) wishLamp_.push_back(&row);
    std::ranges::stable_sort(wishLamp_, {}, &tb_CompleteCost::Minute);
}
}
