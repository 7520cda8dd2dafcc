/*
 * Gathers the chips of one match, gives them a key by which the match can be recognised, and
 * passes the resulting special chip on to the chips.
 */
#include "board/moves/MatchGroupInfo.h"
#include "board/chips/Chip.h"
#include "tables/IngameObject.h"

void MatchGroupInfo::AddChip(Chip* chip) {
    if (chip && !Contains(chip)) chips.push_back(chip);
}
bool MatchGroupInfo::Contains(const Chip* chip) const {
    return std::find(chips.begin(), chips.end(), chip) != chips.end();
}
bool MatchGroupInfo::ContainsAll(const ChipList& others) const {
    return std::ranges::all_of(others, [&](Chip* chip) { return Contains(chip); });
}
bool MatchGroupInfo::ContainsAny(const ChipList& others) const {
    return std::ranges::any_of(others, [&](Chip* chip) { return Contains(chip); });
}

void MatchGroupInfo::BuildKey() {
    // Sorting makes the key independent of the order of gathering: cells (3,4) and (2,4) give
    // 2004, 3004 either way.
    positionCodes.clear();
    for (const Chip* chip : chips) positionCodes.push_back(chip->GetCellX() * 1000 + chip->GetCellY());
    std::ranges::sort(positionCodes);
}

void MatchGroupInfo::StampResultElement() const {
    for (Chip* chip : chips) chip->matchResultElement = resultElement;
}

bool MatchGroupInfo::ApplySpecialRecord() {
    const auto* row = Table::IngameObject.TryGetIngameObjectByElementAndGrade(resultElement);
    if (!row) return false;
    hostChip->replacementRecord = row;
    resultNameId = row->ObjectNameID;
    return true;
}

Chip* MatchGroupInfo::GetTopLeftChip() const {
    Chip* found = chips.front();
    Point2 least = found->cellPoint;
    for (Chip* chip : chips) {
        // least is the corner of the box round the chips so far, and need not hold a chip: for
        // (2,1), (1,2) it ends at (1,1), and the first chip is returned.
        least = {std::min(least.x, chip->GetCellX()), std::min(least.y, chip->GetCellY())};
        if (chip->cellPoint == least) found = chip;
    }
    return found;
}
