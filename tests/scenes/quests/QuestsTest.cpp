/*
 * Drives the achievement scene through its own cells. One test takes a single quest chain of the
 * Adventure title from its first step to its last, and the other measures whether the achievement
 * texts fit the title label in each language. Progress goes in through QuestProgressUpdater, the
 * scene is opened or started again to show it, and claims go through the click handler of a cell.
 * The tests read the scene through its singleton, so EnterFromTitle and Open have to come first.
 */
#include "engine/widgets/Controls.h"
#include "rules/quests/QuestManager.h"
#include "rules/quests/QuestProgress.h"
#include "scenes/quests/AchieveScene.h"
#include "tables/Quest.h"
#include "tests/scenes/characters/Friends.h"
#include "util/Language.h"
#include "util/LocalPrefs.h"

using testing::StartsWith;

class QuestsTest : public FriendsTest {};

TEST_F(QuestsTest, AStepIsClaimedOnceAndTheNextOneComes) {
    EnterFromTitle();
    const int chain = *QuestManager::GetChainKeys(QuestTitleType::Adventure)->begin();
    const auto* first = Table::Quest.TryGetActiveQuestById(QuestManager::GetCurrentQuestId(chain));
    // The whole goal count is added at once and before the scene opens, so its first list already
    // holds a step that can be claimed.
    QuestProgressUpdater::ApplyQuestUpdates({{first->QuestConditionType, first->ConnectId, first->QuestGoalCount}});
    Open(SceneType::Achieve);
    const auto slots = [] { return AchieveScene::GetInstance()->GetObject()->GetAllBelow<UISlotAchieve>(); };
    const auto slotOf = [&](int quest) {
        // The cells are fetched anew on each call, because after a claim a cell may show another
        // row.
        for (UISlotAchieve* slot : slots())
            if (slot->Row()->Id == quest) return slot;
        throw std::runtime_error("no row shows the quest");
    };
    const auto isInputOn = [] { return AchieveScene::GetInstance()->MainCamera->Get<InputDispatcher>()->IsEnabled(); };
    const auto count = [&] { return RewardManager::GetCount(first->RewardId); };
    const int before = count();
    EXPECT_EQ(slots().front()->Row(), first) << "what can be claimed stands first";
    // Both taps fall into the same frame, with no Play between them. The count may still grow by
    // one RewardCount only.
    for (int tap = 0; tap < 2; ++tap) slots().front()->CallMethod("OnClicked_Reward");
    EXPECT_EQ(count(), before + first->RewardCount);
    EXPECT_FALSE(isInputOn());
    Play(0.8);
    EXPECT_TRUE(isInputOn()) << "many wait after an hour of play";
    const int next = QuestManager::GetCurrentQuestId(chain);
    EXPECT_NE(next, first->Id);
    // Progress carries over from step to step: if the first goal was 10, the label of the next
    // step has to begin with "10/".
    EXPECT_THAT(slotOf(next)->GetObject()->FindBelow("sliderProgress")->FindBelow("label")->Get<Label>()->Text(),
                StartsWith(fmt::format("{}/", first->QuestGoalCount)));

    // The last step of its chain stays, with a stamp, behind all others.
    const int steps = QuestManager::GetChainLength(next);
    // Step 1 was claimed above. The ASSERT on Step makes sure that each claim moves the chain on
    // by exactly one.
    for (int step = 2; step <= steps; ++step) {
        const auto* row = Table::Quest.TryGetActiveQuestById(QuestManager::GetCurrentQuestId(chain));
        ASSERT_EQ(row->Step, step);
        QuestProgressUpdater::ApplyQuestUpdates({{row->QuestConditionType, row->ConnectId, row->QuestGoalCount}});
        // Hiding and starting the scene by hand stands for a new visit, which has to pick up the
        // progress added since the last one.
        AchieveScene::GetInstance()->OnHidden();
        AchieveScene::GetInstance()->StartWith(nullptr);
        EXPECT_TRUE(slotOf(row->Id)->GetObject()->FindBelow("achieve")) << "each visit shows what is new";
        slotOf(row->Id)->CallMethod("OnClicked_Reward");
        Play(0.3);
        ReadAll();
        // A claim switches the input off, so the next round waits until it is back.
        PlayUntil(isInputOn);
    }
    const UISlotAchieve* last = slotOf(QuestManager::GetCurrentQuestId(chain));
    // dataIndex counts from 0: with 8 chains, the finished one has to be at 7.
    EXPECT_EQ(last->dataIndex, int(QuestManager::GetChainKeys(QuestTitleType::Adventure)->size()) - 1);
    EXPECT_TRUE(last->GetObject()->FindBelow("stampAnimation"));
    EXPECT_EQ(last->GetObject()->FindBelow("sliderProgress")->FindBelow("label")->Get<Label>()->Text(), "Done");
}

TEST_F(QuestsTest, EachQuestCanBeReadBesideTheButtonOfItsGift) {
    EnterFromTitle();
    Open(SceneType::Achieve);
    Label& title = *Find("labelTitle")->Get<Label>();
    for (int type = 0; type < int(LanguageType::Max); ++type) {
        const std::string language = Language::GetLanguageCode(LanguageType(type));
        LocalPrefs::SetLanguageCode(language);
        Play(0.2);
        title.SetWidth(430);
        for (const auto* quest : Table::Quest.ActiveQuests) {
            if (quest->QuestCategoryType != QuestCategoryType::Achieve) continue;
            title.SetText(fmt::format("{} ({}/{})", QuestManager::GetQuestDescription(quest->Id), quest->Step,
                                      QuestManager::GetChainLength(quest->Id)));
            // The width is fixed, so a long text shows as a smaller font. Below 16 it counts as
            // too small.
            EXPECT_GE(title.Layout().FontSize(), 16) << language << ": " << title.Text();
        }
    }
    // The language is a saved preference, so it is set back for the tests that follow.
    LocalPrefs::SetLanguageCode("en");
}
