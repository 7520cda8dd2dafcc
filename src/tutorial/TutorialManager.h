// Starts tutorials when their condition is met, and runs them.
#pragma once
#include "util/MonoSingleton.h"
#include "util/PopupId.h"

class TutorialManager : public MonoSingleton<TutorialManager> {
public:
    inline static bool IsPlaying = false;
    static std::vector<PopupId> GetAllowedPopups(); // that the running tutorial lets open
    static void SkipTutorial(bool forced);          // else only when its row allows it

    static bool HasPendingLevelClearTutorial(int stageId);
    static bool HasPendingOverClearLevelModeTutorial(const std::string& progress); // "Mode,level"
    static bool HasPendingEnterNightLobbyTutorial();
    DESCRIBE(TutorialManager, MonoSingleton<TutorialManager>)
};
