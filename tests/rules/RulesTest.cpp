/*
 * Checks the rules for quests, passes, stages and tutorials, using small tables and records that
 * the tests build themselves. Most cases call a rule with fixed input and compare the answer.
 * Others ask, change one piece of the player's state and ask again, so the order of the lines
 * matters there.
 */
#include "rules/events/EventRules.h"
#include "rules/events/PassState.h"
#include "rules/events/SavedEvents.h"
#include "rules/goods/Hearts.h"
#include "rules/goods/SavedItem.h"
#include "rules/passes/PassRewards.h"
#include "rules/plays/StageRules.h"
#include "rules/quests/PassQuests.h"
#include "rules/stages/SavedStage.h"
#include "rules/tutorial/TutorialTriggers.h"
#include "tables/Pass.h"
#include "tables/Quest.h"
#include "tests/rules/Fixture.h"
#include "util/ItemKinds.h"

namespace {
class RulesTest : public PlayerTest {};
}

TEST_F(RulesTest, QuestKeysHoldDaysAndSmallGroups) {
    using enum QuestCategoryType;
    // Condition, text and last number are fixed, so that only group and category can make the keys
    // differ.
    const auto key = [](int group, QuestCategoryType category) {
        return Quests::BuildLookupKey(group, category, QuestConditionType::AchieveClearSum, "x", 3);
    };
    // For Achieve the group is part of the ending, as in 703 for group 7. For PassBase it is left
    // out, and only the 3 follows the x.
    EXPECT_TRUE(key(2500, Achieve).ends_with("x20003"));
    EXPECT_TRUE(key(2500, PassBase).ends_with("x3"));
    EXPECT_TRUE(key(7, Achieve).ends_with("x703"));
    EXPECT_EQ(Passes::GetQuestSlot(PassDaily, 3002), 4);
}

TEST_F(RulesTest, PassStepsFollowTheCoins) {
    // Three steps in a chain, with goals of 0, 100 and 250 coins.
    Load(Table::PassReward,
         "Id,Group,Step,PreId,NextId,GoalCount\n11,101,1,0,12,0\n12,101,2,11,13,100\n13,101,3,12,0,250\n");
    // A goal counts as reached on the exact number: 99 coins are still step 1, 100 are step 2.
    EXPECT_EQ(Passes::GetReachedStep(101, 99), 1);
    EXPECT_EQ(Passes::GetReachedStep(101, 100), 2);
    // This asks for the step being worked towards, not the one reached: 100 coins have met the
    // goal of step 2, so the answer is step 3, Id 13. Past the last goal it stays there.
    EXPECT_EQ(Passes::GetRewardStepForPoints(101, 100)->Id, 13);
    EXPECT_EQ(Passes::GetRewardStepForPoints(101, 999)->Id, 13);
    // A group without steps gives 0, which no real step uses.
    EXPECT_EQ(Passes::GetReachedStep(55, 999), 0);
    EXPECT_EQ(Passes::GetFocusStep(), 0); // No pass.
}

TEST_F(RulesTest, LogsNameTheRunOfAnEvent) {
    UserData::SavedPassEvent pass;
    pass.id = 7;
    pass.startTime = 1'798'761'600; // The first second of 2027.
    // The end is midnight seven days later, and the text names the day on which that moment falls,
    // 8 January, not the last full day before it.
    pass.endTime = pass.startTime + 7 * TimeStamp::SecondsPerDay;
    EXPECT_EQ(ServerEvents::FormatEventBlockPeriodText(pass), "20270101-20270108");
    EXPECT_EQ(Passes::GetPassBlockOwnState(pass), 2);
    // The state changes from 2 to 1 once the player's pass has the id of this event.
    UserData::SetPassUniqueId(7);
    EXPECT_EQ(Passes::GetPassBlockOwnState(pass), 1);
}

TEST_F(RulesTest, HeartBuffMakesPlaysFree) {
    EXPECT_EQ(Stages::GetPlayTicketCount(IngameType::League), RewardManager::GetHeart());
    // Lifts the limit for the modes that are paid with day hearts; a night play still costs a
    // night heart.
    UserData::SavedBuff::AddBuff(FixedItemId::Heart, 30);
    EXPECT_EQ(Stages::GetPlayTicketCount(IngameType::Normal), Stages::UnlimitedCount);
    EXPECT_EQ(Stages::GetPlayTicketCount(IngameType::League), Stages::UnlimitedCount);
    EXPECT_EQ(Stages::GetPlayTicketCount(IngameType::Night), RewardManager::GetNHeart());
    // Night stages are numbered from 1'000'000 upwards. Taking that off gives 12, while 999'999
    // lies below it and stays as it is.
    EXPECT_EQ(Stages::ToBaseId(1'000'012), 12);
    EXPECT_EQ(Stages::ToBaseId(999'999), 999'999);
}

TEST_F(RulesTest, AStageIsClearedByDayAndByNight) {
    // The same stage under its two numbers, 1'000'000 apart.
    constexpr int day = 12, night = 1'000'012;
    UserData::SavedStage::UpdateStageRecord(day, 1, 1, "");
    EXPECT_TRUE(Stages::IsClearedInMode(IngameType::Normal, day));
    EXPECT_FALSE(Stages::IsClearedInMode(IngameType::Night, night));
    // The night has its own mark: the day's record did not set it, and a clear by day does not
    // count for League either.
    UserData::SavedStage::SetNightClear(night);
    EXPECT_TRUE(Stages::IsClearedInMode(IngameType::Night, night));
    EXPECT_FALSE(Stages::IsClearedInMode(IngameType::League, day));
}

TEST_F(RulesTest, TutorialsStartOnTheirConditions) {
    using enum TutorialTrigger;
    // The condition is what the tutorial asks for, the value what has just happened.
    struct Case {
        TutorialTrigger trigger;
        const char *condition, *value;
        bool starts;
    };
    // Levels are compared as "at least" for OverClearLevelMode: League 5 meets 5 and 4 does not,
    // and one matching pair of the list is enough. The mode has to match too, so Night 31 does not
    // meet Normal 30. A condition that cannot be read in full never starts a tutorial, even if its
    // first part fits, as the stray bracket after Normal,30 shows. An empty condition with an
    // empty value does start FirstWishLamp.
    const Case cases[] = {{LevelClear, "10015", "10015", true},
                          {LevelClear, "10015", "10016", false},
                          {LevelClear, "abc", "10015", false},
                          {FirstOpenMenu, "League", "League", true},
                          {FirstOpenMenu, "League", "Character", false},
                          {FirstOpenMenu, "League,X", "League", false},
                          {FirstOpenMenu, "Character,dataGroupType_ITEM,1,999999", "Character", false},
                          {OverLevelPopupOpen, "Normal,30", "Normal,31", true},
                          {OverLevelPopupOpen, "Normal,30", "Night,31", false},
                          {OverClearLevelMode, "[Normal,30][League,5]", "League,5", true},
                          {OverClearLevelMode, "[Normal,30][League,5]", "League,4", false},
                          {OverClearLevelMode, "[Normal,30][League,5]", "Night,3", false},
                          {OverClearLevelMode, "[Normal,30]]", "Normal,30", false},
                          {GetReward, "Item,21", "Item,21", true},
                          {GetReward, "Item", "Item,21", false},
                          {FirstWishLamp, "", "", true}};
    for (const Case& c : cases)
        EXPECT_EQ(Tutorials::CheckTrigger(c.trigger, c.condition, c.value), c.starts)
            << c.condition << " / " << c.value;
}
