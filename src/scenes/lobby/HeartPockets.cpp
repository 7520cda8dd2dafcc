#include "scenes/lobby/HeartPockets.h"
#include "engine/base/Log.h"

void PopupHeartPocket::Setup(bool /*isFromStageStart*/) {
    NOT_BUILT();
}

void PopupNightHeartPocket::Setup(bool /*isFromStageStart*/) {
    NOT_BUILT();
}
