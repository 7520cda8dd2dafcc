/*
 * Checks how flying pieces choose their cells and when they land, on small boards drawn as text.
 * Many tests ask the SpecialChipManager for a cell through PickKiteRetarget; an answer also uses
 * up a place on that target, so repeated calls walk through the candidates until null comes back.
 * Others launch a flight, step the board frame by frame and count until HasActiveFx turns false.
 * The last two drive the ChipLaunchManager, which turns fruit into special chips. The managers are
 * reached through Board and not through the TextBoard, so a test builds its board before it asks
 * them.
 */
#include "board/gimmicks/BarrierHandler.h"
#include "board/IngameClock.h"
#include "board/special/ChipLaunchManager.h"
#include "board/special/SpecialChipManager.h"
#include "board/special/TargetRules.h"
#include "board/StageMissionManager.h"
#include "board/views/StageMainBoard.h"
#include "tables/IngameObject.h"
#include "tests/board/TextBoard.h"
#include <gmock/gmock.h>

using enum ChipElement;

// ReserveChip says no once enough flights are on their way to a chip. A crate with 3 lives takes
// 3; a candle with 3 takes 2, since one at its last life is no target. The mailbox has no such
// end: its 9 is just where the loop stops asking.
TEST(FlightTargetsTest, TakeAsManyFlightsAsTheyHaveLives) {
    TextBoard board(CalmBoard);
    SpecialChipManager& manager = Board::GetSpecialChipManager();
    const auto countFlights = [&](ChipElement element, int life) {
        Chip* chip = board.Put(2, 2, element);
        chip->life = life;
        int flights = 0;
        while (flights < 9 && manager.ReserveChip(chip)) ++flights;
        return flights;
    };
    EXPECT_EQ(countFlights(BlockBasic, 3), 3);
    EXPECT_EQ(countFlights(Candle, 3), 2);
    EXPECT_EQ(countFlights(MailBox, 3), 9);

    // One reservation marks the cell of a fruit, and one release has to clear the mark again, or
    // the cell would stay closed to later flights.
    Chip* chip = board.Put(2, 2, Red);
    manager.ReserveChip(chip);
    EXPECT_TRUE(manager.IsCellReserved(&TextBoard::At(2, 2)));
    manager.ReleaseChipReservation(chip);
    EXPECT_FALSE(manager.IsCellReserved(&TextBoard::At(2, 2)));
}

TEST(FlightTargetsTest, FogGoesFirstThenWhatTheGoalsWant) {
    // Points are column and row, counted from the upper left. The crate at (2, 2) stands first
    // among the goals, yet the fog at (3, 1) has to be picked before it.
    TextBoard board("R G R G R G R\n"
                    "B Y B Yf B Y B\n"
                    "R G # G R G R\n"
                    "B B Y B Y B Y\n",
                    {.missions = {{BlockBasic, 1}, {Fog, 1}}});
    SpecialChipManager& manager = Board::GetSpecialChipManager();
    const auto next = [&] { return manager.PickKiteRetarget(nullptr, Invalid)->point; };
    EXPECT_EQ(next(), (Point2{3, 1}));
    EXPECT_EQ(next(), (Point2{2, 2}));
    // Nothing else is wanted: any fruit will do, each once.
    std::set<std::pair<int, int>> others;
    // A cell that came twice would leave the set with fewer than ten entries.
    for (int i = 0; i < 10; ++i) {
        const Point2 cell = next();
        others.emplace(cell.x, cell.y);
    }
    EXPECT_EQ(others.size(), 10u);
}

