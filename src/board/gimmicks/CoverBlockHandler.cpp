/*
 * Wears down the covers that lie in the slot under a chip. A hit is either dealt at once through
 * HitNow or gathered by cell in QueueHit and dealt later by ApplyPendingHits, one point for each
 * cell and call. Both ways end in Damage, which asks CanDamage again, because the cell may have
 * changed while the hit waited, and reports the outcome to the missions. A busy token is held for
 * as long as hits are pending.
 */
#include "board/gimmicks/CoverBlockHandler.h"
#include "board/Board.h"
#include "board/cells/AreaInfo.h"
#include "board/chips/Chip.h"
#include "board/chips/ChipTypeRule.h"
#include "board/gimmicks/ChampagneHandler.h"
#include "board/gimmicks/CoverContainer.h"
#include "board/gimmicks/GimmickManager.h"
#include "board/gimmicks/MultiCellBlockHandler.h"
#include "board/gimmicks/OrderRemoveHandler.h"
#include "board/StageMissionManager.h"
#include "tables/IngameObject.h"

void CoverBlockHandler::RegisterCover(AreaInfo* cell, ChipElement element, int grade) {
    cell->CreateSlotCover(element, grade);
}

// Things that stay on the cell protect the cover.
bool CoverBlockHandler::CanDamage(const AreaInfo* cell) const {
    if (cell->HasCoverLayer() || cell->curtain) return false;
    const Chip* chip = cell->chip;
    if (!chip) return true;
    const ChipElement element = chip->record->Element;
    return !ChipTypeRule::IsBigBlockType(element) && !ChipTypeRule::IsContainerOrGroupGimmick(element) &&
           !GimmickManager::GetMultiCellBlockHandler().GetUnit(chip) &&
           !GimmickManager::GetChampagneHandler().GetUnit(chip) &&
           !GimmickManager::GetOrderRemoveHandler().IsLockedByOrder(chip);
}

void CoverBlockHandler::Damage(AreaInfo* cell, int damage, bool isMissionCheck) {
    if (!cell || !cell->slotCover || !CanDamage(cell)) return;
    // Element and chip are read before the damage, because the cover may be gone afterwards and
    // the report still needs both.
    const ChipElement element = cell->slotCover->row->Element;
    const UseRef<Chip> chip = cell->chip;
    cell->DamageSlotCover(damage);
    if (!isMissionCheck) return;
    const bool isGone = !cell->HasSlotCover();
    // A cover that goes counts as one BreakChip whatever the damage was; one that stays reports
    // the damage passed in.
    Board::GetStageMissionManager().ReportMissionEvent(isGone ? MissionType::BreakChip : MissionType::DamageChip,
                                                       element, chip, cell, isGone ? 1 : damage);
}

bool CoverBlockHandler::HitNow(AreaInfo* cell, int damage) {
    if (!cell || !cell->slotCover) return true;
    Damage(cell, damage, true);
    return !cell->HasSlotCover();
}

bool CoverBlockHandler::QueueHit(AreaInfo* cell, bool force) {
    if (!cell || !CanDamage(cell) || !Board::IsInBoard(cell->point)) return false;
    if (!force && cell->chip && cell->chip->damageTargeted) return false;
    AddPending(cell, 1);
    return true;
}

void CoverBlockHandler::AddPending(AreaInfo* cell, int count) {
    if (pendingHits_.empty()) token_ = GimmickManager::AcquireBusyToken("slot cover hits");
    const auto known = std::ranges::find_if(pendingHits_, [&](auto& hit) { return hit.cell == cell; });
    if (known == pendingHits_.end())
        pendingHits_.push_back({cell, count});
    else
        known->count += count;
}

void CoverBlockHandler::ApplyPendingHits() {
    // The list is swapped out first, so AddPending can refill it during the loop. With three hits
    // on a cell, one is dealt and two go back; if the first removes the cover, the other two are
    // dropped. A hit that CanDamage refuses is used up all the same.
    for (const auto& [cell, count] : std::exchange(pendingHits_, {}))
        if (!HitNow(cell, 1) && count > 1) AddPending(cell, count - 1);
    if (pendingHits_.empty()) token_ = {};
}
