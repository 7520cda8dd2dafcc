/*
 * Checks how announced events become state of the player: a run is applied, its saved rank, guild
 * or pass block follows, scores are added, and the reward is collected before a later run takes
 * over. Runs come from Event() by hand or from LocalSchedule, and time moves only when a test
 * changes now. ServerEvents holds what is announced and the saved rows hold the player's part, so
 * tests compare both. Other tests claim rewards of the service and look at the marks that stop a
 * second claim.
 */
#include "protocol/PCommon.pb.h"
#include "protocol/PEventModel.pb.h"
#include "rules/events/EventRules.h"
#include "rules/events/PassState.h"
#include "rules/events/SavedEvents.h"
#include "rules/events/ServerEventManager.h"
#include "rules/events/ServerEvents.h"
#include "rules/goods/RewardRules.h"
#include "rules/goods/SavedServerReward.h"
#include "rules/service/EventRuns.h"
#include "rules/service/LocalSchedule.h"
#include "tables/Content.h"
#include "tables/League.h"
#include "tables/PiggyBank.h"
#include "tests/rules/Fixture.h"
#include "util/TimerManager.h"

using namespace UserData;
using namespace std::chrono_literals;

namespace {
class EventsTest : public PlayerTest {
protected:
    EventsTest() {
        Load(Table::Content, "Id,EventType\n"
                             "1,eventType_PASS_EVENT\n310,eventType_GUILD_TOWER\n401,eventType_ALL_CLEAR_RANK\n"
                             "703,eventType_GUILD_CONTRIBUTION_EVENT\n1002,eventType_GATHER\n"
                             "1008,eventType_BLOCK_MAKING\n1016,eventType_RUNNING\n2001,eventType_PERIOD_SHOP\n");
        Load(Table::LeagueGrade, "Grade,NextGrade\n101,102\n102,103\n105,0\n");
        Load(Table::PiggyBank, "Id,GroupId,Step,StepGoalCount\n1,1,1,10\n2,1,2,20\n");
        LoadConstants("RunningRankTarget,50\nTowerTicketRefillMax,3\n");
    }

    // The run starts at the present moment of the test clock and lasts whole days. Key and content
    // id are the same here, so ServerEvents::Get, which looks by key, finds the event under its
    // content id.
    PMServerEvent Event(int contentId, int uniqueId, int days = 7) const {
        PMServerEvent event;
        event.set_id(uniqueId);
        event.set_contentid(contentId);
        event.set_key(contentId);
        event.set_group(1);
        event.set_starttime(TimeStamp::GetServerNow());
        event.set_endtime(event.starttime() + days * TimeStamp::SecondsPerDay);
        event.set_closetime(event.endtime());
        return event;
    }
};
}

TEST_F(EventsTest, ALaterRunTakesTheBlockOver) {
    ServerEvents::Apply(Event(1008, 1));
    auto* block = SavedRankEvent::GetSavedRankEvent(1008);
    ASSERT_TRUE(block);
    // The reward opens ten seconds from now, at the time given here, and not before, although the
    // score is added at once.
    EXPECT_TRUE(ServerEvents::JoinRank(1, 1008, "rank:202603040000:KR", TimeStamp::GetServerNow() + 10));
    block->AddScore(30, 1, *ServerEvents::Get(1008));
    EXPECT_FALSE(block->CanReceiveReward(1008));
    now += 10s;
    EXPECT_TRUE(block->CanReceiveReward(1008));
    block->SetRewarded();
    EXPECT_EQ(block->records.size(), 1u);
    EXPECT_EQ(block->grade, 1);

    ServerEvents::Apply(Event(1008, 1, 9));
    EXPECT_EQ(block->endTime, ServerEvents::Get(1008)->EndTime) << "the same run, but longer";
    EXPECT_EQ(block->step, EventProgressType::Received);
    // A later id takes the row over in place, even before the earlier run has ended. The pointer
    // held since the start stays valid while id and step change.
    ServerEvents::Apply(Event(1008, 2));
    EXPECT_EQ(block->id, 2);
    EXPECT_EQ(block->step, EventProgressType::None);
    // Its times equal those of run 2, as the clock has not moved, so the smaller id alone makes it
    // the older run.
    ServerEvents::Apply(Event(1008, 1));
    EXPECT_EQ(ServerEvents::Get(1008)->UniqueId, 2) << "an older run is refused";
    EXPECT_EQ(block->id, 2);
}

