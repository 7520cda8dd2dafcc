#include "board/StageMainBoard.h"
#include "engine/base/Log.h"

Vector3 StageMainBoard::GetBoardPanelPosition() {
    NOT_BUILT();
    return {};
}
