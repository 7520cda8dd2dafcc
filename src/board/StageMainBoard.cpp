/*
 * Pairs the DESCRIBE list of the header with its DESCRIBED counterpart.
 */
#include "board/StageMainBoard.h"
#include "engine/base/Log.h"

DESCRIBED(StageMainBoard)

Vector3 StageMainBoard::GetBoardPanelPosition() {
    NOT_BUILT();
    return {};
}
