#include "engine/base/Curve.h"
#include "engine/base/Math.h"

namespace {
float Hermite(const CurveKey& from, const CurveKey& to, float time) {
    const float length = to.time - from.time;
    const float t = (time - from.time) / length, t2 = t * t, t3 = t2 * t;
    return (2 * t3 - 3 * t2 + 1) * from.value + (t3 - 2 * t2 + t) * length * from.outTangent +
           (3 * t2 - 2 * t3) * to.value + (t3 - t2) * length * to.inTangent;
}

// Falls to the ground and bounces three times, each time lower: four arcs of one parabola.
float BounceOut(float t) {
    constexpr float steepness = 7.5625f, unit = 1 / 2.75f;
    const auto arc = [&](float center, float ground) {
        const float d = t - center * unit;
        return steepness * d * d + ground;
    };
    if (t < unit) return arc(0, 0);
    if (t < 2 * unit) return arc(1.5f, 0.75f);
    if (t < 2.5f * unit) return arc(2.25f, 0.9375f);
    return arc(2.625f, 0.984375f);
}
}

float Curve::Evaluate(float time) const {
    if (keys.empty()) return 0;
    const auto next =
        std::upper_bound(keys.begin(), keys.end(), time, [](float t, const CurveKey& key) { return t < key.time; });
    if (next == keys.begin()) return keys.front().value;
    if (next == keys.end()) return keys.back().value;
    return Hermite(next[-1], *next, time);
}

const Curve& Curve::Linear() {
    static const Curve line{{{0, 0, 1, 1}, {1, 1, 1, 1}}};
    return line;
}

float Ease(Easing easing, float t) {
    switch (easing) {
    case Easing::EaseIn: return 1 - std::cos(t * Maths::Pi / 2);
    case Easing::EaseOut: return std::sin(t * Maths::Pi / 2);
    case Easing::EaseInOut: return (1 - std::cos(t * Maths::Pi)) / 2;
    case Easing::BounceIn: return 1 - BounceOut(1 - t);
    case Easing::Linear: break;
    }
    return t;
}
