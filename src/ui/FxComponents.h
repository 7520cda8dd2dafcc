// Parts of effects and chips that their users set for each play.
#pragma once
#include "engine/scene/Component.h"
#include "util/Elements.h"

class AnimationClip;
class ClipPlayer;

// Stretches parts of an effect to the distance that it spans.
class FxChangeScaleComp : public Component {
public:
    void SetScale(Vector3 scale);

private:
    std::vector<Ref<SceneObject>> scaleTargetTrans;
    DESCRIBE(FxChangeScaleComp, Component, scaleTargetTrans)
};

// On the object of an effect that belongs to a screen: keeps it in step with the layout, which is smaller on screens
// higher than 16:9.
class FxInLayout : public Component {
public:
    static void Fit(SceneObject& effect); // For one that comes from the pool.
    void OnShown() override { OnEachFrame(); }
    void OnEachFrame() override { Fit(*GetObject()); } // The window may change its shape.
    DESCRIBE(FxInLayout, Component)
};

// On an object that grows in upright windows: the effects below it grow along.
class FxGrowth : public Component {
public:
    static float Above(const SceneObject& effect); // 1 without one.

private:
    float usual = 1; // The scale for which its effects are made.
    DESCRIBE(FxGrowth, Component, usual)
};

// Arrows towards any of the eight neighbours.
class FxDirectionControl : public Component {
public:
    float nextActionTime = 1; // Seconds until what they point at may happen.

    void HideAll();
    void SetDirection(Direction direction, bool isShown); // Sides, and the diagonals between them.

private:
    SceneObject* Arrow(Direction direction) const;
    Ref<SceneObject> objLeft, objRight, objTop, objBottom, objTopLeft, objTopRight, objBottomLeft, objBottomRight;
    DESCRIBE(FxDirectionControl, Component, nextActionTime, objLeft, objRight, objTop, objBottom, objTopLeft,
             objTopRight, objBottomLeft, objBottomRight)
};

// Plays a chip's clip for the new direction whenever the stage's gravity turns.
class GravityAnimationComp : public Component {
public:
    void SetAllDelays(float seconds) { delay_ = seconds; }
    void OnGravityChanged(Direction direction);

private:
    Sequence PlayAfter(float seconds);
    Ref<ClipPlayer> anim;
    AssetRef<AnimationClip> topAnimation, bottomAnimation, leftAnimation, rightAnimation;
    AssetRef<AnimationClip> chosen_;
    SequenceRef playing_;
    std::optional<Vector3> restPosition_;
    float delay_ = 0;
    DESCRIBE(GravityAnimationComp, Component, anim, topAnimation, bottomAnimation, leftAnimation, rightAnimation)
};
