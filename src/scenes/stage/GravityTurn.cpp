/*
 * Changes the direction in which the chips of the board fall. Request stores the wish in wanted_
 * and tries Apply at once; Apply refuses while the board is decided, swapping, playing an effect
 * or running its loop, and leaves the wish for a later call. Change consumes the wish, rebuilds
 * what depends on the direction and tells log, sound and screen, after which Apply starts the
 * board loop.
 */
#include "scenes/stage/GravityTurn.h"
#include "board/Board.h"
#include "board/cells/AreaInfoManager.h"
#include "board/chips/Chip.h"
#include "board/gimmicks/GimmickManager.h"
#include "board/moves/GravityManager.h"
#include "board/moves/MatchManager.h"
#include "board/views/BoardSequences.h"
#include "core/SoundManager.h"
#include "rules/log/AnalyticsEvents.h"
#include "rules/log/LogKeys.h"
#include "rules/plays/StageLog.h"
#include "scenes/stage/StageSceneUI.h"
#include "tables/IngameObject.h"

namespace {
constexpr float LineDelay = 0.04f; // Seconds from line to line, in which the chips lean over.

std::string_view SoundOf(Direction direction) {
    switch (direction) {
    case Direction::Left: return "gravity-left";
    case Direction::Right: return "gravity-right";
    case Direction::Top: return "gravity-up";
    default: return "gravity-down";
    }
}
int LogCodeOf(Direction direction) { // Numbers as on a number pad.
    switch (direction) {
    case Direction::Left: return 4;
    case Direction::Right: return 6;
    case Direction::Top: return 8;
    case Direction::Bottom: return 2;
    default: return 0;
    }
}

// The chips with the longest way to fall begin.
float GetGravityDelay(Point2 cell) {
    // Counts lines from the edge that the chips fall away from. With gravity to the left and xMax
    // 8, a chip at x 8 leans at once and one at x 6 after 2 * 0.04 = 0.08 seconds.
    const Point4& seen = Board::GetBoardRect();
    switch (Board::GetGravityDirection()) {
    case Direction::Left: return LineDelay * float(seen.xMax - cell.x);
    case Direction::Right: return LineDelay * float(cell.x - seen.xMin);
    case Direction::Top: return LineDelay * float(seen.yMax - cell.y);
    case Direction::Bottom: return LineDelay * float(cell.y - seen.yMin);
    default: return 0;
    }
}
}

bool GravityTurn::Request(Direction direction) {
    if (direction == Board::GetGravityDirection()) {
        SoundManager::PlayButtonSound();
        return false;
    }
    wanted_ = direction;
    // A refused Apply leaves wanted_ set, and a newer request simply replaces it.
    return !Apply();
}

bool GravityTurn::Apply() {
    Board& board = *Board::GetInstance();
    if (wanted_ == Direction::Invalid || board.IsDecided()) return false;
    if (board.isSwapping || board.IsEffectPlaying() || Board::IsBoardLoopRunning()) return false;
    Change();
    Board::GetMatchManager().StopHints(false);
    Board::GetBoardWaveEffect().StartWave(AreaWaveReason::GravityBtn);
    board.StopHintTimer();
    board.StartBoardLoop();
    return true;
}

void GravityTurn::Change() {
    Board& board = *Board::GetInstance();
    AnalyticsEvents::AddCount(StageLogKeys::GravityCount, 1);
    AreaInfoManager::StopAllAreaWaves();
    // The queues belong to the old direction; they are filled again below, once the new drop paths
    // exist.
    GravityManager::ClearQueues();
    // Taking the wish empties it in the same step, so a later Apply can't turn the board again.
    // GetGravityDelay asks the board for its direction, so this must come before the loop.
    board.gravityDirection = std::exchange(wanted_, Direction::Invalid);
    for (const auto& cell : AreaInfoManager::AllCells())
        if (Chip* chip = cell->chip; chip && chip->record->IsMoveAble && !chip->IsBound())
            chip->LeanOver(board.gravityDirection, GetGravityDelay(cell->point));
    AreaInfoManager::ApplyGravityDirection();
    GimmickManager::OnGravityChanged();
    GravityManager::BuildDropPaths();
    ClientLogManager::WriteGravityChangeLog(LogCodeOf(board.gravityDirection));
    GravityManager::EnqueueAllGravityStarts();
    SoundManager::PlaySound(SoundOf(board.gravityDirection));
    if (auto* hud = StageSceneUI::GetInstance()) hud->SetGravitySelection(board.gravityDirection, false);
}
