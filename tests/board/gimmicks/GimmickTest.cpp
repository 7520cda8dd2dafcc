/*
 * Plays small boards drawn as text and checks how their gimmicks respond to blows, swaps, mission
 * events and turns of gravity. A test builds its TextBoard first, because the helpers and managers
 * reach the running stage through static calls, then acts, lets the board run with Step, StepUntil
 * or Rest, and reads back cells, chips and mission counts. With supplies the letters a drawing
 * uses and the missions, Hit deals one blow, and CountLeft and ElementAt read the result. In the
 * drawings x runs to the right and y downwards, both from 0, and a suffix on a cell adds something
 * to it, such as ice, a bed, a fence or a lawn.
 */
#include "board/chips/ChipEventQueue.h"
#include "board/chips/ChipUnit.h"
#include "board/chips/ChipUnitGroupEdge.h"
#include "board/gimmicks/BarrierHandler.h"
#include "board/gimmicks/ChampagneHandler.h"
#include "board/gimmicks/CoverBlockHandler.h"
#include "board/gimmicks/CoverContainer.h"
#include "board/gimmicks/CurtainHandler.h"
#include "board/gimmicks/GenDisplaySlot.h"
#include "board/gimmicks/GimmickManager.h"
#include "board/gimmicks/HiddenPictureHandler.h"
#include "board/gimmicks/OrderRemoveHandler.h"
#include "board/IngameClock.h"
#include "board/special/DamageTarget.h"
#include "board/StageMissionManager.h"
#include "engine/render/Atlas.h"
#include "engine/render/SpriteRenderer.h"
#include "tables/IngameObject.h"
#include "tests/board/GimmickBoard.h"
#include "ui/FxManager.h"

namespace {
constexpr auto Bottom = Direction::Bottom, Top = Direction::Top, Left = Direction::Left, Right = Direction::Right;

// Hits as a blow from afar does.
void Hit(int x, int y, DamageType cause = DamageType::Magic) {
    // Takes a fresh damage number per call, so two calls on one cell are two separate blows and
    // not one blow that arrives twice. The board loop is restarted afterwards because the damage
    // comes from outside of it; callers then let the board run before they look at the outcome.
    Board::GetChipEventQueue().ApplyDamage(
        TextBoard::ChipAt(x, y),
        {.cause = cause, .hitId = StageScene::GetInstance()->board->NextDamageNo(), .at = Point2{x, y}});
    StageScene::GetInstance()->board->RestartBoardLoop();
}

// Returns -1 when no mission has this goal. A test that expects 0 therefore fails if its mission
// was never set up, instead of passing by accident.
int CountLeft(ChipElement goal) { // The count that its mission still wants.
    for (const MissionInfo& mission : StageMissionManager::GetMissions())
        if (mission.element == goal) return mission.remaining;
    return -1;
}

// The default goal of 999 purples is far more than these boards can yield, so the stage stays
// undecided while a test runs. Passing missions replaces that default, which is why tests that
// bring their own goal down to 0 and play on list the purples again.
TextBoardRules With(std::map<char, std::vector<std::string>> signs,
                    std::vector<std::pair<ChipElement, int>> missions = {{ChipElement::Purple, 999}}) {
    TextBoardRules rules;
    rules.signs = std::move(signs);
    rules.missions = std::move(missions);
    return rules;
}

// An empty cell gives Invalid and not a crash. A check with EXPECT_NE thus holds both when the
// cell is empty and when something else has moved in.
ChipElement ElementAt(int x, int y) {
    const Chip* chip = TextBoard::ChipAt(x, y);
    return chip ? chip->record->Element : ChipElement::Invalid;
}
}

TEST(Walls, StopChipsAndBreakAlongABlow) {
    TextBoard board(R"(R G B] Y R G
                       G B Y] R G B
                       B Y R] G B Y)");
    BarrierHandler& walls = GimmickManager::GetBarrierHandler();
    // The drawing already has a fence to the right of (2, 1), which is the same wall as the one to
    // the left of (3, 1). Adding it again at x = 3 must not make it stronger: one blow has to
    // clear it like its neighbours.
    for (int x = 1; x < 6; ++x) walls.AddWall(x, 1, Left, BarrierKind::Normal, nullptr);
    // A wall belongs to the border between two cells. The one drawn on the right of (2, 0) is also
    // found as the left wall of (3, 0).
    EXPECT_TRUE(walls.IsWallBetween({2, 0}, {3, 0}));
    EXPECT_EQ(walls.GetWallKind(3, 0, Left), BarrierKind::Normal);
    EXPECT_FALSE(walls.CanPass(&board.At(2, 0), Right));
    EXPECT_TRUE(walls.CanPass(&board.At(2, 0), Bottom));

    // To the left over three cells: the walls of four columns, one step after the other.
    walls.DamageLines(0.1f, {{LineSegment{{5, 1}, Left, 3}}});
    const int step = IngameClock::ToTicks(0.1f);
    std::vector<int> broken;
    // Runs one step longer than the four walls need, so that a blow which reaches too far has time
    // to break the wall of column 1, which is checked at the end.
    for (int frame = 1; frame <= 5 * step; ++frame) {
        TextBoard::Step();
        // Notes a wall the first time it is missing, so the list keeps the order of breaking. The
        // nth entry is due after n steps: column 3 is third and should go at 3 * step, give or
        // take two frames.
        for (int x = 5; x > 1; --x)
            if (!walls.HasWall(x, 1, Left) && std::ranges::find(broken, x) == broken.end()) {
                broken.push_back(x);
                EXPECT_NEAR(frame, int(broken.size()) * step, 2) << "column " << x;
            }
    }
    EXPECT_EQ(broken, (std::vector{5, 4, 3, 2}));
    EXPECT_TRUE(walls.HasWall(1, 1, Left));
    EXPECT_TRUE(board.Rest());
}

