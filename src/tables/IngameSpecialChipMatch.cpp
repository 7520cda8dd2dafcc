/*
 * Indexes the effect rows by their pair of chips, so that a lookup finds the row whichever chip
 * comes first.
 */
#include "tables/IngameSpecialChipMatch.h"

Table::IngameSpecialChipMatchTable Table::IngameSpecialChipMatch;

namespace Table {
const tb_IngameSpecialChipMatch*
IngameSpecialChipMatchTable::TryGetIngameSpecialChipMatchByElements(ChipElement a, ChipElement b) const {
    const auto found = byElements_.find({a, b});
    return found == byElements_.end() ? nullptr : found->second;
}

void IngameSpecialChipMatchTable::PostLoad() {
    byElements_.clear();
    for (auto& [id, row] : Rows()) {
        byElements_.emplace(std::pair(row.Element1, row.Element2), &row);
        // An entry that exists is kept: two equal elements are stored once, and the first row of a
        // pair wins.
        byElements_.emplace(std::pair(row.Element2, row.Element1), &row);
        if (row.FxFlyMoveTime <= 0) row.FxFlyMoveTime = 1;
    }
}
}
