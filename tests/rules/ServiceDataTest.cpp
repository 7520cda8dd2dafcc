#include "rules/service/ServiceData.h"
#include "protocol/PClientData.pb.h"
#include "protocol/PCommon.pb.h"
#include "protocol/PEventModel.pb.h"
#include "protocol/Protocol.h"
#include "rules/characters/SavedCharacter.h"
#include "rules/characters/SavedProfile.h"
#include "rules/events/SavedEvents.h"
#include "rules/events/ServerEvents.h"
#include "rules/goods/RewardManager.h"
#include "rules/goods/SavedItem.h"
#include "rules/goods/SavedServerReward.h"
#include "rules/passes/WishLamps.h"
#include "rules/quests/SavedQuest.h"
#include "rules/service/Conversions.h"
#include "rules/service/EventRuns.h"
#include "rules/service/LocalSchedule.h"
#include "rules/stages/PlayState.h"
#include "rules/stages/SavedStage.h"
#include "tables/Content.h"
#include "tables/IngameStage.h"
#include "tables/League.h"
#include "tables/PiggyBank.h"
#include "tests/rules/Fixture.h"
#include "userdata/LogD.h"
#include "util/TimerManager.h"

using namespace UserData;
using namespace std::chrono_literals;

namespace {
class ServiceDataTest : public PlayerTest {
protected:
    ServiceDataTest() {
        Load(Table::Content, "Id,EventType\n"
                             "1,eventType_PASS_EVENT\n310,eventType_GUILD_TOWER\n401,eventType_ALL_CLEAR_RANK\n"
                             "703,eventType_GUILD_CONTRIBUTION_EVENT\n1002,eventType_GATHER\n"
                             "1008,eventType_BLOCK_MAKING\n1016,eventType_RUNNING\n2001,eventType_PERIOD_SHOP\n");
        Load(Table::LeagueGrade, "Grade,NextGrade\n101,102\n102,103\n105,0\n");
        Load(Table::PiggyBank, "Id,GroupId,Step,StepGoalCount\n1,1,1,10\n2,1,2,20\n");
        LoadConstants("MaxHeart,5\nHeartRefillMinutes,30\nNightHeartRefillMinutes,60\nMaxFreeOccupyHeart,5\n"
                      "MaxPaidOccupyHeart,99\nRunningRankTarget,50\nTowerTicketRefillMax,3\n");
        RewardManager::Initialize();
    }

