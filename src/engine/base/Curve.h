// Curves drawn through keys, and the fixed easings of tweens.
#pragma once
#include "engine/base/Math.h"
#include "engine/base/Reflect.h"
#include <span>

struct CurveKey {
    float time = 0, value = 0;
    float inTangent = 0, outTangent = 0; // Slopes towards and away from the key.
    // How far the slopes reach, as parts of the way to the next key.
    float inWeight = 1.0f / 3, outWeight = 1.0f / 3;

    bool operator==(const CurveKey&) const = default;
    DESCRIBE_RECORD(CurveKey, void, time, value, inTangent, outTangent, inWeight, outWeight)
};

// Cubic between the keys, constant outside them. Results may leave the range of the keys: callers clamp.
struct Curve {
    std::vector<CurveKey> keys; // Sorted by time.

    float Evaluate(float time) const; // 0 without keys.
    static const Curve& Linear();     // (0, 0) to (1, 1).

    bool operator==(const Curve&) const = default;
    DESCRIBE_RECORD(Curve, void, keys)
};

// From a point and three more for each part: two that the curve bends towards, and the part's end. Another number of
// points throws std::invalid_argument.
void FillCurveFromBezier(Curve& curve, std::span<const Vector2> points);
Curve CurveFromBezier(std::span<const Vector2> points);
float GetSlope(Vector2 from, Vector2 to);
float GetWeight(Vector2 from, Vector2 to, float length); // The part of a length that lies between them.

enum class Easing { Linear, EaseIn, EaseOut, EaseInOut, BounceIn };
DESCRIBE_ENUM(Easing, Linear, EaseIn, EaseOut, EaseInOut, BounceIn)
float Ease(Easing easing, float progress); // Both run from 0 to 1.
