// From the first picture of the board to the first move, and from each move to the next.
#include "scenes/stage/StageScene.h"
#include "board/ActionNames.h"
#include "board/AreaInfoMgr.h"
#include "board/BoardSequences.h"
#include "board/Chip.h"
#include "board/ChipEventQueue.h"
#include "board/gimmicks/CoverLayerHandler.h"
#include "board/gimmicks/GimmickManager.h"
#include "board/gimmicks/PaintSlotHandler.h"
#include "board/GravityManager.h"
#include "board/MatchManager.h"
#include "board/ObjectActionList.h"
#include "board/ScoreManager.h"
#include "board/special/ChipLaunchManager.h"
#include "board/special/PrismEffect.h"
#include "board/special/SpecialChipManager.h"
#include "board/StageMissionMgr.h"
#include "core/GameManager.h"
#include "core/SceneLoadingManager.h"
#include "rules/log/AnalyticsEvents.h"
#include "scenes/stage/IngameItemManager.h"
#include "tables/IngameStage.h"
#include "tables/Names.h"
#include "ui/PopupScene.h"

void StageScene::OnStageStart() {
    if (!isBoardBuilt_) {
        const Action leave = [] { SceneLoadingManager::ChangeScene(SceneType::Lobby, true); };
        if (!PopupScene::OpenNotice(NoticeId::StageTooEarly, leave, leave)) leave();
        return;
    }
    AnalyticsEvents::RaiseStageStart(IngameState::StageRecord->Id);
    StartSequence(GetBoardIntroSequence().Run({this, &StageScene::OnIntroFinished}));
}

void StageScene::OnIntroFinished() {
    UpdateBoardRect(boardOrigin, Direction::Invalid, false);
    UpdateBoardRect(boardOrigin, gravityDirection, true);
    RefreshBoardChipViews();
    GetIngameItemManager().ApplyScoreRateItem();
    StartTurnLoop({this, &StageScene::StartStageAbilities});
}

void StageScene::StartTurnLoop(const Action& callback) {
    isStageFinished = isStageEnding = isSwapping = false;
    damageLists.Clear();
    GetIngameItemManager().ApplyStartItems(callback ? callback : Action{this, &StageScene::GoOnWithPurchase});
}

// What came with the turns may have done the last goal, so the board is looked over before the player moves.
void StageScene::GoOnWithPurchase() {
    GetIngameItemManager().isPurchasePhase = false;
    RestoreControl();
}

// An item for which there was no cell is tried again after each move. The play goes on without one, too.
void StageScene::ResumeItemEffect(const Action& callback) {
    if (GetIngameItemManager().HasUnplacedItems()) {
        AreaInfoMgr::RefillRandomFillCells();
        if (AreaInfoMgr::HasRandomFillCells()) return StartTurnLoop(callback);
    }
    callback();
}

void StageScene::BeginFirstTurn() {
    isTurnLoopStarted = true;
    NextTurn();
    BeginStartSequence();
    isStart = true;
    isReScanBoard = false;
}

void StageScene::BeginStartSequence() {
    damageLists.Clear();
    isItemEffectPlaying = isStageFinished = isStageEnding = false;
    pendingGravityDirection = Direction::Invalid;
    SetBoardInputEnabled(true);
    GetBoardWaveEffect().StartWave(AreaWaveReason::StageStart, false, true);
    StartSequence(StartWaveSequence());
}

Sequence StageScene::StartWaveSequence() {
    if (const auto* delay = ObjectActionList::GetAction(ActionName::StageStart, ActionName::StartWaveDelay))
        co_await Seconds(delay->Duration);
    GetBoardWaveEffect().StartWave(AreaWaveReason::StageStart, false, false);
}

void StageScene::NextTurn() {
    const BoardScanFlags scans = std::exchange(initialScanFlags, BoardScanFlags::Invalid);
    isReScanBoard = false;
    GetBoardWaveEffect().StartPeriodic();
    GetScoreManager().ResetBlockCounts();
    GetSpecialChipManager().ResetTurnState();
    GetPrismEffect().ResetTurn();
    GetChipLaunchManager().ClearBusy();
    GimmickManager::GetPaintSlotHandler().FlushPaintedSlots(false, true);
    isComboReset = true;
    comboCount = 0;
    GameManager::SetTimeScale(1);
    combineDropDelay = 0;
    for (const auto& cell : AreaInfoMgr::AllCells())
        if (cell->chip) cell->chip->fallMotion.Reset();
    GravityManager::ResetAllDropPaths();
    if (scans == BoardScanFlags::Invalid) return StartHintTimer();

    if (int(scans) & int(BoardScanFlags::MatchCheck)) GetChipEventQueue().QueueMatchCheckAll();
    if (int(scans) & int(BoardScanFlags::MatchRecommendUpdate)) GetMatchManager().StopHints(true);
    StopHintTimer();
    StartBoardLoop();
}

bool StageScene::IsPlayable() const {
    return isStart && shownTurns > 0 && isTurnLoopStarted && !StageMissionMgr::AreAllMissionsComplete() &&
           !isStageFinished && !isStageEnding;
}

bool StageScene::CanChangeGravity() const {
    return !StageMissionMgr::AreAllMissionsComplete() && !isItemEffectPlaying && !isStageFinished;
}
