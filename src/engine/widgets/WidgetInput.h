// Which object takes a touch, and the components that listen.
#pragma once
#include "engine/scene/Component.h"
#include "engine/scene/EventList.h"

class Camera;

class BoxCollider : public Component { // Independent of the widget's size; hit only while active.
public:
    Vector3 size{100, 100, 1}, center;
    float margin = 0; // Room for fingers on all sides.
    bool Covers(Vector2 worldPoint) const;

    void OnShown() override;
    void OnHidden() override;
    DESCRIBE(BoxCollider, Component, size, center, margin)
};
class FlatCollider : public Component { // Marks board cells: point queries find it, widget input doesn't.
public:
    Vector2 size{1, 1}, center;
    void OnShown() override;
    void OnHidden() override;
    DESCRIBE(FlatCollider, Component, size, center)
};

struct PointHit {
    Ref<FlatCollider> collider;
    Vector2 point, normal;
    float distance = 0, fraction = 0;
    explicit operator bool() const { return collider != nullptr; }
};

// On a camera: lets what it draws take touches. Off: drawn, but not touched.
class InputDispatcher : public Component {
public:
    DESCRIBE(InputDispatcher, Component)
};

// One finger at a time drives the widgets, or the mouse, which also hovers.
namespace WidgetInput {
SceneObject* HitAt(Vector2 pixel); // The object that a press there would reach, or null.
SceneObject* Pressed();
Vector2 PointerPosition();             // Pixels; the finger or mouse that drives the widgets.
Camera* CurrentCamera();               // Through which the last press or hover went.
void ReleasePress();                   // The finger lets go before it is lifted: no click follows.
void PassPressTo(SceneObject* object); // This object now gets the finger's events, not the pressed one.

// The front-most flat collider at a point of the world, on the layers of the mask.
PointHit FlatColliderAt(Vector2 worldPoint, unsigned layers = ~0u);
}

class EventCatcher : public Component { // Event lists in place of a class of its own.
public:
    EventList onClick, onPress, onRelease, onDragStart, onDragEnd;
    CallbackList<Vector2> onDrag;

    void OnClick() override { onClick(); }
    void OnPress(bool isDown) override { isDown ? onPress() : onRelease(); }
    void OnDragStart() override { onDragStart(); }
    void OnDrag(Vector2 delta) override { onDrag(delta); }
    void OnDragEnd() override { onDragEnd(); }
    DESCRIBE(EventCatcher, Component, onClick, onPress, onRelease, onDragStart, onDragEnd)
};