    // The next order of the service.
    bool Order(UserDataChangeType type, int id, int value = 0,
               const std::function<void(PMUserDataChange&)>& more = {}) {
        PMUserDataChange change;
        change.set_changenum(GetChangeDataNum() + 1);
        change.set_changetype(Schema::userDataChangeType(int(type)));
        change.set_value(id);
        change.set_amount(value);
        if (more) more(change);
        return ApplyUserDataChange(change);
    }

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

// ---- Snapshot and orders ----

TEST_F(ServiceDataTest, ASnapshotReplacesTheOldAccount) {
    SetFreeGold(7);
    SetMaxLeagueContinueClear(9);
    RewardManager::LoadCounts();
    PMUserGameData data;
    data.set_nickname("Wren");
    data.set_gold(1'000);
    data.set_maxstageid(21);
    data.set_currentstageid(21);
    ApplyUserGameData(data);
    EXPECT_EQ(PlayState::GetReachedZoneId(), 10'002);
    RewardManager::AddGold(-1, MorvLogType::Admin, {});

    Restart();
    EXPECT_EQ(GetPaidGold() + GetFreeGold(), 999);
    EXPECT_EQ(GetNickname(), "Wren");
    EXPECT_EQ(GetMaxLeagueContinueClear(), 9);
}

TEST_F(ServiceDataTest, TakesEachOrderOnce) {
    SetChangeDataNum(5);
    const auto number = [](int wanted) { return [=](PMUserDataChange& change) { change.set_changenum(wanted); }; };
    EXPECT_FALSE(Order(UserDataChangeType::AddItem, 22, 3, number(5)));
    EXPECT_TRUE(Order(UserDataChangeType::AddItem, 22, 3, number(6)));
    EXPECT_FALSE(Order(UserDataChangeType::AddItem, 22, 3, number(6)));
    EXPECT_EQ(SavedItem::GetItemCount(22), 3);
    EXPECT_EQ(GetChangeDataNum(), 6);

    const auto expires = [](int time) { return [=](PMUserDataChange& change) { change.set_expiretime(time); }; };
    EXPECT_FALSE(Order(UserDataChangeType::AddItem, 22, 3, expires(TimeStamp::GetServerNow() - 1)));
    EXPECT_TRUE(Order(UserDataChangeType::AddItem, 22, 3, expires(TimeStamp::GetServerNow())));
    EXPECT_TRUE(Order(UserDataChangeType(99), 1)) << "of no known kind: taken, without effect";
}

TEST_F(ServiceDataTest, AnOrderIsCarriedOutAndNotedTogether) {
    KillAtEveryCommit(
        [this] {
            RewardManager::Initialize();
            Order(UserDataChangeType::AddItem, 22, 3);
            Order(UserDataChangeType::Data, FixedItemId::Gold, 50);
        },
        [] {
            EXPECT_EQ(SavedItem::GetItemCount(22), GetChangeDataNum() >= 1 ? 3 : 0);
            EXPECT_EQ(GetFreeGold(), GetChangeDataNum() >= 2 ? 50 : 0);
        });
}

TEST_F(ServiceDataTest, OrdersChangeWhatThePlayerHas) {
    Order(UserDataChangeType::AddItem, 22, 3);
    Order(UserDataChangeType::ItemCount, 22, -5);
    EXPECT_EQ(SavedItem::GetItemCount(22), 0);

    Order(UserDataChangeType::AddZentil, 100'100);
    Order(UserDataChangeType::AddZentil, 100'200);
    SetMainCharacter(100'200);
    Order(UserDataChangeType::ZentilLevel, 100'200, 2);
    EXPECT_EQ(SavedCharacter::GetSavedCharacter(100'200)->level, 3);
    Order(UserDataChangeType::ZentilLevel, 100'200, -10);
    EXPECT_EQ(SavedCharacter::GetSavedCharacter(100'200)->level, 1);
    Order(UserDataChangeType::RemoveZentil, 100'200);
    EXPECT_EQ(GetMainCharacterId(), 100'100);
    Order(UserDataChangeType::AddSkin, 100'101);
    SetMainCharacter(100'101);
    EXPECT_EQ(GetMainCharacterId(), 100'101);
    Order(UserDataChangeType::RemoveSkin, 100'101);
    EXPECT_EQ(GetMainCharacterId(), 100'100);

    Order(UserDataChangeType::AddProfile, 2);
    Order(UserDataChangeType::ChangeProfile, 2);
    EXPECT_EQ(GetProfileId(), 2);
    Order(UserDataChangeType::RemoveProfile, 2);
    EXPECT_EQ(GetProfileId(), 1);
}

TEST_F(ServiceDataTest, AnOrderTakesAQuestBackToTheStepOfItsValue) {
    Load(Table::Quest, "Id,QuestCategoryType,QuestTitleType,QuestConditionType,ConnectId,QuestGoalCount,Step,Active\n"
                       "10200,Achieve,Goods,GoldUseSum,,10,1,1\n10201,Achieve,Goods,GoldUseSum,,15,2,1\n");
    auto& quest = *SavedQuest::GetSavedAchieveQuest(QuestConditionType::GoldUseSum);
    Order(UserDataChangeType::AchieveState, 10200, 10);
    quest.SetAutoRewarded();
    EXPECT_EQ(quest.questId, 10201);
    Order(UserDataChangeType::AchieveState, 10201, -4);
    EXPECT_EQ(quest.questId, 10200);
    EXPECT_EQ(quest.value, 6);
}

TEST_F(ServiceDataTest, AnOrderSetsTheReachedStage) {
    Load(Table::IngameStage, "Id,TurnCount\n1,20\n5,20\n");
    Create<SavedStage>(3, 1, 500, "play");
    Create<SavedStage>(7, 1, 500, "play");
    EXPECT_TRUE(Order(UserDataChangeType::MapLevel, 5));
    EXPECT_EQ(GetMaxStageId(), 5);
    EXPECT_EQ(SavedStage::GetAllStageInfo().size(), 4u);
    EXPECT_EQ(SavedStage::GetSavedStage(4)->score, 9'999);
    EXPECT_EQ(SavedStage::GetSavedStage(3)->starCount, 1) << "what the player has stays";
    EXPECT_EQ(GetStarCount(), 3 * 3 + 1);
}

TEST_F(ServiceDataTest, RemembersTheWishLampOfTheService) {
    EXPECT_FALSE(WishLamps::GetServerState());
    WishLamps::SetCharacter(1, 100'200);
    WishLamps::SetCharacter(3, 1);
    PMWishLamp lamp;
    lamp.set_zoneid(10'001);
    lamp.set_endtime(500);
    lamp.set_wishno(2);
    auto& character = *lamp.add_characters();
    character.set_id(100'200);
    character.set_level(7);
    character.add_skins(100'201);
    WishLamps::SetServerState(lamp);
    WishLamps::SetProgress(lamp);
    Restart();

    const auto stored = WishLamps::GetServerState();
    ASSERT_TRUE(stored);
    EXPECT_EQ(stored->teamid(), 1);
    EXPECT_EQ(stored->zoneid(), 10'001);
    EXPECT_EQ(stored->wishno(), 2);
    EXPECT_EQ(stored->characters(0).skins(0), 100'201);
    EXPECT_EQ(GetWishLampDB().ProgressCharacterLevel1, 7);
    WishLamps::ClearServerState();
    EXPECT_FALSE(WishLamps::GetServerState());
}

// ---- Server events ----

TEST_F(ServiceDataTest, ALaterRunTakesTheBlockOver) {
    ServerEvents::Apply(Event(1008, 1));
    auto* block = SavedRankEvent::GetSavedRankEvent(1008);
    ASSERT_TRUE(block);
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
    ServerEvents::Apply(Event(1008, 2));
    EXPECT_EQ(block->id, 2);
    EXPECT_EQ(block->step, EventProgressType::None);
    ServerEvents::Apply(Event(1008, 1));
    EXPECT_EQ(ServerEvents::Get(1008)->UniqueId, 2) << "an older run is refused";
    EXPECT_EQ(block->id, 2);
}

TEST_F(ServiceDataTest, TheLeagueWaitsForItsReward) {
    ServerEvents::Apply(Event(401, 1, 1));
    auto* league = SavedRankEvent::GetSavedRankEvent(401);
    EXPECT_TRUE(ServerEvents::JoinRank(1, 401, SavedRankEvent::MakeLeagueKey(105, 1), TimeStamp::GetServerNow() + 60));
    EXPECT_EQ(league->GetLeagueGrade(), 105);
    EXPECT_EQ(league->GetLeagueGradeQuestConditionType(), QuestConditionType::LeagueGradeDia);
    EXPECT_EQ(GetLeagueScore(), 1);
    now += 24h;
    ServerEvents::Apply(Event(401, 2, 1));
    EXPECT_EQ(league->id, 1);
    league->SetRewarded();
    ServerEvents::Apply(Event(401, 2, 1));
    EXPECT_EQ(league->id, 2);
    EXPECT_EQ(league->score1, 0);
}

TEST_F(ServiceDataTest, ReadsTheGradeFromAnyKey) {
    SavedRankEvent league;
    const auto gradeOf = [&](const std::string& key) { return league.redisKey = key, league.GetLeagueGrade(); };
    EXPECT_EQ(gradeOf(""), 99);
    EXPECT_EQ(gradeOf("league:1050000000"), 105);
    EXPECT_EQ(gradeOf("a:b:c:0"), 99);
    EXPECT_EQ(gradeOf("a:b:c:104"), 104);
    league.redisKey = "";
    EXPECT_TRUE(league.CheckRankKeyIndexed()) << "not joined: there is no day to mark";
}

TEST_F(ServiceDataTest, ARunningRankPaysEarlyOnceItsTargetIsReached) {
    ServerEvents::Apply(Event(1016, 1));
    ServerEvents::JoinRank(1, 1016, "rank:202603040000:KR", TimeStamp::GetServerNow() + 100);
    auto* rank = SavedRankEvent::GetSavedRankEvent(1016);
    rank->AddScore(49, 1, *ServerEvents::Get(1016));
    EXPECT_FALSE(rank->CanReceiveReward(1016));
    rank->AddScore(1, 1, *ServerEvents::Get(1016));
    EXPECT_TRUE(rank->CanReceiveReward(1016));
    EXPECT_TRUE(rank->SetIndexed(5));
    EXPECT_FALSE(rank->SetIndexed(5));
    rank->ResetIndexed(5);
    EXPECT_TRUE(rank->rewardRecords.empty());
}

TEST_F(ServiceDataTest, GuildPointsCountByTheWeek) {
    ServerEvents::Apply(Event(703, 1, 30));
    const auto& event = *ServerEvents::Get(703);
    ServerEvents::AddScore(event, 10, 3);
    ServerEvents::AddScore(event, 5, 4);
    auto* guild = SavedGuildEvent::GetSavedCompanyEvent(703);
    EXPECT_EQ(guild->score, 15);
    const int week = guild->subId;
    now += 5 * 24h; // Monday
    ServerEvents::AddScore(event, 4, 5);
    EXPECT_EQ(guild->score, 4);
    EXPECT_EQ(guild->lastSubId, week);
}

TEST_F(ServiceDataTest, TheScheduleKeepsEventsRunning) {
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

    ServerEvents::AddClearScores(IngameType::Normal, 3);
    EXPECT_EQ(league->score1, 1);
    ServerEvents::AddClearScores(IngameType::League, 3);
    EXPECT_EQ(league->score1, 2);

    now += 24h + 1s;
    TimerManager::GetInstance().OnFixedStep();
    EXPECT_TRUE(ServerEvents::Get(1016)) << "midnight has passed";
    EXPECT_EQ(league->score1, 2) << "the league goes on";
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

TEST_F(ServiceDataTest, ALogRecordFillsEveryFieldOfItsMessage) {
    LogD record;
    record.seq = int64_t(1) << 40;
    record.log_id = 3003;
    record.log_name = "StageGravityChange";
    record.client_time = -5;
    record.entity_dbid = "id";
    record.data_num7 = 7;
    record.target_code = -1;
    record.target_str1 = "end";
    const PMClientlog message = Protocol::ToClientLogMessage(record);
    EXPECT_EQ(Protocol::ToText(message),
              R"({"seq":"1099511627776","logId":3003,"logName":"StageGravityChange","clientTime":"-5",)"
              R"("entityDbid":"id","dataNum7":"7","targetCode":-1,"targetStr1":"end"})");
}

TEST_F(ServiceDataTest, ProgressOfAnotherDeviceIsComparedWithThePlayers) {
    SetMaxStageId(10);
    GetAccountDB().InappPurchaseTime = 100;

    const auto compare = [](int stage, int purchaseTime, const std::string& device = "another") {
        PMUserProgress progress;
        progress.set_maxstage(stage), progress.set_inapppurchasetime(purchaseTime), progress.set_deviceid(device);
        return Protocol::CompareUserProgress(progress);
    };
    EXPECT_TRUE(compare(10, 500));
    EXPECT_FALSE(compare(10, 500, GetDeviceId()));
    EXPECT_TRUE(compare(11, 99));
    EXPECT_FALSE(compare(11, 100));
    EXPECT_TRUE(compare(9, 101));
    EXPECT_FALSE(compare(9, 100));
}
