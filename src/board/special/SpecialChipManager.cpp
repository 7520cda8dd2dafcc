/*
 * Keeps lists of the chips and cells that open goals or gimmick conditions wait for, plus a count
 * of the flights heading for each chip or cell. RebuildTargets empties the lists and refills them
 * with one board scan per element. CollectTargetsForChip repeats the scan for one element, and the
 * Remove methods take out single entries. Reservations are a separate state: a successful
 * ReserveChip or a ReserveCell is paired with the matching release, and ResetTurnState drops
 * whatever is left. The questions about a cell read the goals and rules directly and use neither
 * lists nor counts.
 */
#include "board/special/SpecialChipManager.h"
#include "board/cells/AreaInfoManager.h"
#include "board/chips/Chip.h"
#include "board/chips/ChipTypeRule.h"
#include "board/gimmicks/GimmickManager.h"
#include "board/gimmicks/OrderRemoveHandler.h"
#include "board/special/TargetRules.h"
#include "board/StageMissionManager.h"
#include "tables/IngameObject.h"

namespace {
// Compares raw pointers, so scans that overlap can register the same object again without a second
// entry.
template <class Handle> void AddOnce(std::vector<Handle>& list, const auto* target) {
    if (std::ranges::find(list, target, &Handle::Get) == list.end()) list.emplace_back(target);
}
template <class Handle> void Remove(std::vector<Handle>& list, const auto* target) {
    std::erase_if(list, [&](const Handle& entry) { return entry == target; });
}
// Magnets, keys and doors find each other: no flight ends on them.
bool IsPulledTogether(ChipElement element) {
    using enum ChipElement;
    return ChipTypeRule::IsOneOf(element, {MagnetS, MagnetN, Merge_Key, Merge_Door});
}
}

// Clears flight counts and blow data but leaves the target lists alone. A release that comes after
// this finds no entry and does nothing.
void SpecialChipManager::ResetTurnState() {
    reservedChips_.counts.clear();
    reservedCells_.counts.clear();
    blastChips_.clear();
    blastClearedCells_.clear();
}

// ---- Standing targets ----

void SpecialChipManager::RebuildTargets() {
    for (Chips* list : {&missionChips_, &magnetsN_, &magnetsS_, &iceBoundMagnets_, &mergeKeys_, &mergeDoors_,
                        &boundMergePieces_, &boundChips_})
        list->clear();
    for (Cells* list : {&paintCells_, &coverLayerCells_, &coverBlockCells_, &hiddenPictureCells_}) list->clear();
    for (const ChipElement element : Targets::GetConditionElements()) CollectBoardTargets(element);
    // An element may be both a condition and a goal. Its second scan adds nothing, because AddOnce
    // skips what is listed.
    for (const MissionInfo& mission : StageMissionManager::GetMissions())
        if (!mission.IsComplete()) CollectBoardTargets(mission.element);
    // With no doors, minmax_element would return end iterators that must not be dereferenced. In
    // that case doors_ keeps its former value, so check mergeDoors_ before relying on it.
    if (mergeDoors_.empty()) return;
    const auto [left, right] =
        std::ranges::minmax_element(mergeDoors_, {}, [](const auto& d) { return d->GetCellX(); });
    const auto [top, bottom] =
        std::ranges::minmax_element(mergeDoors_, {}, [](const auto& d) { return d->GetCellY(); });
    // The order is lowest x, highest x, lowest y, highest y. Doors at (2,5) and (4,3) give {2, 4,
    // 3, 5}.
    doors_ = {(*left)->GetCellX(), (*right)->GetCellX(), (*top)->GetCellY(), (*bottom)->GetCellY()};
}

// Scans the whole board for the chip's element instead of adding just this chip, so other cells
// that answer to the same element are picked up too.
void SpecialChipManager::CollectTargetsForChip(const Chip* chip) {
    const ChipElement element = chip->record->Element;
    const auto conditions = Targets::GetConditionElements();
    if (StageMissionManager::HasOpenMissionFor(element) || std::ranges::find(conditions, element) != conditions.end())
        CollectBoardTargets(element);
}

