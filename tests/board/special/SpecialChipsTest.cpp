/*
 * Checks the blows of special chips at three depths. The effects are asked directly which cells
 * they cover and with what delay; single blows are handed to the board by ExecuteSpecialMatch or
 * DispatchDamageTargets; and whole turns are played by Tap and Swap. Damage arrives over several
 * frames, so the latter two step the board until a condition holds or Rest says that it has
 * settled. Chips that should break are held by UseRef, which turns empty when a chip goes back to
 * its pool, where a plain pointer would still lead to the used object.
 */
#include "board/gimmicks/BarrierHandler.h"
#include "board/gimmicks/CoverContainer.h"
#include "board/special/AreaBombEffect.h"
#include "board/special/LineEffect.h"
#include "board/special/PrismEffect.h"
#include "board/StageMissionManager.h"
#include "tables/IngameObject.h"
#include "tests/board/TextBoard.h"
#include <gmock/gmock.h>

using enum ChipElement;
using testing::ElementsAre;

namespace {
// No three of a colour stand together, and none is purple.
constexpr std::string_view Calm = "R G R G R G R G R\n"
                                  "B Y B Y B Y B Y B\n"
                                  "R G R G R G R G R\n"
                                  "B Y B Y B Y B Y B\n"
                                  "R G R G R G R G R\n"
                                  "B Y B Y B Y B Y B\n"
                                  "R G R G R G R G R\n"
                                  "B Y B Y B Y B Y B\n"
                                  "R R G R G R G R G\n";

// The map sorts by row, so a test can compare the delays without relying on the order in which the
// effect lists its cells.
std::map<int, float> DelaysByRow(const DamageTargets& targets, int column) {
    std::map<int, float> delays;
    for (const DamageTarget& target : targets)
        if (target.cell.x == column) delays[target.cell.y] = target.delay;
    return delays;
}
int CountOf(ChipElement element) {
    // Cells can be empty while chips fall, and this is also called in the middle of a turn, hence
    // the check for a chip.
    return int(std::ranges::count_if(AreaInfoManager::AllCells(), [&](const auto& cell) {
        return cell->chip && cell->chip->record->Element == element;
    }));
}
}

TEST(LineEffectTest, RunsFromItsCellBothWays) {
    const TextBoard board(Calm);
    Table::tb_IngameSpecialChipMatch row;
    row.Line = 1;
    row.Range = 9;
    row.DelayDamage = 0.05f;
    const auto near = [](int y, float delay) { return testing::Pair(y, testing::FloatNear(delay, 1e-5f)); };
    // Two runs start together, one at the chip's own cell going down and one at the neighbour
    // above going up, and each step adds 0.05 s. So rows 4 and 3 both have 0, row 5 has 0.05, and
    // row 8 is the last with 0.2.
    LineHits hits = VerticalLineEffect.BuildDamageTargets(*TextBoard::ChipAt(4, 4), row, 7);
    EXPECT_EQ(hits.targets.size(), 9u);
    EXPECT_THAT(DelaysByRow(hits.targets, 4),
                ElementsAre(near(0, 0.15f), near(1, 0.1f), near(2, 0.05f), near(3, 0), near(4, 0), near(5, 0.05f),
                            near(6, 0.1f), near(7, 0.15f), near(8, 0.2f)));
    // A cross strikes its crossing once.
    AddOtherCells(hits.targets, HorizontalLineEffect.BuildDamageTargets(*TextBoard::ChipAt(4, 4), row, 7).targets);
    // Nine cells down and nine across share (4, 4), which makes 17 and not 18.
    EXPECT_EQ(hits.targets.size(), 17u);
    // Chips that are aimed at stay; those that no longer are may fall.
    EXPECT_GT(TextBoard::ChipAt(4, 8)->damageTargeted, 0);
    // The targets hold the count on their chips and give it back when they are destroyed. Whoever
    // keeps such a list longer than needed keeps its chips from falling.
    hits.targets.clear();
    EXPECT_EQ(TextBoard::ChipAt(4, 8)->damageTargeted, 0);

    // From the uppermost row it only runs down, and says so to the walls.
    const LineHits edge = VerticalLineEffect.BuildDamageTargets(*TextBoard::ChipAt(2, 0), row, 7);
    EXPECT_EQ(edge.targets.size(), 9u);
    // The run that holds the chip's own cell has all nine, and the one going up has none but is
    // still listed.
    EXPECT_THAT(edge.segments,
                ElementsAre(testing::Field(&LineSegment::count, 9), testing::Field(&LineSegment::count, 0)));
    // Paint is picked up on the way. The line comes down from row 0, so rows 0 to 3 stay as they
    // are, and the painted cell in row 4 and those below it are to be painted.
    TextBoard::At(2, 4).slot->SetPainted(true);
    for (const DamageTarget& target : VerticalLineEffect.BuildDamageTargets(*TextBoard::ChipAt(2, 0), row, 7).targets)
        EXPECT_EQ(target.paint, target.cell.y >= 4) << "it takes the lawn along, row " << target.cell.y;
    // A Line of 3 takes the rows on both sides too: three times nine cells.
    row.Line = 3;
    EXPECT_EQ(HorizontalLineEffect.BuildDamageTargets(*TextBoard::ChipAt(4, 4), row, 7).targets.size(), 27u);
}

