// The wish lamp and the trail of stars.
#include "engine/animation/Movers.h"
#include "engine/base/Text.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Scrolling.h"
#include "rules/characters/Characters.h"
#include "rules/characters/SavedCharacter.h"
#include "rules/goods/RewardGrants.h"
#include "rules/passes/PassPurchase.h"
#include "rules/passes/WishLamps.h"
#include "rules/quests/SavedStarAdventure.h"
#include "scenes/passes/StarAdventureScene.h"
#include "scenes/passes/WishLampScene.h"
#include "tables/CompleteCost.h"
#include "tables/StarAdventure.h"
#include "tests/scenes/passes/Passes.h"
#include "ui/ReuseScrollListGrid.h"
#include "ui/UIPanelSelectCharacter.h"

namespace {
class WishTest : public PassesTest {
protected:
    static bool Shows(const SceneObject* object, std::string_view text) {
        for (const Label* label : object->GetAllBelow<Label>())
            if (label->Layout().PlainText() == text) return true;
        return false;
    }
    static std::vector<UIStarAdventureMissionRewardItem*> Missions() {
        return StarAdventureScene::GetInstance()->GetObject()->GetAllBelow<UIStarAdventureMissionRewardItem>();
    }
};
constexpr int LilyLake = 10'001;
}

