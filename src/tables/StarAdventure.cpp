/*
 * Sorts the active rows into steps and the missions of each step after loading, and finds the step
 * that a number of stars leads to.
 */
#include "tables/StarAdventure.h"

Table::StarAdventureTable Table::StarAdventure;

namespace Table {
const tb_StarAdventure* StarAdventureTable::TryGetActiveStarAdventureById(int id) const {
    const tb_StarAdventure* row = Find(id);
    return row && row->Active ? row : nullptr;
}

const tb_StarAdventure* StarAdventureTable::GetStepForStarCount(int stars) const {
    for (const tb_StarAdventure* step : Steps)
        if (step->Point > stars) return step;
    return Steps.empty() ? nullptr : Steps.back();
}

void StarAdventureTable::PostLoad() {
    ActiveRows.clear();
    Steps.clear();
    MissionsByStepId.clear();
    for (const auto& [id, row] : GetRows())
        if (row.Active) ActiveRows.push_back(&row);
    // Steps and mission lists inherit this order: GetStepForStarCount takes the first match, and
    // the first and last step ids are read from the ends.
    std::ranges::sort(ActiveRows, {}, &tb_StarAdventure::Id);
    for (const tb_StarAdventure* row : ActiveRows)
        (row->IsStepRow() ? Steps : MissionsByStepId[row->ReferenceId]).push_back(row);
}
}
