// Lessons and the story as the screens see them. TutorialManager, which stands above the screens, plays them.
#pragma once
#include "rules/stages/IngameState.h"

enum class PopupId : int;

class Lessons {
public:
    inline static bool& isPlaying = IngameState::IsLessonPlaying; // the rules ask it too
    inline static bool isIntroPlaying = false;
    static bool IsBusy() { return isPlaying || isIntroPlaying || isFollowUpDue; } // or another follows at once

    static Lessons& Get() { return player(); } // from its first use on they begin when they are due
    virtual void PlayIntro() = 0;
    virtual void FinishTutorial(int id, bool isSkipped) = 0; // whether it runs or not
    virtual void SkipTutorial(bool forced) = 0;              // else only when its row allows it
    virtual void EndTutorial() = 0;                          // unrecorded: it comes again
    virtual std::vector<PopupId> GetAllowedPopups() const = 0;

protected:
    ~Lessons() = default;
    inline static Lessons& (*player)() = nullptr; // makes who plays them
    inline static bool isFollowUpDue = false;
};
