#include "scenes/stage/PopupStageStart.h"
#include "engine/base/Log.h"

DESCRIBED(PopupStageStart)

void PopupStageStart::Setup(IngameType, bool) {
    NOT_BUILT();
}
