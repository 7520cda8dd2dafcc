/*
 * Covers both directions of the exchange with the service: snapshots and numbered orders that
 * change the player's data, and the log records and summaries that are built from it. Orders go
 * through the helper Order, which takes the next number by itself, so a test can send several in a
 * row. An order's effect and its number have to be stored together, which is why some tests stop
 * the program at each commit and look at what remains. The last part deals with server work,
 * progress on another device and the reset of a player.
 */
#include "rules/service/ServiceData.h"
#include "protocol/PClientData.pb.h"
#include "protocol/PCommon.pb.h"
#include "protocol/PEventModel.pb.h"
#include "protocol/Protocol.h"
#include "rules/characters/SavedCharacter.h"
#include "rules/goods/RewardManager.h"
#include "rules/goods/SavedItem.h"
#include "rules/quests/SavedQuest.h"
#include "rules/service/Conversions.h"
#include "rules/service/SavedServerWork.h"
#include "rules/stages/PlayState.h"
#include "rules/stages/SavedStage.h"
#include "tables/IngameStage.h"
#include "tests/rules/Fixture.h"
#include "userdata/LogD.h"

using namespace UserData;

namespace {
class ServiceDataTest : public PlayerTest {
protected:
    // The next order of the service.
    bool Order(UserDataChangeType type, int id, int value = 0,
               const std::function<void(PMUserDataChange&)>& more = {}) {
        PMUserDataChange change;
        // One above the last number taken, so an order is accepted unless a test changes that.
        change.set_changenum(GetChangeDataNum() + 1);
        change.set_changetype(Schema::userDataChangeType(int(type)));
        change.set_value(id);
        change.set_amount(value);
        // Runs last, so that a test can replace the number or add an expiry time.
        if (more) more(change);
        return ApplyUserDataChange(change);
    }
};
}

// ---- Snapshot and orders ----

