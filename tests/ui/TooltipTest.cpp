/*
 * Checks which way a tooltip's bubble turns, where it stands, how high it grows and what makes it
 * go away. Tooltips are spawned from the pool, filled, and then handed to PopupScene, which shows
 * one at a time. The layout happens only in the frames that follow, so arrows and places are read
 * after a short Wait. Going away, when something other than time causes it, happens at once and is
 * checked without one.
 */
#include "tests/ui/Fixture.h"
#include "ui/UIBaseTooltip.h"
#include "util/GameEvents.h"

using Arrow = TooltipArrow;

class TooltipTest : public PopupTest {
protected:
    // Shows one beside a spot at this distance from the middle of the screen.
    UIBaseTooltip* Show(Vector3 place, Arrow arrow, std::string_view text = "Gold buys turns and boosters.") {
        Camera* top = PopupScene::GetTopCamera();
        spot = SceneObject::Create("spot", top->GetObject());
        spot->SetLocalPosition(place);
        SceneObject* object = PoolManager::SpawnAsset(AssetCategory::UI, "Tooltip", spot);
        auto* tooltip = object->Get<UIBaseTooltip>();
        tooltip->SetupNameAndDesc(top, arrow, "Gold", text, 1);
        PopupScene::ShowTooltip(tooltip);
        return tooltip;
    }
    // Max stands for no arrow at all, so a test can compare the result without asking for null
    // first.
    static Arrow Shown(const UIBaseTooltip* tooltip) {
        return tooltip->CurrentArrow() ? tooltip->CurrentArrow()->type : Arrow::Max;
    }
    SceneObject* spot = nullptr;
};

TEST_F(TooltipTest, TurnsWhereTheScreenEnds) {
    // The two halves of an arrow turn independently: too far right swaps left and right, too far
    // up swaps up and down, and in a corner both change, as from DownLeft to UpRight at {560,
    // 330}. The cases in the middle keep what was wanted.
    const struct {
        Vector3 place;
        Arrow wanted, shown;
    } cases[] = {
        {{0, 0}, Arrow::DownLeft, Arrow::DownLeft},
        {{560, 0}, Arrow::DownLeft, Arrow::DownRight},
        {{-560, 0}, Arrow::DownRight, Arrow::DownLeft},
        {{430, 0}, Arrow::DownLeft, Arrow::DownRight}, // Only its text is too wide.
        {{560, 330}, Arrow::DownLeft, Arrow::UpRight},
        {{-560, -330}, Arrow::UpRight, Arrow::DownLeft},
        {{0, 320}, Arrow::Up, Arrow::Down},
        {{0, -320}, Arrow::Down, Arrow::Up},
        {{0, 0}, Arrow::Up, Arrow::Up},
    };
    for (const auto& test : cases) {
        const UIBaseTooltip* tooltip = Show(test.place, test.wanted);
        // The arrow may still change during layout. If the bubble were visible before that, it
        // would be seen to jump.
        EXPECT_EQ(tooltip->CurrentArrow()->widgetActive->Alpha(), 0) << "until it is laid out";
        Wait(0.1f);
        EXPECT_EQ(Shown(tooltip), test.shown)
            << EnumText(test.wanted) << " at " << test.place.x << ", " << test.place.y;
        EXPECT_EQ(tooltip->CurrentArrow()->widgetActive->Alpha(), 1);
        int visible = 0;
        // The bubbles are the children of the tooltip. Those that were tried and given up must be
        // switched off again, so exactly one may be left.
        for (const SceneObject* bubble : tooltip->GetObject()->Children()) visible += bubble->IsActiveSelf();
        EXPECT_EQ(visible, 1);
    }

    // Wider than high screens have room for neither: it settles all the same.
    Screen::Resize(400, 200);
    Wait(0.1f);
    std::string text;
    // 60 times 20 characters make 1200, far too much for a window of 400 x 200.
    for (int i = 0; i < 60; ++i) text += "A long explanation. ";
    const UIBaseTooltip* tooltip = Show({0, 0}, Arrow::DownLeft, text);
    Wait(0.1f);
    // Which arrow wins does not matter. The search just has to end with one, and not turn back and
    // forth for ever.
    EXPECT_NE(Shown(tooltip), Arrow::Max);
}

TEST_F(TooltipTest, GoesAfterItsTimeForAnotherOrWithItsPlace) {
    const UIBaseTooltip* first = Show({0, 0}, Arrow::Up);
    Wait(2.9f);
    EXPECT_TRUE(first->GetObject()->IsActive());
    Wait(0.2f);
    // It went between 2.9 and 3.1 seconds. The pointer can still be asked, since the object is
    // switched off for the pool and not destroyed.
    EXPECT_FALSE(first->GetObject()->IsActive());

    first = Show({0, 0}, Arrow::Up);
    Wait(1);
    const UIBaseTooltip* second = Show({100, 0}, Arrow::Up);
    // The newcomer drives out the first one immediately, long before its time is over.
    EXPECT_FALSE(first->GetObject()->IsActive());
    PressBack();
    EXPECT_FALSE(second->GetObject()->IsActive());

    first = Show({0, 0}, Arrow::Up);
    Wait(0.1f);
    EventBus::GetEvent<ScreenChangedEvent>().Raise();
    EXPECT_FALSE(first->GetObject()->IsActive());

    // The popup is opened first, so that the tooltip appears while it is on top.
    PopupProbe* popup = OpenProbe();
    first = Show({0, 0}, Arrow::Up);
    popup->OnClose();
    EXPECT_FALSE(first->GetObject()->IsActive()) << "it may point at something in the popup";
}

TEST_F(TooltipTest, GiftsStandInLinesOfFour) {
    Camera* top = PopupScene::GetTopCamera();
    const auto heightFor = [&](size_t gifts) {
        auto* tooltip =
            PoolManager::SpawnAsset(AssetCategory::UI, "TooltipPackage", top->GetObject())->Get<UIBaseTooltip>();
        // The same reward as often as asked for, so that only the number of gifts can change the
        // height.
        tooltip->SetupRewards(top, Arrow::DownLeft, "", RewardLines(gifts, {DataGroupType::Item, 1, 1}));
        PopupScene::ShowTooltip(tooltip);
        Wait(0.1f);
        return tooltip->CurrentArrow()->spriteBg->Height();
    };
    // One gift gives the height of a single line. Four must still fit into it, and the fifth
    // begins another.
    const int line = heightFor(1);
    EXPECT_EQ(heightFor(4), line);
    EXPECT_GT(heightFor(5), line);
}

// The bubble of an upright one is moved back onto the screen, and stands at its place again the next time.
TEST_F(TooltipTest, KeepsUprightBubblesOnTheScreen) {
    const auto left = [](const UIBaseTooltip* tooltip) {
        return PopupScene::GetTopCamera()->WorldToScreen(tooltip->CurrentArrow()->spriteBg->WorldCorners()[0]).x;
    };
    // Upright bubbles reach out to both sides of their spot, so this close to the left edge one
    // would stick out. The -1 forgives rounding.
    const UIBaseTooltip* tooltip = Show({-600, 0}, Arrow::Up);
    Wait(0.1f);
    EXPECT_GE(left(tooltip), -1);
    tooltip = Show({0, 0}, Arrow::Up);
    Wait(0.1f);
    const float middle = left(tooltip);
    tooltip = Show({100, 0}, Arrow::Up);
    Wait(0.1f);
    // Spots 100 apart must give edges 100 apart. A shift left over from the first showing in just
    // one of these bubbles would spoil the difference.
    EXPECT_NEAR(left(tooltip) - middle, 100, 1);
}
