// Views that move their content under the finger, and springs that bring things into place.
#pragma once
#include "engine/widgets/Panel.h"

class ProgressBar;

enum class DragEffect { None, Momentum, MomentumAndSpring };
DESCRIBE_ENUM(DragEffect, None, Momentum, MomentumAndSpring)

class ScrollView : public Component { // Stands on a clipping panel, above its content.
public:
    enum class Movement { Horizontal, Vertical, Unrestricted, Custom };
    DESCRIBE_NESTED_ENUM(Movement, Horizontal, Vertical, Unrestricted, Custom)

    Movement movement = Movement::Vertical;
    Vector2 customMovement{1, 0};
    DragEffect dragEffect = DragEffect::MomentumAndSpring;
    Pivot contentPivot = Pivot::TopLeft; // The place of content that is smaller than the view.
    bool restrictWithinPanel = true;
    MaybeRef<ProgressBar> horizontalBar, verticalBar;
    Ref<Widget> content; // Set by code: the box that counts as the content; empty: all widgets below.

    Panel* GetPanel() const { return Get<Panel>(); }
    const Bounds& ContentBounds(); // Encloses the active widgets in this object's space; kept until invalidated.
    void InvalidateBounds() { boundsAreCurrent_ = false; }
    Rect ClearRegion() const;   // The panel's region without its soft edges.
    bool CanMoveHorizontally(); // False when the content fits.
    bool CanMoveVertically();

    void SetDragAmount(float x, float y, bool updateBars); // 0 left and top, 1 right and bottom.
    Vector2 WayTo(float x, float y);                       // The movement that brings the content to such an amount.
    Vector2 DragAmount();
    void ResetPosition(); // Done by itself once there is content, unless code has moved it by then.
    // True if it has to move.
    bool RestrictWithinBounds(bool instantly, bool horizontally = true, bool vertically = true);
    virtual void MoveRelative(Vector3 relative); // Called for the finger, its momentum, and the way back into bounds.
    void MoveTo(Vector3 localPosition); // Every movement ends here: the panel's clip offset shifts by the opposite.

    Vector3 momentum; // Units a second.
    CallbackList<> onDragStarted, onDragFinished, onStoppedMoving;
    inline static CallbackList<> onAnyMoved; // Told in the fixed step after any view's content has moved.
    bool IsDragging() const { return isDragging_; }
    void Press(bool isDown); // Code may release the finger's press, which ends the drag.
    void Drag(Vector2 delta);
    void TurnWheel(float notches); // Up is positive, towards the beginning.
    void TurnPages(float count);   // Down is positive. Infinity: to the end.
    void DragThumb(Vector2 delta); // Of a bar: from end to end it leads through the whole content.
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
    Vector2 WayBack(); // The movement that would bring the content back into the view.
    Vector2 WayOn(Vector2 rest, float units);

    Bounds bounds_;
    Vector3 dragged_; // Distance in this frame.
    Vector3 seenAt_;  // Place in the last fixed step.
    Vector3 createdAt_;
    bool boundsAreCurrent_ = false, isPressed_ = false, isDragging_ = false, isMoving_ = false;
    bool wasHiddenMoving_ = false;
    DESCRIBE(ScrollView, Component, movement, customMovement, dragEffect, contentPivot, restrictWithinPanel,
             horizontalBar, verticalBar)
};

// On a cell or button: passes its drags to a scroll view.
class DragForwarder : public Component {
public:
    MaybeRef<ScrollView> scrollView; // Empty: the nearest one above.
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

class ScrollThumb : public Component { // On the thumb of a scroll view's bar.
public:
    Ref<ScrollView> scrollView;
    void OnDrag(Vector2 delta) override { scrollView->DragThumb(delta); }
    DESCRIBE(ScrollThumb, Component, scrollView)
};

// Each frame the rest of the way shrinks by exp(−strength × time). Within half a unit it arrives, switches itself off
// and then runs its callbacks. Starting again replaces target and callbacks.
class SpringBase : public Component {
public:
    Vector3 target; // Local.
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
class PanelSpring : public SpringBase { // Pulls a scroll view, but not through its relative move.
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
    MaybeRef<Widget> contentRect; // Empty: all widgets below the target.
    DragEffect dragEffect = DragEffect::MomentumAndSpring;
    Vector2 dragMovement{1, 1}; // Share of the finger's movement on each axis.
    bool restrictWithinPanel = true;

    void UpdateBounds(); // After the content's size or the region has changed: brings the target back into bounds.
    void StopMomentum(); // Also stops the spring that pulls it back.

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