TEST_F(EventsTest, TheLeagueWaitsForItsReward) {
    ServerEvents::Apply(Event(401, 1, 1));
    auto* league = SavedRankEvent::GetSavedRankEvent(401);
    EXPECT_TRUE(ServerEvents::JoinRank(1, 401, SavedRankEvent::MakeLeagueKey(105, 1), TimeStamp::GetServerNow() + 60));
    EXPECT_EQ(league->GetLeagueGrade(), 105);
    EXPECT_EQ(league->GetLeagueGradeQuestConditionType(), QuestConditionType::LeagueGradeDia);
    EXPECT_EQ(GetLeagueScore(), 1);
    now += 24h;
    // Unlike the block above, the league does not give way: run 1 has ended with its reward still
    // open, so run 2 is put off and has to be applied again after SetRewarded.
    ServerEvents::Apply(Event(401, 2, 1));
    EXPECT_EQ(league->id, 1);
    league->SetRewarded();
    ServerEvents::Apply(Event(401, 2, 1));
    EXPECT_EQ(league->id, 2);
    EXPECT_EQ(league->score1, 0);
}

TEST_F(EventsTest, ReadsTheGradeFromAnyKey) {
    SavedRankEvent league;
    const auto gradeOf = [&](const std::string& key) { return league.redisKey = key, league.GetLeagueGrade(); };
    EXPECT_EQ(gradeOf(""), 99);
    // Of this long number the digits before the last seven count: 1,050,000,000 / 10,000,000 =
    // 105. In a key of four parts the last one is the grade, and where no grade is found the
    // answer is 99.
    EXPECT_EQ(gradeOf("league:1050000000"), 105);
    EXPECT_EQ(gradeOf("a:b:c:0"), 99);
    EXPECT_EQ(gradeOf("a:b:c:104"), 104);
    league.redisKey = "";
    EXPECT_TRUE(league.CheckRankKeyIndexed()) << "not joined: there is no day to mark";
}

TEST_F(EventsTest, ARunningRankPaysEarlyOnceItsTargetIsReached) {
    ServerEvents::Apply(Event(1016, 1));
    ServerEvents::JoinRank(1, 1016, "rank:202603040000:KR", TimeStamp::GetServerNow() + 100);
    auto* rank = SavedRankEvent::GetSavedRankEvent(1016);
    rank->AddScore(49, 1, *ServerEvents::Get(1016));
    EXPECT_FALSE(rank->CanReceiveReward(1016));
    // 49 + 1 reaches the 50 of RunningRankTarget, so the reward opens although the 100 seconds are
    // not over.
    rank->AddScore(1, 1, *ServerEvents::Get(1016));
    EXPECT_TRUE(rank->CanReceiveReward(1016));
    EXPECT_TRUE(rank->SetIndexed(5));
    EXPECT_FALSE(rank->SetIndexed(5));
    rank->ResetIndexed(5);
    EXPECT_TRUE(rank->rewardRecords.empty());
}

TEST_F(EventsTest, GuildPointsCountByTheWeek) {
    ServerEvents::Apply(Event(703, 1, 30));
    const auto& event = *ServerEvents::Get(703);
    ServerEvents::AddScore(event, 10, 3);
    ServerEvents::AddScore(event, 5, 4);
    auto* guild = SavedGuildEvent::GetSavedCompanyEvent(703);
    EXPECT_EQ(guild->score, 15);
    const int week = guild->subId;
    // Five days after Wednesday 4 March comes Monday 9 March, and with it a new week. The score
    // starts again at 4, not 15 + 4 = 19, and the former week stays in lastSubId.
    now += 5 * 24h; // Monday
    ServerEvents::AddScore(event, 4, 5);
    EXPECT_EQ(guild->score, 4);
    EXPECT_EQ(guild->lastSubId, week);
}

