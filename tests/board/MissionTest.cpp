/*
 * Checks how broken chips are counted against the goals of a stage. Most tests skip play and hand
 * events straight to the mission manager through Report, then read the remaining counts through
 * Mission; the last two make a real swap. The goals come from the rules given to TextBoard and are
 * read through static calls, so the board has to be built first.
 */
#include "board/gimmicks/CurtainHandler.h"
#include "board/gimmicks/GimmickManager.h"
#include "board/StageMissionManager.h"
#include "scenes/stage/UIMissionInfo.h"
#include "tests/board/TextBoard.h"
#include <gtest/gtest.h>

namespace {
using enum ChipElement;
constexpr std::string_view Fruits = "R R B G\nG Y R Y\nB G Y B\n";

// Sends one event for count chips, placed at (0, 0) and without a chip. The result tells whether
// anything took it.
bool Report(ChipElement element, int count) {
    return Board::GetStageMissionManager().ReportMissionEvent(MissionType::BreakChip, element, nullptr,
                                                              &TextBoard::At(0, 0), count);
}
// Refers to the live entry, so counts are current at each call. The index follows the order in the
// rules.
MissionInfo& Mission(size_t index) {
    return StageMissionManager::GetMissions()[index];
}
}

TEST(Missions, CountTheirTargetInTheOrderOfTheMap) {
    TextBoard board(Fruits, {.missions = {{Red, 2}, {NormalAll, 5}}});
    // Three reds meet a goal of two: it stops at 0, and the one left over is not passed on to
    // NormalAll. The next red finds the first goal full and takes the second from 5 to 4.
    EXPECT_TRUE(Report(Red, 3));
    EXPECT_EQ(Mission(0).remaining, 0);
    EXPECT_EQ(Mission(1).remaining, 5) << "one event counts once";
    EXPECT_TRUE(Report(Red, 1)) << "the second takes all fruits";
    EXPECT_EQ(Mission(1).remaining, 4);
    EXPECT_FALSE(Report(Stone, 1));
    EXPECT_EQ(StageMissionManager::GetOpenMissionElements(), std::vector{NormalAll});
    EXPECT_TRUE(StageMissionManager::HasMissionFor(Red));
    // The open NormalAll would still take a red, but it does not count as an open mission for Red
    // here.
    EXPECT_FALSE(StageMissionManager::HasOpenTargetMission(Red));
    Board::GetStageMissionManager().SetMissionCount(NormalAll, 0);
    EXPECT_TRUE(StageMissionManager::AreAllMissionsComplete());
}

TEST(Missions, CountBedsOnlyOnceTheStonesAreDone) {
    TextBoard board(Fruits, {.missions = {{CoverBlock, 1}, {Stone, 1}}});
    // The bed is accepted at once, yet its goal stays incomplete until the stone goal is done too.
    EXPECT_TRUE(Report(CoverBlock, 1));
    EXPECT_FALSE(Mission(0).IsComplete());
    EXPECT_TRUE(Report(Stone, 1));
    EXPECT_TRUE(Mission(0).IsComplete());
}

TEST(Missions, EndTheFruitOfBushesWithTheLastGoal) {
    using Targets = decltype(TextBoardRules::missions);
    for (const Targets& missions : {Targets{{Red, 1}, {Blue, 1}}, Targets{{CoverBlock, 1}, {Stone, 1}}}) {
        TextBoard board("R J  B G\nG Y R Y\nB G Y B\n", {.missions = missions, .signs = {{'J', {"GenBlue", "lv.3"}}}});
        for (const auto& [element, count] : missions) {
            // Checked before each report, so the bush has to stay damageable while one goal is
            // still open.
            EXPECT_TRUE(TextBoard::ChipAt(1, 0)->damageable);
            EXPECT_TRUE(Report(element, count));
        }
        const bool mayOpenAgain = missions.back().first == Stone; // The last stone can leave new beds.
        EXPECT_EQ(TextBoard::ChipAt(1, 0)->damageable, mayOpenAgain);
    }
}

TEST(Missions, LetCurtainsTakeWhatTheyWaitFor) {
    TextBoard board(
        "R C  B G\nG Y R Y\nB G Y B\n",
        {.missions = {{Red, 5}}, .signs = {{'C', {"Curtain", "SEQ.1", "Width.1", "Height.1", "Unit.Red", "lv.2"}}}});
    ASSERT_EQ(GimmickManager::GetCurtainHandler().units.size(), 1u);
    EXPECT_TRUE(Report(Red, 3));
    // The curtain is served before the goal: of three reds it takes two, and the third brings 5
    // down to 4.
    EXPECT_EQ(Mission(0).remaining, 4) << "two went to the curtain";
    EXPECT_TRUE(board.Rest());
    EXPECT_TRUE(GimmickManager::GetCurtainHandler().units.empty()) << "it has opened";
}

TEST(Missions, AreCountedByPlaying) {
    TextBoard board(Fruits, {.missions = {{Red, 50}}});
    EXPECT_TRUE(board.Swap({2, 1}, Direction::Top));
    EXPECT_TRUE(board.Rest());
    // The swap completes R R R in row 0, so 50 falls to 47 at most; chips that fall in afterwards
    // may lower it further.
    EXPECT_LE(Mission(0).remaining, 47);
    const auto shown = board.stage->GetObject()->GetAllBelow<UIMissionInfo>();
    EXPECT_TRUE(
        std::ranges::any_of(shown, [](const auto* goal) { return goal->GetShownCount() == Mission(0).remaining; }));
}

TEST(Missions, AMatchBesideFogClearsItAndSparesTheBedBelow) {
    TextBoard board("R R B G\nG Yft R Y\nB G Y Bf\n", {.missions = {{Fog, 2}}});
    EXPECT_TRUE(board.Swap({2, 1}, Direction::Top));
    EXPECT_TRUE(board.Rest());
    // The fog at (1, 1) lies right below the matched row and goes, while the one at (3, 2) is out
    // of reach, so one of two remains.
    EXPECT_EQ(Mission(0).remaining, 1);
    EXPECT_FALSE(TextBoard::At(1, 1).HasCoverLayer());
    EXPECT_TRUE(TextBoard::At(1, 1).HasSlotCover());
}
