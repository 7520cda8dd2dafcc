/*
 * Positions rectangular boxes by anchoring their sides to other objects, and keeps each widget's
 * size, pivot, colour and panel membership consistent. A shown box with an anchor is listed in
 * Boxes, whose layout step visits targets before the boxes that hang on them. Each visit measures
 * the targets in the space of the box's parent and hands the resulting rectangle to TakeBox, which
 * turns it into size and position. Showing a box or changing its parent looks up what is above it,
 * and a change of panel moves the widget between the panels' lists.
 */
#include "engine/widgets/Widget.h"
#include "engine/render/Camera.h"
#include "engine/scene/Frame.h"
#include "engine/widgets/Layouts.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/WidgetInput.h"

DESCRIBED(BoxComponent)
DESCRIBED(Widget)
DESCRIBED(PlainWidget)

Vector2 OffsetOf(Pivot pivot) {
    // Relies on the order of the enum, three to a row from the top: Right is 5, so x = 2 / 2 = 1
    // and y = 1 - 1 / 2 = 0.5.
    return {float(int(pivot) % 3) / 2, 1 - float(int(pivot) / 3) / 2};
}

// ---- All shown boxes that are anchored ----

struct Boxes {
    static std::vector<BoxComponent*>& Anchored() {
        // Created at first use and never deleted, so it can be reached during static
        // initialization and destruction alike.
        static auto& boxes = *new std::vector<BoxComponent*>;
        return boxes;
    }
    static void Add(BoxComponent& box) {
        if (box.place_ != SIZE_MAX) return;
        box.place_ = Anchored().size();
        Anchored().push_back(&box);
    }
    static void Remove(BoxComponent& box) {
        if (box.place_ == SIZE_MAX) return;
        // The last box fills the gap: removing place 1 of 4 moves the box at 3 to 1. If the box is
        // itself the last, these lines change nothing, and its place is cleared only at the end.
        Anchored().back()->place_ = box.place_;
        Anchored()[box.place_] = Anchored().back();
        Anchored().pop_back();
        box.place_ = SIZE_MAX;
    }
    // Widgets that others are anchored to take their place first.
    static void Follow(BoxComponent& box) {
        if (box.place_ == SIZE_MAX || box.anchoredIn_ == Time::FrameNumber()) return;
        // Marked before the targets are visited, so boxes anchored to each other in a circle end
        // the recursion here.
        box.anchoredIn_ = Time::FrameNumber();
        const SceneObject* followed = nullptr; // Most boxes have one target for all sides.
        for (const SideAnchor* side : {&box.leftSide, &box.rightSide, &box.bottomSide, &box.topSide}) {
            const SceneObject* target = side->target;
            if (!target || std::exchange(followed, target) == target) continue;
            if (auto* targetBox = target->Get<BoxComponent>()) Follow(*targetBox);
        }
        box.UpdateAnchors();
    }
    static void FollowAll() {
        // Indexed, since an update may list another box and make the vector reallocate.
        for (size_t i = 0; i < Anchored().size(); ++i) Follow(*Anchored()[i]);
    }
};
static const bool anchorsFollow = (Frame::AddStep(FramePhase::Layout, &Boxes::FollowAll, 10), true);

// ---- BoxComponent ----

std::array<Vector3, 4> BoxComponent::WorldCorners() const {
    const Rect box = LocalBox();
    const SceneObject& object = *GetObject();
    return {object.ToWorld({box.x, box.y, 0}), object.ToWorld({box.x, box.Top(), 0}),
            object.ToWorld({box.Right(), box.Top(), 0}), object.ToWorld({box.Right(), box.y, 0})};
}

float BoxComponent::FinalAlpha() const {
    float alpha = Alpha();
    // Uses the links that FindAbove stored, so no tree search is needed: 0.5 below a panel of 0.5
    // gives 0.25.
    for (const BoxComponent* above = above_; above; above = above->above_) alpha *= above->Alpha();
    return alpha;
}

Panel* BoxComponent::GetPanel() const {
    return panel_;
}

void BoxComponent::FindAbove() {
    SceneObject* object = GetObject();
    const bool isPanel = GetType().Is(Panel::StaticType());
    // A widget counts a panel on its own object as above it; a panel would find itself there and
    // starts at the parent. Further up, a widget goes before a panel on the same object, as its
    // own chain leads on to that panel.
    BoxComponent* above = isPanel ? nullptr : object->Get<Panel>();
    for (object = object->Parent(); object && !above; object = object->Parent()) {
        above = object->Get<Widget>();
        if (!above) above = object->Get<Panel>();
    }
    above_ = above;
    SceneObject* from = isPanel ? GetObject()->Parent() : GetObject();
    Panel* panel = from ? from->GetAbove<Panel>() : nullptr;
    Panel* before = panel_;
    // Set before the call, because PanelChanged reads panel_ as the new panel and gets the old one
    // as its argument.
    panel_ = panel;
    if (panel != before) PanelChanged(before);
}

