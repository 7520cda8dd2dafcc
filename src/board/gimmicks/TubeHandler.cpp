/*
 * Recolours randomly chosen chips when a paint tube breaks. OnBroken picks cells with plain chips
 * of other colours, StartFlight sends a trail to each and reserves the cell, and Fly waits for the
 * trail before Recolour swaps the chip. The reserved cells are shared by all flights, so that
 * tubes breaking close together don't choose the same cell.
 */
#include "board/gimmicks/TubeHandler.h"
#include "board/Board.h"
#include "board/cells/AreaInfo.h"
#include "board/cells/AreaInfoManager.h"
#include "board/cells/Slot.h"
#include "board/chips/Chip.h"
#include "board/chips/ChipEventQueue.h"
#include "board/gimmicks/CoverContainer.h"
#include "board/gimmicks/GimmickManager.h"
#include "board/IngameClock.h"
#include "board/moves/GenerateChipManager.h"
#include "board/StageMissionManager.h"
#include "core/SoundManager.h"
#include "engine/animation/Movers.h"
#include "engine/base/Random.h"
#include "tables/IngameObject.h"
#include "tables/Names.h"
#include "tables/TableManager.h"
#include "ui/FxManager.h"

namespace {
constexpr float FlightSeconds = 0.7f;

const Table::tb_IngameObject* ColourOf(ChipElement tube) {
    // Tubes and fruits are listed in the same order.
    const int colour = int(tube) - int(ChipElement::TubeRed) + int(ChipElement::Red);
    // The offset from TubeRed is added to Red: a tube two places after TubeRed gives the element
    // two places after Red. Both runs of the enum must keep the same order.
    return Table::IngameObject.TryGetIngameObjectByElementAndGrade(ChipElement(colour), 1);
}

bool IsPlainChip(const AreaInfo& cell) {
    return cell.chip && cell.chip->record->Type == IngameObjectType::Normal && !cell.chip->IsBound() &&
           !Board::GetChipEventQueue().ContainsChip(ChipEventState::All, cell.chip);
}
}

void TubeHandler::Register(Chip* chip) {
    chip->onBreakEnd = {Board::GetInstance(), [this, chip] { OnBroken(chip); }};
}

bool TubeHandler::IsCellReserved(const AreaInfo* cell) const {
    return std::find(reservedCells_.begin(), reservedCells_.end(), cell) != reservedCells_.end();
}

void TubeHandler::OnBroken(Chip* chip) {
    if (Board::GetInstance()->IsDecided()) return;
    const auto* tube = chip->record;
    const auto* colour = ColourOf(tube->Element);
    AreaInfo* from = chip->GetCell();
    std::vector<AreaInfo*> candidates;
    const Point4& board = Board::GetBoardRect();
    for (int x = board.xMin; x <= board.xMax; ++x)
        for (int y = board.yMin; y <= board.yMax; ++y) {
            AreaInfo* cell = AreaInfoManager::GetArea(x, y);
            if (cell && !cell->curtain && !IsCellReserved(cell) && IsPlainChip(*cell) &&
                cell->chip->record->Element != colour->Element)
                candidates.push_back(cell);
        }
    int left = TableManager::GetConstInt(ConstKey::TubeChangeCount);
    // Draws without repeats, since each chosen cell is erased. With 5 changes and 3 candidates,
    // three trails start and the loop ends with left at 2.
    for (; left > 0 && !candidates.empty() && from && from->slot; --left) {
        const auto chosen = candidates.begin() + Random::Range(0, int(candidates.size()));
        StartFlight(from, *chosen, tube, colour);
        candidates.erase(chosen);
    }
    Board::GetInstance()->RestartBoardLoop();
}

void TubeHandler::StartFlight(AreaInfo* from, AreaInfo* cell, Row tube, Row colour) {
    SceneObject* place = from->slot->GetObject();
    FxInstance* trail = FxManager::PlayFx(tube->TrailFx, {.parent = place->Parent(), .target = place});
    if (!trail) return;
    BezierMover::BeginFigure(trail->GetObject(), BezierFigure::FigureN, FlightSeconds, cell->centre);
    // Reserved only once the trail exists, so a failed effect leaves no cell blocked.
    reservedCells_.push_back(cell);
    IngameClock::StartRoutine(Fly(cell, trail, tube, colour));
}

Sequence TubeHandler::Fly(Ref<AreaInfo> cell, UseRef<FxInstance> trail, Row tube, Row colour) {
    const Hold token = GimmickManager::AcquireBusyToken("tube");
    co_await Seconds(FlightSeconds);
    FxManager::StopFx(trail);
    Recolour(cell, tube, colour);
    if (cell->HasCoverLayer()) cell->coverLayer->PlayDamageFx();
    // Reached even if Recolour returned early, so the cell can be chosen again.
    std::erase(reservedCells_, cell);
}

void TubeHandler::Recolour(AreaInfo* cell, Row tube, Row colour) {
    // The chip may have moved, been bound or been queued for an event during the flight, so the
    // conditions from OnBroken are tested again.
    if (!IsPlainChip(*cell) || cell->chip->record->Element == colour->Element) return;
    if (Board::GetSwapPair().Contains(cell)) return;
    Chip* old = cell->chip;
    Board::GetStageMissionManager().ReportMissionEvent(MissionType::BreakChip, old->record->Element, old, nullptr, 1);
    // The cell is emptied before the old chip is released, so that it doesn't keep pointing at a
    // released chip.
    Board::GetInstance()->PlaceChipOnArea(cell, nullptr);
    Board::ReleaseChip(old);
    Chip* chip = Board::GetGenerateChipManager().CreateChipInArea(*cell, colour, true);
    SoundManager::PlaySound(tube->GenerateEndSfx);
    Board::GetChipEventQueue().AddChipEvent(ChipEventState::Waiting, ChipEventType::MatchCheck, chip);
    Board::GetInstance()->RestartBoardLoop();
}
