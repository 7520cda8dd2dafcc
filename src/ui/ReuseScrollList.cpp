/*
 * Ties a list to the scroll view above it: finds the visible part in the list's own space, reacts
 * to a new view size and moves the view by jump, spring or curve. The panel's clip leads to OnMove
 * from creation to destruction, while FollowViewSize runs when the list is shown and in each late
 * frame. A move asked of a hidden list can wait in whenShown_, which holds a single action.
 */
#include "ui/ReuseScrollList.h"
#include "engine/base/Log.h"
#include "engine/scene/Frame.h"
#include "engine/scene/Guard.h"

DESCRIBED(ReuseScrollItem)
DESCRIBED(ReuseScrollList)
DESCRIBED(RecyclingList)

void ReuseScrollList::MoveRelative(Vector3 relative) {
    ScrollView::MoveRelative(relative);
    onDragMoved_(relative);
}

Panel* RecyclingList::GetPanel() const {
    const ScrollView* view = GetScrollView();
    return view ? view->GetPanel() : nullptr;
}

bool RecyclingList::IsHorizontal() const {
    const ScrollView* view = GetScrollView();
    return view && view->movement == ScrollView::Movement::Horizontal;
}

// ---- Following the view ----

void RecyclingList::OnCreated() {
    if (Panel* panel = GetPanel())
        panel->onClipMoved.Add({this, &RecyclingList::OnMove});
    else
        Log::Error("{}: expected a scroll view above the list, found none", GetObject()->Path());
}

void RecyclingList::OnDestroyed() {
    if (Panel* panel = GetPanel()) panel->onClipMoved.Remove({this, &RecyclingList::OnMove});
}

void RecyclingList::OnShown() {
    if (ScrollView* view = GetScrollView()) {
        view->onDragStarted.Add({this, &RecyclingList::StopMove});
        view->InvalidateBounds(); // The list may have been filled while it was hidden.
    }
    // The size comes first, since the waiting move is worked out from it. That move is taken out
    // of whenShown_ before it runs, so it may leave a new one there.
    FollowViewSize();
    std::exchange(whenShown_, {})();
}

void RecyclingList::OnHidden() {
    if (ScrollView* view = GetScrollView()) view->onDragStarted.Remove({this, &RecyclingList::StopMove});
}

void RecyclingList::FollowViewSize() {
    ScrollView* view = GetScrollView();
    if (!view) return;
    // startPlace_ is empty unless the view was last seen at the beginning, and an empty one equals
    // no position. So only a list that rested at its beginning is sent back there after a resize.
    const bool isAtStart = startPlace_ == view->GetObject()->LocalPosition();
    const Vector2 size = view->GetPanel()->ViewSize();
    const float scale = ScaleInView();
    if (!(size == seenView_) || std::abs(scale - seenScale_) > 0.001f) {
        // Both seen values are stored before anything reacts: SetScrollPosition comes back here
        // through WaitsToBeShown and must find no difference.
        seenScale_ = scale;
        OnViewResized(std::exchange(seenView_, size));
        if (isAtStart) SetScrollPosition(0);
    }
    const Vector2 amount = view->DragAmount();
    startPlace_.reset();
    if ((IsHorizontal() ? amount.x : amount.y) == 0) startPlace_ = view->GetObject()->LocalPosition();
}

bool RecyclingList::WaitsToBeShown(const Action& move) {
    if (GetObject()->IsActive()) {
        FollowViewSize(); // A new size that is seen later would end the move.
        return false;
    }
    whenShown_ = move;
    return true;
}

void RecyclingList::Fill(const std::vector<Ref<ReuseScrollItem>>& items, const Refresh& refresh) {
    // DataChanged raises this count. If the second of five callbacks changes the list, the last
    // three are left to the Fill of that change.
    const int changes = changes_;
    for (const auto& item : items) {
        if (item) Guarded(item, "filling a list", [&] { refresh(item, item->dataIndex); });
        if (changes != changes_) return;
    }
}

// ---- Where the view is ----

Rect RecyclingList::GetView() const {
    const Panel* panel = GetPanel();
    if (!panel) return {};
    const auto corners = panel->WorldCorners();
    const Vector3 low = GetObject()->ToLocal(corners[0]), high = GetObject()->ToLocal(corners[2]);
    return {low.x, low.y, high.x - low.x, high.y - low.y};
}

// View units for each unit of the list: a view 600 wide that covers 1200 of the list gives 0.5.
float RecyclingList::ScaleInView() const {
    const float width = GetView().width;
    return width > 0 ? GetPanel()->ViewSize().x / width : 1;
}