// The square has a side of 2 * range + 1 and loses four corners: 9 - 4 = 5, 25 - 4 = 21, 49 - 4 =
// 45. Range 0 gives no cell at all, not even the middle.
TEST(AreaBombTest, CoversASquareWithoutItsCorners) {
    for (const auto& [range, cells] : {std::pair(0, 0u), {1, 5u}, {2, 21u}, {3, 45u}})
        EXPECT_EQ(AreaBombEffect::GetAreaPoints({4, 4}, range).size(), cells) << range;
}

// Whoever starts a blow waits for its callback, so that has to come even if the id has no row or
// there is nothing to strike. A path without it would leave the caller waiting.
TEST(SpecialMatchTest, TellsItsEndOnEveryPath) {
    const TextBoard board(Calm);
    int ends = 0, expected = 0;
    for (const auto& [id, shape] :
         {std::pair(-1, "no such row"), {10, "line"}, {13, "bomb"}, {12, "kite"}, {14, "prism of a missing colour"}}) {
        Chip* chip = TextBoard::ChipAt(4, 4);
        chip->specialActionId = id;
        // The board has no purple chip, so the prism of the last case finds no target.
        chip->targetRecord = Table::IngameObject.TryGetIngameObjectByElementAndGrade(Purple);
        board.stage->board->ExecuteSpecialMatch(
            chip, [&] { ++ends; }, true);
        // The capture raises the expected count once, when the lambda is made, and not in each
        // frame that asks it.
        EXPECT_GE(TextBoard::StepUntil([&, wanted = ++expected] { return ends == wanted; }, 5), 0) << shape;
        EXPECT_TRUE(board.Rest()) << shape;
    }
}

TEST(SpecialMatchTest, LinesThatCrossCostABiscuitOneLife) {
    TextBoard board("R G R G R G\n"
                    "B Y B Y B Y\n"
                    "R X V G R G\n"
                    "B Y B C o Y\n"
                    "R G R G R G\n"
                    "B B Y B Y B\n",
                    {.signs = {{'C', {"Biscuit_H", "lv.3"}}}});
    // The first cell of the biscuit lies in the lowest of the three rows and in the rightmost of
    // the three columns, so it is struck from two sides. It may still lose just one of its 3
    // lives.
    const UseRef<Chip> biscuit = TextBoard::ChipAt(3, 3);
    ASSERT_TRUE(board.Swap({1, 2}, Direction::Right)); // Three rows and three columns go.
    // Waits for the damage to begin and then for it to end. With the second wait alone the test
    // could go on before the first blow, as nothing is under way right after the swap.
    ASSERT_GE(TextBoard::StepUntil([&] { return !board.stage->board->IsDamageDispatchDone(); }, 5), 0);
    ASSERT_GE(TextBoard::StepUntil([&] { return board.stage->board->IsDamageDispatchDone(); }, 5), 0);
    TextBoard::Step(2);
    EXPECT_EQ(biscuit->life, 2);
}

