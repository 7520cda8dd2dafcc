/*
 * Plays small boards drawn as text and checks how matches, damage, hints and shuffles turn out. A
 * test builds a TextBoard, makes a move or queues an event, steps the game until a condition holds
 * or the board rests, and then reads cells, chips and managers. Those are reached through static
 * calls, so the helpers take no board, but one has to be alive when they run. StepUntil takes its
 * limit in seconds and returns the frames that went by, or -1 if time ran out; 0 or more thus
 * means that the condition came true.
 */
#include "board/chips/ChipEventQueue.h"
#include "board/gimmicks/CoverContainer.h"
#include "board/moves/BoardShuffler.h"
#include "board/moves/MatchManager.h"
#include "rules/stages/IngamePlayStats.h"
#include "tables/IngameObject.h"
#include "tests/board/TextBoard.h"
#include "ui/FxManager.h"
#include "util/Definitions.h"
#include "util/LocalPrefs.h"
#include <gmock/gmock.h>
#include <gtest/gtest.h>

namespace {
// Returns the first special chip in cell order or null, so it can serve directly as a condition
// for StepUntil. It tells nothing of a second one.
Chip* FindSpecialChip() {
    for (const auto& cell : AreaInfoManager::AllCells())
        if (Chip* chip = cell->chip; chip && chip->record->Type == IngameObjectType::SpecialChip) return chip;
    return nullptr;
}
// Finds matches that stand on the board now; moves that would make one are found by FindMoves
// instead.
bool HasMatch() {
    for (const auto& cell : AreaInfoManager::AllCells())
        if (cell->chip && Board::GetMatchManager().IsSwapMatch(*cell)) return true;
    return false;
}

// No three in a row, and none after any swap.
constexpr std::string_view DeadBoard = "R G B Y R G\n"
                                       "B Y R G B Y\n"
                                       "R G B Y R G\n"
                                       "B Y R G B Y\n"
                                       "R G B Y R G\n";
}

TEST(Matches, MakeSpecialChipsWhereTheMovedChipLands) {
    struct Case {
        std::string_view text;
        Point2 cell;
        Direction side;
        ChipElement made;
    };
    using enum ChipElement;
    // The first case lifts the R at (2, 1) into row 0, which becomes R R R R and gives a Vertical.
    // The others make a column of four, a row of five, a column and a row of three that meet at
    // (0, 2), and a square of two by two.
    for (const Case& c : {Case{"R R B R\nG G R G\n", {2, 1}, Direction::Top, Vertical},
                          Case{"R G\nR G\nB R\nR G\n", {1, 2}, Direction::Left, Horizontal},
                          Case{"R R B R R\nG G R G G\n", {2, 1}, Direction::Top, Prism},
                          Case{"R B G B\nR G B G\nB R R G\nR G B B\n", {0, 3}, Direction::Top, BigBomb},
                          Case{"R R G\nR B R\nG Y G\n", {2, 1}, Direction::Left, SmallBomb}}) {
        TextBoard board(c.text);
        ASSERT_EQ(FindSpecialChip(), nullptr) << c.text;
        ASSERT_TRUE(board.Swap(c.cell, c.side)) << c.text;
        // The column is compared and not the row, since the new chip can fall once matched chips
        // below it are gone.
        const int x = Directions::Offset(c.cell, c.side).x;
        ASSERT_GE(TextBoard::StepUntil(FindSpecialChip, 5), 0) << c.text << TextBoard::Text();
        EXPECT_EQ(FindSpecialChip()->record->Element, c.made) << c.text;
        EXPECT_EQ(FindSpecialChip()->GetCellX(), x) << c.text;
        // Gives false both when there is no special chip and when the damage is turned down. The
        // lookups above rule out the first, so the next expectation speaks of the damage.
        const auto strike = [] {
            Chip* chip = FindSpecialChip();
            return chip && Board::GetChipEventQueue().ApplyDamage(chip, {.cause = DamageType::Magic});
        };
        EXPECT_FALSE(strike()) << "a blow of the same moment spares it";
        EXPECT_TRUE(board.Rest());
        EXPECT_EQ(board.FindFault(), "");
        // The same blow has to be accepted within a second now that the board has rested.
        EXPECT_GE(TextBoard::StepUntil(strike, 1), 0);
    }
}