TEST(FlightTargetsTest, AKeyIsFreedToTheRowOfItsDoor) {
    // The goal names just the door, in row 1, while the key stands in row 0. The crate at (3, 1)
    // is what holds the key up, so that one is picked and not one of the crates in the upper row.
    const TextBoard board("# # R K R # #\n"
                          "B Y D # Y B Y\n"
                          "R G R G R G R\n"
                          "B B Y B Y B Y\n",
                          {.missions = {{Merge_Door, 1}}, .signs = {{'K', {"Merge_Key"}}, {'D', {"Merge_Door"}}}});
    EXPECT_EQ(Board::GetSpecialChipManager().PickKiteRetarget(nullptr, Invalid)->point, (Point2{3, 1}));
}

TEST(FlightTargetsTest, TheUpperMagnetIsBroughtDownToTheRowOfTheOther) {
    // The magnets stand in rows 1 and 3. Breaking the cell right under the upper one, at (1, 2),
    // lets it sink towards the row of the other.
    const TextBoard board("R G R G\n"
                          "B N B Y\n"
                          "R G R G\n"
                          "B Y Y S\n",
                          {.missions = {{MagnetN, 1}}, .signs = {{'N', {"MagnetN"}}, {'S', {"MagnetS"}}}});
    EXPECT_EQ(Board::GetSpecialChipManager().PickKiteRetarget(nullptr, Invalid)->point, (Point2{1, 2}));
}

TEST(FlightTargetsTest, ACarriedChipGoesWhereItHitsMost) {
    // Column 1 holds three crates and column 3 two, so a vertical line does most in column 1. Row
    // 2 holds three crates and row 3 two, so a horizontal one belongs in row 2. The three picks
    // share one board, and the earlier reservations stay while the later ones are made.
    const TextBoard board("R G R G R G R\n"
                          "B # B Y B Y B\n"
                          "R # R # # G R\n"
                          "B # Y # B Y B\n",
                          {.missions = {{BlockBasic, 6}}});
    const auto next = [&](ChipElement carried) {
        return Board::GetSpecialChipManager().PickKiteRetarget(nullptr, carried)->point;
    };
    EXPECT_EQ(next(Vertical).x, 1);
    EXPECT_EQ(next(Horizontal).y, 2);
    EXPECT_EQ(next(BigBomb), (Point2{3, 2})) << "of three such places, the one that is wanted itself";
}

TEST(FlightTargetsTest, EachGoalWantsItsOwnThings) {
    // Read row by row, four signs to a row, in the order in which the loop below visits the cells.
    // The box is of scale 2 and lies on four cells, so it adds its sign four times to what is
    // found.
    constexpr std::string_view signs = "uDDi" // What each cell shows.
                                       "GDDp"
                                       "waeR"
                                       "BGlG";
    const TextBoard board("u D .  Ri\n"
                          "G . .  p\n"
                          "w a e  R\n"
                          "B G Yl G\n",
                          {.signs = {{'u', {"NB", "TableID.Duck"}},
                                     {'D', {"DuckBox", "Scale.2", "lv.2"}},
                                     {'p', {"BlockPierrot"}},
                                     {'w', {"NB", "TableID.BoxPierrot"}},
                                     {'a', {"Candle", "lv.1"}},
                                     {'e', {"Candle", "lv.2"}}}});
    // Asks about each cell on its own, without reserving anything, so the order of the questions
    // doesn't matter. A cell can serve two goals: the iced red at the upper right answers both to
    // BindIce and to Red.
    const auto wanted = [&](ChipElement goal) {
        std::string found;
        for (int i = 0; i < 16; ++i)
            if (Targets::IsTargetOf(goal, &TextBoard::At(i % 4, i / 4))) found += signs[size_t(i)];
        return found;
    };
    EXPECT_EQ(wanted(Duck), "uDDDD");
    EXPECT_EQ(wanted(BlockPierrot), "pw");
    EXPECT_EQ(wanted(Candle), "e") << "the other one is out";
    EXPECT_EQ(wanted(BindIce), "i");
    EXPECT_EQ(wanted(BindLeaf), "l");
    EXPECT_EQ(wanted(Red), "iR");
}

