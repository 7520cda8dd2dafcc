/*
 * Passes a number between two ends to a callback whenever the tween applies a factor. Begin sets
 * the fields before Launch, because Launch shows the start at once.
 */
#include "engine/animation/TweenValue.h"

DESCRIBED(TweenValue)

TweenValue* TweenValue::Begin(SceneObject* object, float duration, float from, float to,
                              Delegate<void(float)> onValue) {
    auto* tween = Prepare<TweenValue>(object, duration);
    tween->from = from;
    tween->to = to;
    tween->isClamped = true;
    tween->onValue = std::move(onValue);
    tween->usesGameTime = true;
    tween->Launch();
    return tween;
}

void TweenValue::Apply(float factor, bool) {
    onValue(Between(from, to, isClamped ? Maths::Clamp01(factor) : factor));
}
