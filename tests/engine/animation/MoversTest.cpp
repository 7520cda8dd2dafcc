/*
 * Starts movers and tweens on a single icon and checks its place after a counted number of frames,
 * each 1/60 s. The tests cover the shape of the path, the moment of the callback, moves started
 * from a callback, and objects that are put to a new use while a move still runs.
 */
#include "engine/animation/Movers.h"
#include "engine/scene/Frame.h"
#include <gtest/gtest.h>

namespace {
class MoversTest : public testing::Test {
protected:
    SceneObject* icon = SceneObject::Create("icon");
    ~MoversTest() override { DestroyNow(icon); }
    static void RunFrames(int count) {
        while (count-- > 0) Frame::Run(false);
    }
};
}

TEST_F(MoversTest, BendsUpwardsOrToTheRight) {
    struct Case {
        Vector3 end;
        BezierFigure figure;
        Vector3 control0, control1;
    };
    // Control points stand off the line by a fifth of its length: 20 for 100, 200 for 1000. The
    // side doesn't depend on the direction of travel, except that FigureS puts its second point on
    // the other side. A move of no length gets zero points.
    for (const Case& c : {Case{{100, 0, 0}, BezierFigure::FigureN, {0, 20, 0}, {100, 20, 0}},
                          Case{{100, 0, 0}, BezierFigure::FigureS, {0, 20, 0}, {100, -20, 0}},
                          Case{{-100, 0, 0}, BezierFigure::FigureN, {0, 20, 0}, {-100, 20, 0}},
                          Case{{0, -1000, 0}, BezierFigure::FigureN, {200, 0, 0}, {200, -1000, 0}},
                          Case{{0, 0, 0}, BezierFigure::FigureN, {}, {}}}) {
        // A move starts where the icon stands, so each case begins at the origin.
        icon->SetLocalPosition({});
        const BezierMover* mover = BezierMover::BeginFigure(icon, c.figure, 1, c.end);
        EXPECT_EQ(mover->pos0, c.control0);
        EXPECT_EQ(mover->pos1, c.control1);
    }
}

TEST_F(MoversTest, ShowsItsEndForOneFrameBeforeItFinishes) {
    int finished = 0;
    BezierMover::BeginFigure(icon, BezierFigure::FigureN, 0.5f, {100, 0, 0}, {}, [&] { ++finished; });
    RunFrames(15);
    // Half way, each control point weighs 3/8, so the height is 20 × 6/8 = 15.
    EXPECT_EQ(icon->LocalPosition(), Vector3(50, 15, 0));
    RunFrames(15);
    EXPECT_EQ(icon->LocalPosition(), Vector3(100, 0, 0));
    EXPECT_EQ(finished, 0);
    RunFrames(3);
    EXPECT_EQ(finished, 1);

    BezierMover::BeginRandom(icon, 0, {7, 0, 0}); // Without a time: the end at once.
    RunFrames(1);
    EXPECT_EQ(icon->LocalPosition(), Vector3(7, 0, 0));
}

TEST_F(MoversTest, ItsCallbackMayStartTheNextMove) {
    std::vector<float> ends;
    const Action second = [&] { ends.push_back(icon->LocalPosition().x); };
    // Starts two moves of different kinds, which run side by side and both report. The longer one
    // ends last, so the final place is 20; the place at the middle report is left open.
    const Action first = [&, second] {
        ends.push_back(icon->LocalPosition().x);
        BezierQuadratic::Begin(icon, 0.1f, {20, 0, 0}, {}, second);
        BezierMover::BeginRandom(icon, 0.05f, {30, 0, 0}, {}, second);
    };
    BezierMover::BeginRandom(icon, 0.1f, {10, 0, 0}, {}, first);
    RunFrames(30);
    ASSERT_EQ(ends.size(), 3u);
    EXPECT_FLOAT_EQ(ends[0], 10);
    EXPECT_FLOAT_EQ(ends[2], 20);
}

TEST_F(MoversTest, EndWithTheUseOfTheirObject) {
    BezierMover::BeginRandom(icon, 1, {100, 0, 0});
    RunFrames(30);
    icon->RaiseUseNumber(); // It went back to its pool, and came out again.
    icon->SetLocalPosition({});
    // The move was half way. If it still held the icon, these frames would carry it on to 100.
    RunFrames(30);
    EXPECT_EQ(icon->LocalPosition(), Vector3());
}

TEST_F(MoversTest, GrowsRoundItsMiddle) {
    TweenPositionScale::Begin(icon, 0, {{10, 10, 0}, {2, 2, 1}});
    // Half of the growth from 1 to 2 is taken off each side: 10 - 0.5 = 9.5.
    EXPECT_EQ(icon->LocalPosition(), Vector3(9.5f, 9.5f, 0));
    EXPECT_EQ(icon->LocalScale(), Vector3(2, 2, 1));
}