void SpecialChipManager::CollectBoardTargets(ChipElement element) {
    if (element == ChipElement::Invalid) return;
    // Cells behind a curtain are left out, so they need another scan once the curtain has gone.
    for (const auto& cell : AreaInfoManager::AllCells())
        if (!cell->GetCurtain() && Targets::IsTargetOf(element, cell.get())) RegisterTarget(element, *cell);
}

// The cell is a target of the element.
void SpecialChipManager::RegisterTarget(ChipElement element, const AreaInfo& cell) {
    const Chip* chip = cell.chip;
    using enum ChipElement;
    // The cases for covers and paint use only the cell. The others dereference the chip or list
    // it, so there the cell must hold one.
    switch (element) {
    case MagnetS:
    case MagnetN:
        // The chip's own element picks the list, not the element asked for. A magnet with ice goes
        // into two lists, which lets RemoveBoundChip drop the ice entry while the magnet itself
        // stays a target.
        AddOnce(chip->record->Element == MagnetN ? magnetsN_ : magnetsS_, chip);
        if (chip->IsBoundByIce()) AddOnce(iceBoundMagnets_, chip);
        break;
    case Merge_Key:
    case Merge_Door:
        AddOnce(chip->record->Element == Merge_Key ? mergeKeys_ : mergeDoors_, chip);
        if (chip->IsBound()) AddOnce(boundMergePieces_, chip);
        // A key or door under a cover also lists its cell, since the cover has to go first.
        if (cell.HasCoverLayer()) AddOnce(coverLayerCells_, &cell);
        break;
    case BindIce:
    case BindLeaf:
        if (chip->IsBound()) AddOnce(boundChips_, chip);
        break;
    case OrderRemove:
        if (!GimmickManager::GetOrderRemoveHandler().IsLockedByOrder(chip)) AddOnce(missionChips_, chip);
        break;
    case Fog:
    case DarkCloud: AddOnce(coverLayerCells_, &cell); break;
    case CoverBlock: AddOnce(coverBlockCells_, &cell); break;
    case HiddenPicture: AddOnce(hiddenPictureCells_, &cell); break;
    case BlockBrush: AddOnce(paintCells_, &cell); break;
    default: AddOnce(missionChips_, chip);
    }
}

// The lists of bound chips are not touched here; RemoveBoundChip handles those. Doors stay in
// mergeDoors_.
void SpecialChipManager::RemoveChipFromTargets(const Chip* chip) {
    for (Chips* list : {&missionChips_, &magnetsN_, &magnetsS_, &mergeKeys_}) Remove(*list, chip);
}
void SpecialChipManager::RemoveGroupTarget(const Chip* chip) {
    if (ChipTypeRule::IsContainerOrGroupGimmick(chip->record->Element)) Remove(missionChips_, chip);
}
void SpecialChipManager::RemoveBoundChip(const Chip* chip) {
    for (Chips* list : {&boundChips_, &iceBoundMagnets_, &boundMergePieces_}) Remove(*list, chip);
}
void SpecialChipManager::RemovePaintTarget(const AreaInfo* cell) {
    Remove(paintCells_, cell);
}
void SpecialChipManager::RemoveSlotCoverTarget(const AreaInfo* cell) {
    Remove(coverBlockCells_, cell);
    Remove(hiddenPictureCells_, cell);
}
void SpecialChipManager::RemoveCoverTarget(const AreaInfo* cell) {
    Remove(coverLayerCells_, cell);
}

// ---- Flights on their way ----

int SpecialChipManager::GetFlightLimit(const Chip& chip) {
    // The comparison counts as 1 or 0: a candle with 3 lives takes 2 flights, another chip with 3
    // lives takes 3.
    return chip.GetTotalLife() - (chip.record->Element == ChipElement::Candle); // The last life of a candle stays.
}

