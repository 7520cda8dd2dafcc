// The core of the board: its chance, its grid, falls and slides, hits and breaks.
#include "board/cells/DropPath.h"
#include "board/chips/ChipUnit.h"
#include "board/IngameClock.h"
#include "board/moves/BoardShuffler.h"
#include "board/moves/GravityManager.h"
#include "board/moves/MatchManager.h"
#include "board/SharedRandom.h"
#include "board/special/AreaBombEffect.h"
#include "board/views/StageMainBoard.h"
#include "engine/device/Screen.h"
#include "engine/render/Camera.h"
#include "engine/render/SpriteRenderer.h"
#include "tests/board/GimmickBoard.h"
#include "tests/board/Soak.h"
#include "tests/board/TextBoard.h"
#include <gmock/gmock.h>

using enum Direction;
using testing::ElementsAre;

namespace {
// No three of a colour stand together, and there are moves.
constexpr std::string_view Calm = "R G B Y R\n"
                                  "G B Y R G\n"
                                  "R G B Y R\n"
                                  "G G Y R B\n"
                                  "B Y R G Y\n";

// The chip goes without a hit or an effect on its neighbours, and the column above hangs until the
// test starts the gravity or the board loop.
void Empty(int x, int y) {
    Board::ReleaseChip(TextBoard::ChipAt(x, y));
}
// Lists where new chips come in, in the order in which the gravity manager keeps its paths: those
// marked as mid, or the others.
std::vector<Point2> Entries(bool mid) {
    std::vector<Point2> entries;
    for (const DropPath& path : Board::GetGravityManager().GetDropPaths())
        if (path.IsMid() == mid) entries.push_back(path.Entry());
    return entries;
}
}

TEST(SharedRandomTest, DrawsAllOfARangeAndKeepsTheNameOfItsSeed) {
    Well512Random random;
    // A generator without a seed gives the lower bound instead of failing.
    EXPECT_EQ(random.Range(3, 9), 3) << "never seeded";
    random.Reseed();
    const std::string seed = random.GetStateText();
    std::set<int> drawn;
    // The upper bound is left out: Range(3, 9) draws 3 to 8, and 500 draws are enough to meet all
    // six numbers.
    for (int i = 0; i < 500; ++i) drawn.insert(random.Range(3, 9));
    EXPECT_THAT(drawn, ElementsAre(3, 4, 5, 6, 7, 8));
    // Gives the 20 numbers from 5 to 24, each once. Sorting them shows this: the lowest is 5, and
    // unique finds 20 different ones.
    std::vector<int> order = random.ShuffledIndices(5, 25);
    EXPECT_FALSE(std::ranges::is_sorted(order));
    std::ranges::sort(order);
    EXPECT_EQ(order.front(), 5);
    EXPECT_EQ(std::ranges::unique(order).begin() - order.begin(), 20);
    // The text names the seed and not the place in the sequence, so the draws above leave it as it
    // was.
    EXPECT_EQ(random.GetStateText(), seed);
}

TEST(SharedRandomTest, RepeatsItsDrawsFromTheTextOfItsSeed) {
    Well512Random random;
    random.Reseed();
    const std::string seed = random.GetStateText();
    const std::vector<int> order = random.ShuffledIndices(0, 50);
    // A second shuffle without a new seed goes on in the sequence and differs. The same order
    // after SetStateText therefore comes from the start being restored.
    EXPECT_NE(random.ShuffledIndices(0, 50), order);
    // Refused are a text with nothing in it, one with too few numbers, one that ends in a comma,
    // and one whose last number has grown by two digits.
    for (const std::string& broken : {std::string(), std::string("1,2,3"), seed + ",", seed + "99"})
        EXPECT_FALSE(random.SetStateText(broken)) << broken;
    ASSERT_TRUE(random.SetStateText(seed));
    EXPECT_EQ(random.ShuffledIndices(0, 50), order);
}

