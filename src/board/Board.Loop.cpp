// After every move the board comes to rest: matches, hits, breaks and falls, pass by pass, until nothing is left to do.
// Then the move is over, and the next turn or the end of the stage follows.
#include "board/Board.h"
#include "board/cells/AreaInfoManager.h"
#include "board/chips/Chip.h"
#include "board/chips/ChipEventQueue.h"
#include "board/gimmicks/CoverBlockHandler.h"
#include "board/gimmicks/CoverLayerHandler.h"
#include "board/gimmicks/GimmickManager.h"
#include "board/gimmicks/PaintSlotHandler.h"
#include "board/IngameClock.h"
#include "board/moves/GravityManager.h"
#include "board/moves/MatchManager.h"
#include "board/special/ChipLaunchManager.h"
#include "board/special/SpecialChipManager.h"
#include "engine/base/Log.h"
#include "engine/scene/Frame.h"

namespace {
constexpr float CombineWait = 0.4f; // Seconds in which a combination is seen, before it strikes.
constexpr int PassesOfFrame = 100;  // More than these mean an endless loop.
constexpr int QuietFrames = 3;      // After this many, the board is at rest.
constexpr double WaitWarning = 5;   // Seconds.
constexpr ChipEventType BusyKinds[] = {ChipEventType::Damage, ChipEventType::Break,
                                       ChipEventType::Move,   ChipEventType::SequenceDamageMagic,
                                       ChipEventType::Change, ChipEventType::SpecialMatch};
}

// ---- The loop ----

void Board::StartBoardLoop() {
    mustRestartLoop_ = true;
    if (!boardLoopRoutine_) StartSequence(boardLoopRoutine_, BoardLoopSequence());
}

void Board::StopBoardLoop() {
    StopSequence(std::exchange(boardLoopRoutine_, nullptr));
}

void Board::RestartBoardLoop() {
    StopHintTimer();
    StartBoardLoop();
}

bool Board::IsBoardIdle() const {
    ChipEventQueue& events = GetChipEventQueue();
    const auto isListed = [&](ChipEventType kind) { return events.CountChipEvents(ChipEventState::All, kind) > 0; };
    return !isSwapping && !GetSpecialChipManager().HasActiveFx() && std::ranges::none_of(BusyKinds, isListed) &&
           !GravityManager::HasPendingDrop() && !GravityManager::HasPendingSlide();
}

bool Board::IsBoardBusy() const {
    return !busyChips.IsEmpty() || !IsDamageDispatchDone() ||
           GimmickManager::GetCoverLayerHandler().GetQueuedHitCount() > 0;
}

// True if something broke or matched. Then the next pass follows at once.
bool Board::RunBoardPass(MatchScanMode mode) {
    ChipEventQueue& events = GetChipEventQueue();
    const bool hasMatches = ProcessMatches(mode);
    PlayPendingDamage();
    const bool hasBreaks = PlayPendingBreaks();
    GimmickManager::GetCoverLayerHandler().ApplyQueuedHits();
    GimmickManager::GetCoverBlockHandler().ApplyPendingHits();
    if (!events.GetChipList(ChipEventState::Waiting, ChipEventType::SequenceDamageMagic).empty())
        events.ApplyNextSequenceMagic();
    GimmickManager::GetPaintSlotHandler().FlushPaintedSlots();
    return hasMatches || hasBreaks;
}

Sequence Board::BoardLoopSequence() {
    if (std::exchange(isLoopDelayed_, false)) co_await IngameClock::Wait(CombineWait);
    for (int quiet = 0, passes = 0;;) {
        if (std::exchange(mustRestartLoop_, false)) quiet = 0;
        const bool hasChanged = RunBoardPass(MatchScanMode::NormalStage);
        if (quiet >= QuietFrames && IsBoardIdle()) {
            GravityManager::ResetAllDropPaths();
            GetChipLaunchManager().FlushDeferred();
            if (!mustRestartLoop_ && FinishBoardLoop()) co_return;
            quiet = 0;
        }
        if (hasChanged && ++passes < PassesOfFrame) {
            GravityManager::RunGravityUntilStable();
            continue;
        }
        if (hasChanged) Log::Warning("the board went on for a hundred passes in one frame");
        passes = 0;
        ++quiet;
        if (quiet > 1) GravityManager::RunGravityUntilStable();
        if (quiet > QuietFrames && !GravityManager::HasPendingSlide()) {
            if (GravityManager::HasOpenCellBesideFallableChip())
                GravityManager::EnqueueAllGravityStarts();
            else if (quiet % 5 == 0)
                GetChipLaunchManager().FlushDeferred();
        }
        co_await NextFrame();
    }
}

// True if the board rests and the move has ended.
bool Board::FinishBoardLoop() {
    if (!IsBoardIdle() || ProcessMatches(MatchScanMode::NormalStage)) return false;
    if (!IsBoardBusy()) {
        boardWaitSince_ = 0;
        boardLoopRoutine_ = nullptr;
        SettleBoard();
        return true;
    }
    if (boardWaitSince_ == 0) boardWaitSince_ = Time::Now();
    if (Time::Now() - boardWaitSince_ > WaitWarning) {
        Log::Warning("{}", "the board waits for\n" + DescribeHolds());
        boardWaitSince_ = 0;
    }
    return false;
}

// ---- The end of a move ----

void Board::SettleBoard() {
    if (IsDecided()) return;
    ChipEventQueue& events = GetChipEventQueue();
    const bool isWaiting = events.CountChipEvents(ChipEventState::All, ChipEventType::Damage) > 0 ||
                           events.CountChipEvents(ChipEventState::Waiting, ChipEventType::MatchCheck) > 0 ||
                           GravityManager::HasPendingDrop() || GravityManager::HasPendingSlide();
    if (isWaiting || IsEffectPlaying() || GimmickManager::IsBusy()) return RestartBoardLoop();
    if (AreaInfoManager::RemoveDuplicateChips()) return RestartBoardLoop();
    if (GimmickManager::RunSettleGimmicks() || IsBoardLoopRunning()) return;

    // Once a move the whole board is looked over again.
    if (!std::exchange(isRescanned_, true)) {
        ReleaseCombineMarks();
        GravityManager::EnqueueAllGravityStarts();
        events.QueueMatchCheckAll();
        if (GravityManager::HasPendingDrop() || GravityManager::HasPendingSlide() ||
            ProcessMatches(MatchScanMode::CheckOnly))
            return RestartBoardLoop();
        events.GetChipList(ChipEventState::Waiting, ChipEventType::MatchCheck).clear();
    }
    onRested();
}

// A partner that outlived its combination may fall again.
void Board::ReleaseCombineMarks() {
    for (const auto& cell : AreaInfoManager::AllCells())
        if (cell->chip) cell->chip->isCombinePlay = false;
}

// ---- Hints ----

void Board::StartHintTimer(Sequence hints) {
    StopHintTimer();
    StartSequence(hintRoutine_, std::move(hints));
}

void Board::StopHintTimer() {
    StopSequence(std::exchange(hintRoutine_, nullptr));
    GetMatchManager().StopHints(false);
}
