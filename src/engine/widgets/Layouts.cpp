/*
 * Places objects by a camera's view, by a box above them or in rows and columns. An Anchor works
 * in its own frame callback, while pins and layouts enter a list when shown, leave it when hidden,
 * and are visited by steps of the Layout phase. A pin moves when its box differs from the one it
 * last saw, a layout when it is marked or reports a change. Grid and TableLayout get their
 * children from PlacedChildren, move them through Place and then run onReposition.
 */
#include "engine/widgets/Layouts.h"
#include "engine/base/Log.h"
#include "engine/render/Camera.h"
#include "engine/scene/Frame.h"
#include "engine/widgets/Scrolling.h"

DESCRIBED(Anchor)
DESCRIBED(Pin)
DESCRIBED(LayoutBase)
DESCRIBED(Grid)
DESCRIBED(TableLayout)

// ---- Anchor ----

void Anchor::UpdateNow() {
    const Camera* view = camera ? camera.Get() : GetObject()->GetAbove<Camera>();
    if (!view) view = Camera::Main();
    if (!view) return;
    const Vector2 point = OffsetOf(side) + relative;
    const Vector3 place = view->ViewportToWorld({point.x, point.y, 0});
    const SceneObject* parent = GetObject()->Parent();
    Vector3 local = parent ? parent->ToLocal(place) : place;
    // The offset is added in the parent's space, so it scales with the parent. The object keeps
    // its own z.
    local = {local.x + offset.x, local.y + offset.y, GetObject()->LocalPosition().z};
    if (!(local == GetObject()->LocalPosition())) GetObject()->SetLocalPosition(local);
}

void Anchor::OnEachFrame() {
    UpdateNow();
    if (!runOnlyOnce) return;
    hasRun_ = true;
    SetEnabled(false);
}

void Anchor::ResumeAfterScreenChange() {
    // Only an anchor that has switched itself off comes on again; one that other code has disabled
    // stays off.
    if (std::exchange(hasRun_, false)) SetEnabled(true);
}

// ---- Pin ----

struct Pins {
    static std::vector<Pin*>& Shown() {
        static auto& pins = *new std::vector<Pin*>;
        return pins;
    }
    // Widgets pinned in a view that scrolls move along with its content.
    static Rect RectOf(const BoxComponent& box) {
        const Panel* panel = box.GetType().Is(Panel::StaticType()) ? static_cast<const Panel*>(&box) : nullptr;
        return panel && panel->clipping != Clipping::None ? panel->BaseRegion() : box.LocalBox();
    }
    static void Follow() {
        for (Pin* pin : Shown())
            if (const BoxComponent* box = pin->box_; !box || !(RectOf(*box) == pin->seen_)) pin->UpdateNow();
    }
};
static const bool pinsFollow = (Frame::AddStep(FramePhase::Layout, &Pins::Follow, 15), true);

void Pin::UpdateNow() {
    const SceneObject* parent = GetObject()->Parent();
    const BoxComponent* box = parent ? parent->GetAbove<BoxComponent>() : nullptr;
    box_ = box;
    if (!box) return;
    seen_ = Pins::RectOf(*box);
    SceneObject& object = *GetObject();
    // A box at (-50, -20) of 100 by 40, a side share of (1, 0.5) and an offset of (-4, 0) give the
    // point (46, 0).
    const Vector2 point = Vector2(seen_.x, seen_.y) + OffsetOf(side) * seen_.Size() + offset;
    // The point is in the space of the box's object: a direct child can use it as it is, others
    // take it through world space.
    const Vector3 place = object.Parent() == box->GetObject()
                              ? Vector3(point)
                              : object.Parent()->ToLocal(box->GetObject()->ToWorld(Vector3(point)));
    object.SetLocalPosition({place.x, place.y, object.LocalPosition().z});
}

void Pin::OnShown() {
    // Without clipping, a panel is as large as the screen, wherever it is, and so is everything that follows its sides.
    if (const Panel* panel = Get<Panel>(); panel && panel->clipping == Clipping::None)
        Log::Error("{}: a pin beside a panel without clipping: pin what stands below it", GetObject()->Path());
    Pins::Shown().push_back(this);
    UpdateNow();
}

void Pin::OnHidden() {
    std::erase(Pins::Shown(), this);
}

void Pin::OnParentChanged() {
    if (IsActiveAndEnabled()) UpdateNow();
}

// ---- Layouts ----

struct Layouts {
    static std::vector<LayoutBase*>& Shown() {
        static auto& layouts = *new std::vector<LayoutBase*>;
        return layouts;
    }
    static void RepositionMarked() {
        for (size_t i = 0; i < Shown().size(); ++i) { // Not a range: callbacks may show and hide layouts.
            LayoutBase& layout = *Shown()[i];
            if (!layout.IsActiveAndEnabled() || !(layout.isMarked_ || layout.HasChanged())) continue;
            // Cleared before the call, so that a mark set while the layout runs, for example from
            // onReposition, holds for the next step.
            layout.isMarked_ = false;
            layout.RepositionNow();
        }
    }
};
static const bool repositions = (Frame::AddStep(FramePhase::Layout, &Layouts::RepositionMarked), true);

void LayoutBase::OnShown() {
    Layouts::Shown().push_back(this);
    MarkForReposition();
}

