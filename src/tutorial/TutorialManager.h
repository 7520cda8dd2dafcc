// Starts tutorials when their condition is met, and runs them.
#pragma once
#include "util/MonoSingleton.h"
#include "util/PopupId.h"

class TutorialManager : public MonoSingleton<TutorialManager> {
public:
    inline static bool IsPlaying = false;
    inline static bool IsIntroPlaying = false;
    static bool IsBusy() { return IsPlaying || IsIntroPlaying; } // or another follows at once
    static void PlayIntro();
    static bool IsTutorialCompleted(int id);
    static void FinishTutorial(int id, bool isSkipped);
    static std::vector<PopupId> GetAllowedPopups(); // that the running tutorial lets open
    static void SkipTutorial(bool forced);          // else only when its row allows it

    static bool HasPendingLevelClearTutorial(int stageId);
    static bool HasPendingOverClearLevelModeTutorial(const std::string& progress); // "Mode,level"
    static bool HasPendingEnterNightLobbyTutorial();
    DESCRIBE(TutorialManager, MonoSingleton<TutorialManager>)
};