TEST_F(ServiceDataTest, ASnapshotReplacesTheOldAccount) {
    SetFreeGold(7);
    SetMaxLeagueContinueClear(9);
    // Loads the old amounts into memory before the snapshot arrives. If they were kept, the spend
    // below would start from 7 and not from 1'000.
    RewardManager::LoadCounts();
    PMUserGameData data;
    data.set_nickname("Wren");
    data.set_gold(1'000);
    data.set_maxstageid(21);
    data.set_currentstageid(21);
    ApplyUserGameData(data);
    EXPECT_EQ(PlayState::GetReachedZoneId(), 10'002);
    RewardManager::AddGold(-1, MorvLogType::Admin, {});

    // Reads everything back from storage. The old 7 gold is gone, not added, while the league
    // record, which the snapshot does not set, is still 9.
    Restart();
    EXPECT_EQ(GetPaidGold() + GetFreeGold(), 999);
    EXPECT_EQ(GetNickname(), "Wren");
    EXPECT_EQ(GetMaxLeagueContinueClear(), 9);
}

TEST_F(ServiceDataTest, TakesEachOrderOnce) {
    // With 5 as the last number, another 5 is old and 6 is new, but only once. The count of 3
    // shows that the repeat added nothing.
    SetChangeDataNum(5);
    const auto number = [](int wanted) { return [=](PMUserDataChange& change) { change.set_changenum(wanted); }; };
    EXPECT_FALSE(Order(UserDataChangeType::AddItem, 22, 3, number(5)));
    EXPECT_TRUE(Order(UserDataChangeType::AddItem, 22, 3, number(6)));
    EXPECT_FALSE(Order(UserDataChangeType::AddItem, 22, 3, number(6)));
    EXPECT_EQ(SavedItem::GetItemCount(22), 3);
    EXPECT_EQ(GetChangeDataNum(), 6);

    const auto expires = [](int time) { return [=](PMUserDataChange& change) { change.set_expiretime(time); }; };
    // An order is good up to and including its expiry second: one second past is refused, the
    // present second is accepted.
    EXPECT_FALSE(Order(UserDataChangeType::AddItem, 22, 3, expires(TimeStamp::GetServerNow() - 1)));
    EXPECT_TRUE(Order(UserDataChangeType::AddItem, 22, 3, expires(TimeStamp::GetServerNow())));
    EXPECT_TRUE(Order(UserDataChangeType(99), 1)) << "of no known kind: taken, without effect";
}

TEST_F(ServiceDataTest, AnOrderIsCarriedOutAndNotedTogether) {
    KillAtEveryCommit(
        [this] {
            // The steps run again from the start for each stop, so the counts in memory have to be
            // set up afresh each time.
            RewardManager::Initialize();
            Order(UserDataChangeType::AddItem, 22, 3);
            Order(UserDataChangeType::Data, FixedItemId::Gold, 50);
        },
        [] {
            // The number tells how far the run came: at 1 the items must be there, at 2 the gold
            // as well. If an effect were stored without its number, the order would be carried out
            // a second time when it is sent again.
            EXPECT_EQ(SavedItem::GetItemCount(22), GetChangeDataNum() >= 1 ? 3 : 0);
            EXPECT_EQ(GetFreeGold(), GetChangeDataNum() >= 2 ? 50 : 0);
        });
}

TEST_F(ServiceDataTest, OrdersChangeWhatThePlayerHas) {
    Order(UserDataChangeType::AddItem, 22, 3);
    // Takes 5 from 3, which stops at zero.
    Order(UserDataChangeType::ItemCount, 22, -5);
    EXPECT_EQ(SavedItem::GetItemCount(22), 0);

    Order(UserDataChangeType::AddZentil, 100'100);
    Order(UserDataChangeType::AddZentil, 100'200);
    SetMainCharacter(100'200);
    // The amount is added to the level: 1 + 2 is 3. The -10 further down stops at level 1, the
    // lowest.
    Order(UserDataChangeType::ZentilLevel, 100'200, 2);
    EXPECT_EQ(SavedCharacter::GetSavedCharacter(100'200)->level, 3);
    Order(UserDataChangeType::ZentilLevel, 100'200, -10);
    EXPECT_EQ(SavedCharacter::GetSavedCharacter(100'200)->level, 1);
    // Removes the very character that is in use, so the main character has to fall back to one
    // that is still owned.
    Order(UserDataChangeType::RemoveZentil, 100'200);
    EXPECT_EQ(GetMainCharacterId(), 100'100);
    Order(UserDataChangeType::AddSkin, 100'101);
    SetMainCharacter(100'101);
    EXPECT_EQ(GetMainCharacterId(), 100'101);
    // Taking away the skin in use leads back to its character, 100'100.
    Order(UserDataChangeType::RemoveSkin, 100'101);
    EXPECT_EQ(GetMainCharacterId(), 100'100);

    Order(UserDataChangeType::AddProfile, 2);
    Order(UserDataChangeType::ChangeProfile, 2);
    EXPECT_EQ(GetProfileId(), 2);
    // The profile in use is removed, and the player returns to profile 1.
    Order(UserDataChangeType::RemoveProfile, 2);
    EXPECT_EQ(GetProfileId(), 1);
}

TEST_F(ServiceDataTest, AnOrderTakesAQuestBackToTheStepOfItsValue) {
    // One quest in two steps, with goals of 10 and 15.
    Load(Table::Quest, "Id,QuestCategoryType,QuestTitleType,QuestConditionType,ConnectId,QuestGoalCount,Step,Active\n"
                       "10200,Achieve,Goods,GoldUseSum,,10,1,1\n10201,Achieve,Goods,GoldUseSum,,15,2,1\n");
    auto& quest = *SavedQuest::GetSavedAchieveQuest(QuestConditionType::GoldUseSum);
    Order(UserDataChangeType::AchieveState, 10200, 10);
    // The value of 10 meets the first goal, and taking the reward moves the same record on to the
    // second step. The value is kept, not reset.
    quest.SetAutoRewarded();
    EXPECT_EQ(quest.questId, 10201);
    // 10 - 4 is 6, which is below the first goal of 10, so the quest returns to its first step.
    Order(UserDataChangeType::AchieveState, 10201, -4);
    EXPECT_EQ(quest.questId, 10200);
    EXPECT_EQ(quest.value, 6);
}

TEST_F(ServiceDataTest, AnOrderSetsTheReachedStage) {
    Load(Table::IngameStage, "Id,TurnCount\n1,20\n5,20\n");
    // One record below the new stage and one above it.
    Create<SavedStage>(3, 1, 500, "play");
    Create<SavedStage>(7, 1, 500, "play");
    // Reaching stage 5 means that 1 to 4 are cleared. Stages 1, 2 and 4 are filled in with three
    // stars each, stage 3 keeps its single star and stage 7 is dropped, which makes 4 records and
    // 10 stars.
    EXPECT_TRUE(Order(UserDataChangeType::MapLevel, 5));
    EXPECT_EQ(GetMaxStageId(), 5);
    EXPECT_EQ(SavedStage::GetAllStageInfo().size(), 4u);
    EXPECT_EQ(SavedStage::GetSavedStage(4)->score, 9'999);
    EXPECT_EQ(SavedStage::GetSavedStage(3)->starCount, 1) << "what the player has stays";
    EXPECT_EQ(GetStarCount(), 3 * 3 + 1);
}

// ---- Server events ----

TEST_F(ServiceDataTest, ALogRecordFillsEveryFieldOfItsMessage) {
    LogD record;
    // Too large for 32 bits, so a field that is too narrow would show.
    record.seq = int64_t(1) << 40;
    record.log_id = 3003;
    record.log_name = "StageGravityChange";
    record.client_time = -5;
    record.entity_dbid = "id";
    record.data_num7 = 7;
    record.target_code = -1;
    record.target_str1 = "end";
    const PMClientlog message = Protocol::ToClientLogMessage(record);
    // The JSON form of protobuf writes 64-bit numbers in quotes and 32-bit ones without, and
    // leaves out fields that were not set.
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
    // In these cases the purchase time decides: 99, 101 and 500 differ from the player's 100 and
    // give true, while 100 gives false whether the stage is ahead or behind. The player's own
    // device gives false even with numbers that count for another.
    EXPECT_TRUE(compare(10, 500));
    EXPECT_FALSE(compare(10, 500, GetDeviceId()));
    EXPECT_TRUE(compare(11, 99));
    EXPECT_FALSE(compare(11, 100));
    EXPECT_TRUE(compare(9, 101));
    EXPECT_FALSE(compare(9, 100));
}

TEST_F(ServiceDataTest, WorkIsOrderedOnceAndEndsOnce) {
    using Work = UserData::SavedServerWork;
    auto& first = Work::AddServerWork(ServerWorkType::GuildSendHeart, 0, 5, "", 0);
    // Asking for the same work again returns the record that is already waiting, which comparing
    // the addresses proves.
    EXPECT_EQ(&Work::AddServerWork(ServerWorkType::GuildSendHeart, 0, 5, "", 0), &first);
    PMServerWork report;
    // Copies the id, because the record behind first is gone once the work is reported as done.
    report.set_id(first.id);
    report.set_worktype("serverWorkType_GUILD_SEND_HEART");
    Work::UpdateServerWorkedState(report);
    // The same report again finds no record and must change nothing.
    Work::UpdateServerWorkedState(report);
    EXPECT_TRUE(Work::GetAllServerWorkInfo().empty());
    // New work gets a new id, so a late copy of the old report cannot end it.
    EXPECT_NE(Work::AddServerWork(ServerWorkType::GuildSendHeart, 0, 5, "", 0).id, report.id());
}

TEST_F(ServiceDataTest, AResetLeavesANewPlayerOrTheOldOneWhole) {
    UserData::SetNickname("Wren");
    UserData::GetWishLampServerDB().zoneId = 10'001;
    // The lamp's record is changed through a reference, so it has to be saved before the reset can
    // be tested against it.
    UserData::SaveRecord(UserData::GetWishLampServerDB());
    KillAtEveryCommit(PlayState::Clear, [] {
        // The nickname tells which player was found, and the lamp has to belong to the same one: a
        // new player with the old zone would be half a reset.
        const bool isOldPlayer = UserData::GetNickname() == "Wren";
        EXPECT_EQ(UserData::GetWishLampServerDB().zoneId, isOldPlayer ? 10'001 : 0);
    });
    PlayState::SetMaxStage(21);
    PlayState::Clear();
    EXPECT_EQ(PlayState::GetReachedZoneId(), 0);
    EXPECT_EQ(UserData::GetMaxStageId(), 1);
}

TEST_F(ServiceDataTest, SummarisesThePlayerForTheService) {
    UserData::SetNickname("Wren");
    // 31 is the stage the player has reached but not cleared, hence 30 cleared ones below.
    UserData::SetMaxStageId(31);
    UserData::SetFreeGold(250);
    UserData::SetHeartRemoveTick(TimeStamp::GetServerNowTicks());
    const PMUserGameData data = PlayState::BuildUserGameData();
    EXPECT_EQ(data.nickname(), "Wren");
    EXPECT_EQ(data.maxstageid(), 31);
    EXPECT_EQ(data.clearedstageid(), 30);
    EXPECT_EQ(data.freegold(), 250);
    EXPECT_EQ(data.heartremovetime().seconds(), TimeStamp::GetServerNow());
    // Building the summary is not a pure read: each call raises the number by one, so a second one
    // gives 2.
    EXPECT_EQ(data.syncno(), 1);
    EXPECT_EQ(PlayState::BuildUserGameData().syncno(), 2);
}
