/*
 * Creates the helper objects that live with a board and hands them out, tracks the play's phase
 * and combo, moves the visible window over the map and steps the chips each frame. The static
 * getters go through the current instance, so they need OnCreated to have run. The phase goes from
 * running to decided, and Resume can take it back. MakeCells gives the window its first bounds,
 * and UpdateBoardRect shifts them later. Within a frame, chips step first, and the late pass then
 * drops dead entries and refreshes grid points.
 */
#include "board/Board.h"
#include "board/cells/AreaInfoManager.h"
#include "board/chips/ChipEventQueue.h"
#include "board/gimmicks/GimmickManager.h"
#include "board/IngameClock.h"
#include "board/moves/BoardShuffler.h"
#include "board/moves/GenerateChipManager.h"
#include "board/moves/GravityManager.h"
#include "board/moves/MatchManager.h"
#include "board/ScoreManager.h"
#include "board/special/ChipLaunchManager.h"
#include "board/special/PrismEffect.h"
#include "board/special/SpecialChipManager.h"
#include "board/StageMissionManager.h"
#include "board/views/BoardSequences.h"

DESCRIBED(Board)

using enum Direction;

// Held by value, so a reference from a getter stays valid as long as the board. Members are
// destroyed from the last to the first: the cells go after all the others.
struct Board::Objects {
    AreaInfoManager cells;
    ChipEventQueue events;
    MatchManager matches;
    GravityManager gravity;
    GimmickManager gimmicks;
    GenerateChipManager generator;
    StageMissionManager missions;
    BoardShuffler shuffler;
    SpecialChipManager specials;
    PrismEffect prism;
    ChipLaunchManager launches;
    ScoreManager score;
    BoardIntroSequence intro;
    BoardWaveEffect wave;
};

// The instance is set only in OnCreated, so constructors of these objects can't reach this board
// through the static getters.
Board::Board() : objects_(std::make_unique<Objects>()) {}
// Defined here because unique_ptr needs the complete Objects type to delete it, and the header
// only declares it.
Board::~Board() = default;

AreaInfoManager& Board::GetAreaInfoManager() {
    return Current().objects_->cells;
}
ChipEventQueue& Board::GetChipEventQueue() {
    return Current().objects_->events;
}
MatchManager& Board::GetMatchManager() {
    return Current().objects_->matches;
}
GravityManager& Board::GetGravityManager() {
    return Current().objects_->gravity;
}
GimmickManager& Board::GetGimmickManager() {
    return Current().objects_->gimmicks;
}
GenerateChipManager& Board::GetGenerateChipManager() {
    return Current().objects_->generator;
}
StageMissionManager& Board::GetStageMissionManager() {
    return Current().objects_->missions;
}
BoardShuffler& Board::GetBoardShuffler() {
    return Current().objects_->shuffler;
}
SpecialChipManager& Board::GetSpecialChipManager() {
    return Current().objects_->specials;
}
PrismEffect& Board::GetPrismEffect() {
    return Current().objects_->prism;
}
ChipLaunchManager& Board::GetChipLaunchManager() {
    return Current().objects_->launches;
}
ScoreManager& Board::GetScoreManager() {
    return Current().objects_->score;
}
BoardIntroSequence& Board::GetBoardIntroSequence() {
    return Current().objects_->intro;
}
BoardWaveEffect& Board::GetBoardWaveEffect() {
    return Current().objects_->wave;
}

// ---- The play ----

void Board::OnCreated() {
    instance_ = this;
    IngameClock::ScaleUnit(1);
}

// Only the first call after the start or a Resume returns true, so a caller can act on the outcome
// once. A play that is over stays over.
bool Board::Decide() {
    if (IsDecided()) return false;
    phase_ = PlayPhase::Decided;
    return true;
}

void Board::Resume() {
    phase_ = PlayPhase::Running;
    isSwapping = false;
    damageLists.Clear();
}

void Board::StopPlay() {
    StopAllSequences();
    // IsBoardLoopRunning tests this handle, so it must be cleared along with the sequences.
    boardLoopRoutine_ = hintRoutine_ = nullptr;
}

