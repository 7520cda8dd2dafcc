/*
 * Works out which cells a bomb reaches and plays its blast. BuildDamageTargets and PlaySequence
 * use the same area test, but the targets take row.Range and the two pushes take the splash
 * ranges. The sequence hides the chip if there is a starting effect, shakes the board, pushes the
 * inner cells, then the outer ones, and only then reports the end.
 */
#include "board/special/AreaBombEffect.h"
#include "board/Board.h"
#include "board/cells/AreaInfoManager.h"
#include "board/chips/Chip.h"
#include "board/IngameClock.h"
#include "board/special/PushActions.h"
#include "board/views/BoardFx.h"
#include "board/views/StageMainBoard.h"
#include "tables/IngameSpecialChipMatch.h"
#include "ui/FxManager.h"

bool AreaBombEffect::IsInArea(Point2 center, Point2 point, int range) {
    const int dx = std::abs(point.x - center.x), dy = std::abs(point.y - center.y);
    // A cell is a corner when both distances equal range. Range 1 leaves a cross of 5 cells, range
    // 2 leaves 21 of 25, and range 0 drops even the centre.
    return dx <= range && dy <= range && (dx != range || dy != range);
}

std::vector<Point2> AreaBombEffect::GetAreaPoints(Point2 center, int range) {
    std::vector<Point2> points;
    for (int x = center.x - range; x <= center.x + range; ++x)
        for (int y = center.y - range; y <= center.y + range; ++y)
            if (IsInArea(center, {x, y}, range)) points.push_back({x, y});
    return points;
}

std::vector<AreaInfo*> AreaBombEffect::GetAreaCells(Point2 center, int range) {
    std::vector<AreaInfo*> cells;
    for (const Point2 point : GetAreaPoints(center, range))
        if (AreaInfo* cell = AreaInfoManager::GetArea(point); cell && cell->hasSlot && Board::IsInBoard(point))
            cells.push_back(cell);
    return cells;
}

std::vector<AreaInfo*> AreaBombEffect::GetSquareCells(Point2 center, int range) {
    std::vector<AreaInfo*> cells;
    for (int x = center.x - range; x <= center.x + range; ++x)
        for (int y = center.y - range; y <= center.y + range; ++y)
            if (AreaInfo* cell = AreaInfoManager::GetArea(x, y); cell && cell->hasSlot && Board::IsInBoard({x, y}))
                cells.push_back(cell);
    return cells;
}

DamageTargets AreaBombEffect::BuildDamageTargets(const Chip& chip, const Table::tb_IngameSpecialChipMatch& row,
                                                 int hitId) {
    const AreaInfo* center = chip.GetCell();
    const bool paint = chip.carriesPaint || (center && center->IsPainted());
    // These are the three waits that PlaySequence makes after its blast effect starts;
    // StartFxDelay is not among them. Cells without a chip become targets too, known by their
    // point.
    const float delay = row.DelaySplashTime1 + row.DelaySplashTime2 + row.DelayAfterFX;
    DamageTargets targets;
    for (const AreaInfo* cell : GetAreaCells(chip.cellPoint, row.Range))
        targets.emplace_back(cell->chip, delay, paint, hitId, cell->point);
    return targets;
}

Sequence AreaBombEffect::PlaySequence(UseRef<Chip> chip, const Table::tb_IngameSpecialChipMatch* row,
                                      Action onFinished) {
    // Taken before the first wait, since the chip may be gone or moved later; after the waits only
    // center is used.
    const Point2 center = chip->cellPoint;
    const FxPlace place = FxOnBoard(BoardSpace::CellToPosition(center));
    if (!row->StartFx.empty()) {
        chip->SetOverlayAlpha(0);
        FxManager::PlayFx(row->StartFx, place);
        co_await IngameClock::Wait(row->StartFxDelay);
    }
    StageMainBoard::PlayShake();
    FxManager::PlayFx(row->FxName, place);

    const auto inner = GetAreaCells(center, row->SplashRange1);
    auto outer = GetAreaCells(center, row->SplashRange2);
    // With ranges 1 and 2 the inner 5 cells would be pushed twice; without them 16 remain.
    std::erase_if(outer, [&](AreaInfo* cell) { return std::ranges::find(inner, cell) != inner.end(); });
    co_await IngameClock::Wait(row->DelaySplashTime1);
    PushAway(row->SplashActionBundle, center, inner);
    co_await IngameClock::Wait(row->DelaySplashTime2);
    PushAway(row->SplashActionBundle, center, outer);
    co_await IngameClock::Wait(row->DelayAfterFX);
    onFinished();
    Board::GetInstance()->OnSpecialEffectFinished(AreaInfoManager::GetArea(center));
}
