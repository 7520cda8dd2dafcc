// Components that place others: at the sides of the view, in grids, in tables.
#pragma once
#include "engine/widgets/Widget.h"

class Camera;

// Places its object at a side, corner or the centre of a camera's view.
class Anchor : public Component {
public:
    Pivot side = Pivot::Center;
    MaybeRef<Camera> camera; // Empty: the nearest one above.
    Vector2 relative;        // Moves it by parts of the view.
    Vector2 offset;          // Widget units.
    bool runOnlyOnce = true; // Switches itself off once applied; a screen change switches it on again.
    void UpdateNow();
    void ResumeAfterScreenChange();

    void OnShown() override { UpdateNow(); }
    void OnEachFrame() override;
    DESCRIBE(Anchor, Component, side, camera, relative, offset, runOnlyOnce)

private:
    bool hasRun_ = false; // An anchor that runs only once has switched itself off.
};

// Holds its object at a point of the next box above, whatever size that takes.
class Pin : public Component {
public:
    Pivot side = Pivot::Center;
    Vector2 offset;
    void UpdateNow();

    void OnShown() override;
    void OnHidden() override;
    void OnParentChanged() override;
    DESCRIBE(Pin, Component, side, offset)

private:
    friend struct Pins;
    Ref<BoxComponent> box_; // The next one above.
    Rect seen_;             // The container's box at the last placing.
};

class LayoutBase : public Component {
public:
    enum class Sorting { ByIndex, ByName, Custom };
    DESCRIBE_NESTED_ENUM(Sorting, ByIndex, ByName, Custom)

    Sorting sorting = Sorting::ByIndex;
    Delegate<bool(const SceneObject&, const SceneObject&)> comesBefore; // Used by the order Custom.
    Pivot pivot = Pivot::TopLeft; // The point of the layout that is at the object's place.
    CallbackList<> onReposition;

    virtual void RepositionNow() = 0;
    virtual bool HasChanged() { return false; }    // Asked in each layout step.
    void MarkForReposition() { isMarked_ = true; } // Takes effect in the next layout step.

    void OnShown() override;
    void OnHidden() override;
    DESCRIBE(LayoutBase, Component, sorting, pivot)

protected:
    std::vector<SceneObject*> PlacedChildren() const; // Active ones, in their order.
    // Moves a child, or the target of the position spring that moves it.
    static void Place(SceneObject& child, Vector2 position);

private:
    friend struct Layouts;
    bool isMarked_ = false;
};

class Grid : public LayoutBase {
public:
    enum class Arrangement { Horizontal, Vertical }; // Lines run to the right, or down.
    DESCRIBE_NESTED_ENUM(Arrangement, Horizontal, Vertical)

    Arrangement arrangement = Arrangement::Horizontal;
    int maxPerLine = 0;                      // 0: one line.
    float cellWidth = 200, cellHeight = 200; // A negative width fills from right to left.
    bool centersLastLine = false;            // Centres a shorter last line.
    void RepositionNow() override;
    DESCRIBE(Grid, LayoutBase, arrangement, maxPerLine, cellWidth, cellHeight, centersLastLine)
};

class TableLayout : public LayoutBase { // Children of different size, one after the other.
public:
    int columns = 0; // 0: one line to the right.
    Vector2 padding; // Margin on all sides of each child.
    Pivot cellAlignment = Pivot::TopLeft;
    bool growsDown = true;
    bool followsContent = false; // Places its children again whenever one changes its size or shows.
    void RepositionNow() override;
    bool HasChanged() override;
    DESCRIBE(TableLayout, LayoutBase, columns, padding, cellAlignment, growsDown, followsContent)

private:
    std::vector<std::pair<const SceneObject*, Vector2>> sizes_;
};
