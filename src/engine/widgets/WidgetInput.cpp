#include "engine/widgets/WidgetInput.h"
#include "engine/device/Input.h"
#include "engine/device/Screen.h"
#include "engine/render/Camera.h"
#include "engine/scene/Frame.h"
#include "engine/scene/Guard.h"
#include "engine/widgets/Controls.h"
#include "engine/widgets/PanelOrder.h"
#include "engine/widgets/WidgetRoot.h"

DESCRIBED(BoxCollider)
DESCRIBED(FlatCollider)
DESCRIBED(InputDispatcher)
DESCRIBED(EventCatcher)

namespace {
template <class T> std::vector<T*>& Shown() {
    static auto& colliders = *new std::vector<T*>;
    return colliders;
}

// ---- Which object is hit ----

bool Covers(const SceneObject& object, Vector2 size, Vector2 center, Vector2 worldPoint) {
    const Vector2 local = object.ToLocal(Vector3(worldPoint, object.Position().z)).XY() - center;
    if (std::abs(local.x) > size.x / 2 || std::abs(local.y) > size.y / 2) return false;
    const Vector3 scale = object.Scale(); // A widget without a width can't be hit, even if the point is on it.
    return scale.x != 0 && scale.y != 0;
}

// By panel, then widget. An object without a widget counts as its first descendant with one.
std::tuple<int, int, int, int> DrawnAt(const BoxCollider& collider) {
    const SceneObject& object = *collider.GetObject();
    const Widget* widget = object.Get<Widget>();
    if (!widget) widget = object.GetBelow<Widget>();
    const Panel* panel = widget ? widget->GetPanel() : object.GetAbove<Panel>();
    if (!panel) return {-1, 0, 0, collider.Id()};
    const auto [layer, order] = PanelOrder::Of(*panel);
    return {layer, order, widget ? widget->RenderQueue() : 0, collider.Id()};
}

bool CanBeSeenAt(const Camera& camera, const BoxCollider& collider, Vector3 point) {
    const SceneObject& object = *collider.GetObject();
    const Panel* panel = object.GetAbove<Panel>();
    return camera.Draws(object.Layer()) && (!panel || panel->IsVisible(point));
}

BoxCollider* TopmostAt(const Camera& camera, Vector2 pixel) {
    const Vector3 point = camera.ScreenToWorld(Vector3(pixel));
    BoxCollider* topmost = nullptr;
    for (BoxCollider* collider : Shown<BoxCollider>()) {
        if (!collider->Covers(point.XY()) || !CanBeSeenAt(camera, *collider, point)) continue;
        if (!topmost || DrawnAt(*collider) > DrawnAt(*topmost)) topmost = collider;
    }
    return topmost;
}

struct Hit {
    Camera* camera = nullptr;
    BoxCollider* collider = nullptr;
};

std::vector<Camera*> TouchableCameras() { // The uppermost first.
    std::vector<Camera*> cameras;
    for (Camera* camera : Camera::All())
        if (const auto* dispatcher = camera->Get<InputDispatcher>(); dispatcher && dispatcher->IsActiveAndEnabled())
            cameras.insert(cameras.begin(), camera);
    return cameras;
}

Hit Find(Vector2 pixel) {
    for (Camera* camera : TouchableCameras())
        if (BoxCollider* hit = TopmostAt(*camera, pixel)) return {camera, hit};
    return {};
}

// ---- Fingers, which are broader than many buttons ----

constexpr float FingerReach = 38; // Units of the layout, 3.5 mm on a phone.
// A target larger than this both ways is a background, though a touch may close it.
constexpr float BackgroundSide = 300;

bool IsButton(const BoxCollider& collider) {
    const SceneObject& object = *collider.GetObject();
    const bool isBackground = collider.size.x > BackgroundSide && collider.size.y > BackgroundSide;
    return !isBackground && (object.Get<Button>() || object.Get<Toggle>());
}

// The nearest one whose centre the finger reaches, among those above what it hit.
BoxCollider* FindButtonNear(const Camera& camera, Vector2 pixel, const BoxCollider* hit) {
    const Vector3 point = camera.ScreenToWorld(Vector3(pixel));
    if (WidgetInput::FlatColliderAt(point.XY(), camera.layers)) return nullptr; // The board's cells take touches, too.
    BoxCollider* nearest = nullptr;
    float distance = FingerReach * 2 / float(WidgetRoot::ActiveHeight());
    for (BoxCollider* collider : Shown<BoxCollider>()) {
        const float own = (collider->GetObject()->ToWorld(collider->center) - point).XY().Length();
        if (own >= distance || !IsButton(*collider) || !CanBeSeenAt(camera, *collider, point)) continue;
        if (hit && DrawnAt(*collider) < DrawnAt(*hit)) continue;
        nearest = collider, distance = own;
    }
    return nearest;
}

Hit FindForFinger(Vector2 pixel) {
    const Hit hit = Find(pixel);
    if (hit.collider && IsButton(*hit.collider)) return hit;
    for (Camera* camera : TouchableCameras()) {
        const bool isHit = camera == hit.camera;
        if (BoxCollider* button = FindButtonNear(*camera, pixel, isHit ? hit.collider : nullptr))
            return {camera, button};
        if (isHit) break;
    }
    return hit;
}

// ---- One pointer, from press to release ----

constexpr float DragDistance = 10; // Widget units.
constexpr int Mouse = -1, Nobody = -2;

struct Pointer {
    int driver = Nobody; // A finger, or the mouse.
    Vector2 position;    // Pixels.
    Vector2 travelled;   // Widget units since the press.
    bool isDragging = false;
    Ref<SceneObject> pressed, hovered;
    Ref<SceneObject> dragged;       // The object under a finger that took a button beside it.
    UseRef<SceneObject> pressedUse; // Empty once the object went back to its pool.
    Ref<Camera> camera;
} pointer;

template <class F> void Tell(SceneObject* object, std::string_view hook, F call) {
    if (!object) return;
    const auto components = object->Components();
    const std::vector<Ref<Component>> receivers(components.begin(), components.end());
    for (const Ref<Component>& receiver : receivers)
        if (receiver && receiver->IsActiveAndEnabled()) Guarded(receiver.Get(), hook, [&] { call(*receiver); });
}

SceneObject* StillPressed() {
    SceneObject* object = pointer.pressedUse;
    return object && object->IsActive() ? object : nullptr; // Hidden or destroyed: it gets nothing more.
}

SceneObject* FindTaken() {
    if (pointer.driver == Mouse) return WidgetInput::HitAt(pointer.position);
    const Hit hit = FindForFinger(pointer.position);
    if (hit.camera) pointer.camera = hit.camera;
    return hit.collider ? hit.collider->GetObject() : nullptr;
}

// ---- What was meant ----

struct {
    Vector2 position;
    double time = -INFINITY;
    bool isOnBoard = false; // The board finds its touches itself.
    std::string name;       // Of a button.
} lastHit;

bool IsOnBoard() {
    const Camera* camera = Camera::Main();
    return camera && WidgetInput::FlatColliderAt(camera->ScreenToWorld(Vector3(pointer.position)).XY(), camera->layers);
}

// A finger that taps again at once means what it has hit before, not the screen or popup that this has opened there, or
// uncovered as it went. A button like the last one is accepted sooner: two popups in a row are closed with quick taps.
// One that taps about on the board means the board, wherever the popup that comes has its buttons.
bool IsMeantForWhatWasThere(const SceneObject& target) {
    constexpr double longestDelay = 1; // After a touch, until something comes or goes.
    const double secondsToSeeIt = lastHit.isOnBoard ? 0.8 : target.Name == lastHit.name ? 0.25 : 0.5;
    const double delay = Camera::lastChange - lastHit.time;
    const bool isNew = delay >= 0 && delay < longestDelay && Time::RealNow() - Camera::lastChange < secondsToSeeIt;
    const bool isNear = (pointer.position - lastHit.position).Length() <
                        FingerReach * float(Screen::Height()) / float(WidgetRoot::ActiveHeight());
    return isNew && (isNear || lastHit.isOnBoard);
}

// ---- From press to release ----

void Press(SceneObject* object) {
    pointer.pressed = object;
    pointer.pressedUse = object;
    Tell(object, "OnPress", [](Component& c) { c.OnPress(true); });
}

void Press() {
    pointer.travelled = {};
    pointer.isDragging = false;
    SceneObject* under = WidgetInput::HitAt(pointer.position);
    SceneObject* taken = FindTaken();
    if (!taken && IsOnBoard()) lastHit = {pointer.position, Time::RealNow(), true};
    pointer.dragged = under == taken ? nullptr : under;
    Press(taken);
}

void Move(Vector2 pixels) {
    if (pixels == Vector2()) return;
    const Vector2 delta = pixels * (WidgetRoot::ActiveHeight() / float(Screen::Height()));
    pointer.travelled += delta;
    if (!pointer.isDragging) {
        if (pointer.travelled.Length() <= DragDistance) return;
        if (SceneObject* under = std::exchange(pointer.dragged, nullptr)) { // Lists scroll from beside their buttons.
            Tell(StillPressed(), "OnPress", [](Component& c) { c.OnPress(false); });
            Press(under);
        }
        pointer.isDragging = true;
        Tell(StillPressed(), "OnDragStart", [](Component& c) { c.OnDragStart(); });
    }
    Tell(StillPressed(), "OnDrag", [&](Component& c) { c.OnDrag(delta); });
}

void Release(bool mayClick) {
    Tell(StillPressed(), "OnPress", [](Component& c) { c.OnPress(false); });
    SceneObject* object = StillPressed();
    if (pointer.isDragging)
        Tell(object, "OnDragEnd", [](Component& c) { c.OnDragEnd(); });
    else if (mayClick && object && FindTaken() == object && !IsMeantForWhatWasThere(*object)) {
        lastHit = {pointer.position, Time::RealNow(), false, object->Name};
        Tell(object, "OnClick", [](Component& c) { c.OnClick(); });
    }
    pointer.pressed = nullptr;
    pointer.pressedUse = nullptr;
    pointer.isDragging = false;
}

void FollowFinger() {
    for (const Touch& touch : Input::Touches()) {
        if (pointer.driver == Nobody && touch.phase == TouchPhase::Began) {
            pointer.driver = touch.fingerId;
            pointer.position = touch.position;
            return Press();
        }
        if (touch.fingerId != pointer.driver) continue;
        pointer.position = touch.position;
        Move(touch.movement);
        if (!touch.IsOver()) return;
        Release(touch.phase == TouchPhase::Ended);
        pointer.driver = Nobody; // The next finger may have come in the same frame.
    }
    if (pointer.driver >= 0) { // Lost without an event, for example when the device takes it away.
        Release(false);
        pointer.driver = Nobody;
    }
}

void Hover() {
    SceneObject* over = WidgetInput::HitAt(Input::PointerPosition());
    if (pointer.hovered == over) return;
    Tell(pointer.hovered, "OnHover", [](Component& c) { c.OnHover(false); });
    pointer.hovered = over;
    Tell(over, "OnHover", [](Component& c) { c.OnHover(true); });
}

void FollowMouse() {
    const Vector2 before = pointer.position;
    if (pointer.driver == Nobody && Input::IsButtonDown(0)) {
        pointer.driver = Mouse;
        pointer.position = Input::PointerPosition();
        return Press();
    }
    if (pointer.driver == Mouse) {
        pointer.position = Input::PointerPosition();
        Move(pointer.position - before);
        if (Input::IsButtonHeld(0)) return;
        Release(true);
        pointer.driver = Nobody;
        return;
    }
    static Vector2 hoveredAt{-1, -1};
    if (Input::PointerPosition() == hoveredAt) return;
    hoveredAt = Input::PointerPosition();
    Hover();
}

const bool takesPart = (Frame::AddStep(FramePhase::Widgets,
                                       [] {
                                           // What the back key opens surprises nobody.
                                           if (Input::IsKeyUp(Key::Escape)) lastHit.time = -INFINITY;
                                           if (pointer.driver != Mouse) FollowFinger();
                                           if (pointer.driver < 0) FollowMouse();
                                       }),
                        true);
}

