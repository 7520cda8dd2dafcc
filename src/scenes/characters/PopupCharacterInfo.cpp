#include "scenes/characters/PopupCharacterInfo.h"
#include "engine/base/Log.h"

DESCRIBED(PopupCharacterInfo)

void PopupCharacterInfo::SetupCharacter(int, bool) {
    NOT_BUILT();
}