TEST(SharedRandomTest, DrawsByWeightAndByChance) {
    Well512Random random;
    // The state has 16 words: the three given, then zeros. The last number of the text is the
    // index, and 20 comes out as 4, which is 20 modulo 16.
    ASSERT_TRUE(random.SeedFromArray(std::array{1u, 2u, 3u}, 20));
    const std::string seed = random.GetStateText();
    EXPECT_EQ(seed, "1,2,3,0,0,0,0,0,0,0,0,0,0,0,0,0,4");
    std::array<int, 3> picked{};
    int rolled = 0;
    // Weights 3, 0 and 1 make 4, so index 0 should come about 400 * 3 / 4 = 300 times and index 1
    // not once. Eight out of 32 is a quarter, about 100 of 400.
    for (int i = 0; i < 400; ++i) {
        ++picked[size_t(random.PickWeighted(std::array{3, 0, 1}))];
        rolled += random.RollOutOf32(8);
    }
    EXPECT_NEAR(picked[0], 300, 50);
    EXPECT_EQ(picked[1], 0);
    EXPECT_NEAR(rolled, 100, 50);
    EXPECT_TRUE(random.RollOutOf32(32));
    EXPECT_FALSE(random.RollOutOf32(0));
    // With no weight at all there is nothing to pick, and the index is -1. A caller has to check
    // for it before using the result as an index.
    EXPECT_EQ(random.PickWeighted(std::array{0, 0}), -1);

    PrerolledRandom prerolled(0, 1'000'000, 3);
    const std::array first{prerolled.Next(), prerolled.Next(), prerolled.Next()};
    EXPECT_NE(first[0], first[1]);
    // Three numbers are rolled beforehand, and then they come round again: the fourth call gives
    // the first number once more.
    for (const int number : first) EXPECT_EQ(prerolled.Next(), number);
}

TEST(IngameClockTest, CountsWholeFramesOfThePlay) {
    const TextBoard board(Calm);
    EXPECT_EQ(IngameClock::ToTicks(0.25f), 15);
    // A quarter of a second is 15 frames at 60 a second. With the unit doubled it would be 7.5,
    // and the half frame is cut off.
    IngameClock::ScaleUnit(2);
    EXPECT_EQ(IngameClock::ToTicks(0.25f), 7);
    EXPECT_EQ(IngameClock::ToTicksMinusOne(0.01f), 0);
}

TEST(DirectionsTest, KnowWhereCellsAre) {
    // Cells are 73 apart and the first centre is at (36, -36). So x is 36 + 2 * 73 = 182 and y is
    // -36 - 3 * 73 = -255: rows count downwards, while positions grow upwards.
    EXPECT_EQ(BoardSpace::CellToPosition(2, 3), (Vector3{182, -255, 0}));
    // 72.5 lies (72.5 - 36) / 73 = 0.5 cells along and goes to column 0; 145.5 lies 1.5 along and
    // goes to column 2.
    for (const auto& [x, column] : {std::pair(72.5f, 0), {145.5f, 2}, {182.0f, 2}}) // Halves go to the even column.
        EXPECT_EQ(BoardSpace::PositionToCell({x, -36, 0}).x, column) << x;
    EXPECT_EQ(Directions::Offset({3, 3}, TopRight), (Point2{4, 2}));
    // A pair of sides such as RightLeft has no single opposite.
    EXPECT_EQ(Directions::GetOpposite(RightLeft), Invalid);
    EXPECT_EQ(Directions::FromTo({2, 2}, {1, 3}), BottomLeft);
}

TEST(StageMainBoardTest, MeasuresItself) {
    const TextBoard board(Calm);
    EXPECT_EQ(StageMainBoard::GetBoardOffsetRatio(1560), 0);
    EXPECT_NEAR(StageMainBoard::GetBoardOffsetRatio(2000), 0.0077f, 1e-5f);
    // A reach of 1 about the corner spans -1 to 1 both ways, and just the cells with 0 and 1 are
    // on the board.
    EXPECT_EQ(AreaBombEffect::GetSquareCells({0, 0}, 1).size(), 4u) << "the rest lies outside";
    EXPECT_EQ(AreaBombEffect::GetSquareCells({2, 2}, 1).size(), 9u);
}

