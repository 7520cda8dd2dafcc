// Collections and albums: what is complete is seen and claimed once.
#include "engine/widgets/Controls.h"
#include "engine/widgets/Layouts.h"
#include "rules/characters/Collections.h"
#include "rules/goods/SavedPhotoAlbum.h"
#include "scenes/characters/CollectionView.h"
#include "tables/Collection.h"
#include "tables/Profile.h"
#include "tests/scenes/characters/Friends.h"

class AlbumsTest : public FriendsTest {
protected:
    // Finds a row by the title the player reads. The result is null when no row shows it, so check
    // it before use.
    static UICharacterCollectionTableItem* Row(std::string_view title) {
        for (auto* row : Friends().GetObject()->GetAllBelow<UICharacterCollectionTableItem>())
            if (row->GetObject()->FindBelow("labelTitle")->Get<Label>()->Text() == title) return row;
        return nullptr;
    }
    // Collection ids are 100 times the order. Giving one of each member completes the collection.
    static void OwnCollection(int order) {
        for (const auto* member : Table::Collection.TryGetCollectionGroupById(100 * order)->Members)
            Give(member->TargetDataGroupType, member->TargetId, 1);
    }
};

TEST_F(AlbumsTest, ACompleteCollectionBringsItsGiftOnce) {
    EnterFromTitle();
    OwnCollection(1);
    OwnCollection(2);
    // Set after the members are given, so the 50 diamonds checked below can only come from the
    // reward.
    Set(FixedItemId::Diamond, 0);
    EXPECT_TRUE(Collections::HasRedDot());
    Open(SceneType::Character, SceneParam{int(CharacterScene::ViewType::Collection)});
    EXPECT_EQ(TextOf("labelCollectionCount"), "2/6");
    auto* band = Row("The Garden Band");
    ASSERT_TRUE(band);
    // Five cells share a width of 600, which makes 120 each.
    EXPECT_FLOAT_EQ(band->GetObject()->FindBelow("cellGrid")->Get<Grid>()->cellWidth, 600 / 5);
    // The second tap meets a reward already claimed and must not pay another 50.
    for (int tap = 0; tap < 2; ++tap) band->CallMethod("OnClicked_Reward");
    EXPECT_EQ(RewardManager::GetDiamond(), 50);
    ReadAll();
    EXPECT_TRUE(band->GetObject()->FindBelow("objRewarded"));

    constexpr int iris = 101'500;
    Row("Green Thumbs")->CallMethod("OnClicked_Reward");
    EXPECT_TRUE(UserData::SavedCharacter::IsOwned(iris));
    // This popup opens with a delay. Without the wait, ReadAll could find nothing open and return
    // too early.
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
    // Takes the present state as seen, which puts out the first dot. From here on a dot must come
    // from the pieces.
    Collections::SavePhotoAlbumState();
    // One piece short of the goal: progress alone lights no dot.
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
    // Only 0.2 seconds into the ceremony, so the key must have no effect yet.
    Press(Key::Escape);
    EXPECT_TRUE(Find("labelPieceNumber")) << "the back key waits for the end";
    Play(2.6);
    EXPECT_TRUE(Find("objIdleEff"));
    // Watching the ceremony to its end is what marks the album as seen, and the dot on the lobby
    // button goes with it.
    EXPECT_FALSE(Collections::HasPhotoAlbumRedDot());
    Press(Key::Escape);
    EXPECT_FALSE(Find("labelPieceNumber"));
    EXPECT_FALSE(Find("buttonAlbum")->FindBelow("reddot"));

    Find("buttonAlbum")->Get<Button>()->OnClick();
    // A tenth of a second is too short for the ceremony, so the idle effect can only be there if
    // it was skipped.
    Play(0.1);
    EXPECT_TRUE(Find("objIdleEff")) << "seen before: no ceremony";
    Press(Key::Escape);
    EXPECT_FALSE(Find("labelPieceNumber"));
}
