/*
 * Checks how QuestManager orders quest rows into chains, counts the cleared steps and words the
 * descriptions. The ids carry the chains: 10101, 10103 and 10105 belong to 10100. The tables are
 * loaded first, the indices built from them, and then a saved chain is moved by hand to see the
 * counts follow.
 */
#include "rules/quests/QuestManager.h"
#include "protocol/PCommon.pb.h"
#include "rules/characters/PlayerCards.h"
#include "rules/goods/RewardManager.h"
#include "rules/quests/SavedQuest.h"
#include "tests/rules/Fixture.h"

using testing::ElementsAre;

namespace {
class QuestManagerTest : public PlayerTest {
protected:
    QuestManagerTest() {
        // The steps stand out of order, 10105 first, so the right order can't come from the rows'
        // places.
        Load(Table::Quest,
             "Id,QuestDesc,Group,QuestCategoryType,QuestTitleType,QuestConditionType,ConnectId,QuestGoalCount,Step,"
             "Active\n"
             "10105,Clear "
             "{0},0,questCategoryType_ACHIEVE,questTitleType_ADVENTURE,questConditionType_ZONE_CLEAR,,5,5,1\n"
             "10101,Clear "
             "{0},0,questCategoryType_ACHIEVE,questTitleType_ADVENTURE,questConditionType_ZONE_CLEAR,,1,1,1\n"
             "10103,Clear "
             "{0},0,questCategoryType_ACHIEVE,questTitleType_ADVENTURE,questConditionType_ZONE_CLEAR,,3,3,1\n"
             "10201,Use {1} {0},0,questCategoryType_ACHIEVE,questTitleType_ADVENTURE,questConditionType_ITEM_USE_SUM,"
             "22,4,1,1\n"
             "90001,,101,questCategoryType_PASS_DAILY,,questConditionType_ZONE_CLEAR,,1,1,1\n");
        Load(Table::Item, "Id,Locale,Type\n1,GOLD,itemType_GOLD\n22,Hammers,itemType_INGAME\n");
        // The indices are made from the loaded rows, so a test that loads Quest again must build
        // them again.
        QuestManager::BuildIndices();
        RewardManager::Initialize();
    }
};
}

TEST_F(QuestManagerTest, CountsTheStepsOfEachChain) {
    constexpr auto title = QuestTitleType::Adventure;
    EXPECT_EQ(QuestManager::GetChainLength(10'103), 3);
    // Three steps of one chain and one of another; 90001 has no title and isn't counted.
    EXPECT_EQ(QuestManager::GetQuestCount(title), 4);
    EXPECT_EQ(QuestManager::GetCurrentQuestId(10'100), 10'101);
    // The steps are 1, 3 and 5: something follows 3, nothing follows 5.
    EXPECT_TRUE(QuestManager::HasNextStep(10'101, 3));
    EXPECT_FALSE(QuestManager::HasNextStep(10'101, 5));
    EXPECT_EQ(QuestManager::GetChainLength(77), 0);

    auto* chain = QuestManager::GetSavedChain(10'100);
    ASSERT_TRUE(chain);
    chain->questId = 10'103;
    // The step's number counts, not its row: standing at step 3 means 2 are cleared, and achieving
    // it makes 3.
    EXPECT_EQ(QuestManager::GetClearedStepCount(title), 2);
    chain->state = RewardStateType::Achieved;
    EXPECT_EQ(QuestManager::GetClearedStepCount(title), 3);
    EXPECT_EQ(QuestManager::GetAchievedCount(title), 1);
    EXPECT_EQ(PlayerCards::BuildOwn().achievecount(), 3);
    EXPECT_THAT(QuestManager::GetQuestGroup(101)->dailyQuestIds, ElementsAre(90'001));
}

TEST_F(QuestManagerTest, DescribesWhatIsAskedFor) {
    EXPECT_EQ(QuestManager::GetQuestDescription(10'103), "Clear 3");
    // For an item, {0} is its name and {1} the goal; without one, {0} is the goal.
    EXPECT_EQ(QuestManager::GetQuestDescription(10'201), "Use 4 Hammers");
    EXPECT_EQ(QuestManager::GetQuestDescription(5), "");
}
