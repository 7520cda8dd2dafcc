#include "scenes/lobby/PopupProfile.h"
#include "engine/base/Log.h"

void PopupProfile::ShowProfile(const PMUserProfileDetail&) {
    NOT_BUILT();
}
