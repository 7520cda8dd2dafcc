#include "scenes/stage/StageScene.h"
#include "board/AreaInfoMgr.h"
#include "board/BoardSequences.h"
#include "board/BoardShuffler.h"
#include "board/ChipEventQueue.h"
#include "board/GenerateChipMgr.h"
#include "board/gimmicks/GimmickManager.h"
#include "board/GravityManager.h"
#include "board/MatchManager.h"
#include "board/ScoreManager.h"
#include "board/special/ChipLaunchManager.h"
#include "board/special/PrismEffect.h"
#include "board/special/SpecialChipManager.h"
#include "board/StageMissionMgr.h"
#include "core/GameManager.h"
#include "core/SceneLoadingManager.h"
#include "engine/base/Log.h"
#include "scenes/stage/IngameItemManager.h"
#include "scenes/stage/StageSceneUI.h"
#include "tables/Names.h"
#include "tables/TableManager.h"
#include "tutorial/TutorialManager.h"

DESCRIBED(StageScene)

using enum Direction;

StageScene::StageScene() : items_(std::make_unique<IngameItemManager>()) {}
StageScene::~StageScene() = default;

IngameItemManager& StageScene::GetIngameItemManager() {
    return *Current().items_;
}

// ---- Input permissions ----

void StageScene::SetBoardInputEnabled(bool on) {
    canPressSlot = canTapSpecialChip = canSwipe = on;
    isBoosterTargetMode = false;
}

void StageScene::CancelPendingInput(bool clearSelectFx, bool closeOption) {
    CancelBooster();
    if (auto* hud = StageSceneUI::GetInstance(); hud && closeOption) hud->CheckCloseOption();
    if (clearSelectFx) ClearSelectFx();
}

void StageScene::RestoreControl() {
    SetBoardInputEnabled(true);
    isReScanBoard = false;
    StopHintTimer();
    StartBoardLoop();
}

int StageScene::GetLowTurnThreshold() const {
    return TableManager::GetConstInt(ConstKey::LowTurns);
}

void StageScene::ForceFailStage() {
    skipTurnAddOffer = true;
    FinishStage(false);
}

void StageScene::ResumeStageAfterEnd() {
    isStageFinished = isStageEnding = isSwapping = false;
    damageLists.Clear();
    SetBoardInputEnabled(true);
    StopHintTimer();
    StartBoardLoop();
}

// ---- Life cycle ----

bool StageScene::ProcessEsc() {
    if (auto* hud = StageSceneUI::GetInstance(); hud && !TutorialManager::IsPlaying) hud->OpenExitPopup();
    return true;
}

void StageScene::OnScreenOpenedAbove() {
    if (canSwipe) StartSequence(WaitBelowScreen()); // else whoever took the input gives it back
}

Sequence StageScene::WaitBelowScreen() {
    SetBoardInputEnabled(false);
    co_await NextFrame(); // it shows only now
    co_await WaitForOwnScreen();
    if (IsPlayable()) SetBoardInputEnabled(true);
}

bool StageScene::HasScreenAbove() {
    return GameManager::GetCurrentSceneType() != SceneLoadingManager::GetMainSceneType();
}

Sequence StageScene::WaitForOwnScreen() {
    while (HasScreenAbove()) co_await NextFrame();
}
