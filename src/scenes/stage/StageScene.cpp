#include "scenes/stage/StageScene.h"
#include "board/Chip.h"
#include "board/ChipEventQueue.h"
#include "core/GameManager.h"
#include "core/Lessons.h"
#include "core/SceneLoadingManager.h"
#include "scenes/stage/IngameItemManager.h"
#include "scenes/stage/IngameTouchInput.h"
#include "scenes/stage/StageSceneUI.h"
#include "tables/Names.h"
#include "tables/TableManager.h"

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
    if (auto* input = GetTouchInput()) input->ForgetTouch();
    if (auto* hud = StageSceneUI::GetInstance(); hud && closeOption) hud->CheckCloseOption();
    if (clearSelectFx) ClearSelectFx();
}

void StageScene::RestoreControl() {
    if (board->isStageFinished) return;
    SetBoardInputEnabled(true);
    board->MarkForRescan();
    board->StopHintTimer();
    board->StartBoardLoop();
}

int StageScene::GetLowTurnThreshold() const {
    return TableManager::GetConstInt(ConstKey::LowTurns);
}

void StageScene::ForceFailStage() {
    skipTurnAddOffer = true;
    FinishStage(false);
}

void StageScene::ResumeStageAfterEnd() {
    board->isStageFinished = board->isStageEnding = board->isSwapping = false;
    board->damageLists.Clear();
    SetBoardInputEnabled(true);
    board->StopHintTimer();
    board->StartBoardLoop();
}

// ---- Life cycle ----

void StageScene::OnCreated() {
    board = GetObject()->GetOrAdd<Board>();
    board->onRested = {this, &StageScene::OnRested};
    board->onMoveCommitted = {this, &StageScene::OnMoveCommitted};
    board->onSpecialFired = {this, &StageScene::OnSpecialFired};
    board->onTargetsGone = {this, &StageScene::CancelBooster};
    SceneSingleton::OnCreated();
}

bool StageScene::ProcessEsc() {
    if (auto* hud = StageSceneUI::GetInstance(); hud && !Lessons::isPlaying) hud->OpenExitPopup();
    return true;
}

void StageScene::OnScreenOpenedAbove() {
    if (canSwipe) StartSequence(WaitBelowScreen()); // Without input, whoever took it gives it back.
}

Sequence StageScene::WaitBelowScreen() {
    SetBoardInputEnabled(false);
    co_await NextFrame(); // The other screen counts as shown from the next frame on.
    co_await WaitForOwnScreen();
    if (IsPlayable()) SetBoardInputEnabled(true);
}

bool StageScene::HasScreenAbove() {
    return GameManager::GetCurrentSceneType() != SceneLoadingManager::GetMainSceneType();
}

Sequence StageScene::WaitForOwnScreen() {
    while (HasScreenAbove()) co_await NextFrame();
}