// A streak of light runs from each chip of the match to the one that becomes special.
TEST(Matches, SendTheirLightToTheNewSpecialChip) {
    struct Case {
        std::string_view text;
        Point2 cell;
        Direction side;
    };
    for (const auto& [text, cell, side] :
         {Case{"R R B R\nG G R G\n", {2, 1}, Direction::Top}, Case{"R G\nR G\nB R\nR G\n", {1, 2}, Direction::Left},
          Case{"R R G\nR B R\nG Y G\n", {2, 1}, Direction::Left}}) {
        TextBoard board(text);
        ASSERT_TRUE(board.Swap(cell, side)) << text;
        const Vector3 target = AreaInfoManager::GetArea(Directions::Offset(cell, side))->centre;
        std::set<std::pair<float, float>> places;
        // The condition also does the collecting, frame by frame, because a light need not last
        // until the end. It goes on until the board rests, so late lights count as well.
        TextBoard::StepUntil(
            [&] {
                for (const FxInstance* light : board.stage->GetObject()->GetAllBelow<FxInstance>()) {
                    if (light->GetObject()->Name != FxNameDefine::Block_Special_Match_Block) continue;
                    const Vector3 place = light->GetObject()->LocalPosition(), way = target - place;
                    // A place seen before is skipped, so a resting light is checked once. The
                    // place is stored before the test for zero distance: a light on the target has
                    // no direction to check but still counts, which makes four places for four
                    // chips.
                    if (!places.emplace(place.x, place.y).second || way == Vector3()) continue;
                    // The effect runs along its own negative x axis, so that axis is rotated and
                    // compared with the unit vector to the target.
                    const Vector3 runs = light->GetObject()->Rotation() * Vector3{-1, 0, 0};
                    EXPECT_LT(Distance(runs, way.Normalized()), 0.01f) << text << way.x << ' ' << way.y;
                }
                return FindSpecialChip() && board.IsAtRest();
            },
            5);
        EXPECT_EQ(places.size(), 4u) << text;
    }
}

TEST(Matches, StayGatheredWhateverTheSpeedOfTime) {
    TextBoard board("R R B R\nG G R G\n");
    // Turns false once the chip is gone, which ends the stepping below and keeps the condition
    // from reading it afterwards.
    const UseRef<Chip> red = TextBoard::ChipAt(0, 0);
    ASSERT_TRUE(board.Swap({2, 1}, Direction::Top));
    Time::SetScale(1.5f); // As in the bonus.
    float farthest = 0, last = 0;
    TextBoard::StepUntil(
        [&] {
            // Keeps the greatest offset and the latest. The chip goes from column 0 to column 2,
            // so both should end at two cells; a smaller last value means that it had turned back.
            if (red) farthest = std::max(farthest, last = red->GetRootLocalPosition().Length());
            return !red;
        },
        5);
    // The scale is global and would carry over into later tests.
    Time::SetScale(1);
    EXPECT_FALSE(red);
    EXPECT_FLOAT_EQ(farthest, 2 * BoardSpace::CellSize);
    EXPECT_FLOAT_EQ(last, farthest) << "it went back before it broke";
}

TEST(Matches, GiveWayToABetterOneWithTheSameChip) {
    TextBoard board("R G B Y R\nG B Y R G\nR G B Y R\nG G Y R B\nB Y R G Y\n");
    // Seven purple chips form a corner: five along row 0 and three down column 0, with (0, 0) in
    // both. Put is no swap, so the match checks are queued by hand below.
    for (int x = 0; x < 5; ++x) board.Put(x, 0, ChipElement::Purple);
    for (int y = 1; y < 3; ++y) board.Put(0, y, ChipElement::Purple);
    const UseRef<Chip> low = TextBoard::ChipAt(0, 2);
    IngamePlayStats::Reset();
    // The column is queued first, so plain queue order would spend (0, 0) on the match of three.
    // The row of five has to win, which leaves (0, 1) and (0, 2) as too few to break.
    for (const Point2 cell : {Point2{0, 2}, {2, 0}}) // The end of the column, and the middle of the row.
        Board::GetChipEventQueue().AddChipEvent(ChipEventState::Waiting, ChipEventType::MatchCheck,
                                                AreaInfoManager::GetArea(cell)->chip);
    board.stage->board->StartBoardLoop();
    EXPECT_TRUE(board.Rest());
    ASSERT_TRUE(FindSpecialChip()) << TextBoard::Text();
    EXPECT_EQ(FindSpecialChip()->record->Element, ChipElement::Prism);
    EXPECT_TRUE(low) << "two are left of the column";
    EXPECT_THAT(IngamePlayStats::SpecialChipsMade, testing::ElementsAre(testing::Pair(ChipElement::Prism, 1)));
}

