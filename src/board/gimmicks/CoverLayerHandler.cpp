/*
 * Keeps the cells under fog and dark clouds, listed by element, and deals the hits on them.
 * QueueCoverHit and QueueSideCoverHits only note a hit; ApplyQueuedHits then deals it at once or
 * starts a routine for its delay. Both lead to Damage, which separates the outline from its
 * neighbours, wears the cover down and, once the layer is gone, tells the special chips, the event
 * queue and the missions. Cells leave the lists through the delegate that Register hands to the
 * cover.
 */
#include "board/gimmicks/CoverLayerHandler.h"
#include "board/Board.h"
#include "board/chips/Chip.h"
#include "board/chips/ChipEventQueue.h"
#include "board/chips/ChipUnitGroupEdge.h"
#include "board/gimmicks/CoverContainer.h"
#include "board/gimmicks/GimmickManager.h"
#include "board/IngameClock.h"
#include "board/special/SpecialChipManager.h"
#include "board/StageMissionManager.h"
#include "core/SoundManager.h"
#include "tables/IngameObject.h"

void CoverLayerHandler::Register(ChipElement element, AreaInfo* cell) {
    cell->CreateCoverLayer(element, {Board::GetInstance(), [this](AreaInfo* gone) { RemoveCoverCell(gone); }});
    // A cell that is listed under any element is not added again, so it stays in one list at most.
    if (!IsCoverLayerCell(cell)) coverCells_[element].push_back(cell);
}

void CoverLayerHandler::OnBoardBuilt() {
    // Runs after the covers are registered, because a side can be joined only when the neighbour
    // has its cover already.
    for (const auto& [element, cells] : coverCells_)
        for (const Ref<AreaInfo>& cell : cells) {
            if (!cell->coverLayer) continue;
            if (ChipUnitGroupEdge* edge = cell->coverLayer->GetGroupEdge()) {
                edge->areaInfo = cell;
                for (const Direction side : FourSides) {
                    const AreaInfo* next = cell->GetSideArea(side);
                    // Only neighbours from the same list are joined, so an outline remains where
                    // fog meets a dark cloud.
                    if (next && next->coverLayer && std::find(cells.begin(), cells.end(), next) != cells.end())
                        edge->AddEdgeFlags(side);
                }
                edge->ShowSidesByFlags();
            }
            if (element == ChipElement::DarkCloud) cell->coverLayer->StartIdleEffect();
        }
}

bool CoverLayerHandler::IsCoverLayerCell(const AreaInfo* cell) const {
    return std::ranges::any_of(coverCells_, [&](const auto& entry) {
        return std::find(entry.second.begin(), entry.second.end(), cell) != entry.second.end();
    });
}

const std::vector<Ref<AreaInfo>>* CoverLayerHandler::GetCoverCells(ChipElement element) const {
    const auto found = coverCells_.find(element);
    return found == coverCells_.end() ? nullptr : &found->second;
}

void CoverLayerHandler::RemoveCoverCell(const AreaInfo* cell) {
    for (auto& [element, cells] : coverCells_) std::erase(cells, Ref<AreaInfo>(cell));
}

// ---- Hits that wait for the next pass ----

bool CoverLayerHandler::QueueCoverHit(AreaInfo* cell, float delay) {
    if (!cell || !cell->HasCoverLayer() || !Board::IsInBoard(cell->point)) return false;
    // A hit is a duplicate only if both cell and delay match. Hits with delays of 0 and 0.2 on one
    // cell are both kept and deal 1 each.
    if (IsCoverHitQueued(cell, delay)) return false;
    queuedHits_.push_back({cell, delay});
    return true;
}

bool CoverLayerHandler::IsCoverHitQueued(const AreaInfo* cell, float delay) const {
    return cell && cell->HasCoverLayer() && std::ranges::find(queuedHits_, QueuedHit{cell, delay}) != queuedHits_.end();
}

