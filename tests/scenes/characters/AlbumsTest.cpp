// Collections, albums and achievements: what is complete is seen and claimed once.
#include "engine/widgets/Controls.h"
#include "engine/widgets/Layouts.h"
#include "rules/characters/Collections.h"
#include "rules/goods/SavedPhotoAlbum.h"
#include "rules/quests/QuestManager.h"
#include "rules/quests/QuestProgress.h"
#include "scenes/characters/AchieveScene.h"
#include "scenes/characters/CollectionView.h"
#include "scenes/characters/PhotoAlbumView.h"
#include "tables/Collection.h"
#include "tables/Profile.h"
#include "tables/Quest.h"
#include "tests/scenes/characters/Friends.h"
#include "util/Language.h"
#include "util/LocalPrefs.h"

using testing::StartsWith;

namespace {
constexpr int CollectionsPage = 2, AlbumsPage = 3; // Of the friends' screen.
}

class AlbumsTest : public FriendsTest {
protected:
    static UICharacterCollectionTableItem* Row(std::string_view title) {
        for (auto* row : Friends().GetObject()->GetAllBelow<UICharacterCollectionTableItem>())
            if (row->GetObject()->FindBelow("labelTitle")->Get<Label>()->Text() == title) return row;
        return nullptr;
    }
    static void OwnCollection(int order) {
        for (const auto* member : Table::Collection.TryGetCollectionGroupById(100 * order)->Members)
            Give(member->TargetDataGroupType, member->TargetId, 1);
    }
};

TEST_F(AlbumsTest, ACompleteCollectionBringsItsGiftOnce) {
    EnterFromTitle();
    OwnCollection(1);
    OwnCollection(2);
    Set(FixedItemId::Diamond, 0);
    EXPECT_TRUE(Collections::HasRedDot());
    Open(SceneType::Character, SceneParam{CollectionsPage});
    EXPECT_EQ(TextOf("labelCollectionCount"), "2/6");
    auto* band = Row("The Garden Band");
    ASSERT_TRUE(band);
    EXPECT_FLOAT_EQ(band->GetObject()->FindBelow("cellGrid")->Get<Grid>()->cellWidth, 600 / 5);
    for (int tap = 0; tap < 2; ++tap) band->CallMethod("OnClicked_Reward");
    EXPECT_EQ(RewardManager::GetDiamond(), 50);
    ReadAll();
    EXPECT_TRUE(band->GetObject()->FindBelow("objRewarded"));

    constexpr int iris = 101'500;
    Row("Green Thumbs")->CallMethod("OnClicked_Reward");
    EXPECT_TRUE(UserData::SavedCharacter::IsOwned(iris));
    PlayUntil([] { return PopupScene::IsActive(PopupId::RewardCharacter); });
    Play(2.5);
    ReadAll();
    EXPECT_FALSE(Collections::HasRedDot());
}

TEST_F(AlbumsTest, AFullAlbumShowsItselfOnce) {
    EnterFromTitle();
    const auto album = Collections::GetPhotoAlbumSummary()->entries.front();
    const auto addPieces = [&](int count) {
        UserData::SavedPhotoAlbum::AddPiece(album.albumId, count, MorvLogType::PhotoAlbumPiece);
    };
    EXPECT_TRUE(Collections::HasPhotoAlbumRedDot()) << "until the first win";
    Collections::SavePhotoAlbumState();
    addPieces(album.row->PieceGoalCount - 1);
    EXPECT_FALSE(Collections::HasPhotoAlbumRedDot());
    addPieces(1);
    Collections::SavePhotoAlbumState();
    EXPECT_TRUE(Collections::HasPhotoAlbumRedDot());

    Open(SceneType::Character);
    EXPECT_TRUE(Find("buttonAlbum")->FindBelow("reddot"));
    Find("buttonAlbum")->Get<Button>()->OnClick();
    Play(0.2);
    EXPECT_TRUE(Find("objReddot")) << "on its cell";
    EXPECT_TRUE(Find("objTextureDimmed"));
    Press(Key::Escape);
    EXPECT_TRUE(Find("labelPieceNumber")) << "the back key waits for the end";
    Play(2.6);
    EXPECT_TRUE(Find("objIdleEff"));
    EXPECT_FALSE(Collections::HasPhotoAlbumRedDot());
    Press(Key::Escape);
    EXPECT_FALSE(Find("labelPieceNumber"));
    EXPECT_FALSE(Find("buttonAlbum")->FindBelow("reddot"));

    Find("buttonAlbum")->Get<Button>()->OnClick();
    Play(0.1);
    EXPECT_TRUE(Find("objIdleEff")) << "seen before: no ceremony";
    Press(Key::Escape);
    EXPECT_FALSE(Find("labelPieceNumber"));
}

