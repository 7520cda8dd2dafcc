/*
 * Checks three parts of the stage's display and input without playing a stage. The score gauge and
 * the goal widget are built from small JSON scenes that hold just the children their fields name,
 * are driven through their setup and update calls, and are then read back from labels, rotations
 * and active flags. The swipe test needs no scene and compares a table of drags with the direction
 * each is read as.
 */
#include "engine/widgets/Label.h"
#include "engine/widgets/Pictures.h"
#include "rules/stages/MissionInfo.h"
#include "scenes/stage/IngameTouchInput.h"
#include "scenes/stage/StageHudWidgets.h"
#include "scenes/stage/UIMissionInfo.h"
#include "tests/engine/widgets/Stage.h"
#include "util/ChipElement.h"

namespace {
class HudTest : public WidgetTest {
protected:
    // The widget's fields name children by name or path, such as "a/star", so a child that is
    // renamed here must be renamed in both places.
    static constexpr auto ScoreTemplate = R"({ "name": "score", "UIStageScoreInfo": { "labelScore": "points",
        "spriteGauge": "gauge", "pivotStar": ["a", "b", "c"], "objStar": ["a/star", "b/star", "c/star"] }, "children": [
        { "name": "points", "Label": {} }, { "name": "gauge", "SpriteWidget": {} },
        { "name": "a", "children": [{ "name": "star" }] }, { "name": "b", "children": [{ "name": "star" }] },
        { "name": "c", "children": [{ "name": "star" }] } ] })";
};
}

TEST_F(HudTest, StarsStandWhereTheirScoresAreReached) {
    SceneObject* object = Make(ScoreTemplate);
    auto* score = object->Get<UIStageScoreInfo>();
    // Rounded to whole degrees, so that small float errors do not matter.
    const auto angles = [&] {
        std::vector<int> found;
        for (const char* name : {"a", "b", "c"})
            found.push_back(Maths::Round(object->FindChild(name)->LocalRotation().ToEuler().z));
        return found;
    };
    // The angles fit 10 + 160 * score / top score: 1,000 of 50,000 gives 13.2, 20,000 gives 74 and
    // the top score 170.
    score->Setup(1000, 20'000, 50'000);
    EXPECT_EQ(angles(), (std::vector{-13, -74, -170}));
    score->AddScore(19'999);
    EXPECT_FALSE(object->FindChild("b/star")->IsActiveSelf());
    score->AddScore(1);
    EXPECT_TRUE(object->FindChild("b/star")->IsActiveSelf());
    EXPECT_EQ(object->FindChild("points")->Get<Label>()->Text(), "20,000");

    score->Setup(17'700, 18'000, 18'300); // Closer than stars are wide: they stand side by side.
    EXPECT_EQ(angles(), (std::vector{-116, -143, -170}));
    const auto* gauge = object->FindChild("gauge")->Get<SpriteWidget>();
    // Setup starts the score anew. With the 20,000 from above still counted, the gauge would be
    // full here instead of standing at the second star.
    score->AddScore(18'000);
    EXPECT_FLOAT_EQ(gauge->FillAmount(), 143 / 180.0f);
    score->AddScore(300);
    EXPECT_EQ(gauge->FillAmount(), 1);

    // No share of a top score of zero can be worked out, so the first star stays at the start of
    // the arc and the gauge counts as full.
    score->Setup(0, 0, 0); // A map that names no scores.
    EXPECT_EQ(angles()[0], -10);
    EXPECT_EQ(object->FindChild("gauge")->Get<SpriteWidget>()->FillAmount(), 1);
}

TEST_F(HudTest, GoalIsTickedOffOnlyOnceAllIsDoneThatItWaitsFor) {
    SceneObject* object = Make(R"({ "name": "goal", "UIMissionInfo": { "icon": "icon", "labelCount": "count/text",
        "objCount": "count", "objCheck": "check" }, "children": [ { "name": "icon", "SpriteWidget": {} },
        { "name": "count", "children": [{ "name": "text", "Label": {} }] }, { "name": "check" } ] })");
    auto* goal = object->Get<UIMissionInfo>();
    MissionInfo before(0, ChipElement::Red, 5), mission(1, ChipElement::Green, 3);
    mission.prerequisite = &before;
    goal->Setup(mission);
    EXPECT_EQ(object->FindChild("count/text")->Get<Label>()->Text(), "3");

    // Four steps down from 3 are one too many. The goal itself is done, but the one before it
    // still lacks 5, so the check stays hidden.
    mission.SetRemaining(0);
    for (int i = 0; i < 4; ++i) goal->UpdateCount(mission, GoalCount::OneLess); // Never less than nothing.
    EXPECT_EQ(goal->GetShownCount(), 0);
    EXPECT_FALSE(object->FindChild("check")->IsActiveSelf());
    before.SetRemaining(0);
    goal->UpdateCount(mission, GoalCount::WhatIsLeft);
    EXPECT_TRUE(object->FindChild("check")->IsActiveSelf());
    EXPECT_FALSE(object->FindChild("count")->IsActiveSelf());
}

TEST(SwipeTest, DiagonalsGoUpOrDown) {
    // Upward drags have a positive y. Sideways wins only if x is strictly the longer part: {41,
    // 40} goes right, {40, 40} goes up.
    const std::pair<Vector2, Direction> cases[] = {{{40, 40}, Direction::Top},     {{-40, 40}, Direction::Top},
                                                   {{40, -40}, Direction::Bottom}, {{41, 40}, Direction::Right},
                                                   {{-41, 40}, Direction::Left},   {{3, -50}, Direction::Bottom},
                                                   {{-50, -49}, Direction::Left}};
    for (const auto& [drag, direction] : cases)
        EXPECT_EQ(IngameTouchInput::GetSwipeDirection(drag), direction) << drag.x << ", " << drag.y;
}
