/*
 * Plays achievements, the star adventure and zones on the small tables of EconomyTest. Updates
 * raise a saved quest's value until its goal makes it Achieved; a claim then pays and moves the
 * chain to its next step, or leaves it Received at the end. The tests look at the edges of that
 * path: repeated claims, huge counts, kills between commits, and tables that have grown since the
 * player last played.
 */
#include "rules/goods/SavedServerReward.h"
#include "rules/quests/PassQuests.h"
#include "rules/quests/QuestProgress.h"
#include "rules/quests/SavedStarAdventure.h"
#include "rules/stages/SavedStage.h"
#include "rules/stages/SavedZone.h"
#include "tables/Quest.h"
#include "tests/rules/EconomyFixture.h"

using enum RewardStateType;
using QuestConditionType::GetStarreward, QuestConditionType::GoldUseSum, QuestConditionType::GoodsClearSum;
using QuestProgressUpdater::ApplyQuestUpdates;
using testing::ElementsAre;
using UserData::SavedQuest;

namespace {
using QuestsTest = EconomyTest;
}

// ---- Achievements ----

TEST_F(QuestsTest, AChainCountsOnOverItsSteps) {
    ApplyQuestUpdates({{GoldUseSum, 8}});
    auto& quest = Progress(GoldUseSum);
    EXPECT_EQ(quest.state, None);
    // 8 is short of the goal of 10, and 13 passes it. Passing it is noted once, with its time, and
    // counts as one clear for the GOODS quest.
    ApplyQuestUpdates({{GoldUseSum, 5}});
    EXPECT_EQ(quest.value, 13);
    EXPECT_EQ(quest.state, Achieved);
    EXPECT_EQ(quest.clearTimes.size(), 1u);
    EXPECT_EQ(quest.atime, TimeStamp::GetServerNow());
    EXPECT_EQ(Progress(GoodsClearSum, "questTitleType_GOODS").value, 1);
    // The plain 3 count on beyond the goal, as a next step will need them; those for "other" don't
    // belong to this chain. So 13 becomes 16, with no second clear.
    ApplyQuestUpdates({{GoldUseSum, 3}, {GoldUseSum, "other", 3}});
    EXPECT_EQ(quest.value, 16);
    EXPECT_EQ(quest.clearTimes.size(), 1u);

    EXPECT_THAT(*ClaimQuest(10200), ElementsAre(ItemLine(1, 100, MorvLogType::AchieveReward)));
    // The value is carried over, and 16 already meets the goal of 10201. The chain is therefore
    // Achieved again at once, and the GOODS quest counts its second clear.
    EXPECT_EQ(quest.questId, 10201);
    EXPECT_EQ(quest.state, Achieved) << "the next step is reached already";
    EXPECT_EQ(Progress(GoodsClearSum, "questTitleType_GOODS").value, 2);
    ApplyQuestUpdates({{GoldUseSum, 3}});
    EXPECT_EQ(quest.value, 16) << "the last step is over";
}

TEST_F(QuestsTest, QuestionsStoreNothing) {
    const size_t before = UserData::QueryTable<SyncDataDB>().size();
    // Both calls ask for data that was never stored. They may answer with blank data but must not
    // add a row to the database.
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
    // The value is 10 already, so a plain sum would overflow; it stops at INT32_MAX instead.
    ApplyQuestUpdates({{GoldUseSum, INT32_MAX}});
    EXPECT_EQ(Progress(GoldUseSum).value, INT32_MAX);
    EXPECT_FALSE(SavedQuest::GetSavedAchieveQuest(GoldUseSum, "nobody")) << "chains that no table has share nothing";
}

TEST_F(QuestsTest, AKilledClaimIsGrantedAndMarkedOrNeither) {
    ApplyQuestUpdates({{GetStarreward, 1}});
    KillAtEveryCommit([] { ClaimQuest(10400); },
                      [] {
                          // The mark, the gold and the character must agree after each kill.
                          // Claiming again then pays if nothing was granted and does nothing if
                          // all was, so the totals end the same.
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
    // Sets up a player who finished the chain when 10200 was its last step. At the next start the
    // chain must go on to 10201 with a blank state.
    quest.questId = 10200;
    quest.state = Received;
    SavedQuest::CheckNextQuestAtGameStart();
    EXPECT_EQ(quest.questId, 10201);
    EXPECT_EQ(quest.state, None);

    // The ids that begin with 6'000'7 move up by 1'000, in the quest as in its clear times;
    // 6'000'800 belongs elsewhere and stays.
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
    // Claims whatever the row offers, without looking first whether it is open, so that refusals
    // are tested too.
    const auto claim = [](int id) {
        const auto& row = *Table::StarAdventure.TryGetStarAdventureById(id);
        return Rewards::ClaimReward(Rewards::ClaimOf(row), {row.DataGroupType, row.RewardId, row.RewardCount});
    };
    // 20 of the 30 stars are free. Mission 101 costs 15, which brings the used ones to 25, and the
    // 5 left don't suffice for 102. Step 100 opens only after the mission is claimed.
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

    // Mission 102 was never claimed, yet the step is, so marking adds 102 behind those already
    // received.
    Stars::GetSavedStarAdventure(100)->MarkMissions();
    EXPECT_THAT(Stars::GetSavedStarAdventure(100)->rewards, ElementsAre(101, 100, 102));
    // Given the mission's id, this must still find the list kept under step 100.
    Stars::ResetRewarded(101);
    EXPECT_THAT(Stars::GetSavedStarAdventure(100)->rewards, ElementsAre(100, 102));
}

// ---- Rewards of the service ----

TEST_F(QuestsTest, QuestKeysHoldDaysAndSmallGroups) {
    using enum QuestCategoryType;
    // The group goes before the last number in hundreds: group 7 and 3 give 703. Group 2500 comes
    // out as 200, thus 20003, and for PassBase the group is left out.
    const auto key = [](int group, QuestCategoryType category) {
        return Quests::BuildLookupKey(group, category, QuestConditionType::AchieveClearSum, "x", 3);
    };
    EXPECT_TRUE(key(2500, Achieve).ends_with("x20003"));
    EXPECT_TRUE(key(2500, PassBase).ends_with("x3"));
    EXPECT_TRUE(key(7, Achieve).ends_with("x703"));
    EXPECT_EQ(Passes::GetQuestSlot(PassDaily, 3002), 4);
}

TEST_F(QuestsTest, AZoneWithAllItsStarsCountsOnce) {
    // The zone has 20 stages. Nineteen with three stars each leave it open, and the twentieth
    // completes it.
    for (int stage = 1; stage < 20; ++stage) UserData::Create<UserData::SavedStage>(stage, 3, 100, "");
    UserData::SavedZone::AddZoneStarCount(19, 3); // Those that a start fills up count too.
    EXPECT_EQ(Progress(QuestConditionType::FullClearZone).value, 0);
    UserData::Create<UserData::SavedStage>(20, 3, 100, "");
    UserData::SavedZone::AddZoneStarCount(20, 3);
    EXPECT_EQ(Progress(QuestConditionType::FullClearZone).value, 1);
}
