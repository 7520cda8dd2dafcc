#include "scenes/stage/StageScene.h"
#include "board/chips/Chip.h"
#include "board/StageMissionManager.h"
#include "core/GameManager.h"
#include "core/Lessons.h"
#include "core/SceneLoadingManager.h"
#include "engine/device/Application.h"
#include "scenes/stage/IngameItemManager.h"
#include "scenes/stage/IngameTouchInput.h"
#include "scenes/stage/StageSceneUI.h"
#include "tables/Names.h"
#include "tables/TableManager.h"
#include "ui/PopupScene.h"
#include "util/PopupId.h"

DESCRIBED(StageScene)

using enum Direction;

StageScene::StageScene() : items_(std::make_unique<IngameItemManager>()) {}
StageScene::~StageScene() = default;

IngameItemManager& StageScene::GetIngameItemManager() {
    return *Current().items_;
}

IngameTouchInput* StageScene::GetTouchInput() const {
    return Get<IngameTouchInput>();
}

void StageScene::CancelPendingInput() {
    if (auto* input = GetTouchInput()) input->ResetTouch();
    if (auto* hud = StageSceneUI::GetInstance()) hud->CheckCloseOption();
}

static Sequence CallAfter(int ticks, Action callback) {
    co_await Frames(ticks);
    callback();
}
void StageScene::InvokeAfterTicks(int ticks, const Action& callback) {
    StartSequence(CallAfter(ticks, callback));
}

void StageScene::RestoreControl() {
    if (board->IsDecided()) return;
    moves.SetEnabled(true);
    board->MarkForRescan();
    board->StopHintTimer();
    board->StartBoardLoop();
}

int StageScene::GetLowTurnThreshold() const {
    return TableManager::GetConstInt(ConstKey::LowTurns);
}

void StageScene::ResumeStageAfterEnd() {
    board->Resume();
    moves.SetEnabled(true);
    board->StopHintTimer();
    board->StartBoardLoop();
}

// ---- Life cycle ----

void StageScene::OnCreated() {
    board = GetObject()->GetOrAdd<Board>();
    board->onRested = {this, &StageScene::OnRested};
    board->onMoveCommitted = {this, &StageScene::OnMoveCommitted};
    board->onSpecialFired = {this, [this](const Chip& chip) { bonus.OnSpecialFired(chip); }};
    board->onTargetsGone = {this, &StageScene::CancelBooster};
    SceneSingleton::OnCreated();
}

bool StageScene::OnBackKey() {
    if (auto* hud = StageSceneUI::GetInstance(); hud && !Lessons::isPlaying) hud->OpenExitPopup();
    return true;
}

// Closing the window asks the same question as the back key; closing it again confirms. A stage that is already won is
// stored first: its bonus is calculated at once, and then the game closes by itself.
bool StageScene::AskBeforeClosing() {
    auto* hud = StageSceneUI::GetInstance();
    recorder_.LeaveWin();
    if (!hud || !recorder_.IsRunning()) return false;
    if (isStart && StageMissionManager::AreAllMissionsComplete()) {
        isClosing_ = true;
        hud->SkipBonus();
        return true;
    }
    if (isLost_ || PopupScene::IsActive(PopupId::StageExit) || Application::IsSessionOver()) return false;
    if (!IsPlayable()) { // It begins, its last move or a friend may still save it, or bought turns are on their way.
        if (lateQuestion_) return false;
        StartSequence(lateQuestion_, AskOnceDecided());
        return true;
    }
    if (HasScreenAbove()) SceneLoadingManager::GetController(GameManager::GetCurrentSceneType())->CloseScene();
    if (Lessons::isPlaying)
        SceneLoadingManager::GetController(SceneType::Tutorial)->OnBackKey();
    else
        hud->OpenExitPopup();
    return PopupScene::GetOpenPopupCount() > 0;
}

Sequence StageScene::AskOnceDecided() {
    co_await Until([this] { return IsPlayable() || isLost_ || StageMissionManager::AreAllMissionsComplete(); });
    if (!AskBeforeClosing()) Application::Quit();
}

void StageScene::OnScreenOpenedAbove() {
    if (moves.canSwipe)
        StartSequence(WaitBelowScreen()); // If input is off already, the code that disabled it restores it.
}

Sequence StageScene::WaitBelowScreen() {
    moves.SetEnabled(false);
    co_await NextFrame(); // The other screen counts as shown from the next frame on.
    co_await WaitForOwnScreen();
    if (IsPlayable()) moves.SetEnabled(true);
}

bool StageScene::HasScreenAbove() {
    return GameManager::GetCurrentSceneType() != SceneLoadingManager::GetMainSceneType();
}

Sequence StageScene::WaitForOwnScreen() {
    while (HasScreenAbove()) co_await NextFrame();
}
