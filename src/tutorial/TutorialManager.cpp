#include "tutorial/TutorialManager.h"
#include "engine/base/Log.h"

DESCRIBED(TutorialManager)

void TutorialManager::PlayIntro() {
    NOT_BUILT();
}
bool TutorialManager::IsTutorialCompleted(int) {
    NOT_BUILT();
    return true;
}
void TutorialManager::FinishTutorial(int, bool /*isSkipped*/) {
    NOT_BUILT();
}
bool TutorialManager::HasPendingLevelClearTutorial(int) {
    NOT_BUILT();
    return false;
}
std::vector<PopupId> TutorialManager::GetAllowedPopups() {
    NOT_BUILT();
    return {};
}
void TutorialManager::SkipTutorial(bool /*forced*/) {
    NOT_BUILT();
}
bool TutorialManager::HasPendingOverClearLevelModeTutorial(const std::string&) {
    NOT_BUILT();
    return false;
}
bool TutorialManager::HasPendingEnterNightLobbyTutorial() {
    NOT_BUILT();
    return false;
}