float RecyclingList::ExactScrollOffset() const {
    const Rect view = GetView();
    // Vertical lists run down from 0 while y points up: a view whose top is at -250 is 250 into
    // the list.
    return IsHorizontal() ? view.x : -view.Top();
}

int RecyclingList::GetScrollOffset() const {
    return Maths::Round(ExactScrollOffset());
}

int RecyclingList::GetViewLength() const {
    const Vector2 size = GetView().Size();
    return Maths::Round(IsHorizontal() ? size.x : size.y);
}

// ---- Moving it ----

void RecyclingList::SetScrollPosition(float value) {
    ScrollView* view = GetScrollView();
    if (!view || WaitsToBeShown({this, [this, value] { SetScrollPosition(value); }})) return;
    view->InvalidateBounds();
    view->SetDragAmount(value, value, true);
}

void RecyclingList::ContentChanged(bool wasEmpty) {
    ScrollView* view = GetScrollView();
    if (!GetObject()->IsActive()) {
        // A move that already waits is kept, so that its target isn't lost.
        if (!whenShown_) whenShown_ = {this, [this, wasEmpty] { ContentChanged(wasEmpty); }};
        return;
    }
    // A way to what may be there no longer ends here.
    StopMove();
    if (auto* spring = view->Get<PanelSpring>()) spring->SetEnabled(false);
    if (wasEmpty) {
        SetScrollPosition(0);
    } else {
        view->InvalidateBounds();
        view->RestrictWithinBounds(view->dragEffect == DragEffect::None);
    }
    view->UpdateBars();
}

Vector3 RecyclingList::PlaceFor(float scrollOffset, Vector2 beyondEnds) const {
    ScrollView& view = *GetScrollView();
    const Vector3 here = view.GetObject()->LocalPosition();
    const Vector2 toStart = view.WayTo(0, 0), toEnd = view.WayTo(1, 1);
    // Going on by 150 at a scale of 0.5 shifts a vertical view by 75, say from y 100 to 175. If
    // only 60 are left to the end, it stops at 160, or at 165 with a margin of 5.
    const float way = (scrollOffset - ExactScrollOffset()) * ScaleInView();
    // Content goes up, or to the left. Whole units keep its texts crisp.
    if (IsHorizontal()) {
        const float x = float(Maths::Round(here.x - way));
        return {Maths::Clamp(x, here.x + toEnd.x - beyondEnds.x, here.x + toStart.x + beyondEnds.x), here.y, here.z};
    }
    const float y = float(Maths::Round(here.y + way));
    return {here.x, Maths::Clamp(y, here.y + toStart.y - beyondEnds.y, here.y + toEnd.y + beyondEnds.y), here.z};
}

void RecyclingList::JumpTo(Vector3 place) {
    ScrollView& view = *GetScrollView();
    // Momentum or a spring would carry the view on from the new place. A curve isn't stopped here,
    // since FollowCurve calls this at every step.
    view.momentum = {};
    if (auto* spring = view.Get<PanelSpring>()) spring->SetEnabled(false);
    view.MoveTo(place);
    view.UpdateBars();
}

void RecyclingList::SpringTo(Vector3 place, float strength, const Action& onDone) {
    StopMove();
    GetScrollView()->momentum = {};
    PanelSpring::Begin(GetScrollView()->GetObject(), place, strength)->onFinished.Set(onDone);
}

bool RecyclingList::IsMoving() const {
    const ScrollView* view = GetScrollView();
    const auto* spring = view ? view->Get<PanelSpring>() : nullptr;
    return move_ || (spring && spring->IsEnabled());
}

void RecyclingList::CurveTo(Vector3 place, const Curve& curve, float duration, const Action& onDone) {
    StopMove();
    const Vector3 size = GetScrollView()->ContentBounds().Size();
    if (size.x > 0 && size.y > 0) StartSequence(move_, FollowCurve(place, curve, duration, onDone));
}

Sequence RecyclingList::FollowCurve(Vector3 place, Curve curve, float duration, Action onDone) {
    const Vector3 start = GetScrollView()->GetObject()->LocalPosition();
    // The tolerance spares a further frame when the summed time ends a hair below the duration. A
    // duration of 0 skips the loop, so nothing is divided by it.
    for (float elapsed = 0; elapsed < duration - Time::Tolerance; elapsed += Time::Delta()) {
        JumpTo(Maths::Lerp(start, place, Maths::Clamp01(curve.Evaluate(elapsed / duration))));
        co_await NextFrame();
    }
    // Arrives exactly, even if the curve doesn't end at 1.
    JumpTo(place);
    onDone();
}