TEST(StageMainBoardTest, FillsUprightWindowsButNotWideOnes) {
    struct Window {
        int width, height;
        float part; // Of its width, which the cells take.
    };
    // At a height of 720, 0.411 of 1600 and 0.513 of 1280 are both about 657 pixels: more width
    // doesn't enlarge the board. Upright windows give it up to 0.891 of their width.
    constexpr Window windows[] = {{1600, 720, 0.411f}, {1280, 720, 0.513f}, {1024, 768, 0.513f}, {1000, 1000, 0.622f},
                                  {800, 1000, 0.859f}, {768, 1024, 0.891f}, {720, 1280, 0.891f}};
    for (const auto& [width, height, part] : windows) {
        Screen::Resize(width, height);
        const TextBoard board(GimmickBoards::Fruits(9, 9));
        const auto seen = [](int x, int y) {
            return Camera::Main()->WorldToViewport(TextBoard::ChipAt(x, y)->GetObject()->Position());
        };
        // From the first centre to the last are eight cells, so the distance times 9 / 8 is the
        // width of all nine.
        EXPECT_NEAR((seen(8, 8).x - seen(0, 0).x) * 9 / 8, part, 0.002f) << width << " x " << height;
    }
    // The screen is shared by all tests of the process, so the last size of the loop must not stay
    // behind.
    Screen::Resize(1280, 720);
}

TEST(AreaInfoTest, AWaveCanNudgeTheChipsThatItPasses) {
    const TextBoard board("R Gi\nB Y\n");
    for (const int x : {0, 1})
        TextBoard::At(x, 0).StartWave({AreaWaveReason::Periodic, Bottom, /* delay */ 0.2f, /* nudgesChips */ true});
    // Reads the shift of the chip's root within the chip, which is apart from the place of the
    // chip in its cell.
    const auto shift = [](int x, int y) { return TextBoard::ChipAt(x, y)->GetRootLocalPosition().y; };
    TextBoard::Step(5);
    EXPECT_LT(shift(0, 0), 0);
    EXPECT_EQ(shift(1, 0), 0) << "ice holds it";
    EXPECT_EQ(shift(0, 1), 0) << "the wave is still to come";
    // The delay of 0.2 s is 12 frames. After 5 frames the wave has touched the upper row alone,
    // after 18 the lower one too, and after 48 both chips are back.
    TextBoard::Step(13);
    EXPECT_LT(shift(1, 1), 0);
    TextBoard::Step(30);
    EXPECT_EQ(shift(0, 0), 0);
    EXPECT_EQ(shift(1, 1), 0);
}

TEST(GravityTest, FillsAColumnFromBelow) {
    const TextBoard board(Calm);
    Empty(0, 4);
    GravityManager::EnqueueGravityStart(&TextBoard::At(0, 4), GravityMoveType::All);
    // The count is of the four chips that stood above the gap and fell by one cell. The new chip
    // at the top isn't in it.
    EXPECT_EQ(GravityManager::RunDrops(), 4);
    EXPECT_TRUE(TextBoard::ChipAt(0, 0));
    EXPECT_TRUE(board.Rest());
    EXPECT_EQ(board.FindFault(), "");
}

TEST(GravityTest, ShowsChipsAsSoonAsTheyReachIntoTheirCell) {
    const TextBoard board(Calm);
    Empty(0, 0);
    board.stage->board->RestartBoardLoop();
    const Vector3 cell = TextBoard::At(0, 0).centre;
    TextBoard::StepUntil(
        [&] {
            const Chip* chip = TextBoard::ChipAt(0, 0);
            // A chip that comes in starts outside the board and may be hidden there. Once it is
            // nearer than 0.95 of a cell to the centre, part of it lies inside and it has to be
            // seen. The condition runs on every step, so this is checked all the way down.
            const bool reachesIn = chip && Distance(chip->GetLocalPosition(), cell) < 0.95f * BoardSpace::CellSize;
            EXPECT_TRUE(!reachesIn || chip->viewUnit->IsActive());
            return board.IsAtRest();
        },
        5);
    EXPECT_TRUE(TextBoard::ChipAt(0, 0));
}

TEST(GravityTest, StopsAtWhatCantFall) {
    TextBoard board("R G B Y R\nG B Y R G\nRi3 G B Y R\nG G Y R B\nB Y R G Y\n");
    const Chip* above = TextBoard::ChipAt(0, 1);
    Empty(0, 4);
    GravityManager::EnqueueGravityStart(&TextBoard::At(0, 4), GravityMoveType::All);
    EXPECT_EQ(GravityManager::RunDrops(), 1); // Only the chip below the ice falls.
    EXPECT_FALSE(TextBoard::ChipAt(0, 3));
    EXPECT_EQ(TextBoard::ChipAt(0, 1), above);
    // RunDrops moves chips straight down and leaves (0, 3) empty, as the ice above holds its chip.
    // The board loop goes further and lets a neighbour slide in.
    board.stage->board->StartBoardLoop();
    EXPECT_TRUE(board.Rest());
    EXPECT_TRUE(TextBoard::ChipAt(0, 3)); // A chip slides in from the side.
}