TEST(Matches, LandOnAFreeChipWhenTheMovedOneIsFrozen) {
    TextBoard board("Ri R B R\nG  G R G\nB  Y G Y\n");
    Chip* frozen = TextBoard::ChipAt(0, 0);
    // Exchanges the pointers in the cells alone, so FindMatchAt reads row 0 as R R R R without a
    // move being started. They are put back before the assertion can leave the test.
    std::swap(TextBoard::At(2, 0).chip, TextBoard::At(2, 1).chip);
    const auto group = Board::GetMatchManager().FindMatchAt(TextBoard::At(0, 0));
    std::swap(TextBoard::At(2, 0).chip, TextBoard::At(2, 1).chip);
    ASSERT_TRUE(group);
    EXPECT_EQ(group->chips.size(), 4u);
    EXPECT_EQ(group->resultElement, ChipElement::Vertical);
    EXPECT_NE(group->hostChip, frozen);
}

TEST(Hits, FogTakesOneOfEachMoment) {
    TextBoard board("Rf G B\nG R G\nB R Y\n");
    ChipEventQueue& queue = Board::GetChipEventQueue();
    const auto hit = [&](float delay) {
        return queue.ApplyDamage(TextBoard::ChipAt(0, 0),
                                 {.cause = DamageType::Magic, .delay = delay, .at = Point2{0, 0}});
    };
    // No frame passes between these calls; the delay alone tells the moments apart. The fog takes
    // the first hit at 0.5 and the first at 0.6, so of three hits one is pending on the chip.
    EXPECT_FALSE(hit(0.5f));
    EXPECT_EQ(TextBoard::ChipAt(0, 0)->pendingDamage, 0);
    EXPECT_TRUE(hit(0.5f)) << "the second of one moment goes through";
    EXPECT_FALSE(hit(0.6f));
    EXPECT_EQ(TextBoard::ChipAt(0, 0)->pendingDamage, 1);
}

TEST(Moves, BestAreShownFirst) {
    TextBoard board("O O R G B Y R G\nV H K X V H K X\nR G B Y R G B Y\nB Y R G B Y R G\n");
    MatchManager& matches = Board::GetMatchManager();
    // More moves exist than the 20 hints that BuildHints keeps. The pair of prisms has to lead,
    // and hints of equal rank may follow one another.
    EXPECT_GT(matches.FindMoves().size(), 25u);
    matches.BuildHints();
    EXPECT_EQ(matches.GetHintCount(), 20);
    const auto& hints = matches.GetHintManager().GetHints();
    EXPECT_EQ(hints[0].movingChip->record->Element, ChipElement::Prism);
    EXPECT_EQ(hints[0].targetCell->chip->record->Element, ChipElement::Prism);
    for (size_t i = 1; i < hints.size(); ++i) EXPECT_LE(hints[i].GetRank(), hints[i - 1].GetRank());
}

TEST(Moves, APrismAloneNeedsFruit) {
    const TextBoard board("O #\n# #\n");
    EXPECT_TRUE(Board::GetMatchManager().FindMoves().empty());
    EXPECT_FALSE(Board::HasPrismTarget());
}

TEST(Moves, StopAtFencesAndTryEmptyCells) {
    const auto count = [](std::string_view text) {
        // The board is local, so it is gone before the next one is built.
        TextBoard board(text);
        return Board::GetMatchManager().FindMoves().size();
    };
    // One row is open, a second chip could close it from below: both chips of that pair can be moved.
    const size_t open = count("R R B G\nG Y R Y\nB G Y B\n"), fenced = count("R R B_ G\nG Y R Y\nB G Y B\n");
    // The fence parts (2, 0) from (2, 1), where the R would go up to complete row 0.
    EXPECT_GT(open, fenced);
}

TEST(Hints, ComeAndGo) {
    TextBoard board("R R B G\nG Y R Y\nB G Y B\n");
    HintManager& hints = Board::GetMatchManager().GetHintManager();
    const auto isShown = [&] { return hints.IsChipInShownHint(TextBoard::ChipAt(2, 1)); };
    EXPECT_FALSE(isShown());
    // The chip at (2, 1) completes row 0 by going up. At 60 frames a second, more than 60 means
    // that over a second passed without a hint.
    const int frames = TextBoard::StepUntil(isShown, 20);
    EXPECT_GT(frames, 60) << "only after some idleness";
    EXPECT_GE(TextBoard::StepUntil([&] { return !isShown(); }, 10), 0);
    EXPECT_GE(TextBoard::StepUntil(isShown, 10), 0);
    EXPECT_TRUE(Board::GetMatchManager().StopHintsForChip(TextBoard::ChipAt(2, 1)));
    EXPECT_FALSE(isShown());
    LocalPrefs::SetMatchHintEnabled(false);
    board.stage->StartHintTimer();
    EXPECT_EQ(TextBoard::StepUntil(isShown, 20), -1);
    // The preference outlives the board, so later tests need it on again.
    LocalPrefs::SetMatchHintEnabled(true);
}

