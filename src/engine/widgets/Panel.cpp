/*
 * Orders the widgets of nested panels, clips them and hands their geometry to the draw list.
 * Changes to the order only clear Queues::areCurrent; the next Assign, called from Draw or
 * RenderQueue, numbers the widgets of all shown panels anew and first sorts those panels that are
 * marked unsorted. DrawWidget fills a widget's geometry only when it isn't current. Clips,
 * visibility and sorting orders are worked out along the chain of outer panels.
 */
#include "engine/widgets/Panel.h"
#include "engine/device/Screen.h"
#include "engine/render/Material.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/PanelOrder.h"
#include "engine/widgets/WidgetRoot.h"

DESCRIBED(Panel)

// The draw calls of all panels get rising queues from 3000 on: each panel after its parent, siblings by their depth,
// and widgets inside a panel by theirs.
struct Queues {
    static std::vector<Panel*>& Shown() {
        static auto& panels = *new std::vector<Panel*>;
        return panels;
    }
    static inline bool areCurrent = false;
    static void Assign() {
        if (std::exchange(areCurrent, true)) return;
        std::vector<Panel*>& panels = Shown();
        std::ranges::sort(panels, ComesBefore);
        int queue = 3000;
        for (Panel* panel : panels) {
            if (!std::exchange(panel->isSorted_, true)) Sort(*panel);
            // Three widgets in the first panel take 3000 to 3002, and the next panel starts at
            // 3003.
            for (Widget* widget : panel->widgets_) widget->queue_ = queue++;
        }
    }
    static int LevelOf(const Panel* panel) {
        int level = 0;
        while ((panel = panel->panel_)) ++level;
        return level;
    }
    static bool ComesBefore(const Panel* a, const Panel* b) {
        const int levelOfA = LevelOf(a), levelOfB = LevelOf(b);
        // The deeper panel is replaced by its container on the other's level, so a depth counts
        // only among siblings: a child of depth -10 in a panel of depth 5 still comes after a
        // neighbour panel of depth 1.
        for (int i = levelOfA; i > levelOfB; --i) a = a->panel_;
        for (int i = levelOfB; i > levelOfA; --i) b = b->panel_;
        if (a == b) return levelOfA < levelOfB; // One contains the other.
        while (!(a->panel_ == b->panel_)) a = a->panel_, b = b->panel_;
        // The Id settles equal depths, as the sort is not stable and could otherwise swap such
        // neighbours from one time to the next.
        return std::pair(a->depth_, a->Id()) < std::pair(b->depth_, b->Id());
    }
    // By depth, and parents before their children.
    static void Sort(Panel& panel) {
        int place = 0;
        for (Widget* widget : panel.GetObject()->GetAllBelow<Widget>()) widget->placeInTree_ = place++;
        std::ranges::sort(panel.widgets_, {}, [](const Widget* w) { return std::pair(w->depth_, w->placeInTree_); });
    }
};

int Widget::RenderQueue() const {
    Queues::Assign();
    return queue_;
}

PanelOrder PanelOrder::Of(const Panel& panel) {
    const PanelOrder own{int(panel.sortingLayer), panel.sortingOrder};
    const Panel* outer = panel.GetPanel();
    // Taking the larger one means that a nested panel can't sort before the panel that contains
    // it.
    return outer ? std::max(own, Of(*outer)) : own;
}

void Panel::OnShown() {
    BoxComponent::OnShown();
    StartDrawing(*GetObject());
    Queues::Shown().push_back(this);
    Queues::areCurrent = false;
    for (Widget* widget : GetObject()->GetAllBelow<Widget>()) // Finds the widgets that were shown before this panel.
        if (widget->IsEnabled() && !widget->GetPanel()) widget->OnParentChanged();
}

void Panel::OnHidden() {
    BoxComponent::OnHidden();
    StopDrawing();
    // The queues stay current: a gap in the numbers doesn't change the order of the others.
    std::erase(Queues::Shown(), this);
}

void Panel::SetDepth(int depth) {
    if (std::exchange(depth_, depth) != depth) Queues::areCurrent = false;
}

void Panel::PanelChanged(Panel* /*before*/) {
    Queues::areCurrent = false;
}

void Panel::MarkUnsorted() {
    // Both are needed: Assign doesn't look at isSorted_ while the queues count as current.
    isSorted_ = Queues::areCurrent = false;
}

void Panel::SetBaseRegion(Rect region) {
    region_ = region;
}

void Panel::SetClipOffset(Vector2 offset) {
    if (offset == clipOffset_) return;
    clipOffset_ = offset;
    onClipMoved(*this);
}

