/*
 * Moves scene objects along cubic or quadratic curves, or between two places and sizes. A Begin
 * function gets the mover from its object, fills in the points and starts it; for the curves,
 * OnEachFrame then turns elapsed time into an eased part and passes it to MoveTo. The end is
 * reported through Finish one frame after the object arrived. The tween of place and size goes
 * through Prepare and Launch instead and receives its factor in Apply.
 */
#include "engine/animation/Movers.h"
#include "engine/base/Random.h"
#include "engine/scene/Frame.h"

DESCRIBED(CurveMover)
DESCRIBED(BezierMover)
DESCRIBED(BezierQuadratic)
DESCRIBED(TweenPositionScale)

void CurveMover::Start(float seconds, const Curve& easing) {
    duration = seconds;
    curve = easing;
    elapsed_ = 0;
    // Remembered so that OnEachFrame can stop the move once the number has changed.
    use_ = UseNumber();
    isAtEnd_ = false;
    SetEnabled(true);
}

void CurveMover::OnEachFrame() {
    // Switches off without calling Finish, so a move cut short this way does not report its end.
    if (elapsed_ < 0 || use_ != UseNumber()) return SetEnabled(false);
    if (isAtEnd_) {
        // Must come before Finish: the callback may start the next move, which enables the mover
        // again.
        SetEnabled(false);
        return Finish();
    }
    BeforeStep();
    elapsed_ += Time::Delta();
    // With a duration of 0 the first step is already the end, and the division below is not
    // reached.
    isAtEnd_ = elapsed_ >= duration - float(Time::Tolerance);
    const float part = isAtEnd_ ? 1 : elapsed_ / duration;
    // A curve without keys means even speed.
    MoveTo(curve.keys.empty() ? part : curve.Evaluate(part));
}

// ---- Cubic ----

BezierMover* BezierMover::BeginWithControlPoints(SceneObject* object, float duration, Vector3 control0,
                                                 Vector3 control1, Vector3 end, const Curve& curve, Action onFinish) {
    // If the object already has such a mover, the new move takes it over, and the onFinish of the
    // unfinished one is dropped without being called.
    auto* mover = object->GetOrAdd<BezierMover>();
    mover->StartWithControlPoints(duration, control0, control1, end, curve, std::move(onFinish));
    return mover;
}
BezierMover* BezierMover::BeginFigure(SceneObject* object, BezierFigure figure, float duration, Vector3 end,
                                      const Curve& curve, Action onFinish) {
    auto* mover = object->GetOrAdd<BezierMover>();
    mover->StartFigure(figure, duration, end, curve, std::move(onFinish));
    return mover;
}
BezierMover* BezierMover::BeginRandom(SceneObject* object, float duration, Vector3 end, const Curve& curve,
                                      Action onFinish) {
    auto* mover = object->GetOrAdd<BezierMover>();
    mover->StartRandom(duration, end, curve, std::move(onFinish));
    return mover;
}

// Takes the object's present local position as the start, so `end` must be local too. It has to
// run before the control points are set, because figures and random ways derive theirs from
// posStart and posEnd.
void BezierMover::Begin(float seconds, Vector3 end, const Curve& easing, Action finished) {
    posStart = lastPosition_ = GetObject()->LocalPosition();
    posEnd = end;
    onFinish_ = std::move(finished);
    Start(seconds, easing);
}
void BezierMover::StartWithControlPoints(float seconds, Vector3 control0, Vector3 control1, Vector3 end,
                                         const Curve& easing, Action finished) {
    Begin(seconds, end, easing, std::move(finished));
    pos0 = control0;
    pos1 = control1;
}
void BezierMover::StartFigure(BezierFigure figure, float seconds, Vector3 end, const Curve& easing, Action finished) {
    Begin(seconds, end, easing, std::move(finished));
    TakeFigure(figure);
}
void BezierMover::StartRandom(float seconds, Vector3 end, const Curve& easing, Action finished) {
    Begin(seconds, end, easing, std::move(finished));
    // Only the first control point is random; the second has a fixed offset from the start,
    // wherever the end is.
    pos0 = posStart + Vector3{Random::Range(-200.0f, 200.0f), Random::Range(-100.0f, 100.0f)};
    pos1 = posStart + Vector3{200, 300};
}

// A way that is rather level bends upwards, a rather steep one to the right.
void BezierMover::TakeFigure(BezierFigure figure) {
    if (figure == BezierFigure::RANDOM) {
        const auto near = [](Vector3 p) {
            return p + Vector3{Random::Range(-200.0f, 200.0f), Random::Range(-100.0f, 100.0f)};
        };
        pos0 = near(posStart);
        pos1 = near(posEnd);
        return;
    }
    const Vector3 way = posEnd - posStart;
    const bool isLevel = std::abs(way.x) >= std::abs(way.y);
    const bool isLeftOfWay = isLevel ? way.x >= 0 : way.y < 0;
    // A quarter turn of the way, to the side chosen above. Both (100, 0) and (-100, 0) give (0,
    // 100), and both (0, 100) and (0, -100) give (100, 0).
    const Vector3 side = isLeftOfWay ? Vector3{-way.y, way.x, way.z} : Vector3{way.y, -way.x, way.z};
    // A fifth of the way's length, at most 200: a way of 400 bends by 80, and from 1000 on the
    // bend stays the same.
    const Vector3 bend = side.Normalized() * std::min(200.0f, 0.2f * way.Length());
    pos0 = posStart + bend;
    // An S puts the second control point on the other side of the way; other figures keep both on
    // one side and make an arc.
    pos1 = figure == BezierFigure::FigureS ? posEnd - bend : posEnd + bend;
}

