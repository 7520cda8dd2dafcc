#include "engine/base/Curve.h"
#include <gtest/gtest.h>

TEST(Curve, IsCubicBetweenItsKeysAndConstantOutside) {
    const Curve curve{{{1, 10, 0, 0}, {3, 20, 0, 0}, {4, 20, 0, 12}}};
    EXPECT_FLOAT_EQ(curve.Evaluate(0), 10);
    EXPECT_FLOAT_EQ(curve.Evaluate(1), 10);
    EXPECT_FLOAT_EQ(curve.Evaluate(1.5f), 11.5625f); // 10 + 10 × (3 × 0.25² − 2 × 0.25³).
    EXPECT_FLOAT_EQ(curve.Evaluate(3), 20);
    EXPECT_FLOAT_EQ(curve.Evaluate(9), 20);
    EXPECT_FLOAT_EQ(Curve().Evaluate(1), 0);
    for (float t : {0.0f, 0.3f, 0.5f, 1.0f}) EXPECT_FLOAT_EQ(Curve::Linear().Evaluate(t), t);
    const Curve steep{{{0, 0, 0, 4}, {1, 1, 0, 0}}};
    EXPECT_FLOAT_EQ(steep.Evaluate(0.5f), 1);
    EXPECT_GT(steep.Evaluate(0.6f), 1);
}

TEST(Easing, StartsAtZeroAndEndsAtOne) {
    for (const EnumEntry& entry : EnumTableOf(Easing{}).Entries()) {
        EXPECT_NEAR(Ease(Easing(entry.value), 0), 0, 1e-6f) << entry.name;
        EXPECT_NEAR(Ease(Easing(entry.value), 1), 1, 1e-6f) << entry.name;
    }
    EXPECT_NEAR(Ease(Easing::EaseIn, 0.5f), 0.29289f, 1e-5f);
    EXPECT_NEAR(Ease(Easing::EaseOut, 0.5f), 0.70711f, 1e-5f);
    EXPECT_NEAR(Ease(Easing::BounceIn, 0.5f), 0.234375f, 1e-5f);
}