TEST(KiteTest, ClearsTheCellsBesideItAsItStarts) {
    // The fog at (0, 0) draws the kite away from the middle. So the four crates around (2, 2) and
    // the wall under it can't be put down to its landing; they go by the blow at its start.
    TextBoard board("Rf G R G R\n"
                    "B  Y # Y B\n"
                    "R  # K # R\n"
                    "B  Y # Y B\n"
                    "R  G R G G\n",
                    {.missions = {{Fog, 9}}}); // It flies to the fog.
    GimmickManager::GetBarrierHandler().AddWall(2, 2, Direction::Bottom, BarrierKind::Iron, nullptr);
    ASSERT_TRUE(board.Tap({2, 2}));
    ASSERT_TRUE(board.Rest());
    EXPECT_FALSE(GimmickManager::GetBarrierHandler().HasWall(2, 2, Direction::Bottom));
    // The chip is read without a check for null, so this has to come after Rest has let the board
    // fill up again.
    for (const auto& cell : AreaInfoManager::AllCells())
        EXPECT_NE(cell->chip->record->Element, BlockBasic) << cell->point.x << ", " << cell->point.y;
}

TEST(KiteTest, EachFliesALittleLongerThanTheOneBefore) {
    TextBoard board("R G R G R G R\n"
                    "B Y B Y B Y B\n"
                    "# G # G # G #\n"
                    "B B Y B Y B Y\n",
                    {.missions = {{BlockBasic, 9}}});
    SpecialChipManager& manager = Board::GetSpecialChipManager();
    Table::tb_IngameSpecialChipMatch row;
    // The row is filled in by hand to have four kites from one blast. It is passed on by address,
    // as is the chip, so both have to stay until the routine has ended.
    row.Count = 4;
    row.FxFly = "Kite_Fly";
    row.FxFlyMoveTime = 0.6f;
    Chip* kite = board.Put(3, 0, SmallBomb);
    auto blast = manager.PrepareKiteBlast(*kite, row, true);
    ASSERT_EQ(blast.flights.size(), 4u);
    IngameClock::StartRoutine(manager.RunKiteBlast(kite, &row, blast.flights, {}, true));
    std::vector<int> landings;
    // The limit of 600 frames ends the loop if a kite never lands. The inner loop notes the frame
    // once for each kite that has gone since the last step, so two that land together still give
    // two entries.
    for (int frame = 1; manager.HasActiveFx() && frame < 600; ++frame) {
        TextBoard::Step();
        while (int(landings.size()) < 4 - manager.kites.Count()) landings.push_back(frame);
    }
    ASSERT_EQ(landings.size(), 4u);
    // At 60 frames a second 0.6 s are 36 frames, and each later kite takes 0.2 s more: about 36,
    // 48, 60 and 72.
    for (size_t i = 0; i < landings.size(); ++i) EXPECT_NEAR(landings[i], 36 + 12 * int(i), 3);
}

// The cell of the lost target is once filled with a fruit that no goal wants and once left empty;
// the kite has to turn in both cases.
TEST(KiteTest, TurnsWhenItsTargetIsGoneAndLandsInTheEnd) {
    for (const bool isRefilled : {true, false}) {
        TextBoard board("R G R G R G R\n"
                        "B Y # Y B Y B\n"
                        "R G R G # G R\n"
                        "B B Y B Y B Y\n",
                        {.missions = {{BlockBasic, 2}}});
        SpecialChipManager& manager = Board::GetSpecialChipManager();
        Table::tb_IngameSpecialChipMatch row;
        row.FxFly = "Kite_Fly";
        AreaInfo& first = *manager.PickKiteRetarget(nullptr, Invalid);
        manager.LaunchKite(nullptr, first, row, 0.6f);
        // Ten frames are less than half of the flight of 36, so the target goes before the kite
        // comes to the point where it can turn.
        TextBoard::Step(10);
        Board::ReleaseChip(first.chip); // Something else has broken it.
        if (isRefilled) board.Put(first.GetX(), first.GetY(), Red);
        EXPECT_TRUE(manager.HasActiveFx());
        const int frames = TextBoard::StepUntil([&] { return !manager.HasActiveFx(); }, 5);
        // The kite flies on to the middle of its way, 18 frames after the launch, and then needs
        // 36 for the other crate. Ten of these 54 are over, which leaves 44.
        EXPECT_NEAR(frames, 18 + 36 - 10, 3); // Half a flight, then a whole one.
        EXPECT_TRUE(board.Rest());
        // One crate was released by the test, so the kite must have broken the second.
        EXPECT_EQ(TextBoard::Text().find('#'), std::string::npos);
        EXPECT_EQ(board.FindFault(), "");
    }
}