// The wall is set on the right of (0, 0) and looked up on the left of (1, 0). All four harmless
// causes strike the same wall, so this also shows that they don't wear it down bit by bit before
// the magic blow.
TEST(Walls, IronFallsToMagicAlone) {
    TextBoard board("R G\nG R");
    BarrierHandler& walls = GimmickManager::GetBarrierHandler();
    walls.AddWall(0, 0, Right, BarrierKind::Iron, nullptr);
    for (const DamageType cause : {DamageType::Match, DamageType::Prism, DamageType::Splash, DamageType::Force}) {
        walls.DamageAround(&board.At(0, 0), cause);
        EXPECT_TRUE(walls.HasWall(1, 0, Left)) << int(cause);
    }
    walls.DamageAround(&board.At(0, 0), DamageType::Magic);
    EXPECT_FALSE(walls.HasWall(1, 0, Left));
}

// The bed starts with three lives and all three hits are queued before the first pass. If a pass
// used up the whole queue, the first entry would be 0 instead of 2.
TEST(Covers, ABedTakesOneQueuedHitAPass) {
    TextBoard board(R"(R G B
                       G Bt3 R
                       B R G)",
                    With({}, {{ChipElement::CoverBlock, 1}}));
    for (int i = 0; i < 3; ++i) EXPECT_TRUE(GimmickManager::GetCoverBlockHandler().QueueHit(&board.At(1, 1), true));
    std::vector<int> lives;
    for (int pass = 0; pass < 3; ++pass) {
        GimmickManager::GetCoverBlockHandler().ApplyPendingHits();
        // The bed is gone after the third pass and slotCover is then empty, which counts as 0
        // lives.
        lives.push_back(board.At(1, 1).slotCover ? board.At(1, 1).slotCover->life : 0);
    }
    EXPECT_EQ(lives, (std::vector{2, 1, 0}));
    EXPECT_EQ(CountLeft(ChipElement::CoverBlock), 0);
    EXPECT_TRUE(board.Rest());
}

TEST(Covers, AMatchWearsTheBedsBelowIt) {
    TextBoard board(R"(Rt2 Rt G B
                       B   Gt Rt Y
                       G   B  Y  G)",
                    With({}, {{ChipElement::CoverBlock, 9}}));
    // The red at (2, 1) changes places with the green above it and completes R R R in row 0. Of
    // the beds there, the one at (0, 0) goes from 2 lives to 1 and the one at (1, 0) goes for
    // good, so the goal drops by one, from 9 to 8.
    ASSERT_TRUE(board.Swap({2, 1}, Top));
    // Stops as soon as the bed breaks and doesn't wait for rest: fruits that fall later could
    // match by chance and wear more beds.
    ASSERT_TRUE(TextBoard::StepUntil([&] { return !board.At(1, 0).HasCoverBlock(); }, 5) >= 0);
    EXPECT_EQ(board.At(0, 0).slotCover->life, 1);
    EXPECT_TRUE(board.At(1, 1).HasCoverBlock()); // Beside the match.
    EXPECT_TRUE(board.At(2, 1).HasCoverBlock()); // The fruit came from here.
    EXPECT_EQ(CountLeft(ChipElement::CoverBlock), 8);
}

// Holds on to the chip itself, since comparing colours could not tell the old chip from a new one
// that fell into its place.
TEST(Covers, FogTakesTheHitInPlaceOfItsChip) {
    TextBoard board(R"(R G B
                       G Bf R
                       B R G)");
    const UseRef<Chip> chip = board.ChipAt(1, 1);
    Hit(1, 1);
    ASSERT_TRUE(board.Rest());
    EXPECT_FALSE(board.At(1, 1).coverLayer);
    EXPECT_EQ(board.ChipAt(1, 1), chip);
    EXPECT_EQ(board.FindFault(), "");
}

// The curtain is three wide and two high from (0, 0), so (2, 1) is its last cell and (3, 0) lies
// just outside. It wants two yellows. They are reported from (3, 2), a cell that it doesn't cover.
TEST(Curtains, OpenWhenTheirConditionIsMet) {
    TextBoard board(R"(K . . .
                       . . . .
                       . . . .)",
                    With({{'K', {"Curtain", "Width.3", "Height.2", "SEQ.1", "Unit.Yellow", "lv.2"}}}));
    ASSERT_TRUE(board.At(2, 1).curtain);
    EXPECT_FALSE(board.At(3, 0).curtain);
    StageMissionManager& missions = Board::GetStageMissionManager();
    EXPECT_TRUE(missions.ReportMissionEvent(MissionType::BreakChip, ChipElement::Yellow, nullptr, &board.At(3, 2)));
    EXPECT_TRUE(board.Rest());
    EXPECT_TRUE(board.At(0, 0).curtain);
    // The second yellow meets the condition. The third comes before the board has run again, while
    // the curtain is still to open, and must neither upset it nor leave a unit behind.
    missions.ReportMissionEvent(MissionType::BreakChip, ChipElement::Yellow, nullptr, &board.At(3, 2));
    missions.ReportMissionEvent(MissionType::BreakChip, ChipElement::Yellow, nullptr, &board.At(3, 2)); // One too many.
    EXPECT_TRUE(board.Rest());
    for (int x = 0; x < 3; ++x) EXPECT_FALSE(board.At(x, 0).curtain || board.At(x, 1).curtain);
    EXPECT_TRUE(GimmickManager::GetCurtainHandler().units.empty());
    EXPECT_EQ(board.FindFault(), "");
}