TEST(GravityTest, LetsChipsPassHolesAndComeInBelowWalls) {
    const TextBoard board("R G B Y R\nG B Y R G\n- w W Y R\nG G Y R B\nB Y R G Y\n",
                          {.signs = {{'w', {"Wall"}}, {'W', {"Wall2"}}}});
    EXPECT_THAT(Entries(false), ElementsAre(Point2{0, 0}, Point2{1, 0}, Point2{2, 0}, Point2{3, 0}, Point2{4, 0}));
    // Below the Wall at (1, 2) a path of its own begins at (1, 3). Below the Wall2 at (2, 2) none
    // does, and the hole at (0, 2) doesn't cut its column, so neither gives an entry.
    EXPECT_THAT(Entries(true), ElementsAre(Point2{1, 3}));
    const Chip* above = TextBoard::ChipAt(0, 1);
    Empty(0, 3);
    GravityManager::EnqueueGravityStart(&TextBoard::At(0, 3), GravityMoveType::Drop);
    GravityManager::RunDrops();
    // The same chip has gone from row 1 to row 3, over the hole in row 2.
    EXPECT_EQ(TextBoard::ChipAt(0, 3), above);
}

TEST(GravityTest, FillsFromTheSideWhatLiesBelowARoof) {
    const TextBoard board("R G B\n- Y R\nW R G\nB G Y\nG Y B\n", {.signs = {{'W', {"Wall2"}}}});
    // No path begins below the Wall2 at (0, 2), so nothing can come from above. The cell has to be
    // filled from column 1.
    Empty(0, 3);
    board.stage->board->RestartBoardLoop();
    EXPECT_TRUE(board.Rest());
    EXPECT_TRUE(TextBoard::ChipAt(0, 3)) << TextBoard::Text();
}

TEST(DropPathTest, LinesChipsUpOutsideTheEntry) {
    const TextBoard board(Calm);
    DropPath top({0, 0}, Bottom, false), mid({0, 0}, Bottom, true);
    std::vector<float> heights;
    std::vector<int> delays;
    for (int x = 0; x < 3; ++x) {
        top.Feed(TextBoard::At(x, 0), nullptr);
        heights.push_back(TextBoard::ChipAt(x, 0)->GetLocalPosition().y);
        mid.Feed(TextBoard::At(x, 1), nullptr);
        delays.push_back(TextBoard::ChipAt(x, 1)->dropDelayTicks);
    }
    // The entry's centre is at -36. The first chip waits one cell above it, at -36 + 73 = 37, and
    // each further one two cells higher, 146 more.
    EXPECT_THAT(heights, ElementsAre(37, 183, 329));
    // A mid path has no room to line chips up above its entry, so they wait by time: later ones
    // start after more ticks.
    EXPECT_THAT(delays, ElementsAre(0, 4, 9));

    // Moves the first two away from the entry, as if they had dropped. The next chip is then
    // second in the line and gets the delay of the second, 4.
    for (int x = 0; x < 2; ++x) TextBoard::ChipAt(x, 1)->SnapToPosition(TextBoard::At(x, 2).centre);
    mid.Feed(TextBoard::At(3, 1), nullptr);
    EXPECT_EQ(TextBoard::ChipAt(3, 1)->dropDelayTicks, 4) << "only the third still waits";
}

TEST(ChipTest, LosesOneLifeForEachBlow) {
    const TextBoard board(Calm);
    Chip& chip = *TextBoard::ChipAt(2, 2);
    // A copy of the table's row, so that the change below doesn't reach other chips. The chip
    // points at this local from here on.
    Table::tb_IngameObject row = *chip.record;
    chip.record = &row;
    const auto hit = [&](int id) { return chip.TryDamage({.cause = DamageType::Magic, .hitId = id}); };
    chip.life = chip.maxLife = 3;
    EXPECT_TRUE(hit(7));
    // A second hit with the same id is one blow and is refused, though the chip has life left.
    // With IsOverlapDamage set the same id counts again, which makes two pending hits.
    EXPECT_FALSE(hit(7));
    row.IsOverlapDamage = true;
    EXPECT_TRUE(hit(7));
    EXPECT_EQ(chip.pendingDamage, 2);
    // The local row ends before the board does, so the chip must point at the table again by then.
    chip.record = Table::IngameObject.TryGetIngameObjectByElementAndGrade(row.Element);
}

