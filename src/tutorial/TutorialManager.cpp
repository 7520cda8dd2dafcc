#include "tutorial/TutorialManager.h"
#include "engine/base/Log.h"

bool TutorialManager::HasPendingLevelClearTutorial(int) {
    NOT_BUILT();
    return false;
}
