// Plays from their first move to what they leave in the player's file.
#pragma once
#include "board/moves/MatchManager.h"
#include "board/StageMissionManager.h"
#include "rules/goods/RewardManager.h"
#include "rules/log/ClientLogManager.h"
#include "scenes/stage/StageSceneUI.h"
#include "tests/board/TextBoard.h"

namespace Plays {
inline constexpr MorvLogType Cause = MorvLogType::Cheat;
// The night stage goes with day stage 2, whose repeat count the tests raise before they play it.
inline constexpr int FirstNight = 1'000'002, Full = 5; // Hearts.

inline LogKey Context() {
    return ClientLogManager::NewKey(Cause);
}
// Sets the count instead of adding to it, so a test knows what the player holds whatever was there
// before.
inline void Own(int item, int count) {
    RewardManager::ApplyItem(ItemApplyMode::Set, item, count, Cause, Context());
}

// The stage is won, and its bonus skipped as soon as `isEnough` says so.
inline void Clear(const TextBoard& board, const std::function<bool()>& isEnough = {}) {
    // The goals are emptied by hand, so a test needs no winning moves.
    for (MissionInfo& mission : StageMissionManager::GetMissions()) mission.SetRemaining(0);
    if (!isEnough) board.stage->bonus.Skip();
    board.stage->FinishStage(true);
    if (isEnough) {
        // The bonus has to run until the moment asked for before its button is pressed. A negative
        // result means that the moment did not come within the limit.
        EXPECT_GE(TextBoard::StepUntil(isEnough, 60), 0);
        StageSceneUI::GetInstance()->OnClicked_FeverSkip();
    }
    EXPECT_GE(TextBoard::StepUntil([&] { return board.stage->board->IsOver(); }, 60), 0);
    TextBoard::Step();
}

inline void Move(const TextBoard& board) {
    // Takes the first move that has a target cell and waits until the board rests, so callers can
    // read the result at once.
    for (const HintInfo& move : Board::GetMatchManager().FindMoves()) {
        if (!move.targetCell) continue;
        board.stage->moves.TrySwapChip(move.movingChip,
                                       Directions::FromTo(move.movingChip->GetCell(), move.targetCell));
        EXPECT_TRUE(board.Rest()) << board.stage->board->DescribeHolds();
        return;
    }
    // Reached only if no move found has a target cell.
    FAIL() << "no move\n" << TextBoard::Text();
}

// Cells without a chip are passed over, so `isMeant` gets a chip in every call.
inline int Count(const std::function<bool(const Chip&)>& isMeant) {
    return int(std::ranges::count_if(AreaInfoManager::AllCells(),
                                     [&](const auto& cell) { return cell->chip && isMeant(*cell->chip); }));
}
inline int CountSpecials() {
    return Count([](const Chip& chip) { return IsSpecial(&chip); });
}
}
