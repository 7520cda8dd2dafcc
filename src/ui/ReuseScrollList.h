// The common part of the lists with recycled cells: ReuseScrollListGrid (cells of one size) and ReuseScrollListTable
// (rows of different kinds and lengths). Both are children of a scroll view and begin at their object's place.
#pragma once
#include "engine/base/Curve.h"
#include "engine/widgets/Scrolling.h"

class ReuseScrollItem : public Component { // Each cell has one.
public:
    int dataIndex = -1; // The list sets it before the cell is filled.
    Widget* GetWidget() const { return Get<Widget>(); }
    DESCRIBE(ReuseScrollItem, Component)
};

class ReuseScrollList : public ScrollView { // Reports every move, whether by finger, momentum or bounds.
public:
    using DragMoved = Delegate<void(Vector3)>;
    void AddDragMovedListener(const DragMoved& listener) { onDragMoved_.Add(listener); }
    void RemoveDragMovedListener(const DragMoved& listener) { onDragMoved_.Remove(listener); }
    void MoveRelative(Vector3 relative) override;
    DESCRIBE(ReuseScrollList, ScrollView)

private:
    CallbackList<Vector3> onDragMoved_;
};

class RecyclingList : public Component {
public:
    ScrollView* GetScrollView() const { return GetObject()->GetAbove<ScrollView>(); }
    ReuseScrollList* GetDragScrollView() const { return GetObject()->GetAbove<ReuseScrollList>(); }
    Panel* GetPanel() const;

    int GetScrollOffset() const;         // Distance from the list's beginning to that of the view.
    int GetViewLength() const;           // Along the list.
    bool IsMoving() const;               // True until it arrives where it was sent, or is touched.
    void SetScrollPosition(float value); // 0 is the beginning, 1 the end. A hidden list goes there when it is shown.

    void OnCreated() override;
    void OnShown() override;
    void OnHidden() override;
    void OnDestroyed() override;
    void OnLateFrame() override { FollowViewSize(); }
    DESCRIBE(RecyclingList, Component)

protected:
    virtual void OnMove(Panel& panel) = 0; // The view has moved over the list.
    // Called when the view's size has changed since the list was filled.
    virtual void OnViewResized(Vector2 before) = 0;
    void FollowViewSize();
    bool IsHorizontal() const;
    Rect GetView() const; // The visible part, in the list's space.
    float ScaleInView() const;
    void ContentChanged(bool wasEmpty);
    // A hidden list has no size yet: then this returns true, and the move is made once the list is shown.
    bool WaitsToBeShown(const Action& move);

    // Fills the items that have new data. They are all in place before the first callback, which may change the list:
    // the rest is then filled by that change.
    using Refresh = Delegate<void(ReuseScrollItem*, int)>;
    void Fill(const std::vector<Ref<ReuseScrollItem>>& items, const Refresh& refresh);
    void DataChanged() { ++changes_; }

    // The scroll view's position when the visible part begins this far into the list, or as near as the content's ends
    // allow.
    Vector3 PlaceFor(float scrollOffset, Vector2 beyondEnds = {}) const;
    void JumpTo(Vector3 place);
    void SpringTo(Vector3 place, float strength, const Action& onDone);
    // A finger's drag ends the way, and onDone is not called then. Nor is it in an empty list.
    void CurveTo(Vector3 place, const Curve& curve, float duration, const Action& onDone);
    void StopMove() { StopSequence(move_); }

private:
    Sequence FollowCurve(Vector3 place, Curve curve, float duration, Action onDone);
    float ExactScrollOffset() const;
    SequenceRef move_;
    Action whenShown_;
    Vector2 seenView_;
    float seenScale_ = 0;
    std::optional<Vector3> startPlace_; // Of the scroll view, if the list is at its start: it stays there.
    int changes_ = 0;
};