void LayoutBase::OnHidden() {
    std::erase(Layouts::Shown(), this);
}

std::vector<SceneObject*> LayoutBase::PlacedChildren() const {
    std::vector<SceneObject*> children;
    for (SceneObject* child : GetObject()->Children())
        if (child->IsActiveSelf()) children.push_back(child);
    if (sorting == Sorting::ByName) std::ranges::stable_sort(children, {}, &SceneObject::Name);
    if (sorting == Sorting::Custom && comesBefore)
        std::ranges::stable_sort(children, [&](auto* a, auto* b) { return comesBefore(*a, *b); });
    return children;
}

void LayoutBase::Place(SceneObject& child, Vector2 position) {
    const Vector3 place(position, child.LocalPosition().z);
    PositionSpring* spring = child.Get<PositionSpring>();
    if (spring && spring->IsEnabled())
        spring->target = place;
    else
        child.SetLocalPosition(place);
}

void Grid::RepositionNow() {
    const auto children = PlacedChildren();
    const int count = int(children.size());
    const int perLine = maxPerLine > 0 ? maxPerLine : std::max(count, 1);
    // No children count as one, which keeps perLine above 0 for the division. Five children at 3
    // per line give longest 3 and lines (5 + 3 - 1) / 3 = 2.
    const int longest = std::min(perLine, std::max(count, 1)), lines = (std::max(count, 1) + perLine - 1) / perLine;
    const bool runsRight = arrangement == Arrangement::Horizontal;
    const float columns = float(runsRight ? longest : lines), rows = float(runsRight ? lines : longest);

    const Vector2 share = OffsetOf(pivot);
    // Spans the steps between cells, not whole cells: 3 columns and 2 rows of 200 with a share of
    // (0.5, 0.5) start at (-200, 100).
    const Vector2 first{-share.x * (columns - 1) * cellWidth, (1 - share.y) * (rows - 1) * cellHeight};
    for (int i = 0; i < count; ++i) {
        const int along = i % perLine, line = i / perLine;
        // Full lines get 0. With five children at 3 per line, the last line holds 2, so a gap of
        // 0.5 moves them to columns 0.5 and 1.5.
        const float gap = centersLastLine ? float(longest - std::min(longest, count - line * perLine)) / 2 : 0;
        const float column = runsRight ? float(along) + gap : float(line);
        const float row = runsRight ? float(line) : float(along) + gap;
        Place(*children[i], first + Vector2{column * cellWidth, -row * cellHeight});
    }
    onReposition();
}

bool TableLayout::HasChanged() {
    if (!followsContent) return false;
    std::vector<std::pair<const SceneObject*, Vector2>> sizes;
    for (const SceneObject* child : PlacedChildren()) {
        const Widget* widget = child->Get<Widget>();
        sizes.emplace_back(child, widget ? widget->LocalBox().Size() : Vector2());
    }
    // Compares the children as well as their sizes, so one that shows, hides or changes its rank
    // counts too. A child without a widget of its own enters with size zero.
    if (sizes == sizes_) return false;
    sizes_ = std::move(sizes);
    return true;
}

void TableLayout::RepositionNow() {
    const auto children = PlacedChildren();
    const int perLine = columns > 0 ? columns : std::max<int>(int(children.size()), 1);
    std::vector<Bounds> boxes;
    std::vector<float> widths(perLine), heights((children.size() + perLine - 1) / perLine);
    for (size_t i = 0; i < children.size(); ++i) {
        SceneObject& child = *children[i];
        const Vector3 place = child.LocalPosition();
        Bounds box = Widgets::BoundsBelow(child, GetObject()).value_or(Bounds::Around(place));
        box.min = box.min - place, box.max = box.max - place; // Around the child's own place.
        boxes.push_back(box);
        widths[i % perLine] = std::max(widths[i % perLine], box.Size().x + padding.x * 2);
        heights[i / perLine] = std::max(heights[i / perLine], box.Size().y + padding.y * 2);
    }
    float width = 0, height = 0;
    for (const float column : widths) width += column;
    for (const float row : heights) height += row;

    const Vector2 share = OffsetOf(pivot), inCell = OffsetOf(cellAlignment);
    // The top of the next row, or its bottom when rows grow upwards. With heights 30 and 20 and
    // share.y = 1, rows that grow down have their bottoms at -30 and -50, rows that grow up at -50
    // and -20.
    float edge = growsDown ? (1 - share.y) * height : -share.y * height;
    for (size_t i = 0, row = 0; i < children.size(); ++row) {
        const float bottom = growsDown ? edge - heights[row] : edge;
        float left = -share.x * width;
        for (int column = 0; column < perLine && i < children.size(); ++column, ++i) {
            const Bounds& box = boxes[i];
            const Vector2 room = Vector2(widths[column], heights[row]) - padding * 2 - box.Size().XY();
            // In a column 80 wide with padding 5, a child 50 wide leaves a room of 20. With half
            // of it on the left and min.x = -25, the child's place is 0 + 5 + 10 + 25 = 40.
            Place(*children[i], Vector2(left, bottom) + padding + room * inCell - box.min.XY());
            left += widths[column];
        }
        edge = growsDown ? bottom : bottom + heights[row];
    }
    onReposition();
}
