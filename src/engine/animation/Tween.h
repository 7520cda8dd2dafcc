// Movements from one value to another. Enabled means running.
//
//     TweenScale::Begin(frame, 0.25f, {1, 1, 1})->onFinished.Add({this, &Popup::OnOpened});
#pragma once
#include "engine/base/Curve.h"
#include "engine/scene/Component.h"
#include "engine/scene/EventList.h"
#include <functional>

class Tween : public Component {
public:
    enum class Style { Once, Loop, PingPong };
    DESCRIBE_NESTED_ENUM(Style, Once, Loop, PingPong)

    float delay = 0, duration = 1;
    Easing method = Easing::Linear;
    Curve curve; // Replaces the method when it has keys.
    Style style = Style::Once;
    bool usesGameTime = false; // Else real time: the interface moves while the game is paused.
    EventList onFinished;      // Run after the exact end value was written and the tween has disabled itself.

    float Progress() const { return progress_; }
    void PlayForward();
    void PlayBackward();
    void ResetToStart(); // Progress 0, start value applied.
    void JumpToEnd();    // Without callbacks.
    void Sample(float progress, bool isFinished);

    virtual void TakeCurrentAsStart() {}
    virtual void TakeCurrentAsEnd() {}

    // For the Begin operations of each kind: the object's tween of this kind, or a new one, with its settings reset and
    // the present value as its start. When start and end are set, Launch it. A running one is replaced without its
    // callbacks.
    template <class T> static T* Prepare(SceneObject* object, float duration) {
        return static_cast<T*>(Prepare(object, T::StaticType(), duration));
    }
    // The start shows at once. With a duration of 0 or less the end does, and the callbacks run in the next frame.
    void Launch();

    void OnShown() override;
    void OnEachFrame() override;
    static void RunInstantCallbacks();

protected:
    virtual void Apply(float factor, bool isFinished) = 0; // The factor is not clamped.

    template <class T, class Value> static T* Run(SceneObject* object, float duration, Value from, Value to) {
        T* tween = Prepare<T>(object, duration);
        tween->from = from;
        tween->to = to;
        tween->Launch();
        return tween;
    }
    // Exactly the second value at factor 1.
    template <class Value> static Value Between(const Value& from, const Value& to, float factor) {
        return from * (1 - factor) + to * factor;
    }

private:
    static Tween* Prepare(SceneObject* object, const TypeInfo& type, float duration);
    void Advance(float seconds);
    void RunCallbacks();

    float progress_ = 0, delayed_ = 0;
    int direction_ = 1, startFrame_ = -1, launches_ = 0;
    DESCRIBE(Tween, Component, delay, duration, method, curve, style, usesGameTime, onFinished)
};

class TweenPosition : public Tween { // Local.
public:
    Vector3 from, to;
    static TweenPosition* Begin(SceneObject* object, float duration, Vector3 to); // Starts at the present position.
    static TweenPosition* Begin(SceneObject* object, float duration, Vector3 from, Vector3 to);
    void TakeCurrentAsStart() override;
    void TakeCurrentAsEnd() override;

protected:
    void Apply(float factor, bool isFinished) override;
    DESCRIBE(TweenPosition, Tween, from, to)
};

class TweenScale : public Tween { // Local.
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

// On a widget with all below it, a panel, an object that only has widgets below it, or a plain sprite renderer.
class TweenAlpha : public Tween {
public:
    float from = 1, to = 1;
    static TweenAlpha* Begin(SceneObject* object, float duration, float to);
    static TweenAlpha* Begin(SceneObject* object, float duration, float from, float to);
    void TakeCurrentAsStart() override;
    void TakeCurrentAsEnd() override;

    // How the alpha of an object is found, by the layers that define widgets and renderers. Asked in the order added.
    struct Target {
        std::function<std::optional<float>(SceneObject&)> read;
        std::function<bool(SceneObject&, float)> write; // False: nothing of this layer.
    };
    static void AddTarget(Target target);
    static float Read(SceneObject& object); // 1 without a target.
    static void Write(SceneObject& object, float alpha);

protected:
    void Apply(float factor, bool isFinished) override;
    DESCRIBE(TweenAlpha, Tween, from, to)
};
