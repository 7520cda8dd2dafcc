// Once the board rests: the next turn or the end, hints, and boards without a move.
#include "scenes/stage/StageScene.h"
#include "board/chips/ChipEventQueue.h"
#include "board/moves/BoardShuffler.h"
#include "board/moves/GravityManager.h"
#include "board/moves/MatchManager.h"
#include "board/StageMissionManager.h"
#include "core/Lessons.h"
#include "core/SceneLoadingManager.h"
#include "engine/scene/Frame.h"
#include "ui/PopupScene.h"
#include "util/LocalPrefs.h"
#include "util/PopupId.h"

namespace {
// Chooses what follows when the board has come to rest, and looks after boards on which the player
// is stuck. DecideNextStep goes through late chips, gravity, win, loss and the friend's help in
// that order, and only then opens the next turn. The hint timer runs HintSequence, which either
// shows a hint after a delay or, without any move, shuffles the board or loses the stage. A
// shuffle restarts the board loop, so the board has to settle again.
constexpr double DeadBoardWait = 0.5; // Seconds.
}

void StageScene::DecideNextStep() {
    if (help_.AreLateChipsDue()) {
        moves.SetEnabled(false);
        return void(StartSequence(WaitForFriend(help_.PlaceLateChips())));
    }
    if (gravity.Apply()) {
        CancelBooster();
        board->MarkForRescan();
        // Gravity has set chips moving, so nothing is decided until the board rests again.
        if (Board::IsBoardLoopRunning()) return;
    }
    // Asked before the turns are counted: a last goal reached with the last move, at remainTurns
    // 0, is a win.
    if (StageMissionManager::AreAllMissionsComplete()) return FinishStage(true);
    if (remainTurns <= 0) {
        gravity.Forget();
        help_.CancelTurn();
        return FinishStage(false);
    }
    if (help_.HelpsThisTurn()) return void(StartSequence(WaitForFriend(help_.HelpThisTurn())));
    moves.canTapSpecialChip = true;
    ApplyChipClipMode(ChipClipMode::InClipRect);
    NextTurn();
}

Sequence StageScene::WaitForFriend(Sequence help) {
    // The help is owned by this sequence while it runs. RestoreControl then restarts the board
    // loop, unless the stage was decided meanwhile.
    co_await std::move(help);
    RestoreControl();
}

// ---- Hints, and boards without a move ----

void StageScene::StartHintTimer() {
    board->StartHintTimer(HintSequence());
}

static const bool followsHintSetting = [] { // Switched on or off while a stage runs.
    LocalPrefs::MatchHintChanged.Add([] {
        // The listener is added once and outlives any stage, so it must ask whether a stage is
        // shown before it uses the instance.
        if (SceneLoadingManager::IsSceneShown(SceneType::Ingame)) StageScene::GetInstance()->StartHintTimer();
    });
    return true;
}();

bool StageScene::CanShowHint() const {
    return !board->IsEffectPlaying() && !Board::IsBoardLoopRunning() && !board->isSwapping;
}

Sequence StageScene::HintSequence() {
    while (Lessons::isPlaying) co_await NextFrame(); // A lesson shows by itself what to do.
    if (board->IsDecided()) co_return;
    if (gravity.Apply()) CancelBooster();
    MatchManager& matches = Board::GetMatchManager();
    const bool isRecommended = !board->firstMatchRecommendDirections.empty();
    const HintManager& hints = matches.GetHintManager();
    // Fixed before the hints are built, so that the search counts as part of the delay.
    const double showTime = Time::Now() + (isRecommended ? hints.GetRecommendStartDelay() : hints.GetStartDelay());
    // The flag is read and cleared first, whatever the hint count is, so a shuffle forces one
    // rebuild.
    if (std::exchange(mustRebuildHints_, false) || matches.GetHintCount() == 0) {
        matches.StopHints(false);
        matches.BuildHints();
    }
    if (matches.GetHintCount() == 0) { // It waits for popups to close, so that the player sees it.
        do co_await Seconds(DeadBoardWait);
        while (!CanShowHint() || Lessons::isPlaying || PopupScene::GetOpenPopupCount() > 0);
        ShuffleOrFinish();
        co_return;
    }
    // Stands after the check for a dead board, so boards without a move are shuffled even with
    // hints switched off.
    if (!LocalPrefs::IsMatchHintEnabled() || StageMissionManager::AreAllMissionsComplete()) co_return;
    while (Time::Now() < showTime || Lessons::isPlaying) co_await NextFrame();
    matches.StartHints();
}

void StageScene::ShuffleOrFinish() {
    Board::GetBoardShuffler().IsLimitReached() ? FinishStage(false) : StartShuffle();
}

// If no arrangement gives a move, this runs again until the limit is reached.
void StageScene::StartShuffle() {
    // Shared with the callback, which keeps the hold alive after this function has returned and
    // releases it before the board settles.
    const auto hold = std::make_shared<Hold>(Board::BeginPlayingEffect("shuffle"));
    mustRebuildHints_ = true;
    GravityManager::ClearQueues();
    PopupScene::Open(PopupId::NoMoreMatch);
    Board::GetBoardShuffler().Shuffle({this, [this, hold] {
                                           hold->Release();
                                           ClearHintAndSettle();
                                       }});
}

void StageScene::ClearHintAndSettle() {
    Board::GetMatchManager().ClearHints();
    Board::GetChipEventQueue().QueueMatchCheckAll();
    board->RestartBoardLoop();
}
