// Views that move their content under the finger, and springs that bring things into place.
#pragma once
#include "engine/widgets/Panel.h"

class ScrollView : public Component { // on a clipping panel, above its content
public:
    enum class Movement { Horizontal, Vertical, Unrestricted, Custom };
    DESCRIBE_NESTED_ENUM(Movement, Horizontal, Vertical, Unrestricted, Custom)
    enum class DragEffect { None, Momentum, MomentumAndSpring };
    DESCRIBE_NESTED_ENUM(DragEffect, None, Momentum, MomentumAndSpring)

    Movement movement = Movement::Horizontal;
    DragEffect dragEffect = DragEffect::MomentumAndSpring;
    Vector2 customMovement{1, 0};
    Pivot contentPivot = Pivot::TopLeft;
    bool restrictWithinPanel = true, disableDragIfFits = false;
    Ref<class ProgressBar> horizontalBar, verticalBar;

    Panel* GetPanel() const;
    const Bounds& ContentBounds(); // of active widgets, kept until invalidated
    void InvalidateBounds();
    bool CanMoveHorizontally();
    bool CanMoveVertically();

    void SetDragAmount(float x, float y, bool updateBars); // 0 to 1
    Vector2 DragAmount();
    void ResetPosition();
    bool RestrictWithinBounds(bool instantly, bool horizontally = true, bool vertically = true); // true: it moved
    // Every move goes through here: the local position shifts by the vector, the panel's clip offset by the opposite.
    virtual void MoveRelative(Vector3 relative);
    void MoveAbsolute(Vector3 worldVector);

    Vector3 momentum;
    CallbackList<> onDragStarted, onDragFinished, onMomentumMove, onStoppedMoving;
    bool IsDragging() const { return isPressed_ && isDragging_; }
    void Press(bool isDown); // by forwarders; code may release the finger's press, which ends the drag
    void Drag(Vector2 delta);

    void OnCreated() override;
    void OnShown() override;
    void OnHidden() override;
    void OnLateFrame() override;
    void OnPress(bool isDown) override { Press(isDown); }
    void OnDrag(Vector2 delta) override { Drag(delta); }

private:
    Bounds bounds_;
    bool boundsAreCurrent_ = false, isPressed_ = false, isDragging_ = false, isMoving_ = false;
    DESCRIBE(ScrollView, Component, movement, dragEffect, customMovement, contentPivot, restrictWithinPanel,
             disableDragIfFits, horizontalBar, verticalBar)
};

// On a cell or button: passes its drags to the scroll view among its parents.
class DragForwarder : public Component {
public:
    Ref<ScrollView> scrollView;
    void OnParentChanged() override;
    void OnPress(bool isDown) override;
    void OnDrag(Vector2 delta) override;
    DESCRIBE(DragForwarder, Component, scrollView)
};

// Each frame the rest of the way shrinks by exp(−strength × time). Within half a unit it arrives, disables itself and
// runs its callback. Starting again replaces target and callback.
class SpringBase : public Component {
public:
    Vector3 target;
    float strength = 10;
    CallbackList<> onFinished;
    void OnEachFrame() override;
    DESCRIBE(SpringBase, Component, target, strength)

protected:
    virtual void MoveTo(Vector3 localPosition) = 0;
};
class PanelSpring : public SpringBase { // moves the panel's clip offset along, but not through the relative move
public:
    static PanelSpring* Begin(SceneObject* view, Vector3 target, float strength);
    DESCRIBE(PanelSpring, SpringBase)

protected:
    void MoveTo(Vector3 localPosition) override;
};
class PositionSpring : public SpringBase {
public:
    static PositionSpring* Begin(SceneObject* object, Vector3 target, float strength);
    DESCRIBE(PositionSpring, SpringBase)

protected:
    void MoveTo(Vector3 localPosition) override;
};

// A drag on it moves a target inside a content rectangle and a panel's region. A tap stays a tap.
class DragObject : public Component {
public:
    enum class Effect { None, Momentum, MomentumAndSpring };
    DESCRIBE_NESTED_ENUM(Effect, None, Momentum, MomentumAndSpring)

    Ref<SceneObject> target;
    Ref<Panel> panelRegion;
    Ref<Widget> contentRect;
    Effect dragEffect = Effect::MomentumAndSpring;
    float momentumAmount = 35;
    Vector3 dragMovement{1, 1, 0}; // how far the target follows on each axis
    bool restrictWithinPanel = true;
    void UpdateBounds();
    void StopMomentum();

    void OnHidden() override;
    void OnPress(bool isDown) override;
    void OnDrag(Vector2 delta) override;
    void OnLateFrame() override;

private:
    Bounds bounds_;
    Vector3 momentum_;
    bool isPressed_ = false;
    DESCRIBE(DragObject, Component, target, panelRegion, contentRect, dragEffect, momentumAmount, dragMovement,
             restrictWithinPanel)
};
