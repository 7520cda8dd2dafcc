// Starts tutorials when their condition is met, and runs them.
#pragma once
#include "core/MonoSingleton.h"

class TutorialManager : public MonoSingleton<TutorialManager> {
public:
    static bool HasPendingLevelClearTutorial(int stageId);
    DESCRIBE(TutorialManager, MonoSingleton<TutorialManager>)
};
