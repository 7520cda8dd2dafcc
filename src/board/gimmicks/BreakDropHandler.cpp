/*
 * Keeps a list of drops for each registered chip and launches it on demand; the list stays until
 * RemoveDrops or Clear.
 */
#include "board/gimmicks/BreakDropHandler.h"
#include "board/Board.h"
#include "board/chips/Chip.h"
#include "board/special/ChipLaunchManager.h"
#include "engine/base/Random.h"
#include "tables/IngameObject.h"

void BreakDropHandler::Register(Chip* chip, const std::vector<ChipElement>& given) {
    const auto& own = chip->record->GenerateElementList;
    // A chip whose row names no drops is not registered, even if the map gives some.
    if (own.empty()) return;
    std::vector<ChipElement> drops = given.empty() ? own : given;
    // Picked once here, so a gift box launches the same drop each time.
    if (chip->record->Element == ChipElement::BoxGift) drops = {drops[size_t(Random::Range(0, int(drops.size())))]};
    // A chip registered before keeps its earlier list.
    drops_.emplace(chip, std::move(drops));
}

const std::vector<ChipElement>* BreakDropHandler::GetDrops(const Chip* chip) const {
    const auto found = drops_.find(chip);
    return found == drops_.end() ? nullptr : &found->second;
}

void BreakDropHandler::LaunchDrops(Chip* chip) {
    // Walks a copy, so a launch may change drops_ meanwhile.
    if (const auto* drops = GetDrops(chip))
        for (const ChipElement element : std::vector(*drops))
            Board::GetChipLaunchManager().LaunchFromChip(*chip, element);
}