Vector3 BezierMover::EvaluateCubic(float part, Vector3 p0, Vector3 p1, Vector3 p2, Vector3 p3) {
    // Clamped, so an easing that overshoots stops at the end point instead of leaving the curve.
    const float t = Maths::Clamp01(part), s = 1 - t;
    return p0 * (s * s * s) + p1 * (3 * s * s * t) + p2 * (3 * s * t * t) + p3 * (t * t * t);
}

void BezierMover::MoveTo(float part) {
    const Vector3 position = Evaluate(part);
    GetObject()->SetLocalPosition(position);
    if (!IsRotate) return;
    const Vector3 step = position - lastPosition_;
    // A step of no length has no direction, so the object keeps its rotation. Otherwise its y axis
    // is turned along the step: (0, 1) gives 0 degrees, (1, 0) gives -90.
    if (step.LengthSquared() > 0)
        GetObject()->SetRotation(
            Quaternion::FromAxis({0, 0, 1}, -std::atan2(step.x, step.y) * Maths::RadiansToDegrees));
    lastPosition_ = position;
}

void BezierMover::Finish() {
    // Emptied before the call, so that a move started inside can set its own onFinish_ without
    // losing it afterwards.
    std::exchange(onFinish_, {})();
}

// ---- Quadratic ----

BezierQuadratic* BezierQuadratic::BeginWithControlPoint(SceneObject* object, float duration, Vector3 middle,
                                                        Vector3 end, const Curve& curve, Action onStep, Action onFinish,
                                                        bool inWorld) {
    auto* mover = object->GetOrAdd<BezierQuadratic>();
    // The start is read in the space in which MoveTo will write; `middle` and `end` must be given
    // in that space as well.
    mover->start_ = inWorld ? object->Position() : object->LocalPosition();
    mover->middle_ = middle;
    mover->end_ = end;
    mover->onStep = std::move(onStep);
    mover->onFinish_ = std::move(onFinish);
    mover->inWorld_ = inWorld;
    mover->Start(duration, curve);
    return mover;
}
BezierQuadratic* BezierQuadratic::BeginRandom(SceneObject* object, float duration, Vector3 end, const Curve& curve,
                                              Action onStep, Action onFinish, bool inWorld) {
    auto* mover =
        BeginWithControlPoint(object, duration, {}, end, curve, std::move(onStep), std::move(onFinish), inWorld);
    // Replaces the empty middle passed above. It can only be chosen now, as it depends on the
    // start, the end and the space just stored.
    mover->TakeRandomMiddle();
    return mover;
}

// Swings back before it sets out.
void BezierQuadratic::TakeRandomMiddle() {
    const float x = start_.x + (end_.x - start_.x) * Random::Range(0.0f, 1.0f);
    const float back = inWorld_ ? 0 : Random::Range(0.0f, 200.0f);
    // The middle lies beyond the start, away from the end: from y 0 to 300 with 50 back it is at
    // -50. In the world it stays level with the start.
    middle_ = {x, start_.y < end_.y ? start_.y - back : start_.y + back, start_.z};
}

// Unlike the cubic one this does not clamp, so a part above 1 gives a point past the end.
Vector3 BezierQuadratic::EvaluateQuadratic(float part, Vector3 p0, Vector3 p1, Vector3 p2) {
    const float rest = 1 - part;
    return p0 * (rest * rest) + p1 * (2 * rest * part) + p2 * (part * part);
}

void BezierQuadratic::MoveTo(float part) {
    inWorld_ ? GetObject()->SetPosition(Evaluate(part)) : GetObject()->SetLocalPosition(Evaluate(part));
}

void BezierQuadratic::Finish() {
    const Action finished = onFinish_; // Copied, because it may start the next move.
    finished();
}

// ---- Place and size ----

TweenPositionScale* TweenPositionScale::Begin(SceneObject* object, float duration, Place to) {
    auto* tween = Prepare<TweenPositionScale>(object, duration);
    tween->to = to;
    tween->Launch();
    return tween;
}
void TweenPositionScale::TakeCurrentAsStart() {
    from = {GetObject()->LocalPosition(), GetObject()->LocalScale()};
}
void TweenPositionScale::TakeCurrentAsEnd() {
    to = {GetObject()->LocalPosition(), GetObject()->LocalScale()};
}
void TweenPositionScale::Apply(float factor, bool) {
    // The target is shifted back by half of the growth: with a scale from 1 to 3 and a target of
    // 100, the object ends at 99. With equal scales it ends exactly at to.position.
    const Vector3 end = to.position - (to.scale - from.scale) * 0.5f;
    GetObject()->SetLocalPosition(Between(from.position, end, factor));
    GetObject()->SetLocalScale(Between(from.scale, to.scale, factor));
}