TEST(Hints, ComeSoonerWhereTheMapRecommendsAMove) {
    const auto secondsToHint = [](std::vector<std::string> codes) {
        const TextBoard board("R R B G\nG Y M Y\nB G Y B\n", {.signs = {{'M', std::move(codes)}}});
        const HintManager& hints = Board::GetMatchManager().GetHintManager();
        return float(TextBoard::StepUntil([&] { return hints.IsShown(); }, 20)) / 60;
    };
    // The maps differ in the recommendation alone, so subtracting cancels every other delay and
    // leaves 3 seconds, give or take 6 frames.
    EXPECT_NEAR(secondsToHint({"Red"}) - secondsToHint({"Red", "recommend_direction.Top"}), 5 - 2, 0.1f);
}

TEST(Shuffle, GivesADeadBoardAMove) {
    // The second has too little fruit, and gets some more.
    for (const std::string_view text : {DeadBoard, std::string_view("# # # # #\nR G o o o\n")}) {
        // Hints are off for the first board and on for the second, so this order also leaves them
        // on for later tests.
        LocalPrefs::SetMatchHintEnabled(text != DeadBoard); // Players without hints need a move, too.
        TextBoard board(text);
        const auto hasMove = [] { return !Board::GetMatchManager().FindMoves().empty(); };
        EXPECT_GE(TextBoard::StepUntil(hasMove, 5), 0) << "the stage does so by itself\n" << TextBoard::Text();
        EXPECT_TRUE(board.Rest());
        EXPECT_EQ(board.FindFault(), "");
    }
}

TEST(Shuffle, AStartWithoutAMoveKeepsItsIce) {
    // Two cells have no room for three in a row, so no shuffle could give this board such a match.
    const TextBoard board(".i .\n");
    EXPECT_TRUE(TextBoard::ChipAt(0, 0)->HasBind());
}

TEST(Shuffle, LeavesNoMatchAndLosesNoChip) {
    for (const std::string_view text :
         {DeadBoard, std::string_view("Ri G Bi Y Ri\nG Bi Y R G\n# Y Ri # B\nY R G Bi Y\n")}) {
        TextBoard board(text);
        // Chips are compared by address: a shuffle has to rearrange the same objects, not replace
        // them.
        std::set<Chip*> before;
        for (const auto& cell : AreaInfoManager::AllCells()) before.insert(cell->chip);
        const Chip* corner = TextBoard::ChipAt(0, 0);
        for (int i = 0; i < 20; ++i) {
            board.stage->board->StopHintTimer();
            bool isDone = false;
            Board::GetBoardShuffler().Shuffle([&] { isDone = true; });
            // The exact count pins the length of the shuffle, a little under two seconds, so a
            // change of its timing shows up here.
            EXPECT_EQ(TextBoard::StepUntil([&] { return isDone; }, 5), 112) << "0: no order was found";
            EXPECT_FALSE(HasMatch()) << TextBoard::Text();
            EXPECT_FALSE(Board::GetMatchManager().FindMoves().empty()) << TextBoard::Text();
            std::set<Chip*> after;
            for (const auto& cell : AreaInfoManager::AllCells()) {
                after.insert(cell->chip);
                // Cell and chip have to name each other, and the chip has to stand at the centre
                // of its cell. There is no null check, so the boards used here need a chip in
                // every cell.
                EXPECT_EQ(cell->chip->cellPoint, cell->point);
                EXPECT_EQ(cell->chip->GetLocalPosition(), cell->centre);
            }
            EXPECT_EQ(after, before);
            // The first board's corner has no ice and may move; the second's is bound and has to
            // stay through all twenty shuffles.
            EXPECT_TRUE(TextBoard::ChipAt(0, 0) == corner || !corner->IsBound()) << "ice holds its fruit";
        }
        Board::GetMatchManager().ClearHints();
    }
}
