// The five fruits of the board, as eyes see them that lack one kind of cones, or all.
#include "engine/render/ImageEffects.h"
#include <gtest/gtest.h>

namespace {
using Matrix3 = std::array<Vector3, 3>;
// Values as a screen stores them, not linear light: the help is applied to them first, and ToLight
// comes after it.
constexpr Vector3 Fruits[] = {
    {0.80f, 0.30f, 0.32f}, {0.91f, 0.68f, 0.25f}, {0.42f, 0.71f, 0.35f}, {0.32f, 0.55f, 0.85f}, {0.66f, 0.40f, 0.82f}};

// Multiplies by rows and cuts each result to 0..1, so a help that pushes two colors past the same
// limit gains nothing from it.
Vector3 Apply(const Matrix3& m, Vector3 v) {
    const auto row = [&](const Vector3& r) { return Maths::Clamp01(r.x * v.x + r.y * v.y + r.z * v.z); };
    return {row(m[0]), row(m[1]), row(m[2])};
}
template <class F> Vector3 Each(Vector3 v, F change) {
    return {change(v.x), change(v.y), change(v.z)};
}
// Undoes the sRGB curve, which is straight near black and a power above that: 0.5 becomes about
// 0.21.
Vector3 ToLight(Vector3 v) {
    return Each(v, [](float c) { return c <= 0.04045f ? c / 12.92f : std::pow((c + 0.055f) / 1.055f, 2.4f); });
}
// Where distances are as large as they look.
Vector3 ToLab(Vector3 light) {
    // White has the sums 0.9505, 1 and 1.089, so after the divisions all three roots are 1 and the
    // result is {100, 0, 0}. Below the threshold a straight line replaces the cube root, which is
    // too steep near 0.
    const auto root = [](float t) { return t > 0.008856f ? std::cbrt(t) : 7.787f * t + 16 / 116.0f; };
    const float x = root((0.4124f * light.x + 0.3576f * light.y + 0.1805f * light.z) / 0.9505f);
    const float y = root(0.2126f * light.x + 0.7152f * light.y + 0.0722f * light.z);
    const float z = root((0.0193f * light.x + 0.1192f * light.y + 0.9505f * light.z) / 1.089f);
    return {116 * y - 16, 500 * (x - y), 200 * (y - z)};
}
// The pair that is hardest to tell apart decides, so a help cannot win by spreading colors that
// were already distinct. The eye matrix works on light, hence the order: help, ToLight, eye,
// ToLab.
float WorstPair(const Matrix3& eye, const Matrix3& help) {
    float least = 1000;
    for (const Vector3& a : Fruits)
        for (const Vector3& b : Fruits)
            if (&a != &b)
                least = std::min(
                    least,
                    (ToLab(Apply(eye, ToLight(Apply(help, a)))) - ToLab(Apply(eye, ToLight(Apply(help, b))))).Length());
    return least;
}
}

TEST(ColorHelpTest, MakesTheFruitsEasierToTellApart) {
    const Matrix3 none = Graphics::ColorHelp(ColorBlindMode::Normal);
    // The weights of lightness, which add up to 1. Used for all three rows they give equal
    // channels, so only differences in lightness remain.
    const Vector3 light{0.2126f, 0.7152f, 0.0722f};
    const struct {
        ColorBlindMode full, partly;
        Matrix3 eye; // Machado, Oliveira and Fernandes, 2009.
    } eyes[] = {
        {ColorBlindMode::Protanopia,
         ColorBlindMode::Protanomaly,
         {{{0.152f, 1.053f, -0.205f}, {0.115f, 0.786f, 0.099f}, {-0.004f, -0.048f, 1.052f}}}},
        {ColorBlindMode::Deuteranopia,
         ColorBlindMode::Deuteranomaly,
         {{{0.367f, 0.861f, -0.228f}, {0.280f, 0.673f, 0.047f}, {-0.012f, 0.043f, 0.969f}}}},
        {ColorBlindMode::Tritanopia,
         ColorBlindMode::Tritanomaly,
         {{{1.256f, -0.077f, -0.179f}, {-0.078f, 0.931f, 0.148f}, {0.005f, 0.691f, 0.304f}}}},
        {ColorBlindMode::Achromatopsia, ColorBlindMode::Achromatomaly, {light, light, light}},
    };
    // The partial mode is measured with the matrix of the full one too, and therefore has to gain
    // less: 1.2 times the distance instead of twice.
    for (const auto& [full, partly, eye] : eyes) {
        const float before = WorstPair(eye, none);
        EXPECT_GT(WorstPair(eye, Graphics::ColorHelp(full)), before * 2) << int(full);
        EXPECT_GT(WorstPair(eye, Graphics::ColorHelp(partly)), before * 1.2f) << int(partly);
    }
}
