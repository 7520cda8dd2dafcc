// A number that moves smoothly from one value to another, for widgets that show it.
#pragma once
#include "engine/animation/Tween.h"
#include "engine/base/Delegate.h"

class TweenValue : public Tween {
public:
    float from = 0, to = 1;
    bool isClamped = true; // Else a curve can carry it beyond its ends.
    Delegate<void(float)> onValue;

    static TweenValue* Begin(SceneObject* object, float duration, float from, float to, Delegate<void(float)> onValue);

protected:
    void Apply(float factor, bool isFinished) override;
    DESCRIBE(TweenValue, Tween, from, to, isClamped)
};
