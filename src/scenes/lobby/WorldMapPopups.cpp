#include "scenes/lobby/WorldMapPopups.h"
#include "engine/base/Log.h"

DESCRIBED(PopupWorldmap)
DESCRIBED(PopupNightModeMoveGuide)

void PopupWorldmap::Setup(bool) {
    NOT_BUILT();
}
void PopupNightModeMoveGuide::Setup() {
    NOT_BUILT();
}
