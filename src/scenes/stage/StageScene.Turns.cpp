// From the first picture of the board to the first move, and from each move to the next.
#include "scenes/stage/StageScene.h"
#include "board/cells/AreaInfoManager.h"
#include "board/chips/Chip.h"
#include "board/chips/ChipEventQueue.h"
#include "board/gimmicks/GimmickManager.h"
#include "board/gimmicks/PaintSlotHandler.h"
#include "board/map/BoardSetUp.h"
#include "board/moves/GravityManager.h"
#include "board/moves/MatchManager.h"
#include "board/ScoreManager.h"
#include "board/special/ChipLaunchManager.h"
#include "board/special/PrismEffect.h"
#include "board/special/SpecialChipManager.h"
#include "board/StageMissionManager.h"
#include "board/views/ActionNames.h"
#include "board/views/BoardSequences.h"
#include "board/views/ObjectActionList.h"
#include "core/GameManager.h"
#include "core/SceneLoadingManager.h"
#include "rules/log/AnalyticsEvents.h"
#include "rules/stages/StagePlayRecords.h"
#include "scenes/shop/Names.h"
#include "scenes/stage/IngameItemManager.h"
#include "scenes/stage/StageSceneUI.h"
#include "tables/Names.h"
#include "tables/TableManager.h"
#include "ui/PopupScene.h"
#include "userdata/UserData.h"

// Leads from the board's intro to the first move and prepares each later turn. A play that was
// never recorded is sent back to the lobby; otherwise the intro runs, start items are applied, the
// friend may help, and BeginFirstTurn opens the play. NextTurn clears what the last turn left
// behind and starts either the first board loop or the hint timer. isStart, isTurnLoopStarted and
// the shown turns together tell the other code whether the player can act.
void StageScene::OnStageStart() {
    if (!recorder_.IsRunning()) return LeaveUnplayed();
    AnalyticsEvents::RaiseStageStart(IngameState::GetStageId());
    StartSequence(Board::GetBoardIntroSequence().Run({this, &StageScene::OnIntroFinished}));
}

void StageScene::LeaveUnplayed() {
    IngameState::Outcome = {.result = StageResult::None}; // The lobby has no play to react to.
    // Marks the board as decided, so that FinishStage and IsPlayable treat this play as over.
    board->Decide();
    const Action leave{this, &StageScene::LeaveToLobby};
    // A map without a recorded start means that storing failed; no map means that the stage can't
    // be played yet.
    hasMap_ ? PopupScene::OpenNotify(TableManager::GetBuiltInText(BuiltInKey::DeviceFullText), ShopText::FailedTitle,
                                     leave, leave)
            : PopupScene::OpenNotice(NoticeId::StageTooEarly, leave, leave, {UserData::GetCurrentStageId()});
    StartSequence(LookAfterPlayer());
}

void StageScene::OnIntroFinished() {
    BoardSetUp::ShowWhole();
    for (const auto& cell : AreaInfoManager::AllCells())
        if (cell->chip && Board::IsInBoard(cell->point)) cell->chip->SyncPoints();
    GetIngameItemManager().ApplyScoreRateItem();
    StartTurnLoop({this, [this] { StartSequence(BeginPlay()); }});
}

void StageScene::StartTurnLoop(const Action& callback) {
    board->Resume();
    // An empty callback stands for turns or items bought during the play, which go on through
    // GoOnWithPurchase.
    GetIngameItemManager().ApplyStartItems(callback ? callback : Action{this, &StageScene::GoOnWithPurchase});
}

// Boosters that came with the turns may have done the last goal, so the board is looked over before the player moves.
void StageScene::GoOnWithPurchase() {
    GetIngameItemManager().isPurchasePhase = false;
    RestoreControl();
}

// An item without a free cell is tried again after each move. If the play is won or out of turns first, the player
// keeps it.
void StageScene::ResumeItemEffect(const Action& callback) {
    const bool isDecided = StageMissionManager::AreAllMissionsComplete() || remainTurns <= 0;
    // Items are placed again only while the play is open. With a last goal done or 0 turns left,
    // the callback runs at once and the item stays unused.
    if (GetIngameItemManager().HasUnplacedItems() && !isDecided) {
        AreaInfoManager::RefillRandomFillCells();
        // The callback travels along with the new attempt. If still no cell is free, it is called
        // below, so play goes on without the item.
        if (AreaInfoManager::HasRandomFillCells()) return StartTurnLoop(callback);
    }
    callback();
}

