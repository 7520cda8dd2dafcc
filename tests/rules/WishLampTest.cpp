/*
 * Follows a wish lamp from its start to its rewards, with a small zone and price table in place of
 * the real ones. WishLamps keeps its state statically: a test starts a lamp for team 1, moves the
 * clock through now, and reads the effect from the lamp or from the two callbacks that the fixture
 * records. Restart followed by Load shows what was really stored. Other tests feed in reports of
 * the service, break a step off halfway, or compute bonus rewards without a lamp.
 */
#include "protocol/PCommon.pb.h"
#include "rules/characters/Abilities.h"
#include "rules/characters/CharacterRewards.h"
#include "rules/log/ClientLogManager.h"
#include "rules/passes/WishLamps.h"
#include "rules/passes/WishPreview.h"
#include "rules/quests/SavedQuest.h"
#include "rules/service/SavedServerWork.h"
#include "tables/CompleteCost.h"
#include "tables/Item.h"
#include "tests/rules/Fixture.h"

using namespace std::chrono_literals;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {
class WishLampTest : public PlayerTest {
protected:
    WishLampTest() {
        // Zone 10001 burns 60 minutes. Its rewards need 0, 20 and 40 stars, and the third has a
        // star count but no reward, so the tests can reach two at most.
        Load(Table::Zone, "Id,Open,OrderId,StartStage,LastStage,ProbeTime,Reward1StarCount,DataGroupType1,RewardId1,"
                          "RewardCount1,Reward2StarCount,DataGroupType2,RewardId2,RewardCount2,Reward3StarCount\n"
                          "10001,1,1,1,20,60,0,dataGroupType_ITEM,1,15,20,dataGroupType_ITEM,21,2,40\n");
        // Only 1, 2 and 60 minutes have a price, so a test that lands between them depends on how
        // the table picks a row.
        Load(Table::CompleteCost, "Id,CompleteType,Minute,CostItemId,Cost\n"
                                  "1000001,completeType_WISHLAMP,1,4,10\n1000002,completeType_WISHLAMP,2,4,20\n"
                                  "1000060,completeType_WISHLAMP,60,4,90\n");
        RewardManager::Initialize();
        // Comes before the handlers are set, so that news of this clearing can't reach lastNews.
        WishLamps::Clear();
        WishLamps::Changed.Set([this](WishLamps::News news) { lastNews = int(news); });
        WishLamps::ResultOpened.Set([this](const RewardLines& rewards, const RewardLines& bonus) {
            bonusCount = bonus.size();
            opened.clear();
            for (const RewardInfo& reward : rewards) opened.push_back(reward.id);
        });
    }
    // Both handlers hold this fixture's address and WishLamps outlives it, so they must go before
    // the fixture does.
    ~WishLampTest() override {
        WishLamps::Changed.Clear();
        WishLamps::ResultOpened.Clear();
    }

    // Dereferences without a check: call it only while team 1 has a lamp.
    static const WishLamp& Lamp() { return *WishLamps::TryGetByTeamId(1); }
    // The count is written to the saved data first; LoadCounts then lets RewardManager, which the
    // tests ask and which pays, see it.
    static void SetDiamonds(int count) {
        UserData::SetFreeDiamond(count);
        RewardManager::LoadCounts();
    }

    int lastNews = -1;
    std::vector<int> opened;
    size_t bonusCount = 0;
};
}

