/*
 * Evaluates curves through keys, turns Bezier points into such keys, and computes the fixed
 * easings. Evaluate finds the two keys around a time and uses the direct cubic when the weights
 * between them are the default, else a search. FillCurveFromBezier stores each control point as a
 * slope and a weight, from which Bezier places it again.
 */
#include "engine/base/Curve.h"

namespace {
float Hermite(const CurveKey& from, const CurveKey& to, float time) {
    const float length = to.time - from.time;
    const float t = (time - from.time) / length, t2 = t * t, t3 = t2 * t;
    // Tangents are slopes per unit of time, while t runs from 0 to 1, so they are multiplied by
    // the length.
    return (2 * t3 - 3 * t2 + 1) * from.value + (t3 - 2 * t2 + t) * length * from.outTangent +
           (3 * t2 - 2 * t3) * to.value + (t3 - t2) * length * to.inTangent;
}

// The slopes reach differently far, so that the time doesn't pass evenly along the curve.
float Bezier(const CurveKey& from, const CurveKey& to, float time) {
    const float length = to.time - from.time, wanted = (time - from.time) / length;
    const auto at = [](float t, float a, float b, float c, float d) {
        const float u = 1 - t;
        return u * u * u * a + 3 * u * u * t * b + 3 * u * t * t * c + t * t * t * d;
    };
    // Halves the range 20 times to find the t at which the curve has reached the wanted time, to
    // within a millionth. This relies on time rising with t, which holds while both weights lie
    // between 0 and 1.
    float low = 0, high = 1;
    for (int i = 0; i < 20; ++i) {
        const float middle = (low + high) / 2;
        (at(middle, 0, from.outWeight, 1 - to.inWeight, 1) < wanted ? low : high) = middle;
    }
    // An upright slope has no weight.
    const auto rise = [&](float weight, float tangent) { return weight > 0 ? weight * length * tangent : 0; };
    return at(low, from.value, from.value + rise(from.outWeight, from.outTangent),
              to.value - rise(to.inWeight, to.inTangent), to.value);
}

// Falls to the ground and bounces three times, each time lower: four arcs of one parabola.
float BounceOut(float t) {
    // The steepness is 2.75 squared, so the first arc reaches 1 just at t = 1 / 2.75. The second
    // starts half a unit from its center: 0.25 + 0.75 = 1, without a jump.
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
    // The first key later than the time. The key before it is therefore strictly earlier, and the
    // length that the cubics divide by is not 0, even when keys share a time.
    const auto next = std::ranges::upper_bound(keys, time, {}, &CurveKey::time);
    if (next == keys.begin()) return keys.front().value;
    if (next == keys.end()) return keys.back().value;
    // Weights of a third put the control points at 1/3 and 2/3 of the time, where time passes
    // evenly and no search is needed.
    const bool isEven = next[-1].outWeight == CurveKey().outWeight && next->inWeight == CurveKey().inWeight;
    return isEven ? Hermite(next[-1], *next, time) : Bezier(next[-1], *next, time);
}

void FillCurveFromBezier(Curve& curve, std::span<const Vector2> points) {
    if (points.size() < 4 || points.size() % 3 != 1)
        throw std::invalid_argument(fmt::format("a curve of 4, 7, 10 … points was expected, {} found", points.size()));
    curve.keys = {{points[0].x, points[0].y}};
    for (size_t i = 0; i + 3 < points.size(); i += 3) {
        const Vector2 start = points[i], end = points[i + 3];
        CurveKey key{end.x, end.y};
        // The last key still is this part's start; its outgoing side is known only now.
        curve.keys.back().outTangent = GetSlope(start, points[i + 1]);
        curve.keys.back().outWeight = GetWeight(start, points[i + 1], end.x - start.x);
        key.inTangent = GetSlope(points[i + 2], end);
        key.inWeight = GetWeight(points[i + 2], end, end.x - start.x);
        curve.keys.push_back(key);
    }
}

Curve CurveFromBezier(std::span<const Vector2> points) {
    Curve curve;
    FillCurveFromBezier(curve, points);
    return curve;
}

float GetSlope(Vector2 from, Vector2 to) {
    // Points above each other divide by 0. Their weight is then 0, so Bezier leaves this slope
    // out.
    return (to.y - from.y) / (to.x - from.x);
}
float GetWeight(Vector2 from, Vector2 to, float length) {
    return (to.x - from.x) / length;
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
