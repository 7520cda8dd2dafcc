#include "scenes/lobby/HeartPockets.h"
#include "engine/base/Log.h"

DESCRIBED(PopupHeartPocket)
DESCRIBED(PopupNightHeartPocket)

void PopupHeartPocket::Setup(bool /*isFromStageStart*/) {
    NOT_BUILT();
}

void PopupNightHeartPocket::Setup(bool /*isFromStageStart*/) {
    NOT_BUILT();
}