TEST_F(WishTest, AWishTakesAndBringsWhatWasShown) {
    BeginIn(FirstTrail, 25);
    for (const int guest : {100'700, 100'800, 100'900}) // Fern is quick, Daisy and Hazel bring more.
        RewardManager::GiveReward(DataGroupType::Character, guest, 1, MorvLogType::Cheat,
                                  ClientLogManager::NewKey(MorvLogType::Cheat));
    constexpr int bluebell = 100'300;
    UserData::SavedCharacter::GetSavedCharacter(bluebell)->level = 3;
    Open(SceneType::WishLamp);
    auto* lamp = WishLampScene::GetInstance();
    EXPECT_EQ(lamp->GetObject()->GetBelow<UIPanelSelectCharacter>(true)->GetFirstSelectable(), 100'700)
        << "higher grades come before higher levels";
    EXPECT_EQ(UserData::GetWishLampZoneId(), LilyLake) << "the place before the one that is played";
    for (const int guest : {100'800, 100'900}) UserData::SavedCharacter::GetSavedCharacter(guest)->level = 20;
    for (const int guest : {100'700, 100'800, 100'900}) lamp->OnCharacterSelected(true, guest);
    ASSERT_EQ(lamp->GetSelectedCount(), 3);
    EXPECT_TRUE(Shows(lamp->GetObject(), "57 min"));
    const int shown =
        Text::ParseInt(lamp->GetObject()->FindBelow("gift0")->FindBelow("labelCount")->Get<Label>()->Text()).value();
    for (const int chosen : {2, 3}) {
        lamp->GetObject()->GetBelow<UIPanelSelectCharacterUnit>(true)->OnClicked_Unit();
        EXPECT_EQ(lamp->GetSelectedCount(), chosen) << "a tap sends a friend home, the next calls it back";
    }
    for (int tap = 0; tap < 2; ++tap) lamp->CallMethod("OnClicked_Start");
    Play(0.5);
    EXPECT_EQ(UserData::GetWishCount(), 1);
    const WishLamp burning = *WishLamps::TryGetByTeamId(1);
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
    EXPECT_EQ(PopupScene::GetOpenPopupCount(), 2);
    Skip(std::chrono::hours(30));
    Play(1.5);
    EXPECT_EQ(PopupScene::GetOpenPopupCount(), 1) << "nobody gives up what has come";
    const int gold = RewardManager::GetGold();
    away->CallMethod("OnClicked_Reward");
    PlayUntil([] { return PopupScene::IsActive(PopupId::RewardResultWishLamp); });
    ReadUntil([] { return !WishLamps::TryGetByTeamId(1); });
    EXPECT_EQ(RewardManager::GetGold(), gold + shown);
}

TEST_F(WishTest, AFriendWhomThePassHasLentLeavesTheLampWithIt) {
    BeginIn(Fair);
    ASSERT_TRUE(Passes::ApplyPurchase());
    const int costume = Passes::GetTrialCharacterId() + 1; // The player's own.
    UserData::SavedCharacter::AddSkin(costume - 1, costume, MorvLogType::Cheat, {});
    ASSERT_TRUE(Characters::WearCostume(costume));
    Open(SceneType::WishLamp);
    auto* lamp = WishLampScene::GetInstance();
    for (const int guest : {Passes::GetTrialCharacterId(), 100'300}) lamp->OnCharacterSelected(true, guest);
    ASSERT_EQ(lamp->GetSelectedCount(), 2);
    SkipToEnd(-5);
    Play(0.5);
    EXPECT_EQ(lamp->GetSelectedCount(), 1);
}

TEST_F(WishTest, StarsLeadFromStepToStep) {
    BeginIn(FirstTrail);
    using UserData::SavedStarAdventure;
    Open(SceneType::StarAdventure);
    Play(2);
    ASSERT_EQ(Missions().size(), 3);
    EXPECT_EQ(Missions()[0]->Row()->Id, 101);
    auto* trail = StarAdventureScene::GetInstance()->GetObject()->GetBelow<ReuseScrollListGrid>();
    ScrollView* view = trail->GetScrollView();
    for (int i = 0; i < 3; ++i) {
        if (i == 2) trail->MoveToIndex(9), Play(2);
        Missions()[size_t(i)]->CallMethod("OnClicked_Item");
        Play(0.1);
        if (i == 2) { // A finger on the list doesn't keep it from coming back.
            view->Press(true);
            PlayUntil([] { return StarAdventureScene::GetInstance()->isProgressRunning; });
            EXPECT_FALSE(StarAdventureScene::GetInstance()->GetObject()->FindBelow("objLeftMove"));
            view->Press(false);
        }
        Play(0.3);
        PopupScene::CloseAllPopups(); // A friend's charm is shown.
        Play(0.2);
        if (i == 1) { // Hidden while stars fly.
            StarAdventureScene::GetInstance()->CloseScene();
            Play(0.5);
            Open(SceneType::StarAdventure);
            for (auto* list : StarAdventureScene::GetInstance()->GetObject()->GetAllBelow<ScrollView>())
                EXPECT_TRUE(list->IsEnabled()) << "it can be dragged again";
        }
    }
    PlayUntil([] {
        const auto* screen = StarAdventureScene::GetInstance();
        return !screen->isProgressRunning && !screen->isMissionListAnimating && !Missions().empty() &&
               Missions()[0]->Row()->Id == 201;
    });
    EXPECT_EQ(UserData::GetUsedStarCount(), 6);
    EXPECT_EQ(SavedStarAdventure::GetRewardState(100), RewardStateType::Achieved);

    Play(2);
    const int place = trail->GetScrollOffset();
    view->TurnWheel(-5);
    Play(1);
    EXPECT_NE(trail->GetScrollOffset(), place) << "it turns again";
    trail->MoveToIndex(9);
    Play(2);
    EXPECT_NE(trail->GetIndexVisibility(0), ReuseScrollListGrid::ItemVisibility::Show);
    StarAdventureScene::ReceiveRewardWithResult(100, {});
    Play(2);
    EXPECT_EQ(trail->GetIndexVisibility(0), ReuseScrollListGrid::ItemVisibility::Show) << "the step that was claimed";
    ReadUntil([] { return PopupScene::GetOpenPopupCount() == 0; });

    // At its end no mission follows.
    auto* screen = StarAdventureScene::GetInstance();
    const auto& steps = Table::StarAdventure.Steps;
    screen->CloseScene();
    UserData::SetStarCount(steps.back()->Point);
    UserData::SetUsedStarCount(steps[steps.size() - 3]->Point);
    Open(SceneType::StarAdventure);
    Play(2);
    EXPECT_TRUE(Shows(screen->GetObject(), "Spend your stars"));
    for (int step = 0; step < 2; ++step) {
        for (auto* mission : Missions()) {
            mission->CallMethod("OnClicked_Item");
            Play(0.4);
            PopupScene::CloseAllPopups();
            Play(0.2);
        }
        Play(4); // Other missions come.
    }
    PlayUntil([&] { return Shows(screen->GetObject(), "You reached the end"); });
    EXPECT_EQ(SavedStarAdventure::GetRewardState(steps.back()->Id), RewardStateType::Achieved);
    const auto* gauge = screen->GetObject()->FindBelow("spriteCurGauge")->Get<Widget>();
    const int shown = gauge->Width();
    screen->CloseScene();
    Open(SceneType::StarAdventure);
    EXPECT_EQ(gauge->Width(), shown) << "a later visit shows the same";
}

TEST_F(WishTest, StarsOfTwoMissionsLandOnTheGauge) {
    BeginIn(FirstTrail);
    const auto& steps = Table::StarAdventure.Steps;
    UserData::SetStarCount(steps.back()->Point);
    UserData::SetUsedStarCount(steps[2]->Point);
    Open(SceneType::StarAdventure);
    Play(2);
    auto missions = Missions();
    ASSERT_GE(missions.size(), 2);
    std::ranges::sort(missions, std::greater(), [](const auto* mission) { return mission->Row()->Point; });
    SceneObject* screen = StarAdventureScene::GetInstance()->GetObject();
    const SceneObject* end = screen->FindBelow("objMyStarPos");
    float farthest = 0;
    const auto watch = [&](int frames) {
        for (int frame = 0; frame < frames; ++frame, Play(0.02))
            for (const BezierMover* star : screen->GetAllBelow<BezierMover>()) {
                const Vector3 goal = star->GetObject()->Parent()->ToWorld(star->posEnd);
                farthest = std::max(farthest, end->Parent()->ToLocal(goal).x);
            }
    };
    for (UIStarAdventureMissionRewardItem* mission : {missions.front(), missions.back()}) {
        mission->CallMethod("OnClicked_Item");
        Play(0.1);
        PopupScene::CloseAllPopups();
        watch(15); // The next stars start while these fly.
    }
    watch(150);
    EXPECT_GT(farthest, 0);
    EXPECT_LE(farthest, end->LocalPosition().x);
}
