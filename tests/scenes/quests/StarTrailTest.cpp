// The star adventure as it is played.
#include "engine/animation/Movers.h"
#include "engine/widgets/Scrolling.h"
#include "rules/quests/SavedStarAdventure.h"
#include "scenes/quests/StarAdventureScene.h"
#include "tables/StarAdventure.h"
#include "tests/scenes/passes/Passes.h"
#include "ui/ReuseScrollListGrid.h"

class StarTrailTest : public PassesTest {
protected:
    // Asked anew at each use, because the list changes its missions when a step is reached. A kept
    // result could show the rows of the step before.
    static std::vector<UIStarAdventureMissionRewardItem*> Missions() {
        return StarAdventureScene::GetInstance()->GetObject()->GetAllBelow<UIStarAdventureMissionRewardItem>();
    }
};

// Claims the three missions of the first step while the player scrolls, presses and leaves in
// between, then jumps to the end of the trail, where the missions run out.
TEST_F(StarTrailTest, StarsLeadFromStepToStep) {
    BeginIn(FirstTrail);
    using UserData::SavedStarAdventure;
    Open(SceneType::StarAdventure);
    Play(2);
    // The loop below reads the indexes 0 to 2, so it must not start with fewer cells.
    ASSERT_EQ(Missions().size(), 3);
    EXPECT_EQ(Missions()[0]->Row()->Id, 101);
    auto* trail = StarAdventureScene::GetInstance()->GetObject()->GetBelow<ReuseScrollListGrid>();
    ScrollView* view = trail->GetScrollView();
    for (int i = 0; i < 3; ++i) {
        // The trail is moved far away before the last mission, so that it has a way to come back
        // when the step is reached.
        if (i == 2) trail->MoveToIndex(9), Play(2);
        // A claimed mission keeps its cell until the step is complete, so index i is the next one
        // to claim.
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
    // The list can be empty while its missions change, so that is asked before the first cell is
    // read. Id 201 belongs to the following step.
    PlayUntil([] {
        const auto* screen = StarAdventureScene::GetInstance();
        return !screen->isProgressRunning && !screen->isMissionListAnimating && !Missions().empty() &&
               Missions()[0]->Row()->Id == 201;
    });
    EXPECT_EQ(UserData::GetUsedStarCount(), 6);
    // The third mission completes the step, but its gift hasn't been claimed by the test yet.
    EXPECT_EQ(SavedStarAdventure::GetRewardState(100), RewardStateType::Achieved);

    Play(2);
    // The offset is read after the trail has come to rest. Otherwise its own movement could pass
    // for that of the wheel.
    const int place = trail->GetScrollOffset();
    view->TurnWheel(-5);
    Play(1);
    EXPECT_NE(trail->GetScrollOffset(), place) << "it turns again";
    // Index 0 has to be out of view first, or the check after the claim would hold without any
    // scrolling.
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
    // Two steps are left to reach: with 50 steps, the used stars stand at index 47, and 48 and 49
    // follow. That is why the loop below runs twice.
    UserData::SetUsedStarCount(steps[steps.size() - 3]->Point);
    Open(SceneType::StarAdventure);
    Play(2);
    EXPECT_TRUE(Shows(screen->GetObject(), "Spend your stars"));
    for (int step = 0; step < 2; ++step) {
        // The missions are fetched once for each round, and the pointers have to stay good until
        // the last of them is claimed.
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
    // The width is kept as the animation left it, to compare it with what a new visit sets up at
    // once.
    const int shown = gauge->Width();
    screen->CloseScene();
    Open(SceneType::StarAdventure);
    EXPECT_EQ(gauge->Width(), shown) << "a later visit shows the same";
}

TEST_F(StarTrailTest, StarsOfTwoMissionsLandOnTheGauge) {
    BeginIn(FirstTrail);
    const auto& steps = Table::StarAdventure.Steps;
    UserData::SetStarCount(steps.back()->Point);
    // With the stars of the third step used, there are gifts to claim behind the player and
    // missions to pay for ahead.
    UserData::SetUsedStarCount(steps[2]->Point);
    Open(SceneType::StarAdventure);
    Play(2);
    auto missions = Missions();
    ASSERT_GE(missions.size(), 2);
    // The greatest Point comes first, so front() is the farthest mission and back() the nearest.
    // They are claimed in that order.
    std::ranges::sort(missions, std::greater(), [](const auto* mission) { return mission->Row()->Point; });
    SceneObject* screen = StarAdventureScene::GetInstance()->GetObject();
    const SceneObject* end = screen->FindBelow("objMyStarPos");
    float farthest = 0;
    const auto watch = [&](int frames) {
        for (int frame = 0; frame < frames; ++frame, Play(0.02))
            for (const BezierMover* star : screen->GetAllBelow<BezierMover>()) {
                // posEnd is relative to the parent of the star. It goes through world space into
                // the space of the parent of objMyStarPos, where its x can be compared with that
                // object's local position.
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
    auto* first = screen->GetBelow<UIStarAdventureAchieveItem>();
    ASSERT_TRUE(first->GetObject()->FindBelow("buttonGet"));
    first->CallMethod("OnClicked_GetReward");
    PopupScene::CloseAllPopups();
    Play(0.1);
    EXPECT_TRUE(StarAdventureScene::GetInstance()->isProgressRunning);
    EXPECT_FALSE(first->GetObject()->FindBelow("buttonGet")) << "a step claimed meanwhile says so at once";
    // 150 frames of 0.02 s make 3 s, enough to see the stars that are still to come.
    watch(150);
    // farthest begins at 0, so this shows that stars were seen at all. Without it, the next check
    // would also hold if none had flown.
    EXPECT_GT(farthest, 0);
    EXPECT_LE(farthest, end->LocalPosition().x);
}
