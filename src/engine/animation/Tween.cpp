/*
 * Moves a value of an object from a start to an end over time. Prepare reuses or adds the
 * component and resets its settings, and Launch starts it. Advance then turns the seconds of a
 * frame into progress, Sample eases it, and Apply writes the value. Without a duration the end is
 * written at once, and the callbacks wait in a list shared by all tweens. There launches_ tells
 * whether an entry still belongs to the latest start.
 */
#include "engine/animation/Tween.h"
#include "engine/scene/Frame.h"
#include "engine/scene/Guard.h"

DESCRIBED(Tween)
DESCRIBED(TweenPosition)
DESCRIBED(TweenScale)
DESCRIBED(TweenAlpha)

namespace {
struct Instant {
    Ref<Tween> tween;
    int launch;
};
std::vector<Instant>& Instants() { // Without a duration: their callbacks are due in the next frame.
    static std::vector<Instant> tweens;
    return tweens;
}
std::vector<TweenAlpha::Target>& AlphaTargets() {
    static std::vector<TweenAlpha::Target> targets;
    return targets;
}
}

static const bool runs = (Frame::AddStep(FramePhase::EachFrame, &Tween::RunInstantCallbacks), true);

Tween* Tween::Prepare(SceneObject* object, const TypeInfo& type, float duration) {
    auto* tween = static_cast<Tween*>(object->GetComponent(type, true));
    if (!tween) tween = static_cast<Tween*>(object->AddComponent(type));
    // The component may come from an earlier use, so its settings are put back, and the callbacks
    // of the replaced tween are dropped without running.
    tween->duration = duration;
    tween->delay = 0;
    tween->method = Easing::Linear;
    tween->curve = {};
    tween->style = Style::Once;
    tween->usesGameTime = false;
    tween->onFinished.Clear();
    tween->TakeCurrentAsStart();
    return tween;
}

void Tween::Launch() {
    ++launches_;
    direction_ = 1;
    if (duration > 0) {
        ResetToStart();
        SetEnabled(true);
        return;
    }
    JumpToEnd();
    Instants().push_back({this, launches_});
}

void Tween::RunInstantCallbacks() {
    // The list is taken out first, so that a callback may start further instant tweens, which then
    // wait for the next run. An entry whose tween was started again has an outdated launch number
    // and is dropped.
    for (const Instant& instant : std::exchange(Instants(), {}))
        if (instant.tween && instant.tween->launches_ == instant.launch && instant.tween->GetObject()->IsActive())
            Guarded(instant.tween.Get(), "the end of a tween", [&] { instant.tween->RunCallbacks(); });
}

void Tween::RunCallbacks() {
    EventList callbacks = onFinished; // A copy: they may clear or change the list, or start this tween again.
    callbacks();
}

void Tween::OnShown() {
    startFrame_ = Time::FrameNumber();
}

void Tween::OnEachFrame() {
    if (startFrame_ != Time::FrameNumber()) Advance(usesGameTime ? Time::Delta() : Time::UnscaledDelta());
}

void Tween::Advance(float seconds) {
    // With a delay of 0.5, of which 0.4 has gone, a step of 0.3 first fills the missing 0.1; the
    // other 0.2 goes into the movement.
    if (const float left = delay - delayed_; left > float(Time::Tolerance)) {
        delayed_ += seconds;
        seconds -= left;
        if (seconds <= float(Time::Tolerance)) return;
    }
    const float tolerance = duration > 0 ? float(Time::Tolerance) / duration : 0;
    progress_ += direction_ * (duration > 0 ? seconds / duration : 1);
    const bool isAtEnd = direction_ > 0 ? progress_ >= 1 - tolerance : progress_ <= tolerance;
    if (!isAtEnd) return Sample(progress_, false);
    if (style == Style::Once) {
        progress_ = direction_ > 0 ? 1 : 0;
        Sample(progress_, true);
        // Before the callbacks, because one that starts this tween again would otherwise see it
        // switched off right after.
        SetEnabled(false);
        return RunCallbacks();
    }
    // Keeps the overshoot: 1.1 goes on at 0.1, and -0.1 on the way back at 0.9.
    if (style == Style::Loop)
        progress_ -= direction_;
    else {
        // Mirrors the overshoot: 1.1 becomes 0.9 and -0.1 becomes 0.1, each with the direction
        // reversed.
        progress_ = direction_ > 0 ? 2 - progress_ : -progress_;
        direction_ = -direction_;
    }
    Sample(Maths::Clamp01(progress_), false);
}