TEST_F(WishLampTest, BurnsForTheTimeOfItsZoneAndOverARestart) {
    // Team 1, 20 stars, one character of level 3, zone 10001.
    WishLamps::Start(1, 20, {{100'100, 3, 0, {}}}, 10'001);
    EXPECT_EQ(lastNews, int(WishLamps::News::Started));
    EXPECT_EQ(UserData::GetWishCount(), 1);
    now += 59min;
    EXPECT_EQ(Lamp().GetRemainingMinutes(), 1);
    Restart();
    WishLamps::Load();
    EXPECT_EQ(Lamp().characters.front().level, 3);

    // 59 minutes and 29 seconds have passed of 60, which is still one second too early for the
    // result.
    now += 29s;
    WishLamps::OpenResult(10'001);
    EXPECT_THAT(opened, IsEmpty()) << "31 seconds before the end";
    // With exactly 30 seconds left the result opens: the end is taken with that much tolerance.
    now += 1s;
    WishLamps::OpenResult(10'001);
    EXPECT_THAT(opened, ElementsAre(1, 21)) << "20 stars reach two of the three rewards";

    WishLamps::LogReward({});
    EXPECT_EQ(ClientLogManager::GetFinishedRecords().back().log_name, "CrystalReward");
    WishLamps::Clear();
    // The restart proves that Clear also removed the stored lamp, not just the one in memory.
    Restart();
    WishLamps::Load();
    EXPECT_THAT(WishLamps::GetAll(), IsEmpty());
}

// Counted plainly, a clock set back by a day would leave 60 + 1440 = 1500 minutes. The remaining
// time must stay at the zone's 60 instead, both for a running game and for a lamp read back after
// a restart.
TEST_F(WishLampTest, BeginsAnewOnceTheClockIsSetBack) {
    WishLamps::Start(1, 25, {}, 10'001);
    now -= 24h;
    EXPECT_EQ(Lamp().GetRemainingMinutes(), 60);
    now -= 24h;
    Restart();
    WishLamps::Load();
    EXPECT_EQ(Lamp().GetRemainingMinutes(), 60);
}

TEST_F(WishLampTest, UndoneStepsLeaveTheLampAsItWas) {
    const auto undo = [](const std::function<void()>& step) {
        EXPECT_FALSE(UserData::Transaction([&] {
            step();
            // The exception makes Transaction roll back and return false. The lamp in memory has
            // to follow the database back, or the two would disagree until the next start.
            throw std::runtime_error("undone");
        }));
    };
    undo([] { WishLamps::Start(1, 25, {}, 10'001); });
    EXPECT_THAT(WishLamps::GetAll(), IsEmpty());
    WishLamps::Start(1, 25, {}, 10'001);
    // The undone Clear must bring back the whole lamp, with its full 60 minutes.
    undo(WishLamps::Clear);
    EXPECT_EQ(Lamp().GetRemainingMinutes(), 60);
}

// The first number is minutes, the second percent, the result seconds in whole minutes. Ten
// percent of 60 minutes spares 6, so 54 minutes or 3240 seconds stay. Half of a single minute
// spares nothing, and more than 100 percent never goes below 0. A change to the rounding must also
// keep the single minute that 61 leaves at 150.
TEST_F(WishLampTest, CharactersSpareWholePercents) {
    EXPECT_EQ(WishLamps::GetReducedSeconds(60, 150), 0);
    EXPECT_EQ(WishLamps::GetReducedSeconds(61, 150), 60);
    EXPECT_EQ(WishLamps::GetReducedSeconds(1, 50), 60);
    EXPECT_EQ(WishLamps::GetReducedSeconds(60, 10), 3'240);
}

TEST_F(WishLampTest, IsCompletedAtOnceOnlyForItsPrice) {
    WishLamps::Start(1, 25, {}, 10'001);
    // Remaining time is rounded up, so 61 seconds count as 2 minutes and cost 20, one more than
    // the 19 diamonds given next.
    now += 3'539s; // 61 seconds are left.
    SetDiamonds(19);
    WishLamps::ApplyWork(ServerWorkType::WishClear);
    EXPECT_EQ(Lamp().GetRemainingMinutes(), 2) << "too little money: nothing changes";
    EXPECT_EQ(RewardManager::GetDiamond(), 19);

    SetDiamonds(100);
    WishLamps::ApplyWork(ServerWorkType::WishClear);
    EXPECT_EQ(RewardManager::GetDiamond(), 80);
    EXPECT_EQ(Lamp().GetRemainingMinutes(), 0);
    EXPECT_EQ(lastNews, int(WishLamps::News::Completed));
    // Asking again after the end must be harmless, since 0 minutes are left and no price is due.
    WishLamps::ApplyWork(ServerWorkType::WishClear);
    EXPECT_EQ(RewardManager::GetDiamond(), 80) << "nothing is left to pay for";
    Restart();
    WishLamps::Load();
    EXPECT_TRUE(Lamp().direct);
    // 480 minutes have no row of their own, so the price of the longest one, 60 minutes, holds.
    EXPECT_EQ(Table::CompleteCost.GetWishLampCostByMinutes(480)->Cost, 90);
}

TEST_F(WishLampTest, EndsWhenTheServiceSaysSo) {
    WishLamps::Start(1, 25, {}, 10'001);
    SetDiamonds(5);
    // The 2 is no sum of diamonds, as 5 would then leave 3. Taken as minutes it costs 20, and the
    // balance stops at 0 rather than turning negative or refusing the end.
    WishLamps::Complete(TimeStamp::GetServerNow(), 2);
    EXPECT_EQ(Lamp().GetRemainingMinutes(), 0) << "whatever the player can pay";
    EXPECT_EQ(RewardManager::GetDiamond(), 0);
    EXPECT_EQ(lastNews, int(WishLamps::News::Completed));
    PMServerWork report;
    // The report has to carry the id of a work that is really queued, so one is added first.
    report.set_id(UserData::SavedServerWork::AddServerWork(ServerWorkType::WishCancel, 0, 0, "", 0).id);
    report.set_worktype("serverWorkType_WISH_CANCLE"); // So it is spelled in the schema.
    UserData::SavedServerWork::UpdateServerWorkedState(report);
    EXPECT_EQ(lastNews, int(WishLamps::News::Cancelled));
    Restart();
    WishLamps::Load();
    EXPECT_THAT(WishLamps::GetAll(), IsEmpty());
}

TEST_F(WishLampTest, BurnsOnIfTheServiceNamesNoPrice) {
    // One immediate completion reaches the goal of this quest, which makes it visible whether the
    // work was counted.
    Load(Table::Quest, "Id,QuestCategoryType,QuestTitleType,QuestConditionType,ConnectId,QuestGoalCount,Step,Active\n"
                       "10100,questCategoryType_ACHIEVE,questTitleType_ADVENTURE,"
                       "questConditionType_WISHLAMP_IMMEDIATE_COMMIT,,1,1,1\n");
    WishLamps::Start(1, 25, {}, 10'001);
    SetDiamonds(100);
    PMServerWork report;
    report.set_id(UserData::SavedServerWork::AddServerWork(ServerWorkType::WishClear, 0, 0, "", 0).id);
    report.set_worktype("serverWorkType_WISH_CLEAR");
    // The report carries an id, a type and this value but nothing more. That must neither end the
    // lamp nor cost diamonds, while the work still leaves the queue and counts for the quest.
    report.set_value1(480);
    UserData::SavedServerWork::UpdateServerWorkedState(report);
    EXPECT_EQ(Lamp().GetRemainingMinutes(), 60);
    EXPECT_EQ(RewardManager::GetDiamond(), 100);
    EXPECT_EQ(UserData::SavedQuest::GetSavedQuest(10'100)->value, 1) << "the work is done all the same";
    EXPECT_THAT(UserData::SavedServerWork::GetAllServerWorkInfo(), IsEmpty());
}

TEST_F(WishLampTest, IsPaidForAndCompletedTogether) {
    WishLamps::Start(1, 25, {}, 10'001);
    SetDiamonds(100);
    KillAtEveryCommit(
        [] {
            // Memory is rebuilt from the stored data before the step, so that each run begins with
            // what the database holds and not with leftovers of the run before.
            RewardManager::Initialize();
            WishLamps::Load();
            WishLamps::ApplyWork(ServerWorkType::WishClear);
        },
        [] { EXPECT_EQ(UserData::GetFreeDiamond(), UserData::GetWishLampServerDB().direct ? 10 : 100); });
}

TEST_F(WishLampTest, AbilitiesAddToTheRewardsOfTheZone) {
    // Returns only the lines that the ability adds to a zone giving 15 of item 1 and 4 parts of
    // character 100100. Where a chance is involved the cases use 100, so that no dice decide the
    // outcome.
    const auto bonus = [](AbilityType type, int connectId, float value, int addCount = 0) {
        CharacterAbilityInfo ability;
        ability.type = type;
        ability.connectId = connectId;
        ability.value = value;
        ability.addCount = addCount;
        const RewardLines zone = {{.type = DataGroupType::Item, .id = 1, .count = 15},
                                  {.type = DataGroupType::Characterpart, .id = 100'100, .count = 4}};
        std::vector<std::pair<int, int>> lines;
        for (const RewardInfo& line : WishLamps::GetBonusRewards(zone, {ability}))
            lines.emplace_back(line.id, line.count);
        return lines;
    };
    using Lines = std::vector<std::pair<int, int>>;
    // Ten percent of 15 is 1.5 and brings 2, while an added count of 3.7 is cut to 3. A percentage
    // for item 4 brings nothing, because the zone doesn't give that item. Item 21 isn't in the
    // zone either, but its ability gives a find of its own.
    EXPECT_EQ(bonus(AbilityType::LampAddPercent, 1, 10), (Lines{{1, 2}}));
    EXPECT_EQ(bonus(AbilityType::LampAddPercent, 4, 10), Lines());
    EXPECT_EQ(bonus(AbilityType::LampAddCount, 1, 3.7f), (Lines{{1, 3}}));
    EXPECT_EQ(bonus(AbilityType::LampGetPercent, 21, 100), (Lines{{21, 1}}));
    EXPECT_EQ(bonus(AbilityType::LampBonusGetFixedPartPercent, 0, 100, 3), (Lines{{100'100, 3}}));
}

TEST_F(WishLampTest, BringsWhatWasPromised) {
    Load(Table::Item, "Id,Type\n1,itemType_GOLD\n21,itemType_INGAME\n");
    CharacterAbilityInfo percent, count;
    percent.type = AbilityType::LampAddPercent;
    count.type = AbilityType::LampAddCount;
    percent.connectId = count.connectId = 1;
    percent.value = 10;
    count.value = 120;
    int gold = 250;
    // The added lines and the preview must apply count and percentage in the same order: 250 with
    // the 120 first gives 370 and then 407, with the percentage first only 395.
    for (const RewardInfo& line :
         WishLamps::GetBonusRewards({{.type = DataGroupType::Item, .id = 1, .count = 250}}, {percent, count}))
        gold += line.count;
    EXPECT_EQ(gold, WishPreview::Of(DataGroupType::Item, 1, 250, {percent, count}).amount);

    // A find at 100 percent is certain, so exactly one bonus line has to arrive.
    Load(Table::CharacterAbility, "Id,Type,ConnectId,AddStat10\n1,abilityType_LAMP_GET_PERCENT,21,100\n");
    WishLamps::Start(1, 25, {{100'100, 1, 0, {}}}, 10'001);
    now += 1h;
    WishLamps::OpenResult(10'001);
    EXPECT_EQ(bonusCount, 1u) << "a guest keeps the promise, though the pass has ended";
}

TEST_F(WishLampTest, AResultThatIsOpenedAgainBringsTheSame) {
    Load(Table::CharacterAbility, "Id,Type,ConnectId,AddStat10\n1,abilityType_LAMP_GET_PERCENT,21,50\n");
    Load(Table::Item, "Id,Type\n14,itemType_RANDOM_CHARACTERPART\n21,itemType_INGAME\n");
    // The first reward names no star count and so is reached with the 5 stars used below, while 20
    // and 40 are not. The only reward is then the random charm, whose owner is drawn.
    Load(Table::Zone, "Id,Open,OrderId,StartStage,LastStage,ProbeTime,DataGroupType1,RewardId1,RewardCount1,"
                      "Reward2StarCount,Reward3StarCount\n10001,1,1,1,20,60,dataGroupType_ITEM,14,5,20,40\n");
    for (const int id : {100'100, 100'200}) RewardManager::GiveCharacter(id, MorvLogType::Cheat);
    std::set<std::pair<std::vector<int>, size_t>> results;
    for (int wish = 0; wish < 30; ++wish) {
        WishLamps::Clear();
        WishLamps::Start(1, 5, {{100'100, 1, 0, {}}}, 10'001);
        // Moves the clock on for each wish, so no two of the 30 lamps start at the same moment.
        now += 1h;
        WishLamps::OpenResult(10'001);
        const auto first = std::pair(opened, bonusCount);
        results.insert(first);
        for (int time = 0; time < 10; ++time) {
            // Opening again must not draw again, or a player could reopen until the result
            // pleases.
            WishLamps::OpenResult(10'001);
            EXPECT_EQ(std::pair(opened, bonusCount), first) << "wish " << wish;
        }
    }
    // Two friends times find or no find makes four results. If they are equally likely, 30 wishes
    // miss one of them in fewer than one run in a thousand.
    EXPECT_EQ(results.size(), 4u) << "charms of either friend, with or without a find";
}

TEST_F(WishLampTest, AWishThatTheServiceNamesAgainIsPaidOnce) {
    WishLamps::Start(1, 25, {}, 10'001);
    const auto wish = WishLamps::GetServerState();
    const int before = RewardManager::GetGold();
    for (int times = 0; times < 2; ++times) {
        // Puts the same wish back before each grant, as when the service sends it twice. The
        // second grant has to recognise it and add nothing, which leaves 100 gold and not 200.
        WishLamps::Save(*wish);
        WishLamps::GrantRewards(10'001, {{DataGroupType::Item, 1, 100}}, {});
    }
    EXPECT_EQ(RewardManager::GetGold(), before + 100);
}

TEST_F(WishLampTest, TellsWhatFriendsMakeOfAGift) {
    using enum AbilityType;
    Load(Table::Item, "Id,Type\n1,itemType_GOLD\n10000030,itemType_BUFF\n220,itemType_GRADERANDOMCHARACTERPART\n");
    const auto ability = [](AbilityType type, int connectId, float value) {
        CharacterAbilityInfo info;
        info.type = type;
        info.connectId = connectId;
        info.value = value;
        return info;
    };
    const struct {
        int id, count;
        std::vector<CharacterAbilityInfo> abilities;
        int amount;
        bool isRaised, hasBonus;
    } cases[] = {
        {1, 7, {ability(LampAddPercent, 1, 10), ability(LampAddPercent, 1, 15)}, 9, true, true},
        {1, 4, {ability(LampAddPercent, 1, 50), ability(LampAddCount, 1, 3)}, 11, true, true},
        {1, 4, {ability(LampAddCount, 2, 3), ability(LampAddMinute, 1, 9)}, 4, false, false},
        {10'000'030, 1, {ability(LampAddMinute, 1, 10)}, 40, true, true},
        {220, 2, {ability(LampBonusGetRandomPartPercent, 0, 10)}, 2, false, true},
    };
    for (const auto& gift : cases) {
        const auto preview = WishPreview::Of(DataGroupType::Item, gift.id, gift.count, gift.abilities);
        EXPECT_EQ(preview.amount, gift.amount) << gift.id;
        EXPECT_EQ(preview.isRaised, gift.isRaised) << gift.id;
        EXPECT_EQ(preview.hasBonus, gift.hasBonus) << gift.id;
    }
}

TEST_F(WishLampTest, RemembersTheWishLampOfTheService) {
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
    // The reported level goes to the slot that holds the same character: 100200 sits in slot 1, so
    // ProgressCharacterLevel1 becomes 7.
    WishLamps::SetProgress(lamp);
    Restart();

    const auto stored = WishLamps::GetServerState();
    ASSERT_TRUE(stored);
    // The lamp above was given no team, yet it comes back under team 1.
    EXPECT_EQ(stored->teamid(), 1);
    EXPECT_EQ(stored->zoneid(), 10'001);
    EXPECT_EQ(stored->wishno(), 2);
    EXPECT_EQ(stored->characters(0).skins(0), 100'201);
    EXPECT_EQ(UserData::GetWishLampDB().ProgressCharacterLevel1, 7);
    WishLamps::ClearServerState();
    EXPECT_FALSE(WishLamps::GetServerState());
}