void BoxComponent::OnShown() {
    isShown_ = true;
    FindAbove();
    UpdateAnchors();
}

void BoxComponent::OnHidden() {
    isShown_ = false;
    Boxes::Remove(*this);
}

void BoxComponent::OnParentChanged() {
    if (isShown_) FindAbove();
}

// With a target from 0 to 200, left 10 and right -10 give a box from 10 to 190. A null target
// frees all sides and leaves the box where it is.
void BoxComponent::AnchorTo(SceneObject* target, int left, int bottom, int right, int top) {
    leftSide = {target, 0, left};
    bottomSide = {target, 0, bottom};
    rightSide = {target, 1, right};
    topSide = {target, 1, top};
    UpdateAnchors();
}

namespace {
// The sides of what a box is anchored to, in the space of the box's parent.
Bounds BoxOf(const SceneObject& target, const SceneObject* space) {
    const BoxComponent* box = target.Get<BoxComponent>();
    // The parent's own box is already in the wanted space, so it needs no way through the world
    // and back.
    if (box && &target == space) {
        const Rect own = box->LocalBox();
        return {{own.x, own.y, 0}, {own.Right(), own.Top(), 0}};
    }
    const Matrix toSpace = space ? space->ToWorld().Inverse() : Matrix();
    std::array<Vector3, 4> corners;
    if (box)
        corners = box->WorldCorners();
    else if (const Camera* camera = target.Get<Camera>())
        corners = {camera->ViewportToWorld({0, 0, 0}), camera->ViewportToWorld({0, 1, 0}),
                   camera->ViewportToWorld({1, 1, 0}), camera->ViewportToWorld({1, 0, 0})};
    else if (const auto held = target.Get<LayoutBase>() ? Widgets::BoundsBelow(target, space) : std::nullopt)
        return *held;
    else
        corners.fill(target.Position());
    // All four corners count, since a target rotated against this space may have its extremes at
    // any of them. A plain object gives four equal corners, hence a box without extent.
    Bounds bounds = Bounds::Around(toSpace.Point(corners[0]));
    for (const Vector3& corner : corners) bounds.Include(toSpace.Point(corner));
    return bounds;
}
}

void BoxComponent::UpdateAnchors() {
    if (!IsAnchored()) return;
    // A hidden box is still placed once, but joins the list only when it is shown.
    if (isShown_) Boxes::Add(*this);
    const SceneObject& object = *GetObject();
    const SceneObject* space = object.Parent();
    const Vector3 place = object.LocalPosition(), scale = object.LocalScale();
    const Rect own = LocalBox();
    float left = place.x + own.x * scale.x, right = place.x + own.Right() * scale.x;
    float bottom = place.y + own.y * scale.y, top = place.y + own.Top() * scale.y;
    // Taken before any side moves, for the axes on which just one side is anchored.
    const float width = right - left, height = top - bottom;

    const SceneObject* measured = nullptr;
    Bounds box;
    const auto follow = [&](const SideAnchor& side, bool isHorizontal, float& value) {
        const SceneObject* target = side.target;
        if (!target) return false;
        // Measuring may walk a whole subtree, so consecutive sides with the same target share one
        // result.
        if (std::exchange(measured, target) != target) box = BoxOf(*target, space);
        const float from = isHorizontal ? box.min.x : box.min.y, to = isHorizontal ? box.max.x : box.max.y;
        // From 100 to 300, relative 0.5 and absolute 10 give 210.
        value = Maths::Lerp(from, to, side.relative) + side.absolute;
        return true;
    };
    const bool hasLeft = follow(leftSide, true, left), hasRight = follow(rightSide, true, right);
    const bool hasBottom = follow(bottomSide, false, bottom), hasTop = follow(topSide, false, top);
    // One anchored side shifts the box at its old size; two opposite ones stretch it.
    if (hasLeft && !hasRight) right = left + width;
    if (hasRight && !hasLeft) left = right - width;
    if (hasBottom && !hasTop) top = bottom + height;
    if (hasTop && !hasBottom) bottom = top - height;
    TakeBox({left, bottom, right - left, top - bottom});
}

// ---- Widget ----

Rect Widget::LocalBox() const {
    const Vector2 offset = PivotOffset();
    // The pivot is the origin: 100 × 40 with Center spans -50 to 50 and -20 to 20.
    return {-offset.x * width_, -offset.y * height_, float(width_), float(height_)};
}

void Widget::SetSize(int width, int height) {
    width = std::max(width, 0), height = std::max(height, 0);
    // Anchored widgets come here in every layout step, and an unchanged size must not cause a new
    // filling.
    if (width == width_ && height == height_) return;
    width_ = width, height_ = height;
    FitCollider();
    MarkChanged();
}

