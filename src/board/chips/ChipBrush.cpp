/*
 * Paints the lawn around the chip when it enters a cell, loses its bind or has hit the cover below
 * it. PaintAround does the work for all three and does nothing while the chip is bound.
 */
#include "board/chips/ChipBrush.h"
#include "board/Board.h"
#include "board/cells/AreaInfoManager.h"
#include "board/chips/ChipUnit.h"
#include "board/gimmicks/CoverBlockHandler.h"
#include "board/gimmicks/GimmickManager.h"
#include "engine/render/SpriteRenderer.h"
#include "tables/IngameObject.h"

DESCRIBED(ChipBrush)

void ChipBrush::InitFromRecord(int x, int y, ObjectRow row, const LayerInfoRef& /*layer*/) {
    // The root object itself serves as the view, and it is set before the base class does its
    // part.
    viewRoot = rootObject;
    viewUnit = rootObject ? rootObject->Get<ChipUnit>() : nullptr;
    Chip::InitFromRecord(x, y, row, {});
    if (viewUnit) viewUnit->SetSortingOrder(30);
}

void ChipBrush::PaintAround(AreaInfo* cell) {
    if (!cell || IsBound()) return;
    cell->TryPaintSlot(PaintBy::Brush);
    using enum Direction;
    for (const Direction side : {Top, Bottom, Left, Right, TopLeft, TopRight, BottomLeft, BottomRight})
        if (AreaInfo* beside = cell->GetSideArea(side)) beside->TryPaintSlot(PaintBy::Brush);
}

bool ChipBrush::TryDamage(PendingDamage hit) {
    const AreaInfo* cell = GetCell();
    return (IsBound() || (cell && cell->HasSlotCover())) && Chip::TryDamage(hit);
}

// The hit went on to the cover below.
void ChipBrush::OnDamageFinished(AreaInfo* cell) {
    // The cover takes a hit of 1, however strong the damage was, and the lawn grows only if HitNow
    // reports success.
    if (cell && cell->HasSlotCover() && GimmickManager::GetCoverBlockHandler().HitNow(cell, 1)) PaintAround(cell);
}

void ChipBrush::OnEnterCell() {
    if (Board::GetInstance()->isSwapping) return;
    AreaInfo* cell = AreaInfoManager::GetArea(movePoint);
    if (cell && (!cell->chip || cell->chip->record->IsGravity)) PaintAround(cell);
}

void ChipBrush::ShiftSortingOrder(int offset) {
    if (!viewRoot) return;
    for (SpriteRenderer* sprite : viewRoot->GetAllBelow<SpriteRenderer>()) {
        sprite->sortingLayer = SortingLayer::IngameChip;
        // The offset is added to the present order, so two calls with 10 raise it by 20.
        sprite->sortingOrder += offset;
    }
}
