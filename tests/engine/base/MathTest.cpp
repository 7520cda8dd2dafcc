/*
 * Pins down rounding, vectors, rotations, matrices, boxes and colours at values where conventions
 * differ or precision suffers. Vector equality has a small tolerance of its own; where larger
 * errors build up, the tests compare a Distance with an explicit limit.
 */
#include "engine/base/Math.h"
#include <gtest/gtest.h>
#include <limits>

TEST(Maths, RoundsInThreeWays) {
    // Halves go to the even neighbour, so 2.5 goes down and 3.5 goes up.
    EXPECT_EQ(Maths::Round(2.5), 2);
    EXPECT_EQ(Maths::Round(3.5), 4);
    EXPECT_EQ(Maths::Truncate(-1.7), -1);
    EXPECT_EQ(Maths::Floor(-1.2), -2);
    // None of these fits an int, and a plain cast would be undefined; the lowest int stands for
    // them all.
    for (double odd : {std::nan(""), 1.0 / 0.0, 3e9, -3e9})
        EXPECT_EQ(Maths::Truncate(odd), std::numeric_limits<int>::min()) << odd;
}

TEST(Maths, ClampOfAnEmptyRangeIsItsLowerBound) {
    for (int value : {0, 2, 9}) EXPECT_EQ(Maths::Clamp(value, 3, 1), 3);
    EXPECT_EQ(Maths::Clamp(2, 1, 3), 2);
}

TEST(Vector3, AllButEqualIsEqualAndNextToNothingHasNoDirection) {
    EXPECT_EQ((Vector3{1, 2, 3}), (Vector3{1.000005f, 2, 3}));
    EXPECT_NE((Vector3{1, 2, 3}), (Vector3{1.0001f, 2, 3}));
    // A length of 1e-5 counts as no direction and gives the zero vector, while 2e-5 is still
    // normalized.
    EXPECT_EQ((Vector3{0, 1e-5f, 0}).Normalized().Length(), 0);
    EXPECT_EQ((Vector3{0, -2e-5f, 0}).Normalized(), (Vector3{0, -1, 0}));
}

TEST(Quaternion, TurnsAboutZThenXThenY) {
    // With x at 90 or -90 degrees, y and z turn about the same axis and only their combination is
    // known. Those cases have z = 0, the form that ToEuler answers.
    const Vector3 cases[] = {{0, 0, 90},    {30, 40, 50}, {-80, 170, -170}, {90, 30, 0},
                             {-90, -30, 0}, {0, 0, 175},  {10, -120, 5}};
    for (Vector3 euler : cases) {
        const Vector3 back = Quaternion::FromEuler(euler).ToEuler();
        EXPECT_LT(Distance(back, euler), 0.05f) << back.x << " " << back.y << " " << back.z;
    }
    EXPECT_EQ(Quaternion::FromEuler({0, 0, 90}) * Vector3(1, 0, 0), Vector3(0, 1, 0));
    // The turn about z comes first and takes the x axis to y; the turn about x then takes y to z.
    EXPECT_EQ(Quaternion::FromEuler({90, 0, 90}) * Vector3(1, 0, 0), Vector3(0, 0, 1));
}

TEST(Matrix, InverseUndoesAChainOfTransforms) {
    const Matrix chain = Matrix::From({3, -4, 5}, Quaternion::FromEuler({20, 130, -70}), {2, 0.5f, 3}) *
                         Matrix::From({-1, 2, 0}, Quaternion::FromEuler({0, 45, 10}), {0.01f, -1, 1});
    const Vector3 point{0.3f, -0.7f, 1.1f};
    EXPECT_LT(Distance(chain.Inverse().Point(chain.Point(point)), point), 1e-4f);
}

TEST(Matrix, InverseGivesZeroOnFlatAxesAndTheRightValuesOnTheOthers) {
    for (Vector3 scale : {Vector3{2, 2, 0}, Vector3{0, 1, 1}, Vector3{0, 0, 3}, Vector3{0, 0, 0}}) {
        const Matrix flat = Matrix::From({7, 8, 9}, Quaternion::FromEuler({10, 20, 30}), scale);
        const Vector3 point{1, 2, 3};
        // What a zero scale flattens cannot be recovered and comes back as 0: with scale {2, 2,
        // 0}, the point {1, 2, 3} returns as {1, 2, 0}.
        const Vector3 kept{scale.x ? 1.0f : 0, scale.y ? 2.0f : 0, scale.z ? 3.0f : 0};
        EXPECT_LT(Distance(flat.Inverse().Point(flat.Point(point)), kept), 1e-4f) << scale.x << scale.y << scale.z;
    }
    // A turned child below a flat parent: two of its axes lie on one line.
    const Matrix child =
        Matrix::From({}, {}, {1, 1, 0}) * Matrix::From({}, Quaternion::FromEuler({45, 0, 0}), {1, 1, 1});
    const Vector3 shown = child.Point({1, 2, 3});
    // Many points land on the same shown place, so the inverse only has to find one of them.
    EXPECT_LT(Distance(child.Point(child.Inverse().Point(shown)), shown), 1e-5f);
}

TEST(Bounds, GrowMoveAndMeet) {
    Bounds box = Bounds::Around({5, 5, 0});
    box.Include({7, 4, 0});
    EXPECT_EQ(box.Center(), (Vector3{6, 4.5f, 0}));
    const Bounds turned = box.In(Matrix::From({1, 0, 0}, Quaternion::FromEuler({0, 0, 90}), {2, 2, 1}));
    // The box spans 5 to 7 by 4 to 5. Doubled it is 10 to 14 by 8 to 10, the quarter turn maps (x,
    // y) to (-y, x), and the move adds 1 to x.
    EXPECT_LT(Distance(turned.min, {-9, 10, 0}), 1e-4f);
    EXPECT_LT(Distance(turned.max, {-7, 14, 0}), 1e-4f);
    // The second argument is the full size: this box starts at x = 7 and touches the edge, which
    // counts as meeting. The next starts at 8.
    EXPECT_TRUE(box.Intersects(Bounds::FromCenter({8, 5, 0}, {2, 2, 0})));
    EXPECT_FALSE(box.Intersects(Bounds::FromCenter({9, 5, 0}, {2, 2, 0})));
}

TEST(Color, ReadsHexTextsAndBytes) {
    EXPECT_EQ(Color::Parse("#FF8000"), Color::FromBytes(255, 128, 0));
    EXPECT_EQ(Color::Parse("#ff800040"), Color::FromBytes(255, 128, 0, 64));
    for (const char* wrong : {"", "#", "FF8000", "#FF80", "#GG8000", "#FF80001", "#-F8000"})
        EXPECT_FALSE(Color::Parse(wrong)) << wrong;
    EXPECT_EQ(Color::FromBytes(1, 2, 3, 4).ToBytes(), 0x04030201u);
    // Channels are clamped first, so 2 becomes FF and -1 becomes 00; red sits in the lowest byte.
    EXPECT_EQ((Color{2, -1, 0.5f, 1}).ToBytes(), 0xFF8000FFu);
}
