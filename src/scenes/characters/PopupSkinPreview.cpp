#include "scenes/characters/PopupSkinPreview.h"
#include "engine/base/Log.h"

void PopupSkinPreview::SetupSkin(int, bool, bool) {
    NOT_BUILT();
}
