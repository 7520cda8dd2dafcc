// Starts tutorials when their condition is met, and runs them, one at a time.
#pragma once
#include "engine/scene/Condition.h"
#include "rules/stages/IngameState.h"
#include "rules/stages/TutorialTriggers.h"
#include "tutorial/TutorialScript.h"
#include "util/MonoSingleton.h"

namespace Table {
struct tb_Tutorial;
}
struct TutorialTriggerEvent;

class TutorialManager : public MonoSingleton<TutorialManager> {
public:
    inline static bool& isPlaying = IngameState::IsLessonPlaying; // the rules ask it too
    inline static bool isIntroPlaying = false;
    static bool IsBusy() { return isPlaying || isIntroPlaying || isFollowUpDue_; } // or another follows at once
    static void PlayIntro();

    static bool IsTutorialCompleted(int id);
    static void FinishTutorial(int id, bool isSkipped); // whether it runs or not
    static void SkipTutorial(bool forced);              // else only when its row allows it
    static void EndTutorial();                          // unrecorded: it comes again
    static std::vector<PopupId> GetAllowedPopups();     // that the running tutorial lets open

    static bool HasPendingLevelClearTutorial(int stageId);
    static bool HasPendingOverClearLevelModeTutorial(const std::string& progress); // "Mode,level"
    static bool HasPendingEnterNightLobbyTutorial();

    // ---- For the steps ----
    // For all but taps: when nothing loads, plays or stands open for long and it still doesn't hold, the tutorial ends.
    static Sequence WaitFor(Condition condition);
    static void GrantReward(); // of the running one, once
    static void JumpOver(int steps);

    void Init() override;
    void OnMainSceneLeft(SceneType next) override;

private:
    void OnTutorialTrigger(TutorialTriggerEvent& event);
    bool StartTutorial(const Table::tb_Tutorial& row); // false: its script can't be played
    Sequence RunScript();
    Sequence RunSteps();
    Sequence RaiseCompleted(int id);
    static void GrantReward(const Table::tb_Tutorial& row);

    inline static bool isFollowUpDue_ = false;
    const Table::tb_Tutorial* current_ = nullptr;
    std::vector<TutorialScript::Step> steps_;
    int next_ = 0; // step
    SequenceRef run_;
    DESCRIBE(TutorialManager, MonoSingleton<TutorialManager>)
};

namespace Tutorials {
bool RaiseStageProgressTriggers();
bool HasStageProgressTutorial();
}