TEST(ChipTest, IceTakesTheFirstHits) {
    const TextBoard board("R G B Y R\nG B Y R G\nR G Bi2 Y R\nG G Y R B\nB Y R G Y\n");
    Chip& chip = *TextBoard::ChipAt(2, 2);
    for (int hits = 0; hits < 3; ++hits) {
        // Hits count as soon as they are pending, before Damage lands them. Two wear off the ice
        // of level 2, the third takes the one life, and then no more are taken.
        EXPECT_EQ(chip.IsBound(), hits < 2);
        EXPECT_TRUE(chip.CanTakeMoreDamage());
        chip.TryDamage({.cause = DamageType::Magic});
    }
    EXPECT_FALSE(chip.CanTakeMoreDamage());
    chip.Damage({});
    EXPECT_EQ(chip.bindLevel, 0);
    EXPECT_EQ(chip.life, 0);
}

TEST(ChipTest, HitsLandAfterTheirDelays) {
    const TextBoard board(Calm);
    Chip& chip = *TextBoard::ChipAt(2, 2);
    Table::tb_IngameObject row = *chip.record;
    row.DamageDelayTime = 0.3f;
    chip.record = &row;
    chip.life = chip.maxLife = 3;
    chip.TryDamage({.cause = DamageType::Match});
    chip.TryDamage({.delay = 0.1f, .cause = DamageType::Match});
    bool isOver = false;
    chip.Damage([&](Chip*) { isOver = true; });
    EXPECT_EQ(chip.life, 2);
    const int frames = TextBoard::StepUntil([&] { return chip.life == 1; }, 2);
    // The first hit lands at once. The second comes 0.3 s later, 18 frames: that is the delay of
    // the row, not the hit's own 0.1 s and not the sum of both.
    EXPECT_NEAR(frames, 18, 1);
    TextBoard::Step(2);
    EXPECT_TRUE(isOver);
    chip.record = Table::IngameObject.TryGetIngameObjectByElementAndGrade(row.Element);
}

TEST(ChipTest, StaysGoneWhereItBreaksInItsFall) {
    TextBoard board(CalmBoard);
    const UseRef<Chip> chip = TextBoard::ChipAt(0, 0);
    const auto strike = [](Chip* struck) {
        return Board::GetChipEventQueue().ApplyDamage(struck, {.cause = DamageType::Magic});
    };
    // Clears the column below, so that the chip has a long way to fall and can be struck while it
    // is moving.
    for (int y = 1; y < 6; ++y) strike(TextBoard::ChipAt(0, y));
    board.stage->board->StartBoardLoop();
    // StepUntil gives the number of frames, or a negative number if the time runs out first.
    ASSERT_GE(TextBoard::StepUntil([&] { return chip->movePoint.y > 0; }, 5), 0);
    ASSERT_TRUE(strike(chip));
    int changes = 0; // Of what is seen.
    bool wasSeen = true;
    TextBoard::StepUntil(
        [&] {
            const bool isSeen = chip && chip->viewUnit->spriteMain->GetObject()->IsActive();
            // Counts each switch between seen and hidden. Going once gives 1; a chip that showed
            // up again before it went would give 3.
            changes += std::exchange(wasSeen, isSeen) != isSeen;
            return !chip;
        },
        5);
    EXPECT_EQ(changes, 1);
}

TEST(ChipTest, OnlyMatchesSplash) {
    for (const DamageType cause : {DamageType::Match, DamageType::Magic}) {
        const TextBoard board("R G B Y R\nG B #3 R G\nR #3 B #3 R\nG G #3 R B\nB Y R G Y\n");
        Chip* chip = TextBoard::ChipAt(2, 2);
        Board::GetChipEventQueue().ApplyDamage(
            chip, {.cause = cause, .source = ChipElement::Blue, .hitId = 1, .at = Point2{2, 2}});
        board.stage->board->RestartBoardLoop();
        EXPECT_TRUE(board.Rest());
        // The stones start with three lives. A match beside them takes one from each, while a
        // magic hit on the same chip leaves them at three.
        for (const Point2 side : {Point2{2, 1}, {1, 2}, {3, 2}, {2, 3}})
            EXPECT_EQ(AreaInfoManager::GetArea(side)->chip->life, cause == DamageType::Match ? 2 : 3)
                << EnumText(cause);
    }
}

