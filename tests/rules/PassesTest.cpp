/*
 * Takes passes through their whole life: quests that count, coins that open steps, the purchase,
 * the end, and the settlement that turns what is left into gold. StartPass puts a run of a group
 * in force, ApplyQuestUpdates moves its quests, and SettleEnded pays for an ended run before the
 * next one is held. Where an action is killed at its commits, the checks accept all of a payment
 * or nothing of it, then repeat the action to see that it doesn't pay twice.
 */
#include "rules/events/PassState.h"
#include "rules/goods/Hearts.h"
#include "rules/goods/SavedRemainReward.h"
#include "rules/passes/PassPurchase.h"
#include "rules/passes/PassRewards.h"
#include "rules/passes/PassSettlement.h"
#include "rules/quests/PassQuests.h"
#include "rules/quests/QuestProgress.h"
#include "tests/rules/EconomyFixture.h"

using namespace std::chrono_literals;
using enum RewardStateType;
using QuestConditionType::DiaUseSum, QuestConditionType::GoldUseSum, QuestConditionType::ItemUseSum,
    QuestConditionType::PasscoinUseSum, QuestConditionType::SkincoinUseSum;
using QuestProgressUpdater::ApplyQuestUpdates;
using UserData::SavedQuest;

namespace {
using PassesTest = EconomyTest;

// Both pointers are followed unchecked, so questId must be a row of the Quest table. The result is
// the saved block itself, not a copy, and a test may write through it.
SavedQuest& Block(int questId) {
    return *SavedQuest::GetSavedQuest(*Table::Quest.TryGetQuestById(questId));
}
}

TEST_F(PassesTest, ItsQuestsCountWhileItRuns) {
    // No pass runs yet, so these 25 must not turn up in the pass's quest once it starts.
    ApplyQuestUpdates({{SkincoinUseSum, 25}, {ItemUseSum, "2", 3}});
    StartPass(QelGroup, 50);
    EXPECT_EQ(Block(20001).value, 0);
    ApplyQuestUpdates({{SkincoinUseSum, 25}, {ItemUseSum, "2", 3}});
    EXPECT_EQ(Block(30032).state, Achieved) << "Wednesday's second";
    EXPECT_EQ(Block(30031).value, 0);
    EXPECT_EQ(Block(20001).value, 25);

    // One claim takes all full rounds of the endless quest at once: 25 holds two rounds of 10, and
    // the 5 left over go on counting. So the next claim fails, and 7 more make 12, enough for
    // another round.
    EXPECT_TRUE(ClaimQuest(20001));
    EXPECT_EQ(Block(20001).value, 5);
    EXPECT_FALSE(ClaimQuest(20001));
    ApplyQuestUpdates({{SkincoinUseSum, 7}});
    EXPECT_EQ(Block(20001).state, Achieved) << "again and again";
}

TEST_F(PassesTest, AQuestAgainstTimePaysTwiceAndIsReplaced) {
    StartPass(QelGroup, 50);
    QuestProgressUpdater::RefreshCategories();
    const int questId = UserData::GetTimeAttackQuestId();
    ASSERT_NE(questId, 0);
    now += 5min;
    // Both conditions are fed, since the test doesn't look at which quest was drawn.
    ApplyQuestUpdates({{DiaUseSum, 5}, {PasscoinUseSum, 5}});
    // Five minutes are in time: the 50 coins come in two lines, 100 in all. The claim also draws
    // the next quest, whose time runs from here, and 20 minutes are too long for it.
    EXPECT_EQ(ClaimQuest(questId)->size(), 2u);
    EXPECT_EQ(RewardManager::GetPassCoin(), 100);
    EXPECT_NE(UserData::GetTimeAttackQuestId(), questId);
    now += 20min;
    ApplyQuestUpdates({{DiaUseSum, 5}, {PasscoinUseSum, 5}});
    EXPECT_EQ(ClaimQuest(UserData::GetTimeAttackQuestId())->size(), 1u);
}