TEST(KiteTest, LandsAlsoWithNothingLeftToHit) {
    TextBoard board("- - -\n- # -\n- - -\n", {.missions = {{BlockBasic, 2}}});
    SpecialChipManager& manager = Board::GetSpecialChipManager();
    Table::tb_IngameSpecialChipMatch row;
    row.FxFly = "Kite_Fly";
    manager.LaunchKite(nullptr, *manager.PickKiteRetarget(nullptr, Invalid), row, 0.6f);
    TextBoard::Step(10);
    Board::ReleaseChip(TextBoard::ChipAt(1, 1));
    // With no other target the kite keeps to its first flight: 36 frames less the 10 that have
    // passed.
    EXPECT_NEAR(TextBoard::StepUntil([&] { return !manager.HasActiveFx(); }, 5), 26, 3);
    EXPECT_TRUE(board.Rest());
}

TEST(KiteTest, StrikesAtOnceOnABoardThatIsHidden) {
    TextBoard board(CalmBoard);
    // No flight is shown on a hidden layer. The hit has to be in the event queue as soon as
    // LaunchKite returns, with no step in between.
    StageMainBoard::GetLayerTransform(BoardLayer::Main)->SetActive(false);
    SpecialChipManager& manager = Board::GetSpecialChipManager();
    Table::tb_IngameSpecialChipMatch row;
    row.FxFly = "Kite_Fly";
    manager.LaunchKite(nullptr, TextBoard::At(2, 2), row, 0.6f);
    EXPECT_FALSE(manager.HasActiveFx());
    EXPECT_TRUE(Board::GetChipEventQueue().HasAnyEvent());
}

TEST(FlightTargetsTest, NoRocketEndsOnWhatIsPulledTogether) {
    TextBoard board(CalmBoard);
    for (const ChipElement element : {MagnetN, MagnetS, Merge_Key, Merge_Door}) {
        Chip* chip = board.Put(2, 2, element);
        EXPECT_TRUE(SpecialChipManager::IsRocketAvoidedCell(&TextBoard::At(2, 2))) << EnumText(element);
        // Runs through the candidates until none is left, so the magnet or the key would turn up
        // sooner or later if it could be picked.
        while (AreaInfo* next = Board::GetSpecialChipManager().PickKiteRetarget(nullptr, Invalid))
            EXPECT_NE(next->point, (Point2{2, 2})) << EnumText(element);
        // Gives back what the loop has reserved. Without this the next element would meet a board
        // with hardly anything left to pick, and its loop would prove nothing.
        Board::GetSpecialChipManager().ResetTurnState();
        chip->SetBind(BindIce, 1); // Kites may aim at ice.
        EXPECT_FALSE(SpecialChipManager::IsRocketAvoidedCell(&TextBoard::At(2, 2))) << EnumText(element);
    }
}