bool CoverLayerHandler::QueueSideCoverHits(const Chip* chip, AreaInfo* cell, float delay, Direction sides) {
    bool isAnyQueued = false;
    for (const Direction side : FourSides) {
        AreaInfo* next = HasDirection(sides, side) ? cell->GetSideArea(side) : nullptr;
        // Splash reaches only covers whose row accepts it from all elements.
        if (!next || !next->HasCoverLayer() || !next->coverLayer->row->HasRecvSplashDamageType(ChipElement::All))
            continue;
        // If the same hit waits already, the side is neither reported as queued nor blocked for
        // the splash.
        if (!QueueCoverHit(next, delay)) continue;
        isAnyQueued = true;
        if (chip) cell->BlockSplash(side); // The cover takes the splash to this side.
    }
    return isAnyQueued;
}

void CoverLayerHandler::ApplyQueuedHits() {
    bool isDestroyed = false;
    // The list is swapped out, so hits that are queued while these are dealt wait for the next
    // call.
    for (const auto& [cell, delay] : std::exchange(queuedHits_, {}))
        if (delay > 0)
            IngameClock::StartRoutine(DamageAfter(cell, delay));
        else
            isDestroyed |= Damage(cell);
    // Played after the loop, once for all the covers that went in it.
    if (isDestroyed) PlayHitSound();
}

Sequence CoverLayerHandler::DamageAfter(Ref<AreaInfo> cell, float delay) {
    // The board stays busy during the delay, so it doesn't settle before the hit has landed.
    const Hold token = GimmickManager::AcquireBusyToken("cover hit");
    co_await IngameClock::Wait(delay);
    Damage(cell);
    PlayHitSound();
}

void CoverLayerHandler::PlayHitSound() {
    // Playing disarms the sound, so further covers stay silent until the flag is set again.
    if (std::exchange(hitSoundArmed, false)) SoundManager::PlaySound("fog-break");
}

// ---- Hits ----

bool CoverLayerHandler::Damage(AreaInfo* cell) {
    if (!cell || !cell->HasCoverLayer()) return false;
    for (const Direction side : FourSides) UnlinkSide(*cell, side);
    // Read before the damage, since the layer and its row may be gone when the event is reported.
    const ChipElement element = cell->coverLayer->row->Element;
    cell->coverLayer->Damage(1);
    // A cover with levels left stops here: the special chips, the event queue and the missions
    // hear only of one that is gone.
    if (cell->HasCoverLayer()) return false;
    Board::GetSpecialChipManager().RemoveCoverTarget(cell);
    Board::GetChipEventQueue().AddChipEvent(ChipEventState::Waiting, ChipEventType::MatchCheck, cell->chip);
    Board::GetStageMissionManager().ReportMissionEvent(MissionType::BreakChip, element, cell->chip, cell, 1);
    return true;
}

// A cover that was hit is drawn alone from then on.
void CoverLayerHandler::UnlinkSide(AreaInfo& cell, Direction side) {
    AreaInfo* next = cell.GetSideArea(side);
    if (!next) return;
    // The neighbour's splash blocks are cleared even if it has no cover itself.
    next->ClearSplashBlocks();
    if (!next->coverLayer) return;
    const auto unlink = [](const AreaInfo& one, Direction toOther) {
        if (ChipUnitGroupEdge* edge = one.coverLayer->GetGroupEdge()) {
            edge->RemoveEdgeFlags(toOther);
            edge->ShowSidesByFlags();
        }
    };
    unlink(cell, side);
    unlink(*next, Directions::GetOpposite(side));
}

bool CoverLayerHandler::ClearAllCovers() {
    bool isAny = false;
    // The lists are swapped out first, because a cover that breaks can call RemoveCoverCell, which
    // would erase from the vector being walked.
    for (const auto& [element, cells] : std::exchange(coverCells_, {}))
        for (const Ref<AreaInfo>& cell : cells) {
            isAny = true;
            // The whole life is dealt in one hit, straight to the cover, so this handler reports
            // no mission event for it.
            if (cell->HasCoverLayer()) cell->coverLayer->Damage(cell->coverLayer->life);
        }
    return isAny;
}