TEST(SpecialMatchTest, HitsTheCoverOfACellThatWasEmptiedMeanwhile) {
    const TextBoard board(Calm);
    TextBoard::At(3, 3).CreateCoverLayer(Fog, {});
    Board::ReleaseChip(TextBoard::ChipAt(3, 3));
    DamageTargets targets;
    // The target has no chip, just a point, and that has to be enough to find the cover. The delay
    // of 0.1 s keeps the dispatch open for the check that follows.
    targets.emplace_back(nullptr, 0.1f, false, 0, Point2{3, 3});
    board.stage->board->DispatchDamageTargets(std::move(targets), DamageType::Magic, false);
    EXPECT_FALSE(board.stage->board->IsDamageDispatchDone());
    board.stage->board->RestartBoardLoop();
    EXPECT_TRUE(board.Rest());
    EXPECT_FALSE(TextBoard::At(3, 3).HasCoverLayer());
}

TEST(SpecialMatchTest, AColourBombStrikesOnceItsFuseHasBurnt) {
    const TextBoard board(Calm);
    constexpr int fuse = 108 + 3; // With the first step of the wave.
    Chip* bomb = TextBoard::ChipAt(4, 4);
    bomb->specialActionId = 40;
    board.stage->board->ExecuteSpecialMatch(bomb, {}, true);
    const Chip* other = TextBoard::ChipAt(0, 8);
    // The far corner is watched through its pending damage, which shows the frame of the strike
    // itself and not a later one in which the chip breaks.
    EXPECT_EQ(TextBoard::StepUntil([&] { return other->pendingDamage > 0; }, 5), fuse);
    board.stage->board->RestartBoardLoop();
    EXPECT_TRUE(board.Rest());
}

TEST(SpecialMatchTest, ItsRowSaysHowLongChipsWaitBeforeTheyFall) {
    using Row = Table::tb_IngameSpecialChipMatch;
    // This is the row in the shared table, not a copy, so the change holds for other boards too.
    // It is set back to 0 further down, and the checks in between are of the kind that lets the
    // test run on to there.
    Row& row = const_cast<Row&>(
        *Table::IngameSpecialChipMatch.TryGetIngameSpecialChipMatchByElements(Horizontal, ChipElement::Invalid));
    const auto framesToFall = [&](Direction gravity) {
        TextBoard board(Calm, {.gravity = gravity});
        board.Put(4, 4, Horizontal);
        // It stands right above the row that the line clears, so it moves as soon as falling is
        // allowed.
        const Chip* above = TextBoard::ChipAt(2, 3);
        const Vector3 place = above->GetLocalPosition();
        EXPECT_TRUE(board.Tap({4, 4}));
        const int frames = TextBoard::StepUntil([&] { return above->GetLocalPosition().y != place.y; }, 5);
        EXPECT_EQ(board.stage->board->combineDropDelay, 0) << "later falls don't wait again";
        return frames;
    };
    const int usual = framesToFall(Direction::Bottom);
    row.DropDelayTopBottom = 0.5f;
    // Half a second is 30 frames.
    EXPECT_NEAR(framesToFall(Direction::Bottom), usual + 30, 2);
    row.DropDelayTopBottom = 0;
    EXPECT_EQ(framesToFall(Direction::Bottom), usual);
}

// ---- Prisms ----

TEST(PrismTest, PrismsOfATurnTakeDifferentColours) {
    const TextBoard board(Calm); // 25 red, 20 green and blue each, 16 yellow.
    PrismEffect& prisms = Board::GetPrismEffect();
    std::vector<ChipElement> taken;
    while (const auto* colour = prisms.ChooseTargetColour()) {
        taken.push_back(colour->Element);
        prisms.ExcludeColour(colour->Element);
    }
    // Blue and green are level at 20. Blue wins because the walk goes down the columns: it meets
    // the blue at (0, 1) before it comes to the green at (1, 0).
    EXPECT_THAT(taken, ElementsAre(Red, Blue, Green, Yellow)); // Of equal ones the first that is met.
    prisms.ResetTurn();
    EXPECT_EQ(prisms.ChooseTargetColour()->Element, Red);
}

