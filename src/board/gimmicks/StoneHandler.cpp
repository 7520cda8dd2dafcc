/*
 * Makes a breaking stone put flower beds on the cells around it. The break callback leads to
 * Spread, which collects the cells that can take a bed and points the effect's arrows at them.
 * ThrowBeds then waits for the effect, grows or places the beds and reports the new total to the
 * missions.
 */
#include "board/gimmicks/StoneHandler.h"
#include "board/Board.h"
#include "board/cells/AreaInfo.h"
#include "board/cells/AreaInfoManager.h"
#include "board/chips/Chip.h"
#include "board/chips/ChipTypeRule.h"
#include "board/gimmicks/CoverBlockHandler.h"
#include "board/gimmicks/CoverContainer.h"
#include "board/gimmicks/GimmickManager.h"
#include "board/IngameClock.h"
#include "board/StageMissionManager.h"
#include "tables/IngameObject.h"
#include "ui/FxComponents.h"
#include "ui/FxManager.h"

namespace {
constexpr int HighestBed = 3;

bool CanTakeBed(const AreaInfo& cell) {
    return cell.hasSlot && !cell.HasRug() && !cell.curtain && !cell.isWall && !cell.isWall2 &&
           !(cell.chip && ChipTypeRule::IsEverlasting(cell.chip->record->Element));
}

void ReportBedCount() {
    int beds = 0;
    for (const auto& cell : AreaInfoManager::AllCells()) beds += cell->HasCoverBlock();
    Board::GetStageMissionManager().SetMissionCount(ChipElement::CoverBlock, beds);
}
}

void StoneHandler::Register(Chip* chip) {
    chip->onBreakEnd = {Board::GetInstance(), [chip] { Spread(chip); }};
}

void StoneHandler::Spread(Chip* chip) {
    if (Board::GetInstance()->IsDecided()) return;
    const FxInstance* effect =
        FxManager::PlayFx(chip->record->ApplyFx, {.parent = chip->GetObject()->Parent(), .target = chip->GetObject()});
    auto* arrows = effect ? effect->GetObject()->GetBelow<FxDirectionControl>() : nullptr;
    // The arrows also supply the waiting time for ThrowBeds, so without the effect no beds are
    // thrown.
    if (!arrows) return;
    arrows->HideAll();
    std::vector<Ref<AreaInfo>> cells;
    // Covers a 3 by 3 square, including the stone's own cell at dx = 0, dy = 0.
    for (int dx = -1; dx <= 1; ++dx)
        for (int dy = -1; dy <= 1; ++dy) {
            AreaInfo* cell = AreaInfoManager::GetArea(chip->cellPoint.x + dx, chip->cellPoint.y + dy);
            if (!cell || !CanTakeBed(*cell)) continue;
            cells.push_back(cell);
            arrows->SetDirection(Directions::FromTo(chip->cellPoint, cell->point), true);
        }
    IngameClock::StartRoutine(ThrowBeds(std::move(cells), arrows->nextActionTime));
}

Sequence StoneHandler::ThrowBeds(std::vector<Ref<AreaInfo>> cells, float wait) {
    // Lives in the coroutine frame, so it is held through the wait until the beds are counted.
    const Hold token = GimmickManager::AcquireBusyToken("stone");
    co_await Seconds(wait);
    for (const Ref<AreaInfo>& cell : cells) {
        // Checked again after the wait: a bed grows to 3 at most, and a cell with another slot
        // cover is skipped.
        if (cell->HasCoverBlock())
            cell->slotCover->GrowLife(HighestBed);
        else if (cell->HasSlotCover())
            continue;
        else
            GimmickManager::GetCoverBlockHandler().RegisterCover(cell, ChipElement::CoverBlock, 1);
        if (cell->slotCover) cell->slotCover->PlayAppearClip();
    }
    ReportBedCount();
}
