// The base of everything that is drawn in panels. Lengths are widget units: the layout is at least 1280 × 720 of them.
#pragma once
#include "engine/scene/Component.h"

class Panel;
class Material;
struct Geometry;

enum class Pivot { TopLeft, Top, TopRight, Left, Center, Right, BottomLeft, Bottom, BottomRight };
DESCRIBE_ENUM(Pivot, TopLeft, Top, TopRight, Left, Center, Right, BottomLeft, Bottom, BottomRight)
Vector2 OffsetOf(Pivot pivot); // x 0 left to 1 right, y 0 bottom to 1 top.

// One side of a widget that follows another object: the target's side (0) to its opposite (1), plus units.
struct SideAnchor {
    // With a widget, a panel or a camera: the box of that. With a grid or table: of all it holds. Else its place.
    Ref<SceneObject> target;
    float relative = 0;
    int absolute = 0;
    DESCRIBE_RECORD(SideAnchor, void, target, relative, absolute)
};

// Has a box that others can be anchored to: widgets and panels.
class BoxComponent : public Component {
public:
    virtual Rect LocalBox() const = 0;
    std::array<Vector3, 4> WorldCorners() const; // Bottom left, top left, top right, bottom right.

    virtual float Alpha() const = 0;
    float FinalAlpha() const; // Own alpha times that of all widgets and panels above.
    Panel* GetPanel() const;  // The panel that draws this widget, or null.

    // Anchored sides follow their targets in every layout step, from UpdateAnchors on.
    SideAnchor leftSide, rightSide, bottomSide, topSide;
    bool IsAnchored() const { return leftSide.target || rightSide.target || bottomSide.target || topSide.target; }
    // All four sides: a positive distance moves its side to the right or up.
    void AnchorTo(SceneObject* target, int left = 0, int bottom = 0, int right = 0, int top = 0);
    virtual void UpdateAnchors(); // Now.

    void OnShown() override; // Derived classes call these three.
    void OnHidden() override;
    void OnParentChanged() override;

protected:
    virtual void TakeBox(Rect inParent) = 0; // `inParent` follows from its anchors.

    Ref<BoxComponent> above_; // The nearest widget or panel further up.
    Ref<Panel> panel_;

private:
    friend struct Boxes;
    virtual void PanelChanged(Panel* /*before*/) {}
    void FindAbove();
    int anchoredIn_ = -1; // Frame of the last layout step that moved this.
    bool isShown_ = false;
    size_t place_ = SIZE_MAX; // Index into the list of anchored widgets.
    DESCRIBE(BoxComponent, Component, leftSide, rightSide, bottomSide, topSide)
};

class Widget : public BoxComponent {
public:
    int Width() const { return width_; }
    int Height() const { return height_; }
    void SetSize(int width, int height); // The pivot point stays in place; 0 is allowed.
    void SetWidth(int width) { SetSize(width, height_); }
    void SetHeight(int height) { SetSize(width_, height); }
    void SetPivot(Pivot pivot); // The box stays in place.
    Vector2 PivotOffset() const { return OffsetOf(pivot_); }
    Rect LocalBox() const override;

    int Depth() const { return depth_; } // Within the panel; equal ones are drawn in the order of the tree.
    void SetDepth(int depth);
    Color GetColor() const { return color_; }
    void SetColor(Color color);
    float Alpha() const override { return color_.a; }
    void SetAlpha(float alpha) { SetColor(color_.WithAlpha(alpha)); }

    // A widget without a panel above it works, but draws nothing.
    void MarkChanged();      // The widget is filled again before the next drawing.
    int RenderQueue() const; // The queue of its draw call; 0 without one.

    bool resizesCollider = false; // A box collider on the same object follows the size.

    // ---- Steps that derived classes extend, calling these first ----
    void OnShown() override;
    void OnHidden() override;
    virtual void OnInvalidated() {}                           // Called by MarkChanged.
    virtual Material* GetMaterial() const { return nullptr; } // Null if drawn as painted.
    virtual void Fill(Geometry& geometry, Color color) = 0;   // The colour is solid: fading is done when drawing.

protected:
    void TakeBox(Rect inParent) override;
    int width_ = 100, height_ = 100, depth_ = 0;
    Pivot pivot_ = Pivot::Center;
    Color color_;

private:
    friend class Panel;
    friend struct Queues;
    void PanelChanged(Panel* before) override;
    void FitCollider();

    std::shared_ptr<Geometry> filled_;
    Rect filledBox_; // Round its geometry, which may reach beyond the widget.
    bool isFilled_ = false;
    int queue_ = 0, placeInTree_ = 0;
    DESCRIBE(Widget, BoxComponent, width_, height_, depth_, pivot_, color_, resizesCollider)
};

// A box without a picture: to anchor to, to touch, to group.
class PlainWidget : public Widget {
public:
    void Fill(Geometry&, Color) override {}
    DESCRIBE(PlainWidget, Widget)
};

namespace Widgets {
// The box of all widgets below an object, in the space of another or, without one, in the world. Empty: there is no
// widget.
std::optional<Bounds> BoundsBelow(const SceneObject& root, const SceneObject* relativeTo, bool inactiveToo = false);
void RefreshBelow(const SceneObject& root); // Anchors and changes take effect now.
void PlaceBelow(const SceneObject& root);   // Boxes and pins follow what they hang on now, parents first.
}
