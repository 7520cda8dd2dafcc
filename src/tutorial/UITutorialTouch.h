// Takes the player's taps while a lesson points at something.
#pragma once
#include "engine/scene/Component.h"

class BoxCollider;
class Camera;
class EventCatcher;
class TweenPosition;
class UIFindableObject;
class Widget;

enum class TutorialTargetMarkType { None, Touch, Arrow, Max };

class UITutorialTarget : public Component { // Marks a widget.
public:
    void SetTarget(Vector2 size, TutorialTargetMarkType mark, const Action& onClick);
    void ShowMark(TutorialTargetMarkType mark);
    void OnClicked_Target();

private:
    Ref<Widget> touchWidget;
    Ref<BoxCollider> boxCollider;
    std::vector<Ref<SceneObject>> objFocus; // One object for each mark.
    Ref<TweenPosition> tweenArrowPosition;
    Action clickAction_;
    DESCRIBE(UITutorialTarget, Component, touchWidget, boxCollider, objFocus, tweenArrowPosition, OnClicked_Target)
};

// An invisible area over the focused widget, or over cells of the board.
class UITutorialTouchAreaView : public Component {
public:
    void SetAreaActive(bool on);
    void ShowTouchArea(Vector2 size, Vector2 center, Vector3 position); // Sizes and places of the world.
    void SetTarget(UIFindableObject* target, Camera* camera);           // Taps are passed on to the target.
    void PlaceOnTarget(UIFindableObject* target, Camera* camera, Vector3 position);
    void AddClickAction(const Action& action); // Called before the target is pressed.
    void ShowForTarget(UIFindableObject* target, Camera* camera, Vector3 position, const Action& action);
    void ShowDragArea(Vector3 middle, Vector2 size);
    void ResetArea();
    void FollowTarget(const Camera& overlay);
    void OnClicked_Target();

    UIFindableObject* GetTarget() const;
    bool IsAreaActive() const;
    Vector3 dragStartPosition, dragEndPosition; // Ends of the last swipe, in the world.
    bool isDragging = false;

private:
    void SetAreaSize(Vector2 size, float scale = 1);
    void PlaceArea(Vector3 position, Vector2 center);
    void OnDragStart_Area();
    void OnDragEnd_Area();

    Ref<EventCatcher> eventTriggerTouchArea;
    Ref<BoxCollider> boxColliderTutorial;
    Ref<UIFindableObject> target_;
    Ref<Camera> targetCamera_;
    DESCRIBE(UITutorialTouchAreaView, Component, eventTriggerTouchArea, boxColliderTutorial, OnClicked_Target)
};
