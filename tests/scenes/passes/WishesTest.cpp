// The wish lamp.
#include "engine/base/Text.h"
#include "engine/widgets/Label.h"
#include "rules/characters/Characters.h"
#include "rules/characters/SavedCharacter.h"
#include "rules/goods/RewardGrants.h"
#include "rules/passes/PassPurchase.h"
#include "rules/passes/WishLamps.h"
#include "scenes/passes/WishLampScene.h"
#include "tables/CompleteCost.h"
#include "tests/scenes/passes/Passes.h"
#include "ui/UIPanelSelectCharacter.h"

namespace {
using WishTest = PassesTest;
constexpr int LilyLake = 10'001;
}

TEST_F(WishTest, AWishTakesAndBringsWhatWasShown) {
    BeginIn(FirstTrail, 25);
    for (const int guest : {100'700, 100'800, 100'900}) // Fern is quick, Daisy and Hazel bring more.
        RewardManager::GiveReward(DataGroupType::Character, guest, 1, MorvLogType::Cheat,
                                  ClientLogManager::NewKey(MorvLogType::Cheat));
    constexpr int bluebell = 100'300;
    // Her lead in level would put her first if levels decided.
    UserData::SavedCharacter::GetSavedCharacter(bluebell)->level = 3;
    Open(SceneType::WishLamp);
    auto* lamp = WishLampScene::GetInstance();
    EXPECT_EQ(lamp->GetObject()->GetBelow<UIPanelSelectCharacter>(true)->GetFirstSelectable(), 100'700)
        << "higher grades come before higher levels";
    EXPECT_EQ(UserData::GetWishLampZoneId(), LilyLake) << "the place before the one that is played";
    // Raised only now, because the check of the order needs Bluebell to be ahead in level.
    for (const int guest : {100'800, 100'900}) UserData::SavedCharacter::GetSavedCharacter(guest)->level = 20;
    for (const int guest : {100'700, 100'800, 100'900}) lamp->OnCharacterSelected(true, guest);
    ASSERT_EQ(lamp->GetSelectedCount(), 3);
    EXPECT_TRUE(Shows(lamp->GetObject(), "57 min"));
    // Kept as a number, for it must appear again in the popup after the restart and at last arrive
    // as gold.
    const int shown =
        Text::ParseInt(lamp->GetObject()->FindBelow("gift0")->FindBelow("labelCount")->Get<Label>()->Text()).value();
    for (const int chosen : {2, 3}) {
        lamp->GetObject()->GetBelow<UIPanelSelectCharacterUnit>(true)->OnClicked_Unit();
        EXPECT_EQ(lamp->GetSelectedCount(), chosen) << "a tap sends a friend home, the next calls it back";
    }
    // Two taps without a frame between them must still make a single wish.
    for (int tap = 0; tap < 2; ++tap) lamp->CallMethod("OnClicked_Start");
    Play(0.5);
    EXPECT_EQ(UserData::GetWishCount(), 1);
    // A copy, so that its times can be compared after the game has been stopped and begun again.
    const WishLamp burning = *WishLamps::TryGetByTeamId(1);
    // The 57 minutes shown above, in seconds: 57 * 60.
    EXPECT_EQ(burning.endTime - burning.startTime, 3'420);
    EXPECT_EQ(WishLamps::GetCompleteCost(burning.GetRemainingMinutes())->Cost, 1'500);

    Stop(); // It burns on.
    BeginAgain();
    ASSERT_TRUE(WishLamps::TryGetByTeamId(1));
    EXPECT_EQ(WishLamps::TryGetByTeamId(1)->endTime, burning.endTime);
    LobbySceneUI::GetInstance()->OnClicked_WishLamp();
    PlayUntil([] { return PopupScene::IsActive(PopupId::WishLampProceeding); });
    auto* away = PopupScene::GetOpenPopup<BasePopup>(PopupId::WishLampProceeding);
    EXPECT_TRUE(Shows(away->GetObject(), std::to_string(shown)));
    away->CallMethod("OnClicked_GiveUp");
    Play(0.5);
    // The popup of the wish and, above it, the question whether to give up.
    EXPECT_EQ(PopupScene::GetOpenPopupCount(), 2);
    // Thirty hours are far more than the 57 minutes, so the wish comes true while the question is
    // open. The question must then close by itself and leave the popup below it.
    Skip(std::chrono::hours(30));
    Play(1.5);
    EXPECT_EQ(PopupScene::GetOpenPopupCount(), 1) << "nobody gives up what has come";
    const int gold = RewardManager::GetGold();
    away->CallMethod("OnClicked_Reward");
    PlayUntil([] { return PopupScene::IsActive(PopupId::RewardResultWishLamp); });
    // The gold is compared only once the wish has left the list, when the reward has been booked.
    ReadUntil([] { return !WishLamps::TryGetByTeamId(1); });
    EXPECT_EQ(RewardManager::GetGold(), gold + shown);
}

TEST_F(WishTest, AFriendWhomThePassHasLentLeavesTheLampWithIt) {
    BeginIn(Fair);
    ASSERT_TRUE(Passes::ApplyPurchase());
    // The costume's id follows that of the lent character. Owning and wearing it must not keep the
    // friend at the lamp.
    const int costume = Passes::GetTrialCharacterId() + 1; // The player's own.
    UserData::SavedCharacter::AddSkin(costume - 1, costume, MorvLogType::Cheat, {});
    ASSERT_TRUE(Characters::WearCostume(costume));
    Open(SceneType::WishLamp);
    auto* lamp = WishLampScene::GetInstance();
    for (const int guest : {Passes::GetTrialCharacterId(), 100'300}) lamp->OnCharacterSelected(true, guest);
    ASSERT_EQ(lamp->GetSelectedCount(), 2);
    // The season ends with the lamp open, so the screen itself has to send the lent friend away.
    // The other guest, 100'300, stays, which takes the count from 2 to 1.
    SkipToEnd(-5);
    Play(0.5);
    EXPECT_EQ(lamp->GetSelectedCount(), 1);
}