Sequence StageScene::BeginPlay() {
    // The friend's help must be over before the first turn resets the board's state and opens the
    // input.
    co_await help_.HelpAtStart();
    BeginFirstTurn();
}

void StageScene::BeginFirstTurn() {
    isTurnLoopStarted = true;
    NextTurn();
    BeginStartSequence();
    isStart = true;
    board->MarkForRescan();
    // Runs beside the whole play and waits for the win to become final.
    StartSequence(KeepWinAtLastGoal());
    if (pendingBoosterItem) StartSequence(SelectPendingBooster());
}

void StageScene::BeginStartSequence() {
    board->Resume();
    gravity.Forget();
    moves.SetEnabled(true);
    Board::GetBoardWaveEffect().StartWave(AreaWaveReason::StageStart);
    StartSequence(StartWaveSequence());
}

Sequence StageScene::StartWaveSequence() {
    // Without such an action the wave simply starts with no delay.
    if (const auto* delay = ObjectActionList::GetAction(ActionName::StageStart, ActionName::StartWaveDelay))
        co_await Seconds(delay->Duration);
    Board::GetBoardWaveEffect().AddWave(AreaWaveReason::StageStart);
}

void StageScene::NextTurn() {
    board->MarkForRescan();
    Board::GetBoardWaveEffect().StartPeriodic();
    Board::GetScoreManager().ResetBlockCounts();
    Board::GetSpecialChipManager().ResetTurnState();
    Board::GetPrismEffect().ResetTurn();
    Board::GetChipLaunchManager().ClearBusy();
    GimmickManager::GetPaintSlotHandler().FlushPaintedSlots();
    board->ResetCombo();
    GameManager::SetTimeScale(1);
    for (const auto& cell : AreaInfoManager::AllCells())
        if (cell->chip) cell->chip->fallMotion.Reset();
    GravityManager::ResetAllDropPaths();
    // Only the first call finds a new board. It checks all chips for matches and starts the loop,
    // with the hint timer stopped; later calls end here by starting that timer.
    if (!std::exchange(isBoardNew_, false)) return StartHintTimer();

    Board::GetChipEventQueue().QueueMatchCheckAll();
    Board::GetMatchManager().StopHints(true);
    board->StopHintTimer();
    board->StartBoardLoop();
}

// Needs the start, a shown turn, open goals and an undecided board. AskBeforeClosing relies on it
// to tell whether to ask now or wait.
bool StageScene::IsPlayable() const {
    return isStart && shownTurns > 0 && isTurnLoopStarted && !StageMissionManager::AreAllMissionsComplete() &&
           !board->IsDecided();
}

// Weaker than IsPlayable: it also holds before the start and with no turns left.
bool StageScene::CanChangeGravity() const {
    return !StageMissionManager::AreAllMissionsComplete() && !board->IsDecided();
}

// ---- A move was made ----

void StageScene::OnMoveCommitted() {
    if (std::exchange(isFirstMovePending_, false)) {
        GravityManager::EnqueueAllGravityStarts();
        if (!board->firstMatchRecommendDirections.empty()) {
            board->firstMatchRecommendDirections.clear();
            Board::GetMatchManager().StopHints(false);
        }
    }
    // The turn is taken before the friend decides, so the decision sees the count after this move.
    ConsumeTurn();
    help_.DecideForTurn();
    if (help_.HelpsThisTurn()) moves.SetEnabled(false);
    Stages::EnqueuePlayRecord(IngamePlayStateType::UseTurn);
}

void StageScene::ConsumeTurn() {
    // With 20 turns left and none used, a move gives 19 and 1.
    --remainTurns;
    ++usedTurns;
    AddShownTurns(-1);
    if (auto* hud = StageSceneUI::GetInstance()) hud->HopTurnCount();
}
