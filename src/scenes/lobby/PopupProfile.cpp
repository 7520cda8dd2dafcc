#include "scenes/lobby/PopupProfile.h"
#include "engine/base/Log.h"

DESCRIBED(PopupProfile)

void PopupProfile::ShowProfile(const PMUserProfileDetail&) {
    NOT_BUILT();
}
