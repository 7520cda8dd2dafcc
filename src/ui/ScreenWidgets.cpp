/*
 * Fits widgets to the screen or its safe area, and enlarges others on high screens. Subclasses
 * choose the area and the place through GetArea and GetPlace, and Cover turns these into a size
 * and a position. OnLateFrame repeats Cover only when the area or the screen differs from what
 * Cover last saw.
 */
#include "ui/ScreenWidgets.h"
#include "engine/render/Camera.h"
#include "engine/widgets/Layouts.h"
#include "engine/widgets/WidgetRoot.h"
#include "ui/ScreenLayout.h"

DESCRIBED(UIScreenWidget)
DESCRIBED(UISafeAreaWidget)
DESCRIBED(UIHighScreenScale)

void UIScreenWidget::UpdateAnchors() {
    PlainWidget::UpdateAnchors();
    Cover();
}

void UIScreenWidget::OnParentChanged() {
    PlainWidget::OnParentChanged();
    Cover();
}

void UIScreenWidget::OnLateFrame() {
    if (!(seenArea_ == GetArea()) || !(seenScreen_ == WidgetRoot::ScreenSize())) Cover();
}

Rect UIScreenWidget::GetArea() const {
    return {0, 0, WidgetRoot::ScreenSize().x, WidgetRoot::ScreenSize().y};
}

void UIScreenWidget::Cover() {
    seenArea_ = GetArea();
    seenScreen_ = WidgetRoot::ScreenSize();
    const float unitsPerPixel = WidgetRoot::ActiveHeight() / seenScreen_.y;
    SetSize(int(seenArea_.width * unitsPerPixel), int(seenArea_.height * unitsPerPixel));

    SceneObject& object = *GetObject();
    if (const SceneObject* place = GetPlace()) return object.SetPosition(place->Position());
    // The pixel where the widget's pivot belongs. For a centred pivot on a full screen of 1,920 by
    // 1,080 it is 960, 540, which becomes 0, 0 from the middle.
    const Vector2 pivot = Vector2(seenArea_.x, seenArea_.y) + PivotOffset() * seenArea_.Size();
    const float z = object.LocalPosition().z;
    Vector3 place{(pivot - seenScreen_ / 2) * unitsPerPixel};
    // Below a camera the point goes through that camera's viewport instead, and then into the
    // parent's space. The local z stays as it was in both cases.
    if (const Camera* camera = object.GetAbove<Camera>()) {
        const Vector3 seen = camera->ViewportToWorld({pivot.x / seenScreen_.x, pivot.y / seenScreen_.y, 0});
        place = object.Parent() ? object.Parent()->ToLocal(seen) : seen;
    }
    object.SetLocalPosition({place.x, place.y, z});
}

void UIHighScreenScale::Fit() {
    const float scale = ScreenLayout::GetHighScreenScale(largest);
    GetObject()->SetLocalScale({scale, scale, 1});
}

Rect UISafeAreaWidget::GetArea() const {
    return ScreenLayout::GetAdjustedSafeArea();
}

SceneObject* UISafeAreaWidget::GetPlace() const {
    // Without an anchor above, the result is null as well, and Cover uses the safe area itself.
    const Anchor* anchor = isCameraAnchor ? nullptr : GetObject()->GetAbove<Anchor>();
    return anchor ? anchor->GetObject() : nullptr;
}
