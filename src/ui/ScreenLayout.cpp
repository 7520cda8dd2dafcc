/*
 * Converts between device pixels, layout units and world units. The scales come from the active
 * height of the widget root or from the reference size, each set against the real screen. Nothing
 * is stored between calls, so a result kept by the caller goes stale when the window or its
 * orientation changes.
 */
#include "ui/ScreenLayout.h"
#include "engine/device/Screen.h"
#include "engine/render/Camera.h"
#include "engine/widgets/Layouts.h"
#include "engine/widgets/Scrolling.h"
#include "engine/widgets/WidgetRoot.h"
#include "util/Definitions.h"

namespace ScreenLayout {
Rect GetAdjustedSafeArea() {
    const Rect safe = Screen::SafeArea();
    switch (Screen::Orientation()) {
    // Starts at the screen's edge instead of safe.y, so in portrait only the side beyond
    // safe.Top() is left out.
    case ScreenOrientation::Portrait: return {0, 0, float(Screen::Width()), safe.Top()};
    case ScreenOrientation::PortraitUpsideDown: return {0, safe.y, float(Screen::Width()), safe.Top()};
    case ScreenOrientation::LandscapeRight: return {0, safe.y, safe.width, safe.height};
    default: return safe;
    }
}

// Every camera sees the layout at its full height, wherever the camera is.
Rect GetSafeAreaInCameraUnits(Camera* /*camera*/) {
    const Rect safe = GetAdjustedSafeArea();
    const float unitsPerPixel = float(WidgetRoot::ActiveHeight()) / float(std::max(Screen::Height(), 1));
    // Pixels are rounded to an even number before they are scaled. With an active height of 720 on
    // 1,080 pixels, 1,000 pixels become 667 units.
    const auto toUnits = [&](float pixels) {
        return float(Maths::Round(2 * Maths::Round(pixels / 2) * unitsPerPixel));
    };
    const float width = toUnits(safe.width), height = toUnits(safe.height);
    const Vector2 middle = (safe.Center() - WidgetRoot::ScreenSize() / 2) * unitsPerPixel;
    return {middle.x - width / 2, middle.y - height / 2, width, height};
}
int GetSafeAreaOffsetY() {
    const Rect safe = GetAdjustedSafeArea();
    return safe.height == float(Screen::Height()) ? 0 : int(safe.y);
}

float GetReferenceRatio(float width) {
    return ScreenDefine::ReferenceWidth / width;
}
float GetReferenceWidthRatio() {
    return GetReferenceRatio(float(std::max(Screen::Width(), 1)));
}
float GetReferenceHeightRatio() {
    return ScreenDefine::ReferenceHeight / float(std::max(Screen::Height(), 1));
}
int GetReferenceScreenHeight() {
    // On 2,560 by 1,600 pixels the ratio is 0.5, so the layout is 800 units high.
    return Maths::Round(GetReferenceWidthRatio() * float(Screen::Height()));
}
int GetReferenceScreenWidth() {
    return Maths::Round(GetReferenceHeightRatio() * float(Screen::Width()));
}

int GetUiRootHeight() {
    return WidgetRoot::All().empty() ? 0 : WidgetRoot::ActiveHeight();
}
float GetHighScreenScale(float largest) {
    // Above 1 only when the layout is higher than 720: 800 gives 1.11, and 960 gives 1.33, which a
    // largest of 1.2 cuts to 1.2.
    return Maths::Clamp(float(WidgetRoot::ActiveHeight()) / ScreenDefine::ReferenceHeight, 1.0f, largest);
}
float GetUprightScale(float largest) {
    return Maths::Clamp(float(WidgetRoot::ActiveHeight()) / ScreenDefine::ReferenceWidth, 1.0f, largest);
}
Vector3 GetUiRootScale() {
    // Makes the full height 2 world units, which matches the half height that ToUiLocalPosition
    // multiplies by. Without a root the scale is zero.
    return GetUiRootHeight() > 0 ? Vector3::One * (2.0f / float(GetUiRootHeight())) : Vector3();
}

Vector3 ToUiLocalPosition(Vector3 worldPosition) {
    const Camera* camera = Camera::Main();
    const Vector2 middle = camera ? camera->GetObject()->Position().XY() : Vector2();
    return (worldPosition.XY() - middle) * (float(WidgetRoot::ActiveHeight()) / 2);
}
bool IsInView(Camera* camera, const SceneObject* object) {
    return camera && object && camera->IsInView(object->Position());
}

bool IsInUpperHalf(const Camera& camera, Vector3 point) {
    return camera.WorldToViewport(point).y > 0.5f;
}
Vector3 MapViewportPoint(const Camera& from, const Camera& to, Vector3 point) {
    return to.ViewportToWorld(from.WorldToViewport(point));
}

void ShowFromStart(LayoutBase* layout) {
    // The cells are placed first, so that the view is reset with their new positions. The
    // ScrollView is looked for only on the direct parent, which must exist.
    layout->RepositionNow();
    auto* view = layout->GetObject()->Parent()->Get<ScrollView>();
    if (!view) return;
    view->ResetPosition();
    const Vector2 amount = view->DragAmount();
    const bool isWide = view->CanMoveHorizontally(), isHigh = view->CanMoveVertically();
    // A direction that can't move keeps the amount that ResetPosition left.
    if (isWide || isHigh) view->SetDragAmount(isWide ? 0 : amount.x, isHigh ? 0 : amount.y, true);
}
}
