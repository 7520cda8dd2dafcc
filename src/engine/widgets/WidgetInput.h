// Which object takes a touch, and the components that listen.
#pragma once
#include "engine/scene/Component.h"
#include "engine/scene/EventList.h"

class Camera;

class BoxCollider : public Component { // independent of the widget's size; hit only while active
public:
    Vector3 size{100, 100, 1}, center;
    DESCRIBE(BoxCollider, Component, size, center)
};
class FlatCollider : public Component { // of board cells: found by point queries, not by widget input
public:
    Vector2 size{1, 1}, offset;
    DESCRIBE(FlatCollider, Component, size, offset)
};

struct PointHit {
    Ref<FlatCollider> collider;
    Vector2 point, normal;
    float distance = 0, fraction = 0;
    explicit operator bool() const { return collider != nullptr; }
};

// On a camera: lets what it draws take touches. Off: still drawn, takes none.
class InputDispatcher : public Component {
public:
    DESCRIBE(InputDispatcher, Component)
};

namespace WidgetInput {
SceneObject* Hovered();            // under the pointer
SceneObject* Pressed();            // by the finger that drives the widgets
SceneObject* HitAt(Vector2 pixel); // what a press there would go to
void ReleasePress();               // the finger lets go: press(false), drag end, no click
Camera* CurrentCamera();           // through which the last touch went
bool IsOverWidgets(Vector2 pixel);
// The front-most flat collider at a world point on the layers of the mask.
PointHit FlatColliderAt(Vector2 worldPoint, uint32_t layerMask);
// The first box collider below a screen point of a camera, however far.
BoxCollider* BoxColliderAt(const Camera& camera, Vector2 pixel, uint32_t layerMask = ~0u);
// Runs once for each finger or mouse press, whatever lies below it.
CallbackList<Vector2>& OnAnyPress();
}

class EventCatcher : public Component { // event lists in place of a component's own hooks
public:
    EventList onClick, onPress, onRelease, onDragStart, onDragEnd;
    CallbackList<Vector2> onDrag;

    void OnClick() override;
    void OnPress(bool isDown) override;
    void OnDragStart() override;
    void OnDrag(Vector2 delta) override;
    void OnDragEnd() override;
    DESCRIBE(EventCatcher, Component, onClick, onPress, onRelease, onDragStart, onDragEnd)
};