TEST(PrismTest, TurnsAColourIntoItsPartnerAndSetsAllOff) {
    for (const ChipElement partner : {BigBomb, Vertical}) {
        TextBoard board(Calm);
        board.Put(4, 4, Prism);
        board.Put(5, 4, partner);
        // A chip whose own action is suppressed has to be turned by the prism all the same.
        TextBoard::ChipAt(0, 0)->specialActionId = Chip::SuppressedAction; // As after a swap with a line chip.
        const std::vector<UseRef<Chip>> reds = {TextBoard::ChipAt(0, 0), TextBoard::ChipAt(8, 8),
                                                TextBoard::ChipAt(2, 6)};
        ASSERT_TRUE(board.Swap({4, 4}, Direction::Right));
        const ChipElement other = partner == Vertical ? Horizontal : partner; // Lines run both ways.
        int most = 0, mostOfOther = 0;
        // The condition also serves as the measuring: it is asked in each frame and keeps the
        // highest counts. It waits for more than one partner first, as a board that hasn't started
        // yet could pass for one at rest.
        TextBoard::StepUntil(
            [&] {
                most = std::max(most, CountOf(partner) + (other == partner ? 0 : CountOf(other)));
                mostOfOther = std::max(mostOfOther, CountOf(other));
                return most > 1 && board.IsAtRest();
            },
            30);
        // The prism stands in the place of one of the 25 reds, so 24 can turn; a few may be gone
        // before the last has changed.
        EXPECT_GE(most, 20) << EnumText(partner);
        EXPECT_GT(mostOfOther, 5) << EnumText(partner);
        for (const auto& red : reds) EXPECT_FALSE(red);
        EXPECT_EQ(board.FindFault(), "");
    }
}

TEST(PrismTest, StrikesAsItsTrailsArriveWhateverTheSpeedOfTime) {
    const auto framesToStrike = [](float speed) {
        TextBoard board(Calm);
        board.Put(4, 4, Prism);
        const UseRef<Chip> red = TextBoard::ChipAt(0, 0);
        EXPECT_TRUE(board.Tap({4, 4}));
        // Time belongs to the whole program, so the speed is set back before the function returns,
        // or it would carry over into the next board.
        Time::SetScale(speed);
        const int frames = TextBoard::StepUntil([&] { return !red || red->life < 1; }, 5);
        Time::SetScale(1);
        return frames;
    };
    const int usual = framesToStrike(1); // 24 trails after the first, 0.02 s apart, and 0.25 s for the last one.
    // The trails take 24 * 0.02 + 0.25 = 0.73 s, about 44 frames. At double speed they need half
    // of these, so the strike comes about 22 frames sooner.
    EXPECT_NEAR(framesToStrike(2), usual - (24 * 0.02 + 0.25) * 60 / 2, 2);
}

TEST(PrismTest, LeavesItsPartnerAloneWhereNoFruitIs) {
    TextBoard board("O V #\n# # #\n# # #\n");
    const UseRef<Chip> crate = TextBoard::ChipAt(0, 2), other = TextBoard::ChipAt(2, 2);
    // The swap brings the line chip to (0, 0). With no fruit to turn, it goes off by itself and
    // clears column 0, while the crate at (2, 2) is out of its reach.
    ASSERT_TRUE(board.Swap({0, 0}, Direction::Right));
    EXPECT_TRUE(board.Rest()) << board.stage->board->DescribeHolds();
    EXPECT_FALSE(crate) << "the column that the line chip came to stand in";
    EXPECT_TRUE(other);
    EXPECT_EQ(board.FindFault(), "");
}

// ---- All of them, as a player uses them ----

