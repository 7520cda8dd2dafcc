/*
 * Moves the clip panel of a small board and its pivot, and steps the frames until they arrive. A
 * pivot move reports through its return value whether it began and through its callback how it
 * ended, while a panel move is followed by its position.
 */
#include "board/views/ClipPanel.h"
#include "board/views/StageMainBoard.h"
#include "tests/board/TextBoard.h"
#include <gmock/gmock.h>
#include <gtest/gtest.h>

TEST(ClipPanel, MovesAsLongAsItsWayAsksAndSaysHowThatEnded) {
    TextBoard board("R G\n");
    ClipPanel& panel = *StageMainBoard::GetInstance().panelClip;
    const SceneObject& pivot = *panel.GetPivotTransform();
    const Vector3 home = pivot.LocalPosition(), near = home + Vector3(300, 0, 0), far = home + Vector3(1'800, 0, 0);
    EXPECT_LT(panel.GetPivotMoveDuration(near), panel.GetPivotMoveDuration(far));

    std::vector<bool> ends;
    const Delegate<void(bool)> end = [&](bool hasMoved) { ends.push_back(hasMoved); };
    // With no way to go the callback gets false at once. For a real move it gets true, but not
    // before arrival.
    EXPECT_FALSE(panel.MovePivot(home, false, end)) << "it is there already";
    EXPECT_TRUE(panel.MovePivot(far, false, end));
    EXPECT_THAT(ends, testing::ElementsAre(false));
    EXPECT_GE(board.StepUntil([&] { return !panel.IsPivotMoving(); }, 5), 110) << "two seconds";
    EXPECT_EQ(pivot.LocalPosition(), far);
    EXPECT_THAT(ends, testing::ElementsAre(false, true));

    const Vector3 aside = panel.GetObject()->LocalPosition() + Vector3(1, 0, 0);
    const auto isAside = [&] { return panel.GetObject()->LocalPosition() == aside; };
    panel.MovePanel(aside, false, 2);
    EXPECT_GE(board.StepUntil(isAside, 5), 110) << "it takes the time that it is given";
    panel.MovePanel(aside + Vector3(900, 0, 0), true);
    // Without a duration the panel has to be there within 0.1 s, about six frames.
    EXPECT_GE(board.StepUntil([&] { return panel.GetObject()->LocalPosition().x > aside.x + 899; }, 0.1f), 0);
}
