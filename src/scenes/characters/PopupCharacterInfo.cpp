#include "scenes/characters/PopupCharacterInfo.h"
#include "engine/base/Log.h"

void PopupCharacterInfo::SetupCharacter(int, bool) {
    NOT_BUILT();
}
