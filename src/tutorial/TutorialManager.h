// Starts lessons when their condition is met, and runs them, one at a time.
#pragma once
#include "core/Lessons.h"
#include "engine/scene/Condition.h"
#include "rules/tutorial/TutorialTriggers.h"
#include "tutorial/TutorialScript.h"
#include "util/MonoSingleton.h"

namespace Table {
struct tb_Tutorial;
}
struct TutorialTriggerEvent;

class TutorialManager : public MonoSingleton<TutorialManager>, public Lessons {
public:
    void PlayIntro() override;
    void FinishTutorial(int id, bool isSkipped) override;
    void SkipTutorial(bool forced) override;
    void EndTutorial() override;
    std::vector<PopupId> GetAllowedPopups() const override;

    void Play(const Table::tb_Tutorial& row, std::vector<TutorialScript::Step> steps);

    // ---- For the steps ----
    // Waits for anything but a tap. If nothing loads or is open for a long time and the condition still doesn't hold,
    // the lesson ends.
    static Sequence WaitFor(Condition condition, bool isForPopup = false);
    static void GrantReward(); // Gives the running lesson's reward, once.
    static void JumpOver(int steps);

    void Init() override;
    void OnMainSceneLeft(SceneType next) override;

private:
    void OnTutorialTrigger(TutorialTriggerEvent& event);
    bool StartTutorial(const Table::tb_Tutorial& row); // False if its script can't be played.
    Sequence RunScript();
    Sequence RunSteps();
    Sequence RaiseCompleted(int id);
    static void GrantReward(const Table::tb_Tutorial& row);

    static const bool isRegistered_;
    const Table::tb_Tutorial* current_ = nullptr;
    std::vector<TutorialScript::Step> steps_;
    int next_ = 0; // Index of the next step.
    SequenceRef run_;
    DESCRIBE(TutorialManager, MonoSingleton<TutorialManager>)
};
