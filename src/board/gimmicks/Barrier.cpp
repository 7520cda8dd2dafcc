/*
 * Sets up a pooled wall on the border of its cell and, when it breaks, plays its effect and gives
 * it back.
 */
#include "board/gimmicks/Barrier.h"
#include "board/Directions.h"
#include "tables/IngameObject.h"
#include "ui/FxManager.h"
#include "util/PoolManager.h"

DESCRIBED(Barrier)

void Barrier::Init(BarrierKind kind, Direction side, const Table::tb_IngameObject* row) {
    this->kind = kind;
    row_ = row;
    GetObject()->SetLocalPosition(Directions::ToVector(side) * BoardSpace::HalfCell);
}

void Barrier::Break() {
    FxManager::PlayFx(row_->BreakFx, {.parent = GetObject()->Parent(), .target = GetObject()});
    // The pool gets it back undimmed, ready for its next use.
    SetDim(false);
    PoolManager::Despawn(GetObject());
}

void Barrier::SetDim(bool dim) {
    colors_.SetDimmed(*GetObject(), dim, ColorDefine::LightGray);
}
