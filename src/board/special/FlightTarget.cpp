/*
 * Holds the cell and chip that a flight is aimed at, and judges from the board as it is now
 * whether it is still worth going there. The tests run in order and the first that fits decides:
 * avoided cells lose, mission goals win, then covers win, and last the chip itself is compared
 * with the one chosen.
 */
#include "board/special/FlightTarget.h"
#include "board/Board.h"
#include "board/cells/AreaInfo.h"
#include "board/chips/Chip.h"
#include "board/special/PrismEffect.h"
#include "board/special/SpecialChipManager.h"
#include "board/special/TargetRules.h"
#include "tables/IngameObject.h"

void FlightTarget::Set(AreaInfo& target) {
    cell = &target;
    chip = target.chip;
}

void FlightTarget::GiveBack() const {
    SpecialChipManager& manager = Board::GetSpecialChipManager();
    manager.ReleaseChipReservation(chip);
    manager.ReleaseCellReservation(cell);
}

bool FlightTarget::IsWorthHitting(ChipElement carried, bool paint) const {
    SpecialChipManager& manager = Board::GetSpecialChipManager();
    if (SpecialChipManager::IsRocketAvoidedCell(cell, carried)) return false;
    // GetMissionRelevance is given only the cell, so the paint has to be stored in the manager
    // before the call.
    manager.carriesPaint = paint;
    if (manager.GetMissionRelevance(cell)) {
        if (cell->chip != chip.Get()) manager.ReleaseChipReservation(chip); // The goal is in the cell itself.
        return true;
    }
    if (cell->HasCoverLayer() || cell->HasSlotCover() || (cell->chip && cell->chip->IsBound())) return true;
    if (wasCovered && Targets::HasNewRules()) return false;
    const Chip* aimedAt = chip;
    if (!aimedAt && chip.Id()) return false; // It has gone, and nothing has come into its cell yet.
    if (cell->chip != aimedAt || Board::GetPrismEffect().IsPrismTargetCell(cell->point)) return false;
    if (!aimedAt) return true;
    if (aimedAt->record->Element == ChipElement::Candle && aimedAt->record->Grade == 1)
        return carried != ChipElement::Invalid;
    return aimedAt->record->Grade > 0 && !aimedAt->breakRequested;
}