bool BoxCollider::Covers(Vector2 worldPoint) const {
    const auto* button = GetObject()->Get<Button>();
    const float part = button ? button->ShownPart() : 1; // A press at its rim hits it still once it has given way.
    return ::Covers(*GetObject(), (size.XY() + Vector2(margin, margin) * 2) / part, center.XY() / part, worldPoint);
}
void BoxCollider::OnShown() {
    Shown<BoxCollider>().push_back(this);
}
void BoxCollider::OnHidden() {
    std::erase(Shown<BoxCollider>(), this);
    // Even when it is shown again before the finger leaves, the press is over for it.
    if (!GetObject()->IsActive() && pointer.pressed == GetObject()) pointer.pressedUse = nullptr;
}
void FlatCollider::OnShown() {
    Shown<FlatCollider>().push_back(this);
}
void FlatCollider::OnHidden() {
    std::erase(Shown<FlatCollider>(), this);
}

SceneObject* WidgetInput::HitAt(Vector2 pixel) {
    const Hit hit = Find(pixel);
    if (!hit.collider) return nullptr;
    pointer.camera = hit.camera;
    return hit.collider->GetObject();
}

SceneObject* WidgetInput::Pressed() {
    return StillPressed();
}
Vector2 WidgetInput::PointerPosition() {
    return pointer.driver == Nobody ? Input::PointerPosition() : pointer.position;
}
Camera* WidgetInput::CurrentCamera() {
    return pointer.camera;
}
void WidgetInput::ReleasePress() {
    Release(false);
}
void WidgetInput::PassPressTo(SceneObject* object) {
    if (pointer.driver == Nobody) return;
    pointer.pressed = object;
    pointer.pressedUse = object;
}

PointHit WidgetInput::FlatColliderAt(Vector2 point, unsigned layers) {
    const FlatCollider* front = nullptr;
    const auto isNearer = [](const FlatCollider& a, const FlatCollider& b) {
        return std::make_pair(a.GetObject()->Position().z, -a.Id()) <
               std::make_pair(b.GetObject()->Position().z, -b.Id());
    };
    for (const FlatCollider* collider : Shown<FlatCollider>()) {
        const SceneObject& object = *collider->GetObject();
        if (!(layers >> object.Layer() & 1) || !Covers(object, collider->size, collider->center, point)) continue;
        if (!front || isNearer(*collider, *front)) front = collider;
    }
    return {front, point, {}, 0, 0};
}
