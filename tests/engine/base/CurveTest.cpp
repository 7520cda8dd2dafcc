/*
 * Checks the maths of curves and easings on values worked out by hand, without scene or frames.
 * Curves are built from keys with slopes or from Bezier points, and easings are read at their ends
 * and at some middles.
 */
#include "engine/base/Curve.h"
#include <gtest/gtest.h>

TEST(Curve, IsCubicBetweenItsKeysAndConstantOutside) {
    // Each key is time, value, slope in and slope out. The last slope of 12 must have no effect,
    // as the curve is flat after its last key.
    const Curve curve{{{1, 10, 0, 0}, {3, 20, 0, 0}, {4, 20, 0, 12}}};
    EXPECT_FLOAT_EQ(curve.Evaluate(0), 10);
    EXPECT_FLOAT_EQ(curve.Evaluate(1), 10);
    EXPECT_FLOAT_EQ(curve.Evaluate(1.5f), 11.5625f); // 10 + 10 × (3 × 0.25² − 2 × 0.25³).
    EXPECT_FLOAT_EQ(curve.Evaluate(3), 20);
    EXPECT_FLOAT_EQ(curve.Evaluate(9), 20);
    EXPECT_FLOAT_EQ(Curve().Evaluate(1), 0);
    for (float t : {0.0f, 0.3f, 0.5f, 1.0f}) EXPECT_FLOAT_EQ(Curve::Linear().Evaluate(t), t);
    const Curve steep{{{0, 0, 0, 4}, {1, 1, 0, 0}}};
    // Half way, the start slope adds 4 × 0.125 to the 0.5 between the values, which makes 1.
    // Beyond that the curve overshoots.
    EXPECT_FLOAT_EQ(steep.Evaluate(0.5f), 1);
    EXPECT_GT(steep.Evaluate(0.6f), 1);
}

TEST(Curve, FollowsBezierPoints) {
    // Slow, then fast, then on at another pace: x = 0.5 is reached half way, where y is 0.5.
    const std::vector<Vector2> points{{0, 0}, {0.5f, 0}, {0.5f, 1}, {1, 1}, {2, 1}, {2.5f, 3}, {4, 3}};
    const Curve curve = CurveFromBezier(points);
    ASSERT_EQ(curve.keys.size(), 3u);
    // The handle before the second key reaches back 0.5 of a span of 1.
    EXPECT_FLOAT_EQ(curve.keys[1].inWeight, 0.5f);
    EXPECT_NEAR(curve.Evaluate(0.5f), 0.5f, 0.0001f);
    for (const float t : {0.2f, 0.4f, 0.7f}) { // Of the second part.
        const float u = 1 - t;
        // The Bezier formula gives a point of the second part; the curve must give the same y at
        // its x.
        const Vector2 point = points[3] * (u * u * u) + points[4] * (3 * u * u * t) + points[5] * (3 * u * t * t) +
                              points[6] * (t * t * t);
        EXPECT_NEAR(curve.Evaluate(point.x), point.y, 0.0001f);
    }
    // Points come as one start and three more for each part, so these counts fit no curve.
    for (const size_t count : {0, 3, 5, 6})
        EXPECT_THROW(CurveFromBezier({points.data(), count}), std::invalid_argument);
}

TEST(Easing, StartsAtZeroAndEndsAtOne) {
    // Goes through the enum's own table, so an easing added there is tested too.
    for (const EnumEntry& entry : EnumTableOf(Easing{}).Entries()) {
        EXPECT_NEAR(Ease(Easing(entry.value), 0), 0, 1e-6f) << entry.name;
        EXPECT_NEAR(Ease(Easing(entry.value), 1), 1, 1e-6f) << entry.name;
    }
    // This is 1 - cos 45°, and the next is sin 45°.
    EXPECT_NEAR(Ease(Easing::EaseIn, 0.5f), 0.29289f, 1e-5f);
    EXPECT_NEAR(Ease(Easing::EaseOut, 0.5f), 0.70711f, 1e-5f);
    EXPECT_NEAR(Ease(Easing::BounceIn, 0.5f), 0.234375f, 1e-5f);
}