TEST(StageTest, MovesTheSeenPartWithTheGravity) {
    const TextBoard board(Calm);
    StageScene& stage = *board.stage;
    const auto rect = [&](int width, int height, Point2 focus, Direction direction) {
        stage.board->boardWidth = width, stage.board->boardHeight = height;
        stage.board->UpdateBoardRect(focus, Invalid, false);
        // The call before this one, without a direction, centres the view, so that no case depends
        // on the one before it.
        stage.board->UpdateBoardRect(focus, direction, false);
        return stage.board->boardRect;
    };
    EXPECT_EQ(rect(9, 9, {0, 0}, Bottom), (Point4{0, 8, 0, 8}));
    // The view shows at most 11 by 9 cells. About (6, 5) these are columns 1 to 11 and rows 1 to
    // 9, and gravity shifts them by one cell towards its side. A board of 9 by 9 fits whole and
    // doesn't shift.
    EXPECT_EQ(rect(13, 11, {6, 5}, Invalid), (Point4{1, 11, 1, 9}));
    EXPECT_EQ(rect(13, 11, {6, 5}, Left), (Point4{0, 10, 1, 9}));
    EXPECT_EQ(rect(13, 11, {6, 5}, Bottom), (Point4{1, 11, 2, 10}));
    // Puts the true size back before the board is torn down.
    stage.board->boardWidth = stage.board->boardHeight = 5;
    stage.board->UpdateBoardRect({0, 0}, Invalid, true);
}

TEST(StageTest, AMoveCostsATurnAndADeadBoardIsLost) {
    {
        TextBoard board(Calm);
        const int turns = board.stage->remainTurns;
        EXPECT_TRUE(board.Swap({0, 0}, Right)); // Makes no match, and goes back.
        EXPECT_TRUE(board.Rest());
        EXPECT_EQ(board.stage->remainTurns, turns);
        const HintInfo move = Board::GetMatchManager().FindMoves().front();
        // A legal move, unlike the first swap, so this one is paid for with a turn. The target is
        // beside the chip, which lets FromTo name the side.
        board.Swap(move.movingChip->cellPoint, Directions::FromTo(move.movingChip->cellPoint, move.targetCell->point));
        EXPECT_TRUE(board.Rest());
        EXPECT_EQ(board.stage->remainTurns, turns - 1);
    }
    const TextBoard dead("R G\n"); // No shuffle can help.
    dead.stage->board->StartBoardLoop();
    EXPECT_GE(TextBoard::StepUntil([&] { return dead.stage->board->IsDecided(); }, 20), 0);
    EXPECT_TRUE(Board::GetBoardShuffler().IsLimitReached()) << "so that the heart comes back, and no turns are sold";
}

TEST(StageTest, AMoveWhoseMatchFellAwayCostsNothing) {
    TextBoard board("R R B R\nG G R G\n");
    const int turns = board.stage->remainTurns;
    const UseRef<Chip> moved = TextBoard::ChipAt(2, 1);
    ASSERT_TRUE(board.Swap({2, 1}, Top));
    // The swap brings a third red between those at (1, 0) and (3, 0). Both are replaced before the
    // match is looked for, so the swap must go back like any move without a match.
    board.Put(1, 0, ChipElement::Yellow);
    board.Put(3, 0, ChipElement::Yellow);
    EXPECT_TRUE(board.Rest());
    EXPECT_EQ(board.stage->remainTurns, turns);
    EXPECT_TRUE(moved && moved->cellPoint == Point2(2, 1)) << TextBoard::Text();
}

// The long form is build/soak.
TEST(SoakTest, RandomBoardsComeToRestTheSameWayEachTime) {
    std::string first;
    for (uint64_t seed = 1; seed <= 25; ++seed) {
        const SoakResult result = PlayRandomBoard(seed, 6);
        EXPECT_EQ(result.fault, "") << "seed " << seed << '\n' << result.LastLines(100);
        // The first board's log is kept while 24 others are played. If it comes out the same
        // afterwards, none of them has left anything behind that changes a play.
        if (seed == 1) first = result.log;
    }
    EXPECT_EQ(PlayRandomBoard(1, 6).log, first);
}
