/*
 * Draws the button of one stage and handles its click. Setup binds the stage and ShowState then
 * picks the normal or the night look from the player's progress, with RefreshStars setting the
 * stars at rest. AddStars plays new stars one after another; meanwhile isLighting_ keeps ShowState
 * from redrawing, until EndLighting or OnHidden clears it. Speech is passed on to the bubble, if
 * there is one.
 */
#include "scenes/lobby/StageButtonInfo.h"
#include "core/SoundManager.h"
#include "engine/animation/Tween.h"
#include "engine/widgets/Label.h"
#include "rules/stages/IngameState.h"
#include "rules/stages/SavedStage.h"
#include "scenes/lobby/LobbyScene.h"
#include "scenes/lobby/UICharacterSpeechBubble.h"
#include "tables/IngameStage.h"
#include "ui/FigureObject.h"
#include "ui/Parts.h"
#include "userdata/UserData.h"
#include "util/GameIds.h"

DESCRIBED(StageButtonInfo)

namespace {
constexpr int NightIcon = 3, AllStars = 3;
constexpr float StarPause = 0.3f; // Seconds between two new stars.

// An index outside the list, such as -1, hides every object.
void ShowOnly(const std::vector<Ref<SceneObject>>& objects, int index) {
    for (int i = 0; i < int(objects.size()); ++i) SetShown(objects[i], i == index);
}
}

void StageButtonInfo::Setup(int stageId) {
    this->stageId = stageId;
    stageRow = Table::IngameStage.TryGetIngameStageById(stageId);
    isLighting_ = false;
}

void StageButtonInfo::ShowState() {
    // A redraw while stars light up would jump them to their end and switch their tweens off.
    if (!stageRow || isLighting_) return;
    UserData::IsNightMode() ? SetupNightMode() : SetupNormalMode();
}

void StageButtonInfo::ShowProcess(ProcessType process, int icon) {
    ShowOnly(processObj, process);
    ShowOnly(oldDifficulties, process == Old ? icon : -1);
    ShowOnly(curDifficulties, process == Cur ? icon : -1);
    ShowOnly(nextDifficulties, process == Next ? icon : -1);
    if (process == Old) labelOldStage->SetText(std::to_string(stageId));
    if (process == Cur) labelStage->SetText(std::to_string(stageId));
}

void StageButtonInfo::ShowNightGlow(bool isShown) {
    SetShown(objNightGlow, isShown);
}

void StageButtonInfo::SetupNormalMode() {
    const int reached = UserData::GetMaxStageId();
    // With stage 12 reached, 11 is Old, 12 is Cur and 13 is Next. Difficulties count from 1 and
    // the icons from 0.
    ShowProcess(stageId < reached ? Old : stageId == reached ? Cur : Next, int(stageRow->Difficult) - 1);
    if (stageId >= reached) return;
    if (const auto* block = UserData::SavedStage::GetSavedStage(stageId)) starCount = block->starCount;
    // With 3 stars saved and 2 of them just added, the button starts at 1, which leaves the other
    // two for AddStars.
    if (stageId == UserData::GetCurrentStageId() && IngameState::Outcome.addedStars > 0) // New stars light up later.
        starCount = std::max(0, starCount - IngameState::Outcome.addedStars);
    RefreshStars();
}

void StageButtonInfo::SetupNightMode() {
    // At night the reached stage itself does not count yet: with 12 reached, 11 is the last open
    // one. OnClicked_Stage keeps the same limit.
    const bool isReached = stageId < UserData::GetMaxStageId();
    ShowProcess(isReached ? Old : Next, NightIcon);
    if (!isReached) return;
    RefreshStars();
    SetShown(objNightModeStarClear, UserData::SavedStage::IsNightCleared(stageId));
}

// ---- Stars ----

void StageButtonInfo::RefreshStars() {
    const bool isNight = UserData::IsNightMode();
    SetShown(objNormalModeStarClear, !isNight);
    SetShown(objNightModeStar, isNight);
    if (isNight) return SetShown(twsNightModeStar, true);
    SetShown(objStarAllClear, starCount == AllStars);
    SetShown(objStarClear, starCount != AllStars);
    for (int i = 0; i < int(twsStars.size()); ++i) {
        SetShown(twsStars[i], i < starCount);
        // Jumping to the end first gives each star its final scale, even if an earlier tween was
        // cut short.
        twsStars[i]->JumpToEnd();
        twsStars[i]->SetEnabled(false);
    }
}

void StageButtonInfo::AddStars(int count) {
    const int first = starCount;
    starCount = std::min(first + count, AllStars);
    // Nothing to light means no tween that would finish, so isLighting_ must not be set here, or
    // ShowState would stay blocked.
    if (starCount == first) return;
    isLighting_ = true;
    for (int i = first; i < starCount; ++i) {
        TweenScale& star = *twsStars[i];
        SetShown(&star, true);
        // An earlier run may have left its end callback on this star, which need not be the last
        // one now.
        star.onFinished.Clear();
        // Going from 1 star to 3, the second star starts at once and the third after 0.3 seconds.
        star.delay = StarPause * float(i - first);
        star.ResetToStart();
        star.PlayForward();
    }
    // Only the last star ends the run, since its delay is the longest.
    twsStars[starCount - 1]->onFinished.Set({this, [this] { StartSequence(EndLighting()); }});
}

Sequence StageButtonInfo::EndLighting() {
    co_await Seconds(StarPause);
    if (starCount == AllStars) {
        SetShown(objStarAllClear, true);
        // Both pictures overlap for one frame, so the button is never without one during the
        // change.
        co_await NextFrame();
        SetShown(objStarClear, false);
    }
    isLighting_ = false;
}

void StageButtonInfo::OnHidden() {
    // starCount already holds the final number, so a run cut short by hiding settles there, and
    // ShowState is free again.
    if (std::exchange(isLighting_, false)) RefreshStars();
}

// ---- What its animal says ----

void StageButtonInfo::ShowSpeechForState(int characterId, CharacterAniState state, float seconds) {
    if (!speechBubble) return;
    speechBubble->SetCharacter(characterId);
    switch (state) {
    case CharacterAniState::Side_Hello:
    case CharacterAniState::Side_Hello_L: return speechBubble->ShowHello(seconds);
    case CharacterAniState::Side_Happy:
    case CharacterAniState::Side_Happy_L: return speechBubble->ShowHappy(seconds);
    case CharacterAniState::Side_Sad:
    case CharacterAniState::Side_Sad_L: return speechBubble->ShowSad(seconds);
    default: return;
    }
}

void StageButtonInfo::ShowHelloSpeech(int characterId, float seconds) {
    ShowSpeechForState(characterId, CharacterAniState::Side_Hello, seconds);
}
void StageButtonInfo::HideSpeech() {
    if (speechBubble) speechBubble->Hide();
}

// ---- Play ----

void StageButtonInfo::OnClicked_Stage() {
    const bool isNight = UserData::IsNightMode();
    // The night limit is one stage lower: with 12 reached, normal play opens up to 12 and night
    // play up to 11.
    if (stageId > UserData::GetMaxStageId() - int(isNight)) return;
    SoundManager::PlayButtonSound();
    // Night stages are asked for by the normal id plus an offset, while stageId itself stays the
    // normal one.
    LobbyScene::OpenStageStart(isNight ? IngameType::Night : IngameType::Normal,
                               stageId + (isNight ? Stages::NightIdOffset : 0));
}