TEST(FlightTargetsTest, ABottleIsLeftAloneUnlessFogOrIceIsOnIt) {
    const std::vector<std::string> bottle = {"Champagne_R", "Width.2", "Height.1", "Unit.Purple", "lv.9"};
    const auto with = [&](std::vector<std::string> codes) {
        // The shared codes go in front and the sign's own ones follow, as in Champagne_R, Width.2,
        // Height.1, Unit.Purple, lv.9, SEQ.1.
        codes.insert(codes.begin(), bottle.begin(), bottle.end());
        return codes;
    };
    TextBoard board("R G R G R G R\n"
                    "B Y A o B Y B\n"
                    "R G R G R G R\n"
                    "C o Y B Di2 o Y\n",
                    {.missions = {{Champagne_R, 3}},
                     .signs = {{'A', with({"SEQ.1"})}, {'C', with({"SEQ.2", "F"})}, {'D', with({"SEQ.3"})}}});
    // Gathers the chips that are picked until null comes. Of the three bottles the bare one must
    // be missing, while those under fog and ice must be there.
    std::set<Chip*> aims;
    while (AreaInfo* next = Board::GetSpecialChipManager().PickKiteRetarget(nullptr, Invalid)) aims.insert(next->chip);
    EXPECT_FALSE(aims.contains(TextBoard::ChipAt(2, 1)));
    EXPECT_TRUE(aims.contains(TextBoard::ChipAt(0, 3)));
    EXPECT_TRUE(aims.contains(TextBoard::ChipAt(4, 3)));
}

TEST(FlightTargetsTest, FruitThatComesLaterIsFoundForACurtain) {
    TextBoard board("R G R G R G R\n"
                    "B Y B K B Y B\n"
                    "R G R G R G R\n"
                    "B B Y B Y B Y\n",
                    {.missions = {{BlockBasic, 1}},
                     .signs = {{'K', {"Curtain", "Width.1", "Height.1", "SEQ.1", "Unit.Purple", "lv.5"}}}});
    // No purple was on the board when it was built, so the choice has to look at the chips as they
    // stand now. No crate is there either that could be picked for the goal.
    board.Put(5, 2, Purple);
    EXPECT_EQ(Board::GetSpecialChipManager().PickKiteRetarget(nullptr, Invalid)->point, (Point2{5, 2}));
}

TEST(LaunchTest, NoTwoTakeTheSameChipAndTheLastOnesWait) {
    TextBoard board("R G R G\n"
                    "B Y B Y\n"
                    "R G R #\n");
    ChipLaunchManager& launches = Board::GetChipLaunchManager();
    // Fourteen launches meet eleven fruits, as the twelfth cell holds the crate that they start
    // from. Eleven take one each and three are put off.
    for (int i = 0; i < 14; ++i) launches.LaunchFromChip(*TextBoard::ChipAt(3, 2), SmallBomb);
    EXPECT_TRUE(board.Rest());
    const std::string text = TextBoard::Text();
    EXPECT_EQ(std::ranges::count(text, 'K'), 11) << text;
    EXPECT_TRUE(launches.HasDeferred());
    board.Put(0, 0, Red); // The next fruit takes it.
    // The board has come to rest, so it is set going again for a waiting launch to find the new
    // red.
    board.stage->board->RestartBoardLoop();
    EXPECT_TRUE(board.Rest());
    EXPECT_EQ(TextBoard::Text().find('R'), std::string::npos) << TextBoard::Text();
    EXPECT_EQ(board.FindFault(), "");
}

TEST(LaunchTest, TheFruitThatItTakesCountsForItsGoal) {
    // A single fruit leaves no doubt about which one is taken. No frame is run: the chip has
    // changed and the goal has gone from 9 to 8 by the time the call returns.
    const TextBoard board("R #\n# #\n", {.missions = {{Red, 9}}});
    Board::GetChipLaunchManager().LaunchFromChip(*TextBoard::ChipAt(1, 0), SmallBomb);
    EXPECT_EQ(TextBoard::ChipAt(0, 0)->record->Element, SmallBomb);
    EXPECT_EQ(StageMissionManager::GetMissions().front().remaining, 8);
}