TEST(CombinationTest, AKiteMadeInPlaceHasItsBlow) {
    TextBoard board("B Y # Y B\nY # R # Y\nB Y # Y B\n", {.missions = {{Red, 50}}});
    const std::vector<UseRef<Chip>> around = {TextBoard::ChipAt(2, 0), TextBoard::ChipAt(1, 1), TextBoard::ChipAt(3, 1),
                                              TextBoard::ChipAt(2, 2)};
    TextBoard::ChipAt(2, 1)->previousRecord = TextBoard::ChipAt(2, 1)->record; // A prism has broken its ice.
    // The red fruit becomes a kite where it stands and still remembers red as its former kind.
    // Tapping it must break the four crates around it but take nothing from the goal of 50 reds.
    board.stage->board->ChangeChipObject(TextBoard::ChipAt(2, 1),
                                         Table::IngameObject.TryGetIngameObjectByElementAndGrade(SmallBomb));
    ASSERT_TRUE(board.Tap({2, 1}));
    TextBoard::StepUntil([&] { return std::ranges::none_of(around, [](const auto& crate) { return bool(crate); }); },
                         2);
    for (const auto& crate : around) EXPECT_FALSE(crate);
    EXPECT_EQ(StageMissionManager::GetMissions()[0].remaining, 50) << "what it was before isn't broken";
}

TEST(CombinationTest, AFriendsKitesComeFromNoCell) {
    TextBoard board("R G R G R\nB Y # Y B\nR # R # R\nB Y B Y B\nB R G B Y", {.missions = {{BlockBasic, 9}}});
    // A kite that starts from a cell breaks the walls there. If one without a cell were taken to
    // start at (0, 0), this wall would fall, so it has to be standing at the end.
    GimmickManager::GetBarrierHandler().AddWall(0, 0, Direction::Right, BarrierKind::Iron, nullptr);
    bool isDone = false;
    // The second id has no row. It must be passed over, and the callback has to come nevertheless.
    board.stage->StartSequence(board.stage->board->RunSpecialMatchList({"28", "no row"}, [&] { isDone = true; }));
    EXPECT_GE(TextBoard::StepUntil([&] { return isDone && CountOf(BlockBasic) == 0; }, 10), 0) << TextBoard::Text();
    EXPECT_TRUE(board.Rest());
    EXPECT_TRUE(GimmickManager::GetBarrierHandler().HasWall(0, 0, Direction::Right));
    EXPECT_EQ(board.FindFault(), "");
}

TEST(CombinationTest, AFriendsOtherBlowsStrikeTheMiddle) {
    for (const std::string id : {"10", "13", "20"}) { // A rocket, a bomb, two rockets.
        const TextBoard board(Calm);
        const UseRef<Chip> middle = TextBoard::ChipAt(4, 4);
        // No callback is given here, and the sequence has to cope with an empty one.
        board.stage->StartSequence(board.stage->board->RunSpecialMatchList({id}, {}));
        EXPECT_GE(TextBoard::StepUntil([&] { return !middle; }, 5), 0) << id;
        EXPECT_TRUE(board.Rest()) << id;
        EXPECT_EQ(board.FindFault(), "") << id;
    }
}

TEST(CombinationTest, EachEndsWithABoardAtRest) {
    constexpr ChipElement specials[] = {Vertical, Horizontal, BigBomb, SmallBomb, Prism};
    for (const ChipElement one : specials) {
        {
            // The inner block ends this board before the pairs build theirs.
            TextBoard board(Calm);
            board.Put(4, 4, one);
            ASSERT_TRUE(board.Tap({4, 4})) << EnumText(one);
            EXPECT_TRUE(board.Rest()) << EnumText(one) << "\n"
                                      << board.stage->board->DescribeHolds() << TextBoard::Text();
            EXPECT_EQ(board.FindFault(), "") << EnumText(one);
        }
        // Both orders of a pair are played, since the chip that is moved and the one it is moved
        // onto may be treated differently: 25 swaps besides the 5 taps.
        for (const ChipElement other : specials) {
            TextBoard board(Calm);
            board.Put(4, 4, one);
            board.Put(4, 5, other);
            const std::string pair = fmt::format("{} on {}", EnumText(one), EnumText(other));
            ASSERT_TRUE(board.Swap({4, 4}, Direction::Bottom)) << pair;
            EXPECT_TRUE(board.Rest()) << pair << "\n" << board.stage->board->DescribeHolds() << TextBoard::Text();
            EXPECT_EQ(board.FindFault(), "") << pair;
            // A board at rest isn't enough: the player must also be allowed to make the next move.
            EXPECT_TRUE(board.stage->moves.canSwipe) << pair;
        }
    }
}
