#include "scenes/characters/PopupSkinPreview.h"
#include "engine/base/Log.h"

DESCRIBED(PopupSkinPreview)

void PopupSkinPreview::SetupSkin(int, bool, bool) {
    NOT_BUILT();
}
