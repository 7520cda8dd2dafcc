// Views that move their content under the finger, and springs that bring things into place.
#pragma once
#include "engine/widgets/Panel.h"

class ProgressBar;

enum class DragEffect { None, Momentum, MomentumAndSpring };
DESCRIBE_ENUM(DragEffect, None, Momentum, MomentumAndSpring)

class ScrollView : public Component { // stands on a clipping panel, above its content
public:
    enum class Movement { Horizontal, Vertical, Unrestricted, Custom };
    DESCRIBE_NESTED_ENUM(Movement, Horizontal, Vertical, Unrestricted, Custom)

    Movement movement = Movement::Vertical;
    Vector2 customMovement{1, 0};
    DragEffect dragEffect = DragEffect::MomentumAndSpring;
    Pivot contentPivot = Pivot::TopLeft; // the place of content that is smaller than the view
    bool restrictWithinPanel = true;
    MaybeRef<ProgressBar> horizontalBar, verticalBar;
    Ref<Widget> content; // set by code: the box that counts as the content; empty: all widgets below

    Panel* GetPanel() const { return Get<Panel>(); }
    const Bounds& ContentBounds(); // encloses the active widgets in this object's space; kept until invalidated
    void InvalidateBounds() { boundsAreCurrent_ = false; }
    bool CanMoveHorizontally(); // false when the content fits
    bool CanMoveVertically();

    void SetDragAmount(float x, float y, bool updateBars); // 0 left and top, 1 right and bottom
    Vector2 WayTo(float x, float y);                       // the movement that brings the content to such an amount
    Vector2 DragAmount();
    void ResetPosition(); // done by itself once there is content, unless code has moved it by then
    bool RestrictWithinBounds(bool instantly, bool horizontally = true, bool vertically = true); // true: it has to move
    virtual void MoveRelative(Vector3 relative); // called for the finger, its momentum, and the way back into bounds
    void MoveTo(Vector3 localPosition); // every movement ends here: the panel's clip offset shifts by the opposite

    Vector3 momentum; // units a second
    CallbackList<> onDragStarted, onDragFinished, onStoppedMoving;
    inline static CallbackList<> onAnyMoved; // told in the fixed step after any view's content has moved
    bool IsDragging() const { return isDragging_; }
    void Press(bool isDown); // code may release the finger's press, which ends the drag
    void Drag(Vector2 delta);
    void TurnWheel(float notches); // up is positive, and leads to the beginning
    void UpdateBars();

    void OnCreated() override;
    void OnShown() override;
    void OnHidden() override;
    void OnFixedStep() override;
    void OnLateFrame() override;
    void OnPress(bool isDown) override { Press(isDown); }
    void OnDrag(Vector2 delta) override { Drag(delta); }

private:
    friend struct NewViews;
    bool Moves(int axis) const;
    Rect ClearRegion() const; // the panel's region without its soft edges
    Vector2 WayBack();        // the movement that would bring the content back into the view

    Bounds bounds_;
    Vector3 dragged_; // distance in this frame
    Vector3 seenAt_;  // place in the last fixed step
    Vector3 createdAt_;
    bool boundsAreCurrent_ = false, isPressed_ = false, isDragging_ = false, isMoving_ = false;
    bool wasHiddenMoving_ = false;
    DESCRIBE(ScrollView, Component, movement, customMovement, dragEffect, contentPivot, restrictWithinPanel,
             horizontalBar, verticalBar)
};

// On a cell or button: passes its drags to a scroll view.
class DragForwarder : public Component {
public:
    MaybeRef<ScrollView> scrollView; // empty: the nearest one above
    void OnParentChanged() override { above_ = nullptr; }
    void OnPress(bool isDown) override;
    void OnDrag(Vector2 delta) override;
    void OnHidden() override;
    DESCRIBE(DragForwarder, Component, scrollView)

private:
    ScrollView* GetView() { return scrollView ? scrollView.Get() : above_.Get(); }

    Ref<ScrollView> above_;
    bool isPressed_ = false;
};

// Each frame the rest of the way shrinks by exp(−strength × time). Within half a unit it arrives, switches itself off
// and then runs its callbacks. Starting again replaces target and callbacks.
class SpringBase : public Component {
public:
    Vector3 target; // local
    float strength = 10;
    CallbackList<> onFinished;
    void OnEachFrame() override;
    DESCRIBE(SpringBase, Component, target, strength)

protected:
    virtual void MoveTo(Vector3 localPosition) { GetObject()->SetLocalPosition(localPosition); }
    template <class T> static T* BeginAs(SceneObject* object, Vector3 target, float strength) {
        T* spring = object->GetOrAdd<T>();
        spring->target = target;
        spring->strength = strength;
        spring->onFinished.Clear();
        spring->SetEnabled(true);
        return spring;
    }
};
class PanelSpring : public SpringBase { // pulls a scroll view, but not through its relative move
public:
    static PanelSpring* Begin(SceneObject* view, Vector3 target, float strength) {
        return BeginAs<PanelSpring>(view, target, strength);
    }

protected:
    void MoveTo(Vector3 localPosition) override;
    DESCRIBE(PanelSpring, SpringBase)
};
class PositionSpring : public SpringBase {
public:
    static PositionSpring* Begin(SceneObject* object, Vector3 target, float strength) {
        return BeginAs<PositionSpring>(object, target, strength);
    }
    DESCRIBE(PositionSpring, SpringBase)
};

// A drag on it moves a target, so that a content rectangle keeps covering a panel's region. A tap stays a tap.
class DragObject : public Component {
public:
    MaybeRef<SceneObject> target;
    MaybeRef<Panel> panelRegion;
    MaybeRef<Widget> contentRect; // empty: all widgets below the target
    DragEffect dragEffect = DragEffect::MomentumAndSpring;
    Vector2 dragMovement{1, 1}; // share of the finger's movement on each axis
    bool restrictWithinPanel = true;

    void UpdateBounds(); // after the content's size or the region has changed: brings the target back into bounds
    void StopMomentum(); // stops the spring that leads back, too

    void OnHidden() override;
    void OnPress(bool isDown) override;
    void OnDrag(Vector2 delta) override;
    void OnLateFrame() override;

private:
    Vector2 WayBack() const;
    void Move(Vector2 delta);
    Vector2 momentum_, dragged_;
    bool isPressed_ = false, isMoving_ = false;
    DESCRIBE(DragObject, Component, target, panelRegion, contentRect, dragEffect, dragMovement, restrictWithinPanel)
};