// The curtain hides columns 0 and 1 of the lower two rows. The chip at (3, 1) lies open in the
// same row and proves that the blow did take place; the one at (1, 1) must still exist and must
// not have moved. The goal of nine yellows is there to keep the curtain shut meanwhile.
TEST(Curtains, KeepWhatIsBehindThemFromBlows) {
    TextBoard board(R"(R G H B
                       K . Y R
                       . . B G)",
                    With({{'K', {"Curtain", "Width.2", "Height.2", "SEQ.1", "Unit.Yellow", "lv.9"}}}));
    const UseRef<Chip> behind = board.ChipAt(1, 1), open = board.ChipAt(3, 1);
    ASSERT_TRUE(board.Swap({2, 0}, Bottom)); // The line goes off in the curtain's row.
    ASSERT_TRUE(board.Rest());
    EXPECT_FALSE(open);
    EXPECT_TRUE(behind && behind->cellPoint == Point2(1, 1));
    EXPECT_TRUE(board.At(1, 1).curtain);
}

TEST(Curtains, OpenFromBelowRowByRow) {
    TextBoard board(R"(K . . .
                       . . . .
                       . . . .)",
                    With({{'K', {"Curtain", "Width.3", "Height.2", "SEQ.1", "Unit.Yellow", "lv.12"}}}));
    // A chip behind a closed row isn't at full scale, so a scale of exactly 1 tells that its row
    // has opened.
    const auto isOpen = [](int row) { return TextBoard::ChipAt(0, row)->GetObject()->LocalScale().x == 1; };
    EXPECT_FALSE(isOpen(0) || isOpen(1));
    // Opens without regard to the twelve yellows that the curtain still wants.
    GimmickManager::GetCurtainHandler().OpenAll();
    EXPECT_GE(TextBoard::StepUntil([&] { return isOpen(1); }, 5), 0);
    EXPECT_FALSE(isOpen(0));
    // Asks for more than 0 because the upper row has to open at least one step after the lower
    // one. If both opened at once, this wait would end immediately.
    EXPECT_GT(TextBoard::StepUntil([&] { return isOpen(0); }, 5), 0);
    EXPECT_TRUE(board.Rest());
    EXPECT_EQ(board.FindFault(), "");
}

// The bottle fills columns 0 and 1 and sprays to the right. The only lawn lies at x = 3, so the
// spray picks it up there and lays it on 4 and 5 as well. The bottle's own cell at x = 1 comes
// before the lawn and stays bare.
TEST(Champagnes, CarryThePaintThatTheyCross) {
    TextBoard board(R"(. . . . . .
                       C o . .~ . .
                       . . . . . .)",
                    With({{'C', {"Champagne_R", "Width.2", "Height.1", "SEQ.1", "Unit.Blue", "lv.1"}}},
                         {{ChipElement::BlockBrush, 99}}));
    Board::GetStageMissionManager().ReportMissionEvent(MissionType::BreakChip, ChipElement::Blue, nullptr,
                                                       &board.At(5, 0));
    EXPECT_TRUE(board.Rest());
    EXPECT_FALSE(board.At(1, 1).IsPainted());
    for (int x = 3; x < 6; ++x) EXPECT_TRUE(board.At(x, 1).IsPainted()) << x;
}

// Both bottles want one blue, but the upper one stands under fog. The single blue must go past it
// to the second bottle, which bursts although it is iced, and that ice counts for the goal without
// a blow aimed at it. The unit with SEQ.1 is then the only one left.
TEST(Champagnes, CountNothingUnderFogAndTheirIceWhenTheyBurst) {
    TextBoard board(R"(. . . . .
                       C o . . .
                       . . . . .
                       Di3 o . . .)",
                    With({{'C', {"Champagne_R", "Width.2", "Height.1", "SEQ.1", "Unit.Blue", "lv.1", "F"}},
                          {'D', {"Champagne_R", "Width.2", "Height.1", "SEQ.2", "Unit.Blue", "lv.1"}}},
                         {{ChipElement::BindIce, 1}, {ChipElement::Purple, 999}}));
    Board::GetStageMissionManager().ReportMissionEvent(MissionType::BreakChip, ChipElement::Blue, nullptr,
                                                       &board.At(4, 0));
    ASSERT_TRUE(board.Rest());
    const auto& units = GimmickManager::GetChampagneHandler().units;
    ASSERT_EQ(units.size(), 1u);
    EXPECT_EQ(units.begin()->first, 1);
    EXPECT_EQ(CountLeft(ChipElement::BindIce), 0);
}

// One blue would do for either bottle. It must fill only the one with the lower SEQ, so the unit
// with key 2 remains, while the burst of the first clears the four crates in its row.
TEST(Champagnes, FillOneByOneAndSweepTheirRow) {
    TextBoard board(R"(. . . . . .
                       C o # # # #
                       . . . . . .
                       D o . . . .)",
                    With({{'C', {"Champagne_R", "Width.2", "Height.1", "SEQ.1", "Unit.Blue", "lv.1"}},
                          {'D', {"Champagne_R", "Width.2", "Height.1", "SEQ.2", "Unit.Blue", "lv.1"}}}));
    const auto& units = GimmickManager::GetChampagneHandler().units;
    ASSERT_EQ(units.size(), 2u);
    // The cells of a wide chip all point to the same chip, not to copies of it.
    EXPECT_EQ(board.ChipAt(0, 1), board.ChipAt(1, 1));
    Board::GetStageMissionManager().ReportMissionEvent(MissionType::BreakChip, ChipElement::Blue, nullptr,
                                                       &board.At(5, 0));
    EXPECT_TRUE(board.Rest());
    ASSERT_EQ(units.size(), 1u);
    EXPECT_EQ(units.begin()->first, 2);
    for (int x = 2; x < 6; ++x) EXPECT_NE(ElementAt(x, 1), ChipElement::BlockBasic) << x;
    EXPECT_EQ(board.FindFault(), "");
}

