// The interface through which screens use lessons and the story. TutorialManager, which is in a higher layer,
// implements it.
#pragma once
#include "rules/stages/IngameState.h"

enum class PopupId : int;

class Lessons {
public:
    inline static bool& isPlaying = IngameState::IsLessonPlaying; // The rules ask for it too.
    inline static bool isIntroPlaying = false;
    static bool IsBusy() { return isPlaying || isIntroPlaying || isFollowUpDue; } // Or another follows.

    static Lessons& Get() { return player(); } // After its first use lessons begin when they are due.
    virtual void PlayIntro() = 0;
    virtual void FinishTutorial(int id, bool isSkipped) = 0; // Also for a lesson that doesn't run.
    virtual void SkipTutorial(bool forced) = 0;              // Unless forced, only if its row allows it.
    virtual void EndTutorial() = 0;                          // Records nothing, so the lesson comes again.
    virtual std::vector<PopupId> GetAllowedPopups() const = 0;

protected:
    ~Lessons() = default;
    inline static Lessons& (*player)() = nullptr; // Creates the player of lessons.
    inline static bool isFollowUpDue = false;
};