TEST_F(PassesTest, UnclaimedRewardsWaitWhenAPeriodEnds) {
    StartPass(BattleGroup, 50);
    UserData::SetPassUniqueId(50);
    SavedQuest::CheckAndSetPassQuest(QuestCategoryType::PassWeekly, 3);
    auto& weekly = Block(50001);
    weekly.questId = 50001;
    weekly.value = 5;
    weekly.state = Achieved;
    // The fields were written directly, past the rules that would have stored them, so the block
    // has to be saved by hand.
    weekly.UpdateDataToDB();
    now += 24h * 7 - 1s;
    // One second short of the week, and with a lower number than the 3 set above, the check must
    // return false. The achieved quest has to stay until the refresh, which puts its reward aside.
    EXPECT_FALSE(SavedQuest::CheckAndSetPassQuest(QuestCategoryType::PassWeekly, 2));
    now += 1s;                                 // Wednesday, 00:00 UTC.
    QuestProgressUpdater::RefreshCategories(); // As all play does.
    EXPECT_EQ(Block(50001).value, 0);

    // The refresh has blanked the quest, so this record is all that is left of the 60 coins the
    // player earned.
    const auto* waiting = UserData::SavedRemainReward::GetSavedRemainReward(4);
    ASSERT_TRUE(waiting);
    ASSERT_EQ(waiting->listReward.size(), 1u);
    EXPECT_EQ(waiting->listReward[0].count, 60);
    EXPECT_EQ(waiting->listReward[0].log, 2001);
    KillAtEveryCommit([] { Passes::ClaimRemainRewards(RemainRewardType::PassQuestWeekly); },
                      [] {
                          // Waiting and paid exclude each other: a kill between them would show as
                          // 60 coins with the reward still waiting, or as none of either.
                          const bool isWaiting = Passes::HasRemainReward(RemainRewardType::PassQuestWeekly);
                          EXPECT_EQ(RewardManager::GetPassCoin(), isWaiting ? 0 : 60);
                      });
}

TEST_F(PassesTest, IsBoughtOnce) {
    EXPECT_FALSE(Passes::ApplyPurchaseWithReward()) << "none runs";
    StartPass(BattleGroup, 50);
    RewardManager::AddPassCoin(30, System, NewKey());
    // Each call makes a new log key, so a repeated key can't be what keeps the second purchase
    // from paying.
    const auto buy = [] { RewardManager::GiveReward(DataGroupType::Pass, 1, 1, MorvLogType::BuyPass, NewKey()); };
    KillAtEveryCommit(buy, [&] {
        const bool isBought = Passes::IsCurrentPurchased();
        EXPECT_EQ(RewardManager::GetPassCoin(), isBought ? 60 : 30) << "what came before counts once more";
        EXPECT_EQ(RewardManager::GetHeart(), isBought ? 8 : 5);
        EXPECT_EQ(RewardManager::GetGold(), isBought ? 500 : 0);
        EXPECT_EQ(RewardManager::GetDiamond(), isBought ? 10 : 0) << "the first step";
        // After a kill this either completes the purchase or meets a pass that is bought already.
        // Both must end at the same totals; a second payment would show as 1,000 gold.
        buy();
        EXPECT_FALSE(Passes::ApplyPurchase());
        EXPECT_EQ(RewardManager::GetPassCoin(), 60);
        EXPECT_EQ(RewardManager::GetGold(), 500);
    });
    // Hearts above the limit are cut when the purchase ends: the limit falls from 8 to 5, and 12
    // hearts become 5.
    UserData::SetHeart(12);
    Passes::EndPurchased();
    EXPECT_EQ(RewardManager::GetHeart(), 5);
}

TEST_F(PassesTest, StepsAreClaimedAsFarAsTheCoinsReach) {
    StartPass(QelGroup, 50);
    RewardManager::AddPassCoin(120, System, NewKey());
    // 120 coins open a single free reward, the 100 gold of step 2; claiming again finds nothing.
    EXPECT_EQ(Passes::ClaimRewards(50, QelGroup).size(), 1u);
    EXPECT_TRUE(Passes::ClaimRewards(50, QelGroup).empty());
    EXPECT_EQ(Passes::GetFocusStep(), 2) << "where the player has arrived";
    EXPECT_EQ(RewardManager::GetGold(), 100);
    EXPECT_EQ(RewardManager::GetDiamond(), 0) << "paid rewards are for buyers";

    // Makes the player a buyer by the run's id alone. A real purchase would also count the coins
    // once more and change the sums below.
    UserData::SetPassUniqueId(50);
    RewardManager::AddPassCoin(610, System, NewKey());
    now += 24h * 30; // Ended, but not settled.
    Passes::ClaimRewards(50, QelGroup);
    EXPECT_EQ(RewardManager::GetDiamond(), 10 + 20 + 40 + 2 * 3);
    // 120 and 610 make 730 coins, of which the claim uses up 200. Claiming again must leave the
    // 530 alone.
    EXPECT_EQ(RewardManager::GetPassCoin(), 530);
    Passes::ClaimRewards(50, QelGroup);
    EXPECT_EQ(RewardManager::GetPassCoin(), 530);

    // Step 2 gave 100 gold, so 300 become 200. The second call finds the reward no longer claimed;
    // taking it back again would leave 100.
    Passes::TakeBackStepReward(2, PassSide::Free);
    Passes::TakeBackStepReward(2, PassSide::Free);
    EXPECT_EQ(RewardManager::GetGold(), 200) << "taken back once";
}