TEST(Popcorn, InACornerHitsWhatIsThere) {
    TextBoard board(R"(p #2 #2
                       #2 #2 #2
                       #2 #2 #2)",
                    With({{'p', {"BombPopcorn"}}}));
    Hit(0, 0);
    ASSERT_TRUE(board.Rest());
    int hits = 0;
    for (int x = 0; x < 3; ++x)
        for (int y = 0; y < 3; ++y)
            if (ElementAt(x, y) == ChipElement::BlockBasic) hits += 2 - board.ChipAt(x, y)->life;
    EXPECT_EQ(hits, 3);
}

// The blow covers the nine cells from (1, 1) to (3, 3). The fence right of (2, 1) has cells of the
// blow on both sides and breaks; the one right of (3, 2) has its far side in column 4, outside.
// The popcorn stands on a lawn, and so exactly those nine cells end up painted.
TEST(Popcorn, BreaksTheFencesBesideItAndSpreadsItsLawn) {
    TextBoard board(R"(. . .  .  .
                       . . .] .  .
                       . . p~ .] .
                       . . .  .  .)",
                    With({{'p', {"BombPopcorn"}}}, {{ChipElement::BlockBrush, 99}}));
    const BarrierHandler& walls = GimmickManager::GetBarrierHandler();
    Hit(2, 2);
    ASSERT_TRUE(board.Rest());
    EXPECT_FALSE(walls.HasWall(2, 1, Right));
    EXPECT_TRUE(walls.HasWall(3, 2, Right)); // At the edge of its blow.
    for (const auto& cell : AreaInfoManager::AllCells())
        EXPECT_EQ(cell->IsPainted(), cell->GetX() > 0 && cell->GetX() < 4 && cell->GetY() > 0)
            << cell->GetX() << ' ' << cell->GetY();
}

// The lawn starts under the special chip at (2, 1) alone. After the swap the cell above must be
// painted, as the chip takes the lawn along.
TEST(Lawns, GoWithASpecialChipThatLeavesThem) {
    TextBoard board(R"(. . .  .
                       . . H~ .
                       . . .  .)",
                    With({}, {{ChipElement::BlockBrush, 99}}));
    ASSERT_TRUE(board.Swap({2, 1}, Top));
    ASSERT_TRUE(board.Rest());
    EXPECT_TRUE(board.At(2, 0).IsPainted());
}

// The upper rocket flies down through both crates and past the other rocket. That one must neither
// break nor go off, which leaves one rocket and no crate.
TEST(Rockets, FlyWithTheGravityAndSpareTheNext) {
    TextBoard board(R"(. . .
                       . r .
                       . # .
                       . r .
                       . # .)",
                    With({{'r', {"DirectionRocket"}}}));
    Hit(1, 1);
    ASSERT_TRUE(board.Rest());
    int rockets = 0, crates = 0;
    // Searches the whole column because the rocket that is left can drop once the crates are gone.
    for (int y = 0; y < 5; ++y) {
        rockets += ElementAt(1, y) == ChipElement::DirectionRocket;
        crates += ElementAt(1, y) == ChipElement::BlockBasic;
    }
    EXPECT_EQ(rockets, 1);
    EXPECT_EQ(crates, 0);
}

TEST(Rockets, TurnWithTheBoard) {
    TextBoard board(R"(. . . .
                       # # r .
                       . . . .)",
                    With({{'r', {"DirectionRocket"}}}));
    board.stage->gravity.Request(Left);
    ASSERT_TRUE(board.Rest());
    // The search ends at row 2 even if no rocket was found. The assertion after it then fails and
    // prints the board, before anything is hit in the wrong cell.
    int row = 0; // It may have fallen.
    while (row < 2 && ElementAt(2, row) != ChipElement::DirectionRocket) ++row;
    ASSERT_EQ(ElementAt(2, row), ChipElement::DirectionRocket) << TextBoard::Text();
    EXPECT_TRUE(TextBoard::ChipAt(2, row)->GetObject()->FindBelow("left")) << "it shows where it will fly";
    Hit(2, row);
    ASSERT_TRUE(board.Rest());
    EXPECT_EQ(TextBoard::Text().find('#'), std::string::npos) << TextBoard::Text();
}

TEST(Wheels, PointWhereTheyWantTheBoardToFall) {
    for (const Direction side : FourSides) {
        const std::string direction = "Direction." + EnumText(side);
        const TextBoard board(". . . .\n. W o .\n. o o .\n. . . .",
                              With({{'W', {"BigBlock", "TableID.BigDirection", "Width.2", "Height.2", direction}}}));
        TextBoard::Step(60);
        const SceneObject* arrow = TextBoard::ChipAt(1, 1)->GetObject()->FindBelow("arrow");
        ASSERT_TRUE(arrow);
        // Without rotation the arrow points along (0, 1, 0). Turning that vector by the arrow's
        // rotation gives the way it shows, which must match the side in the drawing's code. The
        // side is normalized so that only directions are compared.
        EXPECT_EQ(arrow->Rotation() * Vector3(0, 1, 0), Directions::ToVector(side).Normalized()) << direction;
    }
}

// The outer two are done after one hit each, which takes the goal from 3 to 1, yet they stay on
// the board. The middle one has two lives: its first hit changes nothing for the group, its second
// releases all three.
TEST(Groups, MembersBreakTogether) {
    TextBoard board(R"(. . . .
                       . g G g
                       . . . .)",
                    With({{'g', {"GroupNormal", "GID.1"}}, {'G', {"GroupNormal", "GID.1", "lv.2"}}},
                         {{ChipElement::GroupNormal, 3}, {ChipElement::Purple, 999}}));
    for (const auto& member : GimmickManager::GetGroupGimmickHandler().GetGroup(1)) EXPECT_TRUE(member->edge);
    Hit(1, 1);
    Hit(3, 1);
    ASSERT_TRUE(board.Rest());
    EXPECT_EQ(CountLeft(ChipElement::GroupNormal), 1); // Each counts as soon as it is done.
    Hit(2, 1);
    ASSERT_TRUE(board.Rest());
    EXPECT_EQ(ElementAt(1, 1), ChipElement::GroupNormal); // Its life is gone, and it waits.
    Hit(2, 1);
    ASSERT_TRUE(board.Rest());
    for (int x = 1; x < 4; ++x) EXPECT_NE(ElementAt(x, 1), ChipElement::GroupNormal) << x;
    EXPECT_EQ(board.FindFault(), "");
}