TEST_F(EventsTest, TheScheduleKeepsEventsRunning) {
    // On 4 March the league is in its third day and the shop in its fourth of five, while the last
    // entry starts a day later. With two groups and a run every 14 days, the shop turns to 502 on
    // 15 March, which the jump to 18 March at the end relies on.
    const LocalSchedule::Entries schedule{{
        {.contentId = 401, .groups = {1}, .firstDay = "2026-03-02", .days = 7, .everyDays = 7},
        {.contentId = 2001, .key = 77, .groups = {501, 502}, .firstDay = "2026-03-01", .days = 5, .everyDays = 14},
        {.contentId = 1016, .firstDay = "2026-03-05", .days = 2, .everyDays = 14},
    }};
    LocalSchedule::Feed(schedule);
    const auto* league = SavedRankEvent::GetSavedRankEvent(401);
    EXPECT_EQ(league->GetLeagueGrade(), 101);
    EXPECT_EQ(ServerEvents::Get(77)->Group, 501);
    EXPECT_EQ(ServerEvents::GetRunningPeriodShops().size(), 1u);
    EXPECT_FALSE(ServerEvents::Get(1016)) << "begins tomorrow";
    EXPECT_TRUE(GetUnsyncedRows().empty());

    // A clear adds one point, in a normal stage as in a league stage; the 3 does not multiply it.
    ServerEvents::AddClearScores(IngameType::Normal, 3);
    EXPECT_EQ(league->score1, 1);
    ServerEvents::AddClearScores(IngameType::League, 3);
    EXPECT_EQ(league->score1, 2);

    // The new day is noticed at a fixed step, not when the clock moves, so OnFixedStep has to
    // follow the jump.
    now += 24h + 1s;
    TimerManager::GetInstance().OnFixedStep();
    EXPECT_TRUE(ServerEvents::Get(1016)) << "midnight has passed";
    EXPECT_EQ(league->score1, 2) << "the league goes on";
    // This makes exactly seven days since the start, 11 March 00:00. The league run ended on the
    // 9th and the shop on the 6th.
    now += 6 * 24h - 1s;
    TimerManager::GetInstance().OnFixedStep();
    EXPECT_EQ(league->id, 1) << "its reward was not collected";
    EXPECT_TRUE(ServerEvents::GetRunningPeriodShops().empty());
    SavedRankEvent::GetSavedRankEvent(401)->SetRewarded();
    EXPECT_EQ(league->id, 1) << "who shows the reward still sees where it came from";
    now += 1s;
    TimerManager::GetInstance().OnFixedStep();
    EXPECT_EQ(league->id, 2);
    EXPECT_EQ(league->GetLeagueGrade(), 102) << "the first of a league goes up";

    now += 7 * 24h;
    LocalSchedule::Feed(schedule);
    EXPECT_EQ(ServerEvents::Get(77)->Group, 502);
}

