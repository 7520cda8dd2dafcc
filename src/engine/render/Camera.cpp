/*
 * Keeps one shared list of the shown cameras and converts points between world, view and screen
 * pixels. Showing a camera adds it, hiding removes it, and drawing order is set up only when the
 * list is asked for. Screen conversions go through the viewport ones.
 */
#include "engine/render/Camera.h"
#include "engine/device/Screen.h"
#include "engine/scene/Frame.h"

DESCRIBED(Camera)

namespace {
std::vector<Camera*>& Cameras() {
    static auto& cameras = *new std::vector<Camera*>;
    return cameras;
}

constexpr float ViewHeight = 2;

Vector3 PixelsOfScreen() {
    return {float(Screen::Width()), float(Screen::Height()), 1};
}
}

// Sorts the shared list in place and returns a view of it, so showing or hiding a camera while
// walking the span can invalidate it.
std::span<Camera* const> Camera::All() {
    // Depths may have been changed, and creation tells equals apart.
    std::ranges::sort(Cameras(), {}, [](const Camera* camera) { return std::pair(camera->depth, camera->Id()); });
    return Cameras();
}

Camera* Camera::Main() {
    Camera* first = nullptr;
    for (Camera* camera : Cameras())
        if (camera->isMain && (!first || camera->Id() < first->Id())) first = camera;
    return first;
}

void Camera::OnShown() {
    Cameras().push_back(this);
    lastChange = Time::RealNow();
}

void Camera::OnHidden() {
    std::erase(Cameras(), this);
    lastChange = Time::RealNow();
}

Vector2 Camera::ViewSize() const {
    return {ViewHeight * float(Screen::Width()) / float(std::max(Screen::Height(), 1)), ViewHeight};
}

Vector3 Camera::WorldToViewport(Vector3 point) const {
    // Undoing the rotation gives the offset along the camera's own axes. With a screen of 1600 by
    // 800 the view is 4 by 2 units, so 1 unit to the right becomes 1 / 4 + 0.5 = 0.75.
    const Vector3 seen = GetObject()->Rotation().Inverse() * (point - GetObject()->Position());
    const Vector2 size = ViewSize();
    return {seen.x / size.x + 0.5f, seen.y / size.y + 0.5f, seen.z};
}

Vector3 Camera::ViewportToWorld(Vector3 point) const {
    const Vector2 size = ViewSize();
    const Vector3 seen{(point.x - 0.5f) * size.x, (point.y - 0.5f) * size.y, point.z};
    return GetObject()->Position() + GetObject()->Rotation() * seen;
}

Vector3 Camera::WorldToScreen(Vector3 point) const {
    return WorldToViewport(point) * PixelsOfScreen();
}

Vector3 Camera::ScreenToWorld(Vector3 point) const {
    const Vector3 pixels = PixelsOfScreen();
    return ViewportToWorld({point.x / pixels.x, point.y / pixels.y, point.z});
}

bool Camera::IsInView(Vector3 point) const {
    const Vector3 seen = WorldToViewport(point);
    return seen.x > 0 && seen.x < 1 && seen.y > 0 && seen.y < 1;
}