TEST(Groups, AKnotUntiesFromItsEndAndNeverIntoTheNext) {
    TextBoard board(R"(. . . . . . .
                       k k ki k n n .
                       . . . . . . .)",
                    With({{'k', {"Knot_P", "GID.1"}}, {'n', {"Knot_P", "GID.2"}}}));
    // Reads the number of hits from the chip, so the test doesn't depend on how many lives a knot
    // is given. That many hits on one end must untie all four cells, also the iced one in the
    // middle, and leave the second knot beside it whole.
    const int first = ElementAt(0, 1) == ChipElement::Knot_P ? board.ChipAt(0, 1)->life : 0;
    for (int i = 0; i < first; ++i) {
        Hit(0, 1);
        ASSERT_TRUE(board.Rest());
    }
    for (int x = 0; x < 4; ++x) EXPECT_NE(ElementAt(x, 1), ChipElement::Knot_P) << x;
    for (int x = 4; x < 6; ++x) EXPECT_EQ(ElementAt(x, 1), ChipElement::Knot_P) << x;
}

TEST(Groups, CandlesGoOutTogether) {
    TextBoard board(R"(w . w
                       . . .
                       . w .)",
                    With({{'w', {"Candle", "lv.2"}}}));
    // Three hits on the first candle count as one, and the hit on the second makes two of three.
    // All must still stand at that point; only the hit on the third puts them out.
    for (const int x : {0, 0, 0, 2}) { // Several hits on one don't light another.
        Hit(x, 0);
        ASSERT_TRUE(board.Rest());
    }
    EXPECT_EQ(ElementAt(0, 0), ChipElement::Candle);
    Hit(1, 2);
    ASSERT_TRUE(board.Rest());
    for (const auto& cell : AreaInfoManager::AllCells())
        EXPECT_NE(ElementAt(cell->GetX(), cell->GetY()), ChipElement::Candle);
}

// Two chips share the first order and one has the second. The blow on (4, 1) comes too early and
// is lost. After (0, 1) breaks the order is still 1, because (2, 1) belongs to it too, and only
// when that one is gone can (4, 1) be hurt.
TEST(Orders, OnlyTheCurrentOneIsHurt) {
    TextBoard board(R"(. - . - . - . . .
                       a - a - b - . . .
                       . - . - . - . . .)",
                    With({{'a', {"OrderRemove", "SEQ.1"}}, {'b', {"OrderRemove", "SEQ.2"}}}));
    const OrderRemoveHandler& orders = GimmickManager::GetOrderRemoveHandler();
    EXPECT_TRUE(orders.IsLockedByOrder(board.ChipAt(4, 1)));
    TextBoard::Step(60);
    // A chip whose turn has not come keeps its main sprite switched off. Coming back into view
    // must not switch it on, nor switch off the one that is lit.
    for (const auto& [x, isLit] : {std::pair(0, true), std::pair(4, false)}) {
        board.ChipAt(x, 1)->OnVisibilityChanged(true); // Nothing changes when it comes back into view.
        EXPECT_EQ(board.ChipAt(x, 1)->viewUnit->spriteMain->GetObject()->IsActiveSelf(), isLit);
    }
    Hit(4, 1);
    Hit(0, 1);
    ASSERT_TRUE(board.Rest());
    EXPECT_EQ(ElementAt(4, 1), ChipElement::OrderRemove);
    EXPECT_EQ(orders.currentOrder, 1);
    Hit(2, 1);
    ASSERT_TRUE(board.Rest());
    EXPECT_EQ(orders.currentOrder, 2);
    Hit(4, 1);
    ASSERT_TRUE(board.Rest());
    EXPECT_NE(ElementAt(4, 1), ChipElement::OrderRemove);
}

// Nothing is hit here: the merge starts by itself when the board runs. The door has a key on
// either side and takes the left one, so the right key stays and one of the two doors wanted is
// counted.
TEST(Merges, ADoorTakesTheKeyOnItsLeft) {
    TextBoard board(R"(. . . .
                       K D K .)",
                    With({{'K', {"Merge_Key"}}, {'D', {"Merge_Door"}}}, {{ChipElement::Merge_Door, 2}}));
    ASSERT_TRUE(board.Rest());
    EXPECT_NE(ElementAt(0, 1), ChipElement::Merge_Key);
    EXPECT_NE(ElementAt(1, 1), ChipElement::Merge_Door);
    EXPECT_EQ(ElementAt(2, 1), ChipElement::Merge_Key);
    EXPECT_EQ(CountLeft(ChipElement::Merge_Door), 1);
    EXPECT_EQ(board.FindFault(), "");
}

TEST(Merges, TheLastOneWinsAlsoWithoutATurnLeft) {
    TextBoardRules rules = With({{'K', {"Merge_Key"}}, {'D', {"Merge_Door"}}}, {{ChipElement::Merge_Door, 1}});
    rules.turns = 1;
    TextBoard board(R"(K B G Y
                       R D Y G
                       G R R B)",
                    rules);
    // The swap makes R R R in the bottom row. When they go, column 0 sinks by one and the key
    // comes from row 0 to row 1, to the left of the door. This costs the only turn, so the stage
    // must wait for the merge before it decides.
    ASSERT_TRUE(board.Swap({0, 1}, Bottom)); // The key sinks beside its door.
    ASSERT_GE(TextBoard::StepUntil([&] { return board.stage->board->IsDecided(); }, 20), 0);
    EXPECT_TRUE(StageMissionManager::AreAllMissionsComplete());
}

