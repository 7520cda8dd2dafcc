/*
 * Lets a robot enter a stage, look at its board and make moves on it. Possible moves come from the
 * game's own search for hints, each as a cell and a side; Make turns them into points on the
 * screen and passes these to the drag or tap that the caller supplies, so a move takes the way of
 * a player's finger. What needs a running stage gets it from Stage(), which throws if there is
 * none, while IsAtRest and IsHintShown then just answer false.
 */
#include "tools/robot/Board.h"
#include "board/cells/Slot.h"
#include "board/moves/MatchManager.h"
#include "core/SceneLoadingManager.h"
#include "engine/base/Text.h"
#include "engine/device/Screen.h"
#include "engine/render/Camera.h"
#include "tests/board/TextBoard.h"
#include "tools/robot/Commands.h"
#include "ui/PopupScene.h"
#include "util/GameIds.h"
#include <random>

namespace {
constexpr int FirstTestStage = 8'000'001;
struct Move {
    Point2 cell;
    Direction side = Direction::Invalid; // A special chip goes off where it stands.
};

// Read both ways: Moves looks up the word for a side, and Swipe the side for a word.
constexpr std::pair<Direction, std::string_view> Sides[] = {
    {Direction::Left, "left"}, {Direction::Right, "right"}, {Direction::Top, "up"}, {Direction::Bottom, "down"}};

std::vector<Move> FindMoves() {
    std::vector<Move> moves;
    for (const HintInfo& hint : Board::GetMatchManager().FindMoves()) {
        if (!hint.movingChip) continue;
        const Point2 cell = hint.movingChip->cellPoint;
        // Without a target the move leads from the cell to itself, for chips that are tapped
        // instead of swapped.
        const Point2 to = hint.targetCell ? hint.targetCell->point : cell;
        moves.push_back({cell, Directions::FromTo(cell, to)});
    }
    return moves;
}

StageScene& Stage() {
    StageScene* stage = StageScene::GetInstance();
    if (!stage) throw std::runtime_error("no stage is played");
    return *stage;
}

Vector2 PixelOf(Point2 cell) {
    const AreaInfo* area = AreaInfoManager::GetArea(cell);
    if (!area || !area->slot) throw std::runtime_error(fmt::format("the board has no cell {} {}", cell.x, cell.y));
    const Vector2 place = Stage().MainCamera->WorldToScreen(area->slot->GetObject()->Position()).XY();
    // Turns y around, as the screen point counts from the bottom and the pixel from the top: on a
    // screen 720 high, 100 becomes 620.
    return {place.x, float(Screen::Height()) - place.y};
}

void Make(const Move& move, const RobotBoard::Drag& drag, const RobotBoard::Tap& tap) {
    const Vector2 from = PixelOf(move.cell);
    if (move.side == Direction::Invalid) return tap(from);
    // Both ends are worked out before the drag begins, so a swipe towards a place without a cell
    // throws and nothing is touched.
    drag(from, PixelOf(Directions::Offset(move.cell, move.side)));
}
}

// Takes "12", or a mode as well: "12 Night" adds NightIdOffset to 12. Without a mode the number
// decides: 8000001 and above are entered as Tower, lower ones as Normal. Text that is no number
// counts as 0.
void RobotBoard::Enter(std::string_view stageAndMode, std::shared_ptr<const StageMapData> map) {
    const auto [stageText, mode] = Text::Cut(stageAndMode, " ");
    const int number = Text::ParseInt(stageText).value_or(0);
    // Test stages lie in no zone, and what lies in none isn't open by day.
    const auto usual = number < FirstTestStage ? IngameType::Normal : IngameType::Tower;
    const auto type = mode.empty() ? usual : ParseEnum<IngameType>(mode).value_or(IngameType::None);
    const int stage = number + (type == IngameType::Night ? Stages::NightIdOffset : 0);
    EnterGame();
    IngameState::SetStage(nullptr, {}, nullptr); // It may have another map than before.
    IngameState::EnterStage(type, stage);
    // Only after EnterStage, since the given map replaces the stage's own while the record and the
    // version are kept.
    if (map) IngameState::SetStage(IngameState::GetStageRecord(), IngameState::GetMapVersion(), std::move(map));
    // Asked before the popups are closed and the scene changes.
    if (!IngameState::CanEnterStageScene())
        throw std::runtime_error(fmt::format("there is no map of the stage {}, or no open zone has it", stage));
    PopupScene::GetInstance()->CloseAllPopups();
    SceneLoadingManager::ChangeScene(SceneType::Ingame);
}

// A move may still be under way after the board's loop has ended, so a swap in progress, a waiting
// pair and any holds are asked for as well.
bool RobotBoard::IsAtRest() {
    const StageScene* stage = StageScene::GetInstance();
    return stage && stage->isStart && !Board::IsBoardLoopRunning() && !stage->board->isSwapping &&
           stage->board->swapPair.IsEmpty() && stage->board->DescribeHolds().empty();
}

bool RobotBoard::IsHintShown() {
    return StageScene::GetInstance() && Board::GetMatchManager().GetHintManager().IsShown();
}

std::string RobotBoard::AsText() {
    return TextBoard::Text() + Stage().board->DescribeHolds();
}

std::string RobotBoard::Moves() {
    // Called only for its throw: without a stage there is no board to search.
    Stage();
    std::string text;
    for (const auto& [cell, side] : FindMoves()) {
        // A line reads "3 4 left", or "3 4 tap" if the side isn't one of the four.
        const auto name = std::ranges::find(Sides, side, &std::pair<Direction, std::string_view>::first);
        text += fmt::format("{} {} {}\n", cell.x, cell.y, name == std::end(Sides) ? "tap" : name->second);
    }
    return text;
}

void RobotBoard::Swipe(std::string_view cellAndDirection, const Drag& drag) {
    Point2 cell;
    char side[16] = "";
    // At most 15 letters are read, which leaves room for the closing zero in the 16 of side.
    const bool isRead = std::sscanf(std::string(cellAndDirection).c_str(), "%d %d %15s", &cell.x, &cell.y, side) == 3;
    const auto found = std::ranges::find(Sides, side, &std::pair<Direction, std::string_view>::second);
    if (!isRead || found == std::end(Sides)) throw std::runtime_error("expected X Y left, right, up or down");
    // The tap can stay empty: a side found in Sides is never Invalid, so Make always drags here.
    Make({cell, found->first}, drag, {});
}

bool RobotBoard::MakeMove(const Drag& drag, const Tap& tap) {
    // It starts from the same seed in each run, so the same boards lead to the same choices.
    static std::minstd_rand chance(1); // A generator of its own leaves the game's chances alone.
    // A stage that can't be played now counts as one without moves. The empty list returns false
    // below, before the remainder by its size is taken.
    const std::vector<Move> moves = Stage().IsPlayable() ? FindMoves() : std::vector<Move>();
    if (moves.empty()) return false;
    Make(moves[chance() % moves.size()], drag, tap);
    return true;
}