void Widget::SetPivot(Pivot pivot) {
    if (pivot == pivot_) return;
    // Needs the old pivot, so it precedes the assignment. From Left to Right at width 100 and
    // scale 1, the position moves 100 along the widget's own x axis, which cancels the shift of
    // LocalBox.
    const Vector2 moved = OffsetOf(pivot) - PivotOffset();
    pivot_ = pivot;
    SceneObject& object = *GetObject();
    const Vector3 scale = object.LocalScale();
    object.SetLocalPosition(object.LocalPosition() +
                            object.LocalRotation() * Vector3(moved.x * width_ * scale.x, moved.y * height_ * scale.y));
    FitCollider();
    MarkChanged();
}

void Widget::TakeBox(Rect box) {
    SceneObject& object = *GetObject();
    const Vector3 scale = object.LocalScale();
    // The box is in the parent's units, the size in the widget's own: 100 at scale 0.5 becomes
    // 200. A scale of 0 gives 0 instead of a division by it.
    const auto unscaled = [](float length, float by) { return by == 0 ? 0 : Maths::Round(length / by); };
    SetSize(unscaled(box.width, scale.x), unscaled(box.height, scale.y));
    const Vector2 offset = PivotOffset();
    const Vector3 place{box.x + offset.x * box.width, box.y + offset.y * box.height, object.LocalPosition().z};
    if (!(place == object.LocalPosition())) object.SetLocalPosition(place);
}

void Widget::FitCollider() {
    BoxCollider* collider = resizesCollider ? Get<BoxCollider>() : nullptr;
    if (!collider) return;
    const Rect box = LocalBox();
    collider->size = {box.width, box.height, 1};
    // The collider's centre is not the pivot: with TopLeft, 100 × 40 has it at (50, -20).
    collider->center = box.Center();
}

void Widget::SetDepth(int depth) {
    if (depth == depth_) return;
    depth_ = depth;
    if (Panel* panel = panel_) panel->MarkUnsorted();
}

void Widget::SetColor(Color color) {
    if (color == color_) return;
    // Fill gets a solid colour, so a change of alpha alone needs no new filling.
    const bool isRecoloured = !(color.WithAlpha(1) == color_.WithAlpha(1));
    color_ = color;
    if (isRecoloured) MarkChanged();
}

void Widget::MarkChanged() {
    isFilled_ = false;
    OnInvalidated();
}

void Widget::OnShown() {
    BoxComponent::OnShown();
    FitCollider();
}

void Widget::OnHidden() {
    BoxComponent::OnHidden();
    // panel_ is still set during this call, so only the check for being active keeps the widget
    // from being listed again. Clearing it afterwards makes the next FindAbove see a change and
    // list the widget anew, even under the same panel.
    PanelChanged(panel_);
    panel_ = nullptr;
}

void Widget::PanelChanged(Panel* before) {
    if (before) {
        std::erase(before->widgets_, this);
        queue_ = 0;
    }
    if (!panel_ || !IsActiveAndEnabled()) return;
    panel_->widgets_.push_back(this);
    panel_->MarkUnsorted();
}

// ---- Several at once ----

std::optional<Bounds> Widgets::BoundsBelow(const SceneObject& root, const SceneObject* relativeTo, bool inactiveToo) {
    std::optional<Bounds> bounds;
    for (const Widget* widget : root.GetAllBelow<Widget>(inactiveToo)) {
        // Without inactiveToo, a widget that is itself switched off doesn't count either.
        if (!inactiveToo && !widget->IsEnabled()) continue;
        for (const Vector3& corner : widget->WorldCorners()) {
            const Vector3 point = relativeTo ? relativeTo->ToLocal(corner) : corner;
            if (bounds)
                bounds->Include(point);
            else
                bounds = Bounds::Around(point);
        }
    }
    return bounds;
}

void Widgets::RefreshBelow(const SceneObject& root) {
    for (BoxComponent* box : root.GetAllBelow<BoxComponent>()) {
        box->UpdateAnchors();
        // UpdateAnchors marks a widget only if its size changes, so each is marked here. Panels
        // are boxes but no widgets, hence the type check before the cast.
        if (box->GetType().Is(Widget::StaticType())) static_cast<Widget*>(box)->MarkChanged();
    }
}

void Widgets::PlaceBelow(const SceneObject& root) {
    if (!root.IsActive()) return;
    for (Component* component : root.Components()) {
        if (component->GetType().Is(BoxComponent::StaticType()))
            static_cast<BoxComponent*>(component)->UpdateAnchors();
        else if (component->GetType().Is(Pin::StaticType()))
            static_cast<Pin*>(component)->UpdateNow();
    }
    // Children come last because their anchors are measured in the space of this object, which may
    // just have moved.
    for (const SceneObject* child : root.Children()) PlaceBelow(*child);
}
