/*
 * Answers false for each trigger, and reads neither condition nor value.
 */
#include "util/TutorialTriggers.h"
#include "engine/base/Log.h"

namespace GameUtil {
bool CheckTutorialTrigger(TutorialTrigger /*trigger*/, std::string_view /*condition*/, std::string_view /*value*/) {
    NOT_BUILT();
    return {};
}
}
