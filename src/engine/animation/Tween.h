// Movements from one value to another. Enabled means running.
//
//     TweenScale::Begin(frame, 0.25f, {1, 1, 1})->method = Easing::…;
#pragma once
#include "engine/base/Curve.h"
#include "engine/scene/Component.h"
#include "engine/scene/EventList.h"

class Tween : public Component {
public:
    enum class Style { Once, Loop, PingPong };
    DESCRIBE_NESTED_ENUM(Style, Once, Loop, PingPong)

    float delay = 0, duration = 1;
    Easing method = Easing::Linear;
    Curve curve; // in place of the method, when it has keys
    Style style = Style::Once;
    bool usesGameTime = false; // else real time: the interface moves while the game stands still
    EventList onFinished;      // run from a copy, after the exact end value was written and the tween disabled itself

    float Progress() const { return progress_; }
    void PlayForward();
    void PlayBackward();
    void ResetToStart(); // progress 0, start value applied
    void JumpToEnd();
    void Sample(float progress, bool isFinished);

    virtual void TakeCurrentAsStart() {}
    virtual void TakeCurrentAsEnd() {}

    void OnShown() override;
    void OnEachFrame() override;
    static constexpr int HookOrder = 0;

protected:
    virtual void Apply(float factor, bool isFinished) = 0; // the factor is not clamped

    // The object's tween of this kind, or a new one, reset: from the present value, real time kept as chosen, running.
    template <class T> static T* BeginAs(SceneObject* object, float duration) {
        return static_cast<T*>(BeginAs(object, T::StaticType(), duration));
    }
    static Tween* BeginAs(SceneObject* object, const TypeInfo& type, float duration);

private:
    float progress_ = 0, elapsed_ = 0;
    int direction_ = 1, startFrame_ = -1;
    bool hasStarted_ = false;
    DESCRIBE(Tween, Component, delay, duration, method, curve, style, usesGameTime, onFinished)
};

class TweenPosition : public Tween { // local
public:
    Vector3 from, to;
    static TweenPosition* Begin(SceneObject* object, float duration, Vector3 to);
    static TweenPosition* Begin(SceneObject* object, float duration, Vector3 from,
                                Vector3 to); // the start shows at once
    void TakeCurrentAsStart() override;
    void TakeCurrentAsEnd() override;

protected:
    void Apply(float factor, bool isFinished) override;
    DESCRIBE(TweenPosition, Tween, from, to)
};

class TweenScale : public Tween { // local
public:
    Vector3 from{1, 1, 1}, to{1, 1, 1};
    static TweenScale* Begin(SceneObject* object, float duration, Vector3 to);
    static TweenScale* Begin(SceneObject* object, float duration, Vector3 from, Vector3 to);
    void TakeCurrentAsStart() override;
    void TakeCurrentAsEnd() override;

protected:
    void Apply(float factor, bool isFinished) override;
    DESCRIBE(TweenScale, Tween, from, to)
};

// Works on a widget with all below it, on a panel, on an object that only has widgets below it, and on a plain sprite
// renderer.
class TweenAlpha : public Tween {
public:
    float from = 1, to = 1;
    static TweenAlpha* Begin(SceneObject* object, float duration, float to);
    static TweenAlpha* Begin(SceneObject* object, float duration, float from, float to);
    void TakeCurrentAsStart() override;
    void TakeCurrentAsEnd() override;

    // How alpha is read and written on widgets and renderers; set by the layers that define them.
    struct Target {
        std::function<std::optional<float>(SceneObject&)> read;
        std::function<bool(SceneObject&, float)> write;
    };
    static void AddTarget(Target target);

protected:
    void Apply(float factor, bool isFinished) override;
    DESCRIBE(TweenAlpha, Tween, from, to)
};