TEST_F(AlbumsTest, AStepIsClaimedOnceAndTheNextOneComes) {
    EnterFromTitle();
    const int chain = *QuestManager::GetChainKeys(QuestTitleType::Adventure)->begin();
    const auto* first = Table::Quest.TryGetActiveQuestById(QuestManager::GetCurrentQuestId(chain));
    QuestProgressUpdater::ApplyQuestUpdates({{first->QuestConditionType, first->ConnectId, first->QuestGoalCount}});
    Open(SceneType::Achieve);
    const auto slots = [] { return AchieveScene::GetInstance()->GetObject()->GetAllBelow<UISlotAchieve>(); };
    const auto slotOf = [&](int quest) {
        for (UISlotAchieve* slot : slots())
            if (slot->Row()->Id == quest) return slot;
        throw std::runtime_error("no row shows the quest");
    };
    const auto isInputOn = [] { return AchieveScene::GetInstance()->MainCamera->Get<InputDispatcher>()->IsEnabled(); };
    const auto count = [&] { return RewardManager::GetCount(first->RewardId); };
    const int before = count();
    EXPECT_EQ(slots().front()->Row(), first) << "what can be claimed stands first";
    for (int tap = 0; tap < 2; ++tap) slots().front()->CallMethod("OnClicked_Reward");
    EXPECT_EQ(count(), before + first->RewardCount);
    EXPECT_FALSE(isInputOn());
    Play(0.8);
    EXPECT_TRUE(isInputOn()) << "many wait after an hour of play";
    const int next = QuestManager::GetCurrentQuestId(chain);
    EXPECT_NE(next, first->Id);
    EXPECT_THAT(slotOf(next)->GetObject()->FindBelow("sliderProgress")->FindBelow("label")->Get<Label>()->Text(),
                StartsWith(fmt::format("{}/", first->QuestGoalCount)));

    // The last step of its chain stays, with a stamp, behind all others.
    const int steps = QuestManager::GetChainLength(next);
    for (int step = 2; step <= steps; ++step) {
        const auto* row = Table::Quest.TryGetActiveQuestById(QuestManager::GetCurrentQuestId(chain));
        ASSERT_EQ(row->Step, step);
        QuestProgressUpdater::ApplyQuestUpdates({{row->QuestConditionType, row->ConnectId, row->QuestGoalCount}});
        AchieveScene::GetInstance()->OnHidden();
        AchieveScene::GetInstance()->StartWith(nullptr);
        EXPECT_TRUE(slotOf(row->Id)->GetObject()->FindBelow("achieve")) << "each visit shows what is new";
        slotOf(row->Id)->CallMethod("OnClicked_Reward");
        Play(0.3);
        ReadAll();
        PlayUntil(isInputOn);
    }
    const UISlotAchieve* last = slotOf(QuestManager::GetCurrentQuestId(chain));
    EXPECT_EQ(last->dataIndex, int(QuestManager::GetChainKeys(QuestTitleType::Adventure)->size()) - 1);
    EXPECT_TRUE(last->GetObject()->FindBelow("stampAnimation"));
    EXPECT_EQ(last->GetObject()->FindBelow("sliderProgress")->FindBelow("label")->Get<Label>()->Text(), "Done");
}

TEST_F(AlbumsTest, EachQuestCanBeReadBesideTheButtonOfItsGift) {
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
            EXPECT_GE(title.Layout().FontSize(), 16) << language << ": " << title.Text();
        }
    }
    LocalPrefs::SetLanguageCode("en");
}