void Board::ResetCombo() {
    isComboReset_ = true;
    comboCount_ = matchRounds_ = 0;
    combineDropDelay = 0;
}

void Board::RaiseCombo(int matches) {
    // The first call after a reset counts as 1, whatever `matches` is: a reset, then 3, then 2
    // gives 1, then 3.
    comboCount_ = std::exchange(isComboReset_, false) ? 1 : comboCount_ + matches;
    // 0 means not set yet; without this test the minimum would stay 0.
    minCombo_ = minCombo_ == 0 ? comboCount_ : std::min(minCombo_, comboCount_);
    maxCombo_ = std::max(maxCombo_, comboCount_);
}

void Board::MakeCells() {
    displayChips_.assign(size_t(boardWidth * boardHeight), {});
    // Both bounds are inclusive, hence the -1.
    boardRect = {0, std::min(boardWidth, BoardConstants::MaxBoardWidth) - 1, 0,
                 std::min(boardHeight, BoardConstants::MaxBoardHeight) - 1};
    AreaInfoManager::CreateGrid(boardWidth, boardHeight);
}

// ---- The seen part of the board ----

namespace {
struct Span {
    int min, max;
};
// `size` cells from the first one on, moved until all of them are on the board.
Span FitSpan(int first, int size, int boardSize) {
    // With size 9 on a board of 12, first -2 gives 0 to 8 and first 7 gives 3 to 11. A board of 6
    // is smaller than the window and gives 0 to 5.
    const int min = Maths::Clamp(first, 0, std::max(0, boardSize - size));
    return {min, std::min(min + size, boardSize) - 1};
}
}

// Invalid sets both axes; a real direction moves the window only along its own axis and keeps the
// other.
void Board::UpdateBoardRect(Point2 focus, Direction direction, bool rebuildGravity) {
    const auto setColumns = [&](int first) {
        const Span span = FitSpan(first, BoardConstants::MaxBoardWidth, boardWidth);
        boardRect.xMin = span.min, boardRect.xMax = span.max;
    };
    const auto setRows = [&](int first) {
        const Span span = FitSpan(first, BoardConstants::MaxBoardHeight, boardHeight);
        boardRect.yMin = span.min, boardRect.yMax = span.max;
    };
    switch (direction) { // More is seen of the side to which chips fall.
    case Invalid: setColumns(focus.x - 5), setRows(focus.y - 4); break;
    case Left: setColumns(focus.x - 6); break;
    case Right: setColumns(focus.x - 4); break;
    case Top: setRows(focus.y - 6); break;
    case Bottom: setRows(focus.y - 2); break;
    default: return;
    }
    GetChipLaunchManager().OnBoardRectChanged();
    if (rebuildGravity) GravityManager::BuildDropPaths();
}

Vector3 Board::GetCentre() {
    const Point4& seen = GetBoardRect();
    return (BoardSpace::CellToPosition(seen.xMin, seen.yMin) + BoardSpace::CellToPosition(seen.xMax, seen.yMax)) * 0.5f;
}

// ---- Frames ----

void Board::OnEachFrame() {
    // Goes by index and reads the size anew, since a chip added during a step could invalidate
    // iterators.
    for (size_t i = 0; i < chips_.size(); ++i) // Chips come and go meanwhile.
        if (Chip* chip = chips_[i]; chip && chip->HasToStep() && chip->GetObject()->IsActive()) chip->StepFrame();
}

void Board::OnLateFrame() {
    // Erasing keeps the order of the remaining chips, on which the stepping order rests.
    std::erase(chips_, nullptr);
    for (size_t i = 0; i < chips_.size(); ++i)
        if (Chip* chip = chips_[i]; chip && chip->HasToTrack() && chip->GetObject()->IsActive())
            chip->RefreshGridPoint();
}

std::string Board::DescribeHolds() const {
    std::string text;
    const auto add = [&](std::string_view kind, const HoldList& holds) {
        if (!holds.IsEmpty()) text += fmt::format("{}: {}\n", kind, holds.Owners());
    };
    add("effects", playingEffects_);
    add("hits", damageLists);
    add("moved chips", busyChips);
    add("kites", objects_->specials.kites);
    add("gimmicks", GetGimmickManager().busyTokens);
    return text;
}
