// The hand or arrow that points at a widget, and the hand that swaps two chips of the board.
#pragma once
#include "engine/scene/Component.h"
#include "tutorial/TutorialData.h"

class Camera;
class ClipPlayer;
class SpriteWidget;
class TweenPosition;

class UITutorialGuideView : public Component {
public:
    // A scale of 0 or less is taken for 1.
    void ShowAt(TutorialGuideKind kind, TutorialArrowDirection direction, SceneObject* target, Camera* camera,
                int offsetX, int offsetY, float scale);
    void PlaceGuide(TutorialGuideKind kind, TutorialArrowDirection direction, Vector3 place, Vector2 center,
                    Vector2 size, float scale);
    void ShowKind(TutorialGuideKind kind);             // Max hides all.
    void PlaySwap(Vector3 boardPlace, int dx, int dy); // The hand moves from a cell's middle to the next cell.
    void SetGuidePosition(Vector3 position);           // In the world.
    void ApplyOffset(float dx, float dy);
    void Clear();
    void Relayout(const Camera& overlay); // Call it when the screen has changed.

private:
    SceneObject* Guide(TutorialGuideKind kind) const;
    void PlaceArrow(SceneObject& guide, TweenPosition& tween, Vector3 way, float distance) const;

    std::vector<Ref<SceneObject>> objFocus; // One guide for each kind.
    Ref<SpriteWidget> spriteArrowVertical, spriteArrowHorizontal;
    Ref<TweenPosition> tweenArrowVerticalPosition, tweenArrowHorizontalPosition;
    int tweenOffsetPosition = 5; // How far arrows bob, in units.
    Ref<ClipPlayer> animationSwap;

    Ref<SceneObject> target_;
    Ref<Camera> camera_;
    Vector2 offset_;
    TutorialArrowDirection direction_ = TutorialArrowDirection::Max;
    TutorialGuideKind kind_ = TutorialGuideKind::Max;
    DESCRIBE(UITutorialGuideView, Component, objFocus, spriteArrowVertical, spriteArrowHorizontal,
             tweenArrowVerticalPosition, tweenArrowHorizontalPosition, tweenOffsetPosition, animationSwap)
};