TEST_F(EventsTest, RewardsOfEventsAreMarkedForTheirRun) {
    using Server = UserData::SavedServerReward;
    const auto claim = [](MorvLogType logType, int sub1, int sub2) {
        return Rewards::ClaimReward(Rewards::ClaimOfService(logType, sub1, sub2), {DataGroupType::Item, 1, 10})
            .has_value();
    };
    EXPECT_FALSE(claim(MorvLogType::WeeklyAttendReward, 7, 12)) << "another run";
    Server::ResetWeeklyAttendData({.UniqueId = 7});
    EXPECT_TRUE(claim(MorvLogType::WeeklyAttendReward, 7, 12));
    EXPECT_FALSE(claim(MorvLogType::WeeklyAttendReward, 7, 12));
    for (const auto logType : {MorvLogType::PlayReward1, MorvLogType::PlayReward2, MorvLogType::PrereserveReward}) {
        EXPECT_FALSE(claim(logType, 0, 0)) << "it could not be marked";
        EXPECT_TRUE(claim(logType, 9, 0));
        EXPECT_FALSE(claim(logType, 9, 0));
    }
    EXPECT_FALSE(claim(MorvLogType::IngameClearTowerBonus, 1, 0));
    EXPECT_TRUE(claim(MorvLogType::IngameClearTowerBonus, 1, 3));
    EXPECT_FALSE(Server::SetGuildFloorReward(2, 3));

    // After 7 a mark for the lower 5 is refused, while 8 still counts as not rewarded.
    Server::SetGuildContributionReward(7);
    EXPECT_FALSE(Server::SetGuildContributionReward(5));
    EXPECT_TRUE(Server::GetContributionRewardedFlag(7));
    EXPECT_FALSE(Server::GetContributionRewardedFlag(8));
    // For PurchaseItems the part after the colon makes no difference, for ShopGuildPresent it
    // does.
    EXPECT_TRUE(Server::CheckTimeTargetSame(TimeCheckListType::PurchaseItems, "a:1", "a:2"));
    EXPECT_FALSE(Server::CheckTimeTargetSame(TimeCheckListType::ShopGuildPresent, "a:1", "a:2"));
}

TEST_F(EventsTest, ThePiggyBankOpensStepByStep) {
    using Server = UserData::SavedServerReward;
    using enum RewardStateType;
    Server::ResetGatherData({.UniqueId = 5});
    EXPECT_EQ(Server::AddGatherScore(5, 40), 40);
    EXPECT_EQ(Server::GetGatherScore(6), 0);
    Server::SetGatherStep(5, 2);
    Server::SetGatherStep(5, 3);
    EXPECT_EQ(Server::CheckPiggyPurchase(5, 3), Received);
    // Step 3 stays closed until this call notes step 2. Received is therefore the answer both for
    // a step that lies behind and for one that cannot be bought yet.
    Server::SetPiggyBack(2, 100);
    EXPECT_EQ(Server::CheckPiggyPurchase(5, 3), None);
    EXPECT_EQ(Server::CheckPiggyPurchase(5, 2), Received);
    EXPECT_EQ(Server::CheckPiggyPurchase(6, 4), Received) << "another run";
}

TEST_F(EventsTest, LogsNameTheRunOfAnEvent) {
    UserData::SavedPassEvent pass;
    pass.id = 7;
    pass.startTime = 1'798'761'600; // The first second of 2027.
    pass.endTime = pass.startTime + 7 * TimeStamp::SecondsPerDay;
    EXPECT_EQ(ServerEvents::FormatEventBlockPeriodText(pass), "20270101-20270108");
    EXPECT_EQ(Passes::GetPassBlockOwnState(pass), 2);
    UserData::SetPassUniqueId(7);
    EXPECT_EQ(Passes::GetPassBlockOwnState(pass), 1);
}

TEST_F(EventsTest, ThePassIsThatOfThePlayersBlock) {
    Load(Table::Content, "Id,EventType\n1,eventType_PASS_EVENT\n");
    EXPECT_FALSE(ServerEventManager::GetServerEventByKind(ServerEventKind::Pass));
    PMServerEvent event;
    event.set_id(4);
    event.set_contentid(1);
    event.set_key(1);
    event.set_group(101);
    // The whole run lies in the past, from 20 to 10 seconds ago, and no close time is set. The
    // pass is still found, and its CloseTime falls back to EndTime.
    event.set_starttime(TimeStamp::GetServerNow() - 20);
    event.set_endtime(TimeStamp::GetServerNow() - 10);
    ServerEvents::Apply(event);
    const auto pass = ServerEventManager::GetServerEventByKind(ServerEventKind::Pass);
    ASSERT_TRUE(pass) << "it has ended, but is not settled";
    EXPECT_EQ(pass->UniqueId, 4);
    EXPECT_EQ(pass->Key, 1);
    EXPECT_EQ(pass->CloseTime, pass->EndTime);
}