TEST(Magnets, SweepWhatIsBetweenThemFromOutsideInwards) {
    TextBoard board(R"(R G B Y R
                       B #2 #2 #2 B
                       R G B Y R)",
                    With({}, {{ChipElement::MagnetN, 3}}));
    // The magnets are put in after the board is built and registered like chips that appear during
    // play; drawn ones would have started to pull on their own.
    for (const auto& [x, pole] : {std::pair(0, ChipElement::MagnetN), {4, ChipElement::MagnetS}})
        GimmickManager::RegisterGeneratedChip(board.Put(x, 1, pole));
    board.stage->board->RestartBoardLoop();
    // Waits for the start of the pull, since the step counts below are measured from here.
    TextBoard::StepUntil([] { return GimmickManager::IsMergeOrMagnetRunning(); }, 5);
    const auto waitFor = [&](auto reached) { return TextBoard::StepUntil(reached, 5); };
    const auto isHit = [](int x) { return TextBoard::ChipAt(x, 1)->life < 2; };
    // Each wait starts where the last one ended, so outer, middle and end add up to the length of
    // the whole pull. One pull takes a single life from a crate, which keeps the crates in place
    // for the check of their lives.
    const int outer = waitFor([&] { return isHit(1) && isHit(3); });
    EXPECT_FALSE(isHit(2));
    const int middle = waitFor([&] { return isHit(2); });
    const int end = waitFor([] { return CountLeft(ChipElement::MagnetN) < 3; });
    EXPECT_GT(middle, 0);
    EXPECT_NEAR(outer + middle + end, 9 + 19, 2); // They wait, then they pull.
    EXPECT_TRUE(board.Rest());
    EXPECT_EQ(CountLeft(ChipElement::MagnetN), 2);
}

// The upper pair is held back by the ice on its left magnet, the lower one by the gap at (2, 3).
// Nothing moves at first and the goal stays at 9. One hit melts the ice and the upper pair pulls.
// The goal then stands at 8 and not at 7, so the lower pair has kept still.
TEST(Magnets, WaitForTheirIceAndNeverPullOverAGap) {
    TextBoard board(R"(. . . . .
                       Ni . . S .
                       . . . . .
                       N . - . S)",
                    With({{'N', {"MagnetN"}}, {'S', {"MagnetS"}}}, {{ChipElement::MagnetN, 9}}));
    ASSERT_TRUE(board.Rest());
    EXPECT_EQ(CountLeft(ChipElement::MagnetN), 9);
    Hit(0, 1);
    ASSERT_TRUE(board.Rest());
    EXPECT_EQ(CountLeft(ChipElement::MagnetN), 8);
}

// The left magnet has one partner two cells away and another five cells away. It takes the near
// one, and the crate between them goes in spite of its three layers of ice. The far magnet and the
// two crates before it remain.
TEST(Magnets, TheNearestPairPullsFirst) {
    TextBoard board(R"(. . . . . . .
                       . N #i3 S # # S
                       . . . . . . .)",
                    With({{'N', {"MagnetN"}}, {'S', {"MagnetS"}}}, {{ChipElement::MagnetN, 2}}));
    ASSERT_TRUE(board.Rest());
    int magnets = 0, crates = 0;
    for (const auto& cell : AreaInfoManager::AllCells()) {
        const ChipElement element = ElementAt(cell->GetX(), cell->GetY());
        magnets += element == ChipElement::MagnetS || element == ChipElement::MagnetN;
        crates += element == ChipElement::BlockBasic;
    }
    EXPECT_EQ(magnets, 1);
    EXPECT_EQ(crates, 2);
    EXPECT_EQ(CountLeft(ChipElement::MagnetN), 1);
}

TEST(Blocks, ARockFreesItsFourCellsAndSparesTheBedBelow) {
    TextBoard board(R"(. . . .
                       . At2 o .
                       . o o .
                       . . . .)",
                    With({{'A', {"RockyRock", "Scale.2"}}}));
    const UseRef<Chip> rock = board.ChipAt(1, 1);
    EXPECT_EQ(board.ChipAt(2, 2), rock);
    EXPECT_TRUE(GimmickManager::CoversSeveralCells(*rock));
    // The number of hits is the life the rock has at the start. The check of rock also ends the
    // loop once it is gone, as a further blow would strike the cell below and wear the bed that
    // must keep its two lives.
    for (int i = rock->life; i > 0 && rock; --i) {
        Hit(1, 1);
        ASSERT_TRUE(board.Rest());
    }
    EXPECT_FALSE(rock);
    EXPECT_EQ(board.At(1, 1).slotCover ? board.At(1, 1).slotCover->life : 0, 2);
    EXPECT_EQ(board.FindFault(), "");
}

TEST(Stones, ThrowBedsOverTheCellsAround) {
    TextBoard board(R"(s . .
                       B . .
                       . . .)",
                    With({{'s', {"Stone"}}, {'B', {"NB", "TableID.BlockCommon"}}}, {{ChipElement::CoverBlock, 1}}));
    // The stone's own cell and its three neighbours make four. One of them is taken by the B
    // block, which leaves 3 beds. The goal rises from 1 to 3 along with them, so beds that were
    // thrown must be cleared too.
    for (int life = board.ChipAt(0, 0)->life; life > 0; --life) {
        Hit(0, 0);
        ASSERT_TRUE(board.Rest());
    }
    int beds = 0;
    for (const auto& cell : AreaInfoManager::AllCells()) beds += cell->HasCoverBlock();
    EXPECT_EQ(beds, 3); // There is none where nobody could ever reach it.
    EXPECT_EQ(CountLeft(ChipElement::CoverBlock), 3);
}