TEST_F(PassesTest, AnEndedPassPaysAllBeforeTheNextOneBegins) {
    StartPass(QelGroup, 50);
    RewardManager::AddPassCoin(90, System, NewKey());
    UserData::SetPassCoinBase(7);                                    // These wait for a buyer.
    ApplyQuestUpdates({{ItemUseSum, "2", 3}, {SkincoinUseSum, 25}}); // 20 coins and twice 5, not claimed.
    now += 24h * 30;
    StartPass(BattleGroup, 51);
    EXPECT_EQ(Passes::GetSaved()->id, 50) << "held until it is settled, joined or not";
    ApplyQuestUpdates({{ItemUseSum, "2", 3}});
    EXPECT_EQ(Block(30032).state, None) << "the day is over";

    // 90 coins held, 20 from the day's quest and two rounds of 5 make 120. They reach step 2 for
    // 100 gold and are then changed into 1,200. Gold, coins, base and the held pass must all turn
    // over in the same commit.
    KillAtEveryCommit(Passes::SettleEnded, [] {
        const bool isSettled = Passes::GetSaved()->id == 51;
        // The coins of the quests reach the second step; 120 coins are worth 10 each.
        EXPECT_EQ(RewardManager::GetGold(), isSettled ? 100 + 1'200 : 0);
        EXPECT_EQ(RewardManager::GetPassCoin(), isSettled ? 0 : 90);
        EXPECT_EQ(UserData::GetPassCoinBase(), isSettled ? 0 : 7);
        EXPECT_EQ(Passes::IsEndedUnrewarded(), !isSettled);
        // The first call finishes what a kill may have prevented; the second must find nothing
        // left to pay, as the held pass is the running one by then.
        Passes::SettleEnded();
        Passes::SettleEnded();
        EXPECT_EQ(RewardManager::GetGold(), 1'300);
    });
}

TEST_F(PassesTest, AnEndedPassWaitsAlsoForItsEndlessQuestAlone) {
    StartPass(QelGroup, 50);
    // The player has no coins here, only an unclaimed quest, and that alone must keep the pass
    // open for settlement: 2 * 5 coins at 10 gold each are 100.
    ApplyQuestUpdates({{SkincoinUseSum, 25}}); // Twice 5 coins, worth 10 each.
    now += 24h * 30;
    StartPass(BattleGroup, 51);
    Passes::SettleEnded();
    EXPECT_EQ(RewardManager::GetGold(), 100);
}

TEST_F(PassesTest, ItsEndPaysWhatCouldHaveBeenClaimed) {
    for (const bool isBought : {false, true}) {
        StartPass(BattleGroup, 50 + isBought);
        if (isBought) Passes::ApplyPurchase();
        // Read after the purchase, so that what the purchase itself gives stays out of the
        // difference.
        const int before = RewardManager::GetGold(), medals = RewardManager::GetPassCoin();
        ApplyQuestUpdates({{SkincoinUseSum, 25}, {GoldUseSum, 5}}); // The endless quest twice, and one that pays 30.
        now += 24h * 30;
        Passes::SettleEnded();
        // Without the purchase the endless quest pays nothing and the other one 30 coins, worth
        // 300 gold. A buyer gets the endless rounds, 10 coins, and the other quest twice, 60: 70
        // coins, worth 700 gold.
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
    // 50 coins paid twice are 100, worth 1,000 gold, and they just reach the second step, which
    // adds 100.
    EXPECT_EQ(RewardManager::GetGold() - before, 10 * 2 * 50 + 100) << "twice, and so far as the second step";
}

TEST_F(PassesTest, ASeasonThatComesAgainBeginsItsQuestsAgain) {
    const auto play = [] { ApplyQuestUpdates({{GoldUseSum, 3}, {SkincoinUseSum, 25}}); };
    const auto expectBlank = [](const char* when) {
        for (const int quest : {50001, 50101}) {
            EXPECT_EQ(Block(quest).value, 0) << quest << when;
            EXPECT_EQ(Block(quest).state, None) << quest << when;
        }
    };
    // The new run is started before the settlement, because settling the old one hands over to the
    // run in force.
    const auto moveTo = [this](std::chrono::days days, int group, int run) {
        now += days;
        StartPass(group, run);
        Passes::SettleEnded();
    };
    StartPass(BattleGroup, 50);
    play();
    // A run of the other group lies between the two of BattleGroup, so the progress of run 50 is
    // still stored under the same quests when run 52 begins.
    moveTo(std::chrono::days(30), QelGroup, 51);
    moveTo(std::chrono::days(30), BattleGroup, 52);
    expectBlank(" in the next one");
    play();
    moveTo(std::chrono::days(30), QelGroup, 53);
    // Run 52 comes back after 53 had taken its place. Its quests begin blank again; the progress
    // played before is not restored.
    moveTo(-std::chrono::days(30), BattleGroup, 52);
    expectBlank(" after a clock that was ahead");
}

TEST_F(PassesTest, WhatAClockAheadHasSettledComesBackButIsPaidOnce) {
    constexpr auto daysAhead = 40 * 24h;
    // Settles the held pass, which must have ended, and returns only the gold this added, so that
    // each stage of the test can be judged alone.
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
    // Run 51 now lies in the future and is settled like an ended one: its 30 coins give 300 gold.
    // Run 50 then returns with its purchase, its 120 coins and its claimed rewards.
    EXPECT_EQ(settle(), 300) << "what was earned while the clock was ahead doesn't keep the present pass away";
    // What came back has to be stored too, not just held in memory.
    Restart();
    EXPECT_EQ(Passes::GetSaved()->id, 50);
    EXPECT_TRUE(Passes::IsCurrentPurchased());
    EXPECT_EQ(RewardManager::GetPassCoin(), 120);
    EXPECT_TRUE(Passes::ClaimRewards(50, QelGroup).empty());

    RewardManager::AddPassCoin(10, System, NewKey());
    now += daysAhead;
    StartPass(BattleGroup, 51);
    // Run 50 has 130 coins now, but 120 of them were paid at the first settlement, so 10 * 10 gold
    // remain.
    EXPECT_EQ(settle(), 100) << "only for the last ten";
    EXPECT_EQ(RewardManager::GetPassCoin(), 30);
    EXPECT_TRUE(Passes::IsCurrentPurchased());
    UserData::SetHeart(5); // As many as there were without the pass.
    // The first round refills at the moment of the return, the second a day later. By then the
    // hearts must stand at the buyer's limit of 8, not at the usual 5.
    for (const auto later : {0h, 24h}) {
        now += later;
        RewardManager::ApplyHeartRefill();
    }
    EXPECT_EQ(RewardManager::GetHeart(), 8) << "there is room again";
}

TEST_F(PassesTest, PassStepsFollowTheCoins) {
    // Group 101 has goals of 0, 100 and 250. A step is reached at exactly its goal: 99 coins are
    // still at step 1, 100 at step 2. The row for a number of points is the one being worked
    // towards, so 100 gives Id 13, and beyond the last goal it stays 13. A group without rows has
    // step 0.
    Load(Table::PassReward,
         "Id,Group,Step,PreId,NextId,GoalCount\n11,101,1,0,12,0\n12,101,2,11,13,100\n13,101,3,12,0,250\n");
    EXPECT_EQ(Passes::GetReachedStep(101, 99), 1);
    EXPECT_EQ(Passes::GetReachedStep(101, 100), 2);
    EXPECT_EQ(Passes::GetRewardStepForPoints(101, 100)->Id, 13);
    EXPECT_EQ(Passes::GetRewardStepForPoints(101, 999)->Id, 13);
    EXPECT_EQ(Passes::GetReachedStep(55, 999), 0);
    EXPECT_EQ(Passes::GetFocusStep(), 0); // No pass.
}