bool SpecialChipManager::ReserveChip(const Chip* chip) {
    if (!chip) return false;
    const int flights = reservedChips_.Count(chip);
    // The first flight is accepted whatever the limit. A chip with 2 lives accepts two calls and
    // refuses the third, leaving its count at 2, so a refused call must not be released.
    const bool isFull = flights > 0 && flights == GetFlightLimit(*chip);
    if (isFull && !ChipTypeRule::IsMailBoxOrOyster(chip->record->Element)) return false;
    reservedChips_.Add(chip);
    return true;
}
void SpecialChipManager::ReserveCell(const AreaInfo* cell) {
    if (cell) reservedCells_.Add(cell);
}
// Takes back one flight only. With two on their way, the chip stays reserved until the second
// release.
void SpecialChipManager::ReleaseChipReservation(const Chip* chip) {
    if (chip) reservedChips_.Remove(chip);
}
void SpecialChipManager::ReleaseCellReservation(const AreaInfo* cell) {
    if (cell) reservedCells_.Remove(cell);
}
bool SpecialChipManager::IsChipReserved(const Chip* chip) const {
    return reservedChips_.Count(chip) > 0 ||
           std::ranges::find(blastChips_, chip, &UseRef<Chip>::Get) != blastChips_.end();
}
// The cell must not be null. Unlike IsChipReserved, this ignores chips that only the running blow
// hits.
bool SpecialChipManager::IsCellReserved(const AreaInfo* cell) const {
    return reservedCells_.Count(cell) > 0 || (cell->chip && reservedChips_.Count(cell->chip.Get()) > 0);
}

// ---- Questions about a cell ----

bool SpecialChipManager::IsMissionTargetCell(ChipElement element, const AreaInfo* cell) {
    if (Targets::HasNewRules() && IsPulledTogether(element)) return false; // Such things have searches of their own.
    if (element == ChipElement::CoverBlock && cell->chip && !ChipTypeRule::IsTargetableChip(*cell->chip)) return false;
    return Targets::IsTargetOf(element, cell);
}

// Goals are checked first, then the gimmick conditions, so a cell that no goal wants can still
// give 1.
int SpecialChipManager::GetMissionRelevance(const AreaInfo* cell, bool strict) const {
    if (!cell || !cell->hasSlot) return 0;
    const bool isBlocked = cell->chip && !ChipTypeRule::IsTargetableChip(*cell->chip);
    if (isBlocked && Targets::HasNewRules()) return 0;
    for (const MissionInfo& mission : StageMissionManager::GetMissions()) {
        if (mission.IsComplete()) continue;
        if (mission.element == ChipElement::BlockBrush) {
            // When lawn is the only goal left, any cell with a slot counts for a flight without
            // paint, unless the caller is strict.
            if (!carriesPaint && !strict && StageMissionManager::IsOnlyOpenMissionBrush()) return 1;
            // Without paint this goal is skipped, not answered with 0, so later goals still get
            // their turn.
            if (!carriesPaint || isBlocked) continue;
        }
        if (IsMissionTargetCell(mission.element, cell)) return 1;
    }
    return std::ranges::any_of(Targets::GetConditionElements(),
                               [&](ChipElement element) { return IsMissionTargetCell(element, cell); });
}

// True only for an uncovered, unbound magnet, key or door. Under the new rules, a flight that
// carries something avoids none of them.
bool SpecialChipManager::IsRocketAvoidedCell(const AreaInfo* cell, ChipElement carried) {
    if (!cell || !cell->hasSlot || cell->HasCoverLayer() || !cell->chip || cell->chip->IsBound()) return false;
    if (Targets::HasNewRules() && carried != ChipElement::Invalid) return false;
    return IsPulledTogether(cell->chip->record->Element);
}
