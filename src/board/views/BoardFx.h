// Effects that play on the board, over its chips.
#pragma once
#include "board/views/StageMainBoard.h"
#include "ui/FxManager.h"

inline FxPlace FxOnBoard(Vector3 position) {
    return {.parent = StageMainBoard::GetLayerTransform(BoardLayer::FX), .position = position};
}