// Each hit takes something off the picture: a bar of a crate, a piece of a cake, a layer of ice.
TEST(Levels, AreSeenOnAllThatTakesSeveralHits) {
    constexpr size_t width = 8;
    std::vector<GimmickBoards::Piece> pieces = GimmickBoards::AllPieces();
    // Keeps what has a picture for level 2, either as a block or as a cover. Things that grow are
    // left out because their level doesn't simply fall with the hits, and wide ones because the
    // grid below gives one cell to each piece.
    std::erase_if(pieces, [](const auto& piece) {
        const bool hasPictures = FindSprite("Blocks/" + piece.name + "_2") || FindSprite("Covers/" + piece.name + "_2");
        const bool grows = piece.name == "Fog" || piece.name == "DarkCloud";
        return !hasPictures || grows || piece.width * piece.height > 1;
    });
    // Guards against an empty test: if the pictures could not be found by name, the list would
    // shrink and the loops below would check little or nothing.
    EXPECT_GE(pieces.size(), 25u);
    // Fills rows of eight and leaves row 0 free. Piece 9, for instance, goes to x = 9 % 8 = 1 and
    // y = 9 / 8 + 1 = 2.
    const auto placeOf = [](size_t i) { return Point2{int(i % width), int(i / width) + 1}; };
    TextBoardRules rules;
    for (size_t i = 0; i < pieces.size(); ++i) {
        rules.things.push_back({CellKey::MakeKey(placeOf(i).x, placeOf(i).y), pieces[i].codes});
        rules.things.back().data.push_back(fmt::format("lv.{}", GimmickBoards::HighestLevel(pieces[i].name)));
    }
    // The height comes from the place after the last piece. With 25 pieces that is row 25 / 8 + 1
    // = 4, so the board gets five rows.
    TextBoard board(GimmickBoards::Fruits(width, placeOf(pieces.size()).y + 1), rules);
    for (int hits = 0; hits < 5; ++hits) {
        std::set<std::string> splinters;
        for (size_t i = 0; i < pieces.size(); ++i) {
            const std::string& name = pieces[i].name;
            AreaInfo& cell = *AreaInfoManager::GetArea(placeOf(i));
            const SceneObject* shown = cell.slotCover ? cell.slotCover->GetObject() : cell.chip->GetObject();
            // A piece loses one level per round and then stays at 1, so one with three levels
            // should show 3, 2, 1, 1, 1 over the five rounds.
            const int level = std::max(GimmickBoards::HighestLevel(name) - hits, 1);
            std::set<std::string> seen;
            for (const auto* picture : shown->GetAllBelow<SpriteRenderer>())
                if (picture->sprite && picture->sprite->Name.starts_with(name + "_"))
                    seen.insert(picture->sprite->Name);
            // Compares the whole set, so a picture of an earlier level that was left visible fails
            // the test just as a missing one does.
            EXPECT_EQ(seen, std::set{fmt::format("{}_{}", name, level)});
            // The last level is never hit. The piece would vanish, and the next round needs it in
            // its cell.
            if (level == 1) continue;
            // Must come before the hit, as the effect belongs to the level that is being lost.
            splinters.insert(
                Table::IngameObject.TryGetIngameObjectByNameId(fmt::format("{}_{}", name, level))->DamageFx);
            if (cell.slotCover)
                GimmickManager::GetCoverBlockHandler().Damage(&cell, 1, true);
            else
                Hit(placeOf(i).x, placeOf(i).y);
        }
        // Looks again after every step and strikes out the effects it sees, since they can be over
        // before the board rests. Pieces with the same effect share one entry, and whatever
        // remains was never shown.
        const auto haveFlown = [&] {
            for (const FxInstance* fx : board.stage->GetObject()->GetAllBelow<FxInstance>())
                splinters.erase(fx->GetObject()->Name);
            return splinters.empty();
        };
        TextBoard::StepUntil(haveFlown, 2);
        EXPECT_EQ(splinters, std::set<std::string>());
        ASSERT_TRUE(board.Rest());
    }
}

TEST(Bushes, GrowAgainWhenTheyHaveHandedOutTheirFruit) {
    TextBoard board(R"(. . .
                       . J .
                       . . .)",
                    With({{'J', {"GenBlue", "lv.3"}}}));
    const auto look = [&] { return board.ChipAt(1, 1)->viewUnit->spriteMain->sprite; };
    const auto whole = look();
    for (int hits = 0; hits < 3; ++hits) {
        // Demands both things: the whole picture before the first hit, and another one after the
        // first and after the second hit. The third hit empties the bush, and it must then be back
        // at grade 3.
        EXPECT_EQ(look() == whole, hits == 0);
        Hit(1, 1);
        ASSERT_TRUE(board.Rest());
    }
    TextBoard::Step(60);
    EXPECT_EQ(board.ChipAt(1, 1)->record->Grade, 3);
    EXPECT_EQ(look(), whole);
}

TEST(Tubes, RecolourThreeFruitsOfOtherColours) {
    TextBoardRules rules = With({{'a', {"TubeRed"}}});
    // New fruits come only in green and blue. Any red must therefore be the tube's work, and no
    // new purple can disturb the count of those that disappear.
    rules.colours = "Green,Blue";
    const auto count = [](ChipElement colour) {
        return int(std::ranges::count_if(AreaInfoManager::AllCells(), [colour](const auto& cell) {
            return ElementAt(cell->GetX(), cell->GetY()) == colour;
        }));
    };
    // The boards offer many fruits of other colours, just four, and none. The tube changes three
    // where it can and has to cope with finding nothing.
    for (const auto& [text, reds] :
         {std::pair("G B Y P G\nB Y a G B\nY P G B Y", 3), {"P # P\n# a #\n# P #", 3}, {"# # #\n# a #\n# # #", 0}}) {
        TextBoard board(text, rules);
        const int purples = count(ChipElement::Purple);
        // The tube stands at x = 2 on the wide board and at x = 1 on the two narrow ones, where x
        // = 2 holds a crate.
        const int column = TextBoard::ChipAt(2, 1)->record->Element == ChipElement::TubeRed ? 2 : 1;
        int most = 0;
        for (int life = TextBoard::ChipAt(column, 1)->life; life > 0; --life) {
            Hit(column, 1);
            // Keeps the highest number of reds seen at any step, because new reds can match and be
            // gone by the time the board rests.
            TextBoard::StepUntil([&] { return most = std::max(most, count(ChipElement::Red)), board.IsAtRest(); }, 20);
            ASSERT_TRUE(board.Rest());
        }
        EXPECT_EQ(most, reds) << text;
        // Every purple that left the board, recoloured or matched, must have lowered the goal of
        // 999 by one.
        EXPECT_EQ(999 - CountLeft(ChipElement::Purple), purples - count(ChipElement::Purple)) << "they count as taken";
    }
}

