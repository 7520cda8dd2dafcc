// Draws the widgets below it in the order of their depth, and may clip them.
#pragma once
#include "engine/render/Drawable.h"
#include "engine/render/DrawList.h"
#include "engine/render/SortingLayer.h"
#include "engine/widgets/Widget.h"

enum class Clipping { None, Hard, Soft };
DESCRIBE_ENUM(Clipping, None, Hard, Soft)

class Panel : public BoxComponent, public Drawable {
public:
    float Alpha() const override { return alpha_; }
    void SetAlpha(float alpha) { alpha_ = alpha; }
    int Depth() const { return depth_; } // Compared among panels of the same sorting layer and order.
    void SetDepth(int depth);

    SortingLayer sortingLayer = SortingLayer::UI;
    int sortingOrder = 0;
    void SetSortingLayer(std::string_view name) { sortingLayer = FindSortingLayer(name, sortingLayer); }

    // ---- Clipping: base region + offset = final region; (x, y) is the lower left corner ----
    Clipping clipping = Clipping::None;
    Vector2 softness{4, 4};
    Rect BaseRegion() const { return region_; }
    void SetBaseRegion(Rect region);
    Vector2 ClipOffset() const { return clipOffset_; }
    void SetClipOffset(Vector2 offset); // Raises onClipMoved inside the call.
    Rect FinalRegion() const;
    CallbackList<Panel&> onClipMoved;
    bool IsVisible(Vector3 worldPoint) const; // Inside its own clip region and those above, all of them enabled.

    Vector2 ViewSize() const; // The clip size, or the screen in units when it does not clip.
    Rect LocalBox() const override;

    void OnShown() override;
    void OnHidden() override;
    void Draw(DrawList& list) override;

protected:
    void TakeBox(Rect inParent) override;

private:
    friend class Widget;
    friend struct Queues;
    const Clip* CurrentClip() const;
    bool IsDrawn() const; // False also below a panel that is switched off.
    void DrawWidget(DrawList& list, Widget& widget, const Clip* clip);
    void PanelChanged(Panel* before) override;
    void MarkUnsorted();

    float alpha_ = 1;
    int depth_ = 0;
    Rect region_{-150, -100, 300, 200};
    Vector2 clipOffset_;
    std::vector<Widget*> widgets_; // Sorted before drawing.
    bool isSorted_ = true;
    mutable Clip clip_;
    DESCRIBE(Panel, BoxComponent, alpha_, depth_, sortingLayer, sortingOrder, clipping, region_, clipOffset_, softness)
};
