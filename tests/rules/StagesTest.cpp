/*
 * Checks how the highest stage moves the player through zones, and how day clears, night clears,
 * runs of wins and mission progress are counted. The tests set the saved user data directly, call
 * PlayState, Stages or IngameState, and read the result back. The expected values rest on a stage
 * table of 40 stages in two zones, 1 to 20 in zone 10'001 and 21 to 40 in zone 10'002. PlayState
 * and IngameState are static, so a test sets what it depends on first.
 */
#include "rules/log/EventLog.h"
#include "rules/plays/StageRules.h"
#include "rules/stages/IngameState.h"
#include "rules/stages/PlayState.h"
#include "rules/stages/SavedStage.h"
#include "rules/stages/SavedZone.h"
#include "tests/rules/Fixture.h"
#include "util/ChipElement.h"
#include "util/GameEvents.h"

namespace {
class StagesTest : public PlayerTest {
protected:
    StagesTest() {
        IngameState::Outcome.clearedMaxStage = false;
        LoadConstants("NightPlayStage,30\n");
    }
};
}

TEST_F(StagesTest, FollowsTheHighestStageThroughTheZones) {
    // Zero stands for a player who has no stage yet, and Init has to raise both numbers to 1.
    UserData::SetMaxStageId(0);
    UserData::SetCurrentStageId(0);
    PlayState::Init();
    EXPECT_EQ(UserData::GetMaxStageId(), 1);
    EXPECT_EQ(UserData::GetCurrentStageId(), 1);
    EXPECT_EQ(PlayState::CurrentZoneId, 10'001);

    IngameState::Outcome.clearedMaxStage = true;
    // The highest stage is the one still to be won: at 20 the zone isn't done, and only 21 shows
    // that stage 20 was cleared.
    PlayState::SetMaxStage(20);
    EXPECT_EQ(PlayState::PendingZoneRewardId, 0) << "the last stage of the zone isn't won yet";
    PlayState::SetMaxStage(21);
    EXPECT_EQ(PlayState::GetReachedZoneId(), 10'002);
    EXPECT_EQ(PlayState::GetLastClearedZoneId(), 10'001);
    EXPECT_EQ(PlayState::PendingZoneRewardId, 10'001) << "the zone behind is done, and its reward not taken";
    UserData::Create<UserData::SavedZone>(10'001).SetClearRewarded(RewardStateType::Received);
    PlayState::AdvanceMaxStage();
    EXPECT_EQ(PlayState::PendingZoneRewardId, 0);
    EXPECT_FALSE(PlayState::IsNightModeUnlocked());
    PlayState::SetMaxStage(31);
    EXPECT_TRUE(PlayState::IsNightModeUnlocked());

    // 41 means that all 40 stages are won. No zone follows, so the reached zone stays 10'002, and
    // Init has to put the current stage back on one that exists.
    PlayState::SetMaxStage(41);
    EXPECT_TRUE(PlayState::IsPastLastOpenStage());
    EXPECT_EQ(PlayState::GetReachedZoneId(), 10'002);
    PlayState::Init();
    EXPECT_EQ(UserData::GetCurrentStageId(), 40) << "there is no stage 41 to play";
}

TEST_F(StagesTest, FindsNightsInTheZoneThatIsShownByNight) {
    // Stages 1 to 20 are cleared by day, so zone 10'001 has nights to play. Zone 10'002 begins
    // with 21, which is still open.
    PlayState::SetMaxStage(21);
    PlayState::SetNightZoneId(10'001);
    EXPECT_TRUE(Stages::HasNightToClear());
    PlayState::SetNightZoneId(10'002);
    EXPECT_FALSE(Stages::HasNightToClear()) << "none of its stages is cleared by day";
}

TEST_F(StagesTest, CountsRunsOfClearsAndFailures) {
    UserData::SetContinueClear(4);
    UserData::SetMaxContinueClear(4);
    PlayState::AddContinueClear();
    EXPECT_EQ(UserData::GetContinueClear(), 5);
    EXPECT_EQ(UserData::GetMaxContinueClear(), 5);
    // The reset ends the run but not the record: the next win counts as 1 while the best stays 5.
    PlayState::ResetContinueClear();
    PlayState::AddContinueClear();
    EXPECT_EQ(UserData::GetContinueClear(), 1);
    EXPECT_EQ(UserData::GetMaxContinueClear(), 5);

    PlayState::AddContinueFailureLeague();
    const auto& event = EventBus::GetEvent<PlayResultEvent>();
    EXPECT_EQ(event.Kind, PlayResultKind::ContinueFailure);
    // The value isn't the length of the run, which is 1 here, as the check after the restart
    // shows.
    EXPECT_EQ(event.Value, 4);
    EXPECT_EQ(event.TimeStamp, TimeStamp::GetServerNow());
    Restart();
    EXPECT_EQ(UserData::GetContinueFailureLeague(), 1);
}

TEST_F(StagesTest, NumbersEventsRoundAndRound) {
    UserData::SetEventNum(1'999'999'999);
    EXPECT_EQ(PlayState::NextEventNum(), 2'000'000'000);
    // The number goes back to 100, not to 0, and so stays well below the largest int.
    EXPECT_EQ(PlayState::NextEventNum(), 100);
}

TEST_F(StagesTest, KnowsWhetherTheNightIsCleared) {
    for (int stage = 1; stage <= 40; ++stage) {
        // Asked before each clear, so 39 cleared nights must still give false.
        EXPECT_FALSE(PlayState::IsAllNightStagesCleared());
        UserData::Create<UserData::SavedStage>(stage, 1, 100, "");
        UserData::SavedStage::SetNightClear(stage);
    }
    EXPECT_TRUE(PlayState::IsAllNightStagesCleared());
}

TEST_F(StagesTest, AStageIsClearedByDayAndByNight) {
    // A night stage has the id of its day stage plus 1'000'000. Clearing one says nothing about
    // the other, and neither counts for the league.
    constexpr int day = 12, night = 1'000'012;
    UserData::SavedStage::UpdateStageRecord(day, 1, 1, "");
    EXPECT_TRUE(Stages::IsClearedInMode(IngameType::Normal, day));
    EXPECT_FALSE(Stages::IsClearedInMode(IngameType::Night, night));
    UserData::SavedStage::SetNightClear(night);
    EXPECT_TRUE(Stages::IsClearedInMode(IngameType::Night, night));
    EXPECT_FALSE(Stages::IsClearedInMode(IngameType::League, day));
}

TEST_F(StagesTest, KnowsHowCloseAPlayWas) {
    IngameState::Missions = {MissionInfo(0, ChipElement::Red, 30), MissionInfo(1, ChipElement::BlockBasic, 10)};
    IngameState::Missions[0].remaining = 6;
    IngameState::Missions[1].remaining = 0;
    // The goals are added up before dividing: 24 of 30 and 10 of 10 make 34 of 40, which is 85.
    // The mean of 80 and 100 percent would be 90.
    EXPECT_EQ(IngameState::GetMissionDonePercent(), 85);
    IngameState::Missions.clear();
    // Without missions there is nothing to divide by, and the answer is 0.
    EXPECT_EQ(IngameState::GetMissionDonePercent(), 0);
}