// The goal counts blows on the boxes, so the same box may be hit twice. After the first blow one
// is still wanted and the boxes stay at grade 1. The next one reaches the goal and closes all
// three, and the iced box at (3, 1) loses its ice without ever being hit.
TEST(LetterBoxes, CloseTogetherWhenTheirGoalIsReached) {
    TextBoard board(R"(. . . .
                       M . M Mi2
                       . . . .)",
                    With({{'M', {"MailBox"}}}, {{ChipElement::MailBox, 2}, {ChipElement::Purple, 999}}));
    Hit(0, 1);
    ASSERT_TRUE(board.Rest());
    EXPECT_EQ(board.ChipAt(2, 1)->record->Grade, 1);
    Hit(0, 1);
    Hit(2, 1); // One too many.
    ASSERT_TRUE(board.Rest());
    for (const int x : {0, 2, 3}) {
        EXPECT_EQ(board.ChipAt(x, 1)->record->Grade, 0) << x;
        EXPECT_FALSE(board.ChipAt(x, 1)->HasBind()) << x;
    }
    EXPECT_EQ(board.FindFault(), "");
}

// One blow reaches the goal. Unlike the letter boxes, these leave the board, and the ice on the
// third counts for its own goal although no blow was aimed at it.
TEST(Oysters, BreakTogetherWithTheirIceWhenTheirGoalIsReached) {
    TextBoard board(
        R"(. . . .
                       M . M Mi2
                       . . . .)",
        With({{'M', {"Oyster"}}}, {{ChipElement::Oyster, 1}, {ChipElement::BindIce, 1}, {ChipElement::Purple, 999}}));
    Hit(0, 1);
    ASSERT_TRUE(board.Rest());
    for (const int x : {0, 2, 3}) EXPECT_NE(ElementAt(x, 1), ChipElement::Oyster) << x;
    EXPECT_EQ(CountLeft(ChipElement::BindIce), 0);
}

TEST(SupplyMarkers, TheOneOfTheGravityIsOn) {
    TextBoardRules rules;
    rules.supplies = {{.id = CellKey::MakeKey(0, 0), .l = true, .u = true, .view = "Good", .rand = "AnyBasic:1:1"}};
    TextBoard board(". . . .\n. . . .\n. . . .", rules);
    const Ref<GenDisplaySlot> downwards = board.At(0, 0).genDisplaySlot;
    ASSERT_TRUE(downwards);
    board.stage->gravity.Request(Right);
    ASSERT_TRUE(board.Rest());
    // Comes before the comparison because an empty slot would also differ from the old marker and
    // let the test pass.
    EXPECT_TRUE(board.At(0, 0).genDisplaySlot);
    EXPECT_NE(board.At(0, 0).genDisplaySlot, downwards);
}

TEST(Pictures, ShowWithTheLastTile) {
    TextBoard board(
        R"(. . . .
                       . H h .
                       . h h h
                       . h . .)",
        With({{'H', {"HiddenPicture", "Width.2", "Height.2", "SEQ.1", "HiddenCoverTile"}}, {'h', {"HiddenCoverTile"}}},
             {{ChipElement::HiddenPicture, 1}}));
    HiddenPictureHandler& pictures = GimmickManager::GetHiddenPictureHandler();
    ASSERT_EQ(pictures.pictures.size(), 1u);
    // The picture spans (1, 1) to (2, 2). Six tiles are drawn, but those at (3, 2) and (1, 3) lie
    // outside it, so 4 are left to clear.
    EXPECT_EQ(pictures.pictures.begin()->second.tileCount, 4) << "those beside it hide nothing";
    CoverContainer& picture = *pictures.pictures.begin()->second.pictureView;
    // Tries two layers in turn, so that a view which ignores the call can't pass by already being
    // on the right one.
    for (const SortingLayer layer : {SortingLayer::IngameChipFx, SortingLayer::UIFx}) {
        picture.SetSortingOrder(0, layer);
        EXPECT_EQ(picture.view->spriteMain->sortingLayer, layer);
    }
    // The count is read before each tile goes, which shows that three cleared tiles are not
    // enough. The damage of 9 is meant to take a tile in one go. The reference to the picture must
    // not be used from here on, as its entry is removed with the last tile.
    for (const Point2 tile : {Point2{1, 1}, {2, 1}, {1, 2}, {2, 2}}) {
        EXPECT_EQ(CountLeft(ChipElement::HiddenPicture), 1);
        GimmickManager::GetCoverBlockHandler().Damage(AreaInfoManager::GetArea(tile), 9, true);
    }
    // The tiles were damaged through the handler and not through Hit, so the board loop has to be
    // restarted here.
    StageScene::GetInstance()->board->RestartBoardLoop();
    EXPECT_TRUE(board.Rest());
    EXPECT_EQ(CountLeft(ChipElement::HiddenPicture), 0);
    EXPECT_TRUE(pictures.pictures.empty());
}
