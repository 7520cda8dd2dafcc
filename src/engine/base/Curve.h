// Curves drawn through keys, and the fixed easings of tweens.
#pragma once
#include "engine/base/Reflect.h"

struct CurveKey {
    float time = 0, value = 0;
    float inTangent = 0, outTangent = 0; // Slopes towards and away from the key.

    bool operator==(const CurveKey&) const = default;
    DESCRIBE_RECORD(CurveKey, void, time, value, inTangent, outTangent)
};

// Cubic between the keys, constant outside them. Results may leave the range of the keys: callers clamp.
struct Curve {
    std::vector<CurveKey> keys; // Sorted by time.

    float Evaluate(float time) const; // 0 without keys.
    static const Curve& Linear();     // (0, 0) to (1, 1).

    bool operator==(const Curve&) const = default;
    DESCRIBE_RECORD(Curve, void, keys)
};

enum class Easing { Linear, EaseIn, EaseOut, EaseInOut, BounceIn };
DESCRIBE_ENUM(Easing, Linear, EaseIn, EaseOut, EaseInOut, BounceIn)
float Ease(Easing easing, float progress); // progress and result from 0 to 1.