void Tween::Sample(float progress, bool isFinished) {
    if (Time::LoopsAreStill && style != Style::Once) progress = 0.5f;
    Apply(curve.keys.empty() ? Ease(method, progress) : curve.Evaluate(progress), isFinished);
}

// Goes on from the present progress without a reset. The new launch number cancels instant
// callbacks that still wait.
void Tween::PlayForward() {
    direction_ = 1;
    ++launches_;
    startFrame_ = Time::FrameNumber();
    SetEnabled(true);
}

void Tween::PlayBackward() {
    // Comes first, because PlayForward sets the direction to 1.
    PlayForward();
    direction_ = -1;
}

void Tween::ResetToStart() {
    progress_ = delayed_ = 0;
    startFrame_ = Time::FrameNumber();
    Sample(0, false);
}

// Runs no callbacks itself; Launch queues them after this call.
void Tween::JumpToEnd() {
    progress_ = 1;
    Sample(1, true);
    SetEnabled(false);
}

TweenPosition* TweenPosition::Begin(SceneObject* object, float duration, Vector3 to) {
    return Begin(object, duration, object->LocalPosition(), to);
}
TweenPosition* TweenPosition::Begin(SceneObject* object, float duration, Vector3 from, Vector3 to) {
    return Run<TweenPosition>(object, duration, from, to);
}
void TweenPosition::TakeCurrentAsStart() {
    from = GetObject()->LocalPosition();
}
void TweenPosition::TakeCurrentAsEnd() {
    to = GetObject()->LocalPosition();
}
void TweenPosition::Apply(float factor, bool) {
    GetObject()->SetLocalPosition(Between(from, to, factor));
}

TweenScale* TweenScale::Begin(SceneObject* object, float duration, Vector3 to) {
    return Begin(object, duration, object->LocalScale(), to);
}
TweenScale* TweenScale::Begin(SceneObject* object, float duration, Vector3 from, Vector3 to) {
    return Run<TweenScale>(object, duration, from, to);
}
void TweenScale::TakeCurrentAsStart() {
    from = GetObject()->LocalScale();
}
void TweenScale::TakeCurrentAsEnd() {
    to = GetObject()->LocalScale();
}
void TweenScale::Apply(float factor, bool) {
    GetObject()->SetLocalScale(Between(from, to, factor));
}

TweenAlpha* TweenAlpha::Begin(SceneObject* object, float duration, float to) {
    return Begin(object, duration, Read(*object), to);
}
TweenAlpha* TweenAlpha::Begin(SceneObject* object, float duration, float from, float to) {
    return Run<TweenAlpha>(object, duration, from, to);
}
void TweenAlpha::TakeCurrentAsStart() {
    from = Read(*GetObject());
}
void TweenAlpha::TakeCurrentAsEnd() {
    to = Read(*GetObject());
}
void TweenAlpha::Apply(float factor, bool) {
    // An easing curve may leave the range from 0 to 1, so a result of 1.1 is written as 1.
    Write(*GetObject(), Maths::Clamp01(Between(from, to, factor)));
}
void TweenAlpha::AddTarget(Target target) {
    AlphaTargets().push_back(std::move(target));
}
// The first target that returns a value wins, in the order of registration; an object that none of
// them knows counts as opaque.
float TweenAlpha::Read(SceneObject& object) {
    for (const Target& target : AlphaTargets())
        if (const auto alpha = target.read(object)) return *alpha;
    return 1;
}
void TweenAlpha::Write(SceneObject& object, float alpha) {
    for (const Target& target : AlphaTargets())
        if (target.write(object, alpha)) return;
}
