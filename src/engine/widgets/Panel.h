// Draws the widgets below it in the order of their depth, and may clip them.
#pragma once
#include "engine/widgets/Widget.h"

enum class Clipping { None, Hard, Soft };
DESCRIBE_ENUM(Clipping, None, Hard, Soft)

class Panel : public BoxComponent {
public:
    float Alpha() const { return alpha_; }
    void SetAlpha(float alpha);
    float FinalAlpha() const override;
    int Depth() const { return depth_; } // among panels of the same sorting layer and order
    void SetDepth(int depth);
    const std::string& SortingLayer() const { return sortingLayer_; }
    void SetSortingLayer(std::string name); // an unknown name is logged and changes nothing
    int SortingOrder() const { return sortingOrder_; }
    void SetSortingOrder(int order);

    // ---- Clipping: base region + offset = final region ----
    Clipping GetClipping() const { return clipping_; }
    void SetClipping(Clipping clipping);
    Vector4 BaseRegion() const { return region_; } // centre x, y, width, height
    void SetBaseRegion(Vector4 region);
    Vector2 ClipOffset() const { return clipOffset_; }
    void SetClipOffset(Vector2 offset); // raises OnClipMoved inside the call
    Vector4 FinalRegion() const;
    Vector2 Softness() const { return softness_; }
    void SetSoftness(Vector2 softness);
    CallbackList<Panel&> OnClipMoved;

    Vector2 ViewSize() const; // the clip size, or the screen in units when it does not clip
    std::array<Vector3, 4> LocalCorners() const override;
    bool IsVisible(Vector3 worldPoint) const; // inside its own and all clip regions above
    void MarkForRebuild();

    void OnShown() override;
    void OnHidden() override;

private:
    friend class Widget;
    friend struct PanelDrawing;

    float alpha_ = 1;
    int depth_ = 0, sortingOrder_ = 0;
    std::string sortingLayer_ = "Default";
    Clipping clipping_ = Clipping::None;
    Vector4 region_{0, 0, 300, 200};
    Vector2 clipOffset_, softness_{4, 4};
    std::shared_ptr<struct PanelDrawing> drawing_;

    DESCRIBE(Panel, BoxComponent, alpha_, depth_, sortingOrder_, sortingLayer_, clipping_, region_, clipOffset_,
             softness_)
};
