#include "protocol/PCommon.pb.h"
#include "rules/events/PassState.h"
#include "rules/goods/Hearts.h"
#include "rules/goods/SavedRemainReward.h"
#include "rules/goods/SavedServerReward.h"
#include "rules/passes/PassPurchase.h"
#include "rules/passes/PassRewards.h"
#include "rules/passes/PassSettlement.h"
#include "rules/quests/PassQuests.h"
#include "rules/quests/QuestProgress.h"
#include "rules/quests/SavedStarAdventure.h"
#include "rules/service/SavedServerWork.h"
#include "tests/rules/EconomyFixture.h"

using namespace std::chrono_literals;
using enum RewardStateType;
using QuestConditionType::DiaUseSum, QuestConditionType::GetStarreward, QuestConditionType::GoldUseSum,
    QuestConditionType::GoodsClearSum, QuestConditionType::ItemUseSum, QuestConditionType::PasscoinUseSum,
    QuestConditionType::SkincoinUseSum;
using QuestProgressUpdater::ApplyQuestUpdates;
using testing::ElementsAre;
using UserData::SavedQuest;

namespace {
using QuestsTest = EconomyTest;
using PassTest = EconomyTest;

SavedQuest& Block(int questId) {
    return *SavedQuest::GetSavedQuest(*Table::Quest.TryGetQuestById(questId));
}
}

// ---- Achievements ----

TEST_F(QuestsTest, AChainCountsOnOverItsSteps) {
    ApplyQuestUpdates({{GoldUseSum, 8}});
    auto& quest = Progress(GoldUseSum);
    EXPECT_EQ(quest.state, None);
    ApplyQuestUpdates({{GoldUseSum, 5}});
    EXPECT_EQ(quest.value, 13);
    EXPECT_EQ(quest.state, Achieved);
    EXPECT_EQ(quest.clearTimes.size(), 1u);
    EXPECT_EQ(quest.atime, TimeStamp::GetServerNow());
    EXPECT_EQ(Progress(GoodsClearSum, "questTitleType_GOODS").value, 1);
    ApplyQuestUpdates({{GoldUseSum, 3}, {GoldUseSum, "other", 3}});
    EXPECT_EQ(quest.value, 16);
    EXPECT_EQ(quest.clearTimes.size(), 1u);

    EXPECT_THAT(*ClaimQuest(10200), ElementsAre(ItemLine(1, 100, MorvLogType::AchieveReward)));
    EXPECT_EQ(quest.questId, 10201);
    EXPECT_EQ(quest.state, Achieved) << "the next step is reached already";
    EXPECT_EQ(Progress(GoodsClearSum, "questTitleType_GOODS").value, 2);
    ApplyQuestUpdates({{GoldUseSum, 3}});
    EXPECT_EQ(quest.value, 16) << "the last step is over";
}

TEST_F(QuestsTest, QuestionsStoreNothing) {
    const size_t before = UserData::QueryTable<SyncDataDB>().size();
    Progress(GoldUseSum);
    UserData::SavedServerReward::GetSavedServerReward();
    EXPECT_EQ(UserData::QueryTable<SyncDataDB>().size(), before);
    ApplyQuestUpdates({{GoldUseSum, 1}});
    EXPECT_GT(UserData::QueryTable<SyncDataDB>().size(), before) << "but the first change does";
}

TEST_F(QuestsTest, ARewardIsClaimedOnceAndOnlyWhenItIsReached) {
    EXPECT_FALSE(ClaimQuest(10200));
    ApplyQuestUpdates({{GoldUseSum, 10}});
    EXPECT_FALSE(ClaimQuest(10201)) << "a later step";
    EXPECT_TRUE(ClaimQuest(10200));
    EXPECT_FALSE(ClaimQuest(10200));
    EXPECT_EQ(RewardManager::GetGold(), 100);
    ApplyQuestUpdates({{GoldUseSum, INT32_MAX}});
    EXPECT_EQ(Progress(GoldUseSum).value, INT32_MAX);
    EXPECT_FALSE(SavedQuest::GetSavedAchieveQuest(GoldUseSum, "nobody")) << "chains that no table has share nothing";
}

