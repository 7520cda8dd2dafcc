// Base of all that is drawn in panels. Lengths are widget units: the layout is at least 1280 × 720 of them.
#pragma once
#include "engine/scene/Component.h"

class Panel;
class Camera;
class Material;
struct WidgetGeometry; // what a widget draws: see Geometry.h
struct WidgetDrawCall; // the part of its panel's drawing that a widget belongs to

enum class Pivot { TopLeft, Top, TopRight, Left, Center, Right, BottomLeft, Bottom, BottomRight };
DESCRIBE_ENUM(Pivot, TopLeft, Top, TopRight, Left, Center, Right, BottomLeft, Bottom, BottomRight)
Vector2 OffsetOf(Pivot pivot); // x 0 left to 1 right, y 0 bottom to 1 top

// One side of a widget that follows another object: the target's side (0) to its opposite (1), plus units.
struct SideAnchor {
    Ref<SceneObject> target; // with a widget, a panel or a camera: the box of that; else its place
    float relative = 0;
    int absolute = 0;
    DESCRIBE(SideAnchor, void, target, relative, absolute)
};

// What has a box that others can be anchored to: widgets and panels.
class BoxComponent : public Component {
public:
    virtual std::array<Vector3, 4> LocalCorners() const = 0; // bottom left, top left, top right, bottom right
    std::array<Vector3, 4> WorldCorners() const;
    virtual float FinalAlpha() const = 0; // own alpha times that of all above

    // Anchored sides follow their targets in every layout step.
    SideAnchor LeftSide, RightSide, BottomSide, TopSide;
    bool IsAnchored() const;
    void AnchorTo(SceneObject* target, int left = 0, int bottom = 0, int right = 0, int top = 0); // margins
    void ResetAnchors();                                                                          // follows nothing
    virtual void UpdateAnchors();                                                                 // now

    DESCRIBE(BoxComponent, Component, LeftSide, RightSide, BottomSide, TopSide)
};

class Widget : public BoxComponent {
public:
    int Width() const { return width_; }
    int Height() const { return height_; }
    void SetSize(int width, int height); // the pivot point stays in place; 0 is allowed
    void SetWidth(int width) { SetSize(width, height_); }
    void SetHeight(int height) { SetSize(width_, height); }
    Pivot GetPivot() const { return pivot_; }
    void SetPivot(Pivot pivot); // the box stays in place
    Vector2 PivotOffset() const { return OffsetOf(pivot_); }

    int Depth() const { return depth_; }
    void SetDepth(int depth);
    Color GetColor() const { return color_; }
    void SetColor(Color color);
    float Alpha() const { return color_.a; }
    void SetAlpha(float alpha);
    float FinalAlpha() const override;

    std::array<Vector3, 4> LocalCorners() const override;
    Bounds OwnBounds() const;

    Panel* GetPanel() const; // none: works, but draws nothing
    void MarkChanged();      // its geometry is filled again before the next drawing
    const WidgetDrawCall* DrawCall() const { return drawCall_; }

    // A box collider on the same object follows the size.
    bool ResizesCollider = false;

    // ---- Steps that derived classes extend, calling these first ----
    void OnShown() override;
    void OnHidden() override;
    void OnFirstFrame() override;
    void OnParentChanged() override;
    void UpdateAnchors() override;
    virtual void OnInvalidated() {}                           // by MarkChanged
    virtual Material* GetMaterial() const { return nullptr; } // none: the material of its texture
    virtual void Fill(WidgetGeometry& geometry);              // adds what it draws; then runs AfterFill
    Delegate<void(Widget&, WidgetGeometry&)> AfterFill;

protected:
    friend class Panel;
    int width_ = 100, height_ = 100, depth_ = 0;
    Pivot pivot_ = Pivot::Center;
    Color color_;
    Ref<Panel> panel_;
    const WidgetDrawCall* drawCall_ = nullptr;
    bool isChanged_ = true;

    DESCRIBE(Widget, BoxComponent, width_, height_, depth_, pivot_, color_, ResizesCollider)
};

namespace Widgets {
// The box of all widgets below an object, relative to another object or, without one, in the world.
Bounds BoundsBelow(const SceneObject& root, const SceneObject* relativeTo, bool inactiveToo = false);
void RefreshBelow(const SceneObject& root); // fills and lays out now
}
