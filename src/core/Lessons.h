// Lessons and the story as the screens see them. TutorialManager, which stands above the screens, plays them.
#pragma once
#include "rules/stages/IngameState.h"

enum class PopupId : int;

class Lessons {
public:
    inline static bool& isPlaying = IngameState::IsLessonPlaying; // the rules ask for it too
    inline static bool isIntroPlaying = false;
    static bool IsBusy() { return isPlaying || isIntroPlaying || isFollowUpDue; } // or one follows at once

    static Lessons& Get() { return player(); } // after its first use lessons begin when they are due
    virtual void PlayIntro() = 0;
    virtual void FinishTutorial(int id, bool isSkipped) = 0; // also for a lesson that doesn't run
    virtual void SkipTutorial(bool forced) = 0;              // false: only when its row allows it
    virtual void EndTutorial() = 0;                          // records nothing, so the lesson comes again
    virtual std::vector<PopupId> GetAllowedPopups() const = 0;

protected:
    ~Lessons() = default;
    inline static Lessons& (*player)() = nullptr; // creates the player of lessons
    inline static bool isFollowUpDue = false;
};