TEST_F(QuestsTest, AKilledClaimIsGrantedAndMarkedOrNeither) {
    ApplyQuestUpdates({{GetStarreward, 1}});
    KillAtEveryCommit([] { ClaimQuest(10400); },
                      [] {
                          const bool isReceived = Progress(GetStarreward).state == Received;
                          EXPECT_EQ(RewardManager::GetGold(), isReceived ? 100 : 0);
                          EXPECT_EQ(UserData::SavedCharacter::IsOwned(100'100), isReceived);
                          ClaimQuest(10400);
                          EXPECT_EQ(RewardManager::GetGold(), 100) << "whatever happened, the player has it once";
                          EXPECT_EQ(RewardManager::GetCount(21), 2);
                      });
}

TEST_F(QuestsTest, AChainGoesOnWhenItsTableGrows) {
    auto& quest = Progress(GoldUseSum);
    quest.questId = 10200;
    quest.state = Received;
    SavedQuest::CheckNextQuestAtGameStart();
    EXPECT_EQ(quest.questId, 10201);
    EXPECT_EQ(quest.state, None);

    quest.questId = 6'000'702;
    quest.clearTimes = {{6'000'700, 1}, {6'000'800, 2}};
    quest.MigrateNightZoneClear();
    EXPECT_EQ(quest.questId, 6'001'702);
    EXPECT_EQ(quest.clearTimes[0].id, 6'001'700);
    EXPECT_EQ(quest.clearTimes[1].id, 6'000'800);
}

// ---- Star adventure ----

TEST_F(QuestsTest, StarsAreSpentOnMissionsAndLeadToTheStep) {
    using Stars = UserData::SavedStarAdventure;
    const auto claim = [](int id) {
        const auto& row = *Table::StarAdventure.TryGetStarAdventureById(id);
        return Rewards::ClaimReward(Rewards::ClaimOf(row), {row.DataGroupType, row.RewardId, row.RewardCount});
    };
    UserData::SetStarCount(30);
    UserData::SetUsedStarCount(10);
    EXPECT_EQ(Stars::GetRewardState(101), Achieved);
    EXPECT_FALSE(claim(100)) << "the step is not reached";
    EXPECT_TRUE(claim(101));
    EXPECT_FALSE(claim(101));
    EXPECT_EQ(UserData::GetUsedStarCount(), 25);
    EXPECT_EQ(Stars::GetRewardState(102), None);
    EXPECT_FALSE(claim(102));
    EXPECT_TRUE(claim(100));
    EXPECT_EQ(UserData::GetUsedStarCount(), 25) << "a step costs nothing";
    EXPECT_EQ(Progress(GetStarreward).state, Achieved);

    Stars::GetSavedStarAdventure(100)->MarkMissions();
    EXPECT_THAT(Stars::GetSavedStarAdventure(100)->rewards, ElementsAre(101, 100, 102));
    Stars::ResetRewarded(101);
    EXPECT_THAT(Stars::GetSavedStarAdventure(100)->rewards, ElementsAre(100, 102));
}

// ---- Rewards of the service ----

TEST_F(QuestsTest, RewardsOfEventsAreMarkedForTheirRun) {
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

    Server::SetGuildContributionReward(7);
    EXPECT_FALSE(Server::SetGuildContributionReward(5));
    EXPECT_TRUE(Server::GetContributionRewardedFlag(7));
    EXPECT_FALSE(Server::GetContributionRewardedFlag(8));
    EXPECT_TRUE(Server::CheckTimeTargetSame(TimeCheckListType::PurchaseItems, "a:1", "a:2"));
    EXPECT_FALSE(Server::CheckTimeTargetSame(TimeCheckListType::ShopGuildPresent, "a:1", "a:2"));
}

TEST_F(QuestsTest, ThePiggyBankOpensStepByStep) {
    using Server = UserData::SavedServerReward;
    Server::ResetGatherData({.UniqueId = 5});
    EXPECT_EQ(Server::AddGatherScore(5, 40), 40);
    EXPECT_EQ(Server::GetGatherScore(6), 0);
    Server::SetGatherStep(5, 2);
    Server::SetGatherStep(5, 3);
    EXPECT_EQ(Server::CheckPiggyPurchase(5, 3), Received);
    Server::SetPiggyBack(2, 100);
    EXPECT_EQ(Server::CheckPiggyPurchase(5, 3), None);
    EXPECT_EQ(Server::CheckPiggyPurchase(5, 2), Received);
    EXPECT_EQ(Server::CheckPiggyPurchase(6, 4), Received) << "another run";
}

TEST_F(QuestsTest, WorkIsOrderedOnceAndEndsOnce) {
    using Work = UserData::SavedServerWork;
    auto& first = Work::AddServerWork(ServerWorkType::GuildSendHeart, 0, 5, "", 0);
    EXPECT_EQ(&Work::AddServerWork(ServerWorkType::GuildSendHeart, 0, 5, "", 0), &first);
    PMServerWork report;
    report.set_id(first.id);
    report.set_worktype("serverWorkType_GUILD_SEND_HEART");
    Work::UpdateServerWorkedState(report);
    Work::UpdateServerWorkedState(report);
    EXPECT_TRUE(Work::GetAllServerWorkInfo().empty());
    EXPECT_NE(Work::AddServerWork(ServerWorkType::GuildSendHeart, 0, 5, "", 0).id, report.id());
}

// ---- The pass ----

TEST_F(PassTest, ItsQuestsCountWhileItRuns) {
    ApplyQuestUpdates({{SkincoinUseSum, 25}, {ItemUseSum, "2", 3}});
    StartPass(QelGroup, 50);
    EXPECT_EQ(Block(20001).value, 0);
    ApplyQuestUpdates({{SkincoinUseSum, 25}, {ItemUseSum, "2", 3}});
    EXPECT_EQ(Block(30032).state, Achieved) << "Wednesday's second";
    EXPECT_EQ(Block(30031).value, 0);
    EXPECT_EQ(Block(20001).value, 25);

    EXPECT_TRUE(ClaimQuest(20001));
    EXPECT_EQ(Block(20001).value, 5);
    EXPECT_FALSE(ClaimQuest(20001));
    ApplyQuestUpdates({{SkincoinUseSum, 7}});
    EXPECT_EQ(Block(20001).state, Achieved) << "again and again";
}

TEST_F(PassTest, AQuestAgainstTimePaysTwiceAndIsReplaced) {
    StartPass(QelGroup, 50);
    QuestProgressUpdater::RefreshCategories();
    const int questId = UserData::GetTimeAttackQuestId();
    ASSERT_NE(questId, 0);
    now += 5min;
    ApplyQuestUpdates({{DiaUseSum, 5}, {PasscoinUseSum, 5}});
    EXPECT_EQ(ClaimQuest(questId)->size(), 2u);
    EXPECT_EQ(RewardManager::GetPassCoin(), 100);
    EXPECT_NE(UserData::GetTimeAttackQuestId(), questId);
    now += 20min;
    ApplyQuestUpdates({{DiaUseSum, 5}, {PasscoinUseSum, 5}});
    EXPECT_EQ(ClaimQuest(UserData::GetTimeAttackQuestId())->size(), 1u);
}

TEST_F(PassTest, UnclaimedRewardsWaitWhenAPeriodEnds) {
    StartPass(BattleGroup, 50);
    UserData::SetPassUniqueId(50);
    SavedQuest::CheckAndSetPassQuest(QuestCategoryType::PassWeekly, 3);
    auto& weekly = Block(50001);
    weekly.questId = 50001;
    weekly.value = 5;
    weekly.state = Achieved;
    weekly.UpdateDataToDB();
    now += 24h * 7 - 1s;
    EXPECT_FALSE(SavedQuest::CheckAndSetPassQuest(QuestCategoryType::PassWeekly, 2));
    now += 1s;                                 // Wednesday, 00:00 UTC.
    QuestProgressUpdater::RefreshCategories(); // As all play does.
    EXPECT_EQ(Block(50001).value, 0);

    const auto* waiting = UserData::SavedRemainReward::GetSavedRemainReward(4);
    ASSERT_TRUE(waiting);
    ASSERT_EQ(waiting->listReward.size(), 1u);
    EXPECT_EQ(waiting->listReward[0].count, 60);
    EXPECT_EQ(waiting->listReward[0].log, 2001);
    KillAtEveryCommit([] { Passes::ClaimRemainRewards(RemainRewardType::PassQuestWeekly); },
                      [] {
                          const bool isWaiting = Passes::HasRemainReward(RemainRewardType::PassQuestWeekly);
                          EXPECT_EQ(RewardManager::GetPassCoin(), isWaiting ? 0 : 60);
                      });
}

TEST_F(PassTest, IsBoughtOnce) {
    EXPECT_FALSE(Passes::ApplyPurchaseWithReward()) << "none runs";
    StartPass(BattleGroup, 50);
    RewardManager::AddPassCoin(30, System, NewKey());
    const auto buy = [] { RewardManager::GiveReward(DataGroupType::Pass, 1, 1, MorvLogType::BuyPass, NewKey()); };
    KillAtEveryCommit(buy, [&] {
        const bool isBought = Passes::IsCurrentPurchased();
        EXPECT_EQ(RewardManager::GetPassCoin(), isBought ? 60 : 30) << "what came before counts once more";
        EXPECT_EQ(RewardManager::GetHeart(), isBought ? 8 : 5);
        EXPECT_EQ(RewardManager::GetGold(), isBought ? 500 : 0);
        EXPECT_EQ(RewardManager::GetDiamond(), isBought ? 10 : 0) << "the first step";
        buy();
        EXPECT_FALSE(Passes::ApplyPurchase());
        EXPECT_EQ(RewardManager::GetPassCoin(), 60);
        EXPECT_EQ(RewardManager::GetGold(), 500);
    });
    UserData::SetHeart(12);
    Passes::EndPurchased();
    EXPECT_EQ(RewardManager::GetHeart(), 5);
}

TEST_F(PassTest, StepsAreClaimedAsFarAsTheCoinsReach) {
    StartPass(QelGroup, 50);
    RewardManager::AddPassCoin(120, System, NewKey());
    EXPECT_EQ(Passes::ClaimRewards(50, QelGroup).size(), 1u);
    EXPECT_TRUE(Passes::ClaimRewards(50, QelGroup).empty());
    EXPECT_EQ(RewardManager::GetGold(), 100);
    EXPECT_EQ(RewardManager::GetDiamond(), 0) << "paid rewards are for buyers";

    UserData::SetPassUniqueId(50);
    RewardManager::AddPassCoin(610, System, NewKey());
    now += 24h * 30; // Ended, but not settled.
    Passes::ClaimRewards(50, QelGroup);
    EXPECT_EQ(RewardManager::GetDiamond(), 10 + 20 + 40 + 2 * 3);
    EXPECT_EQ(RewardManager::GetPassCoin(), 530);
    Passes::ClaimRewards(50, QelGroup);
    EXPECT_EQ(RewardManager::GetPassCoin(), 530);

    Passes::TakeBackStepReward(2, PassSide::Free);
    Passes::TakeBackStepReward(2, PassSide::Free);
    EXPECT_EQ(RewardManager::GetGold(), 200) << "taken back once";
}

TEST_F(PassTest, AnEndedPassPaysAllBeforeTheNextOneBegins) {
    StartPass(QelGroup, 50);
    RewardManager::AddPassCoin(90, System, NewKey());
    UserData::SetPassCoinBase(7);                                    // These wait for a buyer.
    ApplyQuestUpdates({{ItemUseSum, "2", 3}, {SkincoinUseSum, 25}}); // 20 coins and twice 5, not claimed.
    now += 24h * 30;
    StartPass(BattleGroup, 51);
    EXPECT_EQ(Passes::GetSaved()->id, 50) << "held until it is settled, joined or not";
    ApplyQuestUpdates({{ItemUseSum, "2", 3}});
    EXPECT_EQ(Block(30032).state, None) << "the day is over";

    KillAtEveryCommit(Passes::SettleEnded, [] {
        const bool isSettled = Passes::GetSaved()->id == 51;
        // The coins of the quests reach the second step; 120 coins are worth 10 each.
        EXPECT_EQ(RewardManager::GetGold(), isSettled ? 100 + 1'200 : 0);
        EXPECT_EQ(RewardManager::GetPassCoin(), isSettled ? 0 : 90);
        EXPECT_EQ(UserData::GetPassCoinBase(), isSettled ? 0 : 7);
        EXPECT_EQ(Passes::IsEndedUnrewarded(), !isSettled);
        Passes::SettleEnded();
        Passes::SettleEnded();
        EXPECT_EQ(RewardManager::GetGold(), 1'300);
    });
}

TEST_F(PassTest, AnEndedPassWaitsAlsoForItsEndlessQuestAlone) {
    StartPass(QelGroup, 50);
    ApplyQuestUpdates({{SkincoinUseSum, 25}}); // Twice 5 coins, worth 10 each.
    now += 24h * 30;
    StartPass(BattleGroup, 51);
    Passes::SettleEnded();
    EXPECT_EQ(RewardManager::GetGold(), 100);
}

TEST_F(PassTest, ItsEndPaysWhatCouldHaveBeenClaimed) {
    for (const bool isBought : {false, true}) {
        StartPass(BattleGroup, 50 + isBought);
        if (isBought) Passes::ApplyPurchase();
        const int before = RewardManager::GetGold(), medals = RewardManager::GetPassCoin();
        ApplyQuestUpdates({{SkincoinUseSum, 25}, {GoldUseSum, 5}}); // The endless quest twice, and one that pays 30.
        now += 24h * 30;
        Passes::SettleEnded();
        const int expected = isBought ? 2 * 5 + 2 * 30 : 30;
        EXPECT_EQ(RewardManager::GetGold() - before, 10 * (medals + expected)) << isBought;
    }

    StartPass(QelGroup, 60);
    QuestProgressUpdater::RefreshCategories();
    now += 5min;
    const int before = RewardManager::GetGold();
    ApplyQuestUpdates({{DiaUseSum, 5}, {PasscoinUseSum, 5}}); // Won against time.
    now += 24h * 30;
    Passes::SettleEnded();
    EXPECT_EQ(RewardManager::GetGold() - before, 10 * 2 * 50 + 100) << "twice, and so far as the second step";
}

TEST_F(PassTest, ASeasonThatComesAgainBeginsItsQuestsAgain) {
    const auto play = [] { ApplyQuestUpdates({{GoldUseSum, 3}, {SkincoinUseSum, 25}}); };
    const auto expectBlank = [](const char* when) {
        for (const int quest : {50001, 50101}) {
            EXPECT_EQ(Block(quest).value, 0) << quest << when;
            EXPECT_EQ(Block(quest).state, None) << quest << when;
        }
    };
    const auto moveTo = [this](std::chrono::days days, int group, int run) {
        now += days;
        StartPass(group, run);
        Passes::SettleEnded();
    };
    StartPass(BattleGroup, 50);
    play();
    moveTo(std::chrono::days(30), QelGroup, 51);
    moveTo(std::chrono::days(30), BattleGroup, 52);
    expectBlank(" in the next one");
    play();
    moveTo(std::chrono::days(30), QelGroup, 53);
    moveTo(-std::chrono::days(30), BattleGroup, 52);
    expectBlank(" after a clock that was ahead");
}

TEST_F(PassTest, WhatAClockAheadHasSettledComesBackButIsPaidOnce) {
    constexpr auto daysAhead = 40 * 24h;
    const auto settle = [] {
        EXPECT_TRUE(Passes::IsEndedUnrewarded());
        const int before = RewardManager::GetGold();
        Passes::SettleEnded();
        return RewardManager::GetGold() - before;
    };
    StartPass(QelGroup, 50);
    Passes::ApplyPurchase();
    RewardManager::AddPassCoin(120, System, NewKey());
    now += daysAhead;
    StartPass(BattleGroup, 51);
    EXPECT_EQ(settle(), 100 + 1'200) << "the second step, and its coins";
    Passes::ApplyPurchase();
    RewardManager::AddPassCoin(30, System, NewKey());

    now -= daysAhead;
    StartPass(QelGroup, 50);
    EXPECT_EQ(settle(), 300) << "what was earned while the clock was ahead doesn't keep the present pass away";
    Restart();
    EXPECT_EQ(Passes::GetSaved()->id, 50);
    EXPECT_TRUE(Passes::IsCurrentPurchased());
    EXPECT_EQ(RewardManager::GetPassCoin(), 120);
    EXPECT_TRUE(Passes::ClaimRewards(50, QelGroup).empty());

    RewardManager::AddPassCoin(10, System, NewKey());
    now += daysAhead;
    StartPass(BattleGroup, 51);
    EXPECT_EQ(settle(), 100) << "only for the last ten";
    EXPECT_EQ(RewardManager::GetPassCoin(), 30);
    EXPECT_TRUE(Passes::IsCurrentPurchased());
    UserData::SetHeart(5); // As many as there were without the pass.
    for (const auto later : {0h, 24h}) {
        now += later;
        RewardManager::ApplyHeartRefill();
    }
    EXPECT_EQ(RewardManager::GetHeart(), 8) << "there is room again";
}