Rect Panel::FinalRegion() const {
    return {region_.x + clipOffset_.x, region_.y + clipOffset_.y, region_.width, region_.height};
}

Vector2 Panel::ViewSize() const {
    if (clipping != Clipping::None) return region_.Size();
    const WidgetRoot* root = GetObject()->GetAbove<WidgetRoot>();
    const float units = root ? root->PixelSizeAdjustment(Screen::Height()) : 1;
    // With 0.5 units per pixel, a screen of 1920 by 1080 is 960 by 540 units.
    return Vector2(float(Screen::Width()), float(Screen::Height())) * units;
}

Rect Panel::LocalBox() const {
    if (clipping != Clipping::None) return FinalRegion();
    const Vector2 size = ViewSize();
    return {-size.x / 2, -size.y / 2, size.x, size.y};
}

void Panel::TakeBox(Rect box) {
    const Vector3 place = GetObject()->LocalPosition(), scale = GetObject()->LocalScale();
    if (scale.x == 0 || scale.y == 0) return;
    // Undoes the object's place and scale and then the clip offset: box.x = 100, place 20, scale 2
    // and offset 10 give 30, and back again (30 + 10) * 2 + 20 = 100.
    region_ = {(box.x - place.x) / scale.x - clipOffset_.x, (box.y - place.y) / scale.y - clipOffset_.y,
               box.width / scale.x, box.height / scale.y};
}

bool Panel::IsDrawn() const {
    return IsActiveAndEnabled() && (!panel_ || panel_->IsDrawn());
}

bool Panel::IsVisible(Vector3 point) const {
    if (!IsActiveAndEnabled()) return false;
    if (clipping != Clipping::None && !FinalRegion().Contains(GetObject()->ToLocal(point).XY())) return false;
    return !panel_ || panel_->IsVisible(point);
}

const Clip* Panel::CurrentClip() const {
    const Clip* outer = panel_ ? panel_->CurrentClip() : nullptr;
    if (clipping == Clipping::None) return outer;
    // Kept in the panel because inner clips and the draw list receive a pointer to it. Each call
    // overwrites it with the present place and region.
    clip_ = {GetObject()->ToWorld(), FinalRegion(), clipping == Clipping::Soft ? softness : Vector2(), outer};
    return &clip_;
}

void Panel::Draw(DrawList& list) {
    if (!IsDrawn()) return;
    if (clipping != Clipping::None && !list.CanSee(GetObject()->ToWorld(), FinalRegion())) return;
    Queues::Assign();
    const Clip* clip = CurrentClip();
    for (Widget* widget : widgets_) DrawWidget(list, *widget, clip);
}

// Texts are only put into lines once they come near: those of a long list would hold up its first frame.
static bool IsFarText(const DrawList& list, const Widget& widget) {
    if (!widget.GetType().Is(Label::StaticType())) return false;
    constexpr float near = 100; // Some letters stand beyond the box, and all cast shadows.
    const Rect box = widget.LocalBox();
    return !list.CanSee(widget.GetObject()->ToWorld(),
                        {box.x - near, box.y - near, box.width + 2 * near, box.height + 2 * near});
}

void Panel::DrawWidget(DrawList& list, Widget& widget, const Clip* clip) {
    const float alpha = widget.FinalAlpha();
    const Matrix& toWorld = widget.GetObject()->ToWorld();
    // The far test is only for texts without current geometry; once that exists, its real box
    // decides below.
    if (alpha <= 0 || (!widget.isFilled_ && IsFarText(list, widget))) return;
    if (!std::exchange(widget.isFilled_, true)) {
        if (!widget.filled_) widget.filled_ = std::make_shared<Geometry>();
        widget.filled_->Clear();
        // Filled with full alpha, as AddQuads gets the real one: the geometry doesn't depend on
        // how far the widget has faded.
        widget.Fill(*widget.filled_, widget.color_.WithAlpha(1));
        widget.filledBox_ = widget.filled_->Box();
    }
    if (!list.CanSee(toWorld, widget.filledBox_)) return;
    const Material* material = widget.GetMaterial();
    const auto [layer, place] = PanelOrder::Of(*this);
    DrawOrder order{layer, place, widget.queue_, 0, widget.Id()};
    for (const Geometry::Piece& piece : widget.filled_->pieces)
        list.AddQuads(order, {piece.texture, material ? material->GetLook() : nullptr, clip, MaskMode::None}, toWorld,
                      piece.corners, alpha);
}
