/*
 * Runs the story as one sequence at a time, held in routine_. A step shows its object, hides the
 * one before, lets its clip run out and moves on through Next; a tap takes the same way earlier.
 * After the last step Close leads to Finish, which calls back whoever started the view and raises
 * the intro's trigger. Open exit popups hold the story between steps and before the end.
 */
#include "tutorial/UIIntroView.h"
#include "core/SoundManager.h"
#include "engine/animation/ClipPlayer.h"
#include "engine/scene/Frame.h"
#include "engine/widgets/Label.h"
#include "tables/Texts.h"
#include "tutorial/TutorialScene.h"
#include "ui/PopupScene.h"
#include "ui/UICurtainAnimation.h"
#include "util/GameEvents.h"
#include "util/PopupId.h"

DESCRIBED(UIIntroView)

namespace {
// Indices into arrayStepObj and arrayAnimator, so both need at least seven entries. PlayStep also
// looks at the object before its own, down to index 2, which may be null.
constexpr int FirstStep = 3, LastStep = 6;
constexpr std::string_view Music = "meadow", RewardSound = "fanfare";

bool IsPlayerStaying() { // False while the game asks whether to leave it.
    return !PopupScene::IsActive(PopupId::GameExit);
}
}

// ---- The story ----

void UIIntroView::Start(const Action& onFinished) {
    for (const LabelTextKeyPair& text : arrayLabelTextKeyPair) Texts::SetLocaleText(text.label, text.localeKey);
    onFinished_ = onFinished;
    ResetSteps();
    SoundManager::PlayBgmNow(Music);
    GoToStep(FirstStep);
}

void UIIntroView::GoToStep(int step) {
    step_ = step;
    isPlaying = true;
    isStepPlaying_ = false;
    StopSequence(routine_);
    StartSequence(routine_, PlayStep(step));
}

Sequence UIIntroView::PlayStep(int step) {
    const Ref<ClipPlayer> animation = arrayAnimator[size_t(step)];
    arrayStepObj[size_t(step)]->SetActive(true);
    if (arrayStepObj[size_t(step) - 1]) arrayStepObj[size_t(step) - 1]->SetActive(false);
    if (animation->clip) {
        animation->Play();
        animation->Sample();
    }
    co_await NextFrame(); // A tap in its first frame is meant for the step before.
    isStepPlaying_ = true;
    // Counts as done from the start for the other steps, so the sound belongs to the last one and
    // plays once.
    bool isRewarded = step != LastStep;
    for (float time = 0; animation->clip && animation->IsPlaying(); time += Time::Delta()) {
        if (!isRewarded && time >= rewardSoundSeconds) {
            SoundManager::PlaySound(RewardSound);
            isRewarded = true;
        }
        co_await NextFrame();
    }
    isStepPlaying_ = false;
    co_await Until(IsPlayerStaying);
    // Has to stay last: Next replaces routine_, the sequence that this code runs in.
    Next(false);
}

void UIIntroView::Next(bool withCurtain) {
    if (step_ < LastStep) return GoToStep(step_ + 1);
    StopSequence(routine_);
    StartSequence(routine_, Close(withCurtain));
}

Sequence UIIntroView::Close(bool withCurtain) {
    if (withCurtain) {
        uiCurtainAnimation->GetObject()->SetActive(true);
        uiCurtainAnimation->Play(UICurtainAnimation::CurtainKind::Open);
        co_await uiCurtainAnimation->WaitUntilDone();
        uiCurtainAnimation->GetObject()->SetActive(false);
    }
    co_await Until(IsPlayerStaying);
    Finish();
}

void UIIntroView::Finish() {
    isStepPlaying_ = false;
    isPlaying = false;
    // The callback is taken out before it is called, so one that starts the view again keeps its
    // new callback.
    std::exchange(onFinished_, {})();
    if (TutorialScene* scene = TutorialScene::GetInstance()) scene->Clear();
    EventBus::GetEvent<TutorialTriggerEvent>().SetTrigger(TutorialTrigger::CompleteIntro).SetTriggerValue("").Raise();
}

void UIIntroView::OnClicked_Step() {
    if (!isStepPlaying_ || uiCurtainAnimation->IsPlaying()) return;
    // Clears isStepPlaying_ as well, so a second tap can't skip another step or start a second
    // closing.
    ResetSteps();
    Next(true);
}

void UIIntroView::ResetSteps() {
    StopSequence(routine_);
    isStepPlaying_ = false;
    for (const auto& step : arrayStepObj)
        if (step) step->SetActive(false);
    for (const auto& animation : arrayAnimator) {
        if (!animation) continue;
        animation->Rewind();
        // Applies the rewound time, so the pictures go back to their first pose before the clip
        // stops.
        animation->Sample();
        animation->Stop();
    }
}
