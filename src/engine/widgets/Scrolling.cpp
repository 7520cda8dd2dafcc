/*
 * Moves content for fingers, wheel, keys and bar thumbs, and brings it back when it leaves its
 * bounds. Press and Drag reach a scroll view directly or through a forwarder; Drag moves at once
 * and adds up the distance, from which the late frame works out a momentum that it spends after
 * the release. The wheel sets that momentum too, while keys and the way back use a spring. The
 * view's bounds are kept in its own space, so scrolling leaves them valid, but changed content
 * needs InvalidateBounds. DragObject does the like for a separate target, without a clip region to
 * shift.
 */
#include "engine/widgets/Scrolling.h"
#include "engine/device/Input.h"
#include "engine/device/Screen.h"
#include "engine/scene/Frame.h"
#include "engine/widgets/Controls.h"
#include "engine/widgets/WidgetInput.h"
#include "engine/widgets/WidgetRoot.h"

DESCRIBED(ScrollView)
DESCRIBED(DragForwarder)
DESCRIBED(ScrollThumb)
DESCRIBED(SpringBase)
DESCRIBED(PanelSpring)
DESCRIBED(PositionSpring)
DESCRIBED(DragObject)

namespace {
constexpr float SpringStrength = 13;     // Strength of the spring that brings back content pulled too far.
constexpr float KeyStrength = 30;        // Of the one that follows keys: any list is at its end in a third of a second.
constexpr float Friction = 4;            // A second; the way after letting go is the momentum ÷ this.
constexpr float Tolerance = 0.5f;        // Units by which content may be larger and still fit.
constexpr float Slowest = 8;             // Units per second. Below this it stops.
constexpr float Resistance = 0.5f;       // Beyond its bounds content follows the finger half the way.
constexpr float MomentumOfAFrame = 0.4f; // Share of the finger's present speed in the momentum.

// How far content from `low` to `high` has to move to be inside the view. Smaller content goes to its place (0 to 1).
float WayBackOnAxis(float low, float high, float viewLow, float viewHigh, float place) {
    // In a view from 0 to 100, content from 0 to 60 with place 1 has 40 free and moves by 40.
    const float free = (viewHigh - viewLow) - (high - low);
    if (free >= 0) return viewLow + free * place - low;
    // Larger content may leave no gap at either end: in the same view, content from 20 to 220
    // moves by −20, and content from −150 to 50 by 50.
    if (low > viewLow) return viewLow - low;
    if (high < viewHigh) return viewHigh - high;
    return 0;
}

// A finger's way in units of the layout, as a way in the space of an object's parent.
Vector3 InParentOf(const SceneObject& object, Vector2 delta) {
    // ActiveHeight units make 2 world units: at a height of 800, a way of 40 becomes 0.1.
    const Vector3 world = Vector3(delta) * (2.0f / WidgetRoot::ActiveHeight());
    const SceneObject* parent = object.Parent();
    // ToLocal converts points, so the way is laid off from the parent's own position, which is
    // zero in its space.
    return parent ? parent->ToLocal(parent->Position() + world) : world;
}

// Opposite signs mean that the way leads further out: with a way back of −20, a drag of 10 shrinks
// to 5, while one of −10 counts in full. Without the spring effect nothing leads further out.
template <class V> void ResistBeyondBounds(V& way, Vector2 back, DragEffect effect) {
    const float part = effect == DragEffect::MomentumAndSpring ? Resistance : 0;
    if (back.x * way.x < 0) way.x *= part;
    if (back.y * way.y < 0) way.y *= part;
}
template <class V> void FollowSpeed(V& momentum, V dragged) {
    // A finger that rests before it lifts loses its momentum: without drags 1000 falls to 600,
    // then to 360.
    momentum = Maths::Lerp(momentum, dragged / Time::UnscaledDelta(), MomentumOfAFrame);
}
template <class V> void SlowDown(V& momentum) {
    // The exponential makes the loss depend on time and not on the frame rate: two half steps
    // multiply to the same factor as a whole one.
    momentum *= std::exp(-Friction * Time::UnscaledDelta());
    // The exponential alone would never reach zero, and the view would never count as stopped.
    if (momentum.Length() < Slowest) momentum = {};
}
}

// ---- ScrollView ----

// Those that have not shown any content yet.
struct NewViews {
    static std::vector<Ref<ScrollView>>& All() {
        static auto& views = *new std::vector<Ref<ScrollView>>;
        return views;
    }
    static void PutInPlace() {
        const size_t count = All().size(); // A list that takes its place may show others.
        // Goes by index and copies the reference, since a view created meanwhile may make the
        // vector reallocate. Entries are only emptied here and erased after the loop, so the
        // indices hold.
        for (size_t i = 0; i < count; ++i)
            if (const Ref<ScrollView> view = All()[i]; view && IsInPlace(*view)) All()[i] = nullptr;
        std::erase_if(All(), [](const Ref<ScrollView>& view) { return !view; });
    }
    static bool IsInPlace(ScrollView& view) {
        // Views that are inactive or still empty stay in the list and are tried again in the next
        // run.
        if (!view.IsActiveAndEnabled()) return false;
        const bool hasMoved = !(view.GetObject()->LocalPosition() == view.createdAt_);
        // Code has already chosen a place, or there is no panel to scroll: the view is done with
        // and left as it is.
        if (hasMoved || !view.GetPanel() || !(view.GetPanel()->ClipOffset() == Vector2())) return true;
        view.InvalidateBounds();
        if (view.ContentBounds().Size() == Vector3()) return false;
        view.ResetPosition();
        return true;
    }
};
static const bool findsPlaces = (Frame::AddStep(FramePhase::Layout, &NewViews::PutInPlace, 12), true);

void ScrollView::OnCreated() {
    // Kept for two uses: to tell whether code has moved the view since, and as the place an empty
    // view returns to.
    createdAt_ = GetObject()->LocalPosition();
    NewViews::All().push_back(this);
}

const Bounds& ScrollView::ContentBounds() {
    // The flag is set by the same call that measures, so later calls return the kept box until
    // InvalidateBounds.
    if (std::exchange(boundsAreCurrent_, true)) return bounds_;
    if (!content) return bounds_ = Widgets::BoundsBelow(*GetObject(), GetObject()).value_or(Bounds());
    const auto corners = content->WorldCorners();
    bounds_ = Bounds::Around(GetObject()->ToLocal(corners[0]));
    for (const Vector3& corner : corners) bounds_.Include(GetObject()->ToLocal(corner));
    return bounds_;
}

// Needs a panel on the same object. A soft region of 300 × 200 at (−150, −100) with softness 4
// gives 292 × 192 at (−146, −96).
Rect ScrollView::ClearRegion() const {
    const Panel& panel = *GetPanel();
    const Rect region = panel.clipping == Clipping::None ? panel.LocalBox() : panel.FinalRegion();
    const Vector2 faded = panel.clipping == Clipping::Soft ? panel.softness : Vector2();
    return {region.x + faded.x, region.y + faded.y, region.width - 2 * faded.x, region.height - 2 * faded.y};
}

bool ScrollView::CanMoveHorizontally() {
    // Rounding must not make a list draggable: content 200.4 wide still fits a region of 200.
    return Moves(0) && ContentBounds().Size().x > ClearRegion().width + Tolerance;
}

bool ScrollView::CanMoveVertically() {
    return Moves(1) && ContentBounds().Size().y > ClearRegion().height + Tolerance;
}

bool ScrollView::Moves(int axis) const {
    if (movement == Movement::Unrestricted) return true;
    if (movement == Movement::Custom) return (axis == 0 ? customMovement.x : customMovement.y) != 0;
    // Only Horizontal and Vertical are left here: each moves on its own axis and no other.
    return (movement == Movement::Horizontal) == (axis == 0);
}

Vector2 ScrollView::WayBack() {
    // This local is the measured box and hides the member of the same name.
    const Bounds& content = ContentBounds();
    // Empty: to its beginning.
    if (content.Size() == Vector3()) return (createdAt_ - GetObject()->LocalPosition()).XY();
    const Rect view = ClearRegion();
    const Vector2 place = OffsetOf(contentPivot);
    return {WayBackOnAxis(content.min.x, content.max.x, view.x, view.Right(), place.x),
            WayBackOnAxis(content.min.y, content.max.y, view.y, view.Top(), place.y)};
}

// Overrides see the relative moves only; springs and SetDragAmount go straight to MoveTo and
// update the bars themselves.
void ScrollView::MoveRelative(Vector3 relative) {
    MoveTo(GetObject()->LocalPosition() + relative);
    UpdateBars();
}

void ScrollView::MoveTo(Vector3 position) {
    // Taken before the object moves. The clip region would travel with the object, so it is
    // shifted back: content moved up by 50 lowers the offset by 50, and the window stays where it
    // is. Callbacks of the offset find the object already at its new place.
    const Vector3 way = position - GetObject()->LocalPosition();
    GetObject()->SetLocalPosition(position);
    GetPanel()->SetClipOffset(GetPanel()->ClipOffset() - way.XY());
}

bool ScrollView::RestrictWithinBounds(bool instantly, bool horizontally, bool vertically) {
    // Content that fits is brought to its place even though it can't be dragged.
    Vector2 way = WayBack();
    if (!Moves(0) || (!horizontally && CanMoveHorizontally())) way.x = 0;
    if (!Moves(1) || (!vertically && CanMoveVertically())) way.y = 0;
    // A tenth of a unit counts as in place, so that rounding doesn't start a spring.
    if (way.Length() < 0.1f) return false;
    if (instantly || dragEffect != DragEffect::MomentumAndSpring) {
        momentum = {};
        MoveRelative(Vector3(way));
    } else
        PanelSpring::Begin(GetObject(), GetObject()->LocalPosition() + Vector3(way), SpringStrength);
    // Also true when the spring has only just begun; OnLateFrame then drops the momentum.
    return true;
}

Vector2 ScrollView::WayTo(float x, float y) {
    const Bounds& content = ContentBounds();
    const Rect view = ClearRegion();
    // In a view from 0 to 100, content from 0 to 250 has 0 as its way to the left end and −150 to
    // the right one; an amount of 0.5 gives −75.
    const float toLeft = view.x - content.min.x, toRight = view.Right() - content.max.x;
    const float toTop = view.Top() - content.max.y, toBottom = view.y - content.min.y;
    // Content that fits stays at its place, however far it is dragged.
    const Vector2 back = WayBack();
    const bool fitsX = content.Size().x <= view.width, fitsY = content.Size().y <= view.height;
    return {Moves(0) ? fitsX ? back.x : Maths::Lerp(toLeft, toRight, x) : 0,
            Moves(1) ? fitsY ? back.y : Maths::Lerp(toTop, toBottom, y) : 0};
}

void ScrollView::SetDragAmount(float x, float y, bool updateBars) {
    // A spring left running would pull the content back to its old target in the next frame.
    if (auto* spring = Get<PanelSpring>()) spring->SetEnabled(false);
    MoveTo(GetObject()->LocalPosition() + Vector3(WayTo(x, y)));
    if (updateBars) UpdateBars();
}

Vector2 ScrollView::DragAmount() {
    const Bounds& content = ContentBounds();
    const Rect view = ClearRegion();
    // The reverse of WayTo: with a view from 75 to 175 over content from 0 to 250, 75 of 150 units
    // are done, which is 0.5. Pulled beyond an end it stays 0 or 1, and content that fits gives 0.
    const auto share = [](float done, float whole) { return whole > 0.1f ? Maths::Clamp01(done / whole) : 0; };
    return {share(view.x - content.min.x, content.Size().x - view.width),
            share(content.max.y - view.Top(), content.Size().y - view.height)};
}

void ScrollView::ResetPosition() {
    InvalidateBounds();
    const Vector2 place = OffsetOf(contentPivot);
    // Pivots count up from the bottom and amounts down from the top: TopLeft, at (0, 1), becomes
    // the amount (0, 0).
    SetDragAmount(place.x, 1 - place.y, true);
}

void ScrollView::UpdateBars() {
    if (!horizontalBar && !verticalBar) return;
    const Vector2 amount = DragAmount();
    const auto show = [](ProgressBar* bar, float value, bool isNeeded) {
        if (!bar) return;
        bar->SetSilently(value);
        bar->GetObject()->SetActive(isNeeded);
    };
    show(horizontalBar, amount.x, CanMoveHorizontally());
    show(verticalBar, 1 - amount.y, CanMoveVertically()); // Upright bars begin at the bottom.
}

void ScrollView::Press(bool isDown) {
    // Repeats are ignored, so when code has released the press, the finger's own release does
    // nothing more.
    if (!IsEnabled() || isDown == isPressed_) return;
    isPressed_ = isDown;
    if (isDown) {
        momentum = {};
        InvalidateBounds();
        ContentBounds(); // Measured before the pressed button changes its size.
        if (auto* spring = Get<PanelSpring>()) spring->SetEnabled(false);
        return;
    }
    // The flag is cleared before the callbacks run, so they already find the drag ended.
    if (std::exchange(isDragging_, false)) onDragFinished();
    // The late frame measures a momentum whatever the effect is, so it has to be dropped here.
    if (dragEffect == DragEffect::None) momentum = {};
    // A mere tap leaves a view where code has brought it, even beyond its ends.
    if (restrictWithinPanel && isMoving_) RestrictWithinBounds(false);
}

void ScrollView::Drag(Vector2 delta) {
    if (!IsEnabled() || !isPressed_) return;
    if (!std::exchange(isDragging_, true)) {
        isMoving_ = true;
        onDragStarted();
    }
    Vector3 way = InParentOf(*GetObject(), delta);
    // Only the part of the way along customMovement counts: (1, 0) turns (30, 40) into (30, 0).
    // Its length scales the result twice: (0, 0.5) turns 40 upwards into 10.
    if (movement == Movement::Custom)
        way = Vector3(customMovement * (way.x * customMovement.x + way.y * customMovement.y));
    if (!CanMoveHorizontally()) way.x = 0;
    if (!CanMoveVertically()) way.y = 0;
    if (restrictWithinPanel) ResistBeyondBounds(way, WayBack(), dragEffect);
    // Several drags may come in one frame; OnLateFrame takes their sum and clears it.
    dragged_ += way;
    MoveRelative(way);
}

// The way that is left and some units more towards the end, but never beyond the ends.
Vector2 ScrollView::WayOn(Vector2 rest, float units) {
    // Measured anew, since the wheel and keys come without the press that would have done it.
    InvalidateBounds();
    (CanMoveVertically() ? rest.y += units : rest.x -= units);
    // Going on moves content up or to the left, so the end has the larger y but the smaller x;
    // hence the different order of the limits. An infinite way is cut to the end here.
    const Vector2 toBeginning = WayTo(0, 0), toEnd = WayTo(1, 1);
    return {Maths::Clamp(rest.x, toEnd.x, toBeginning.x), Maths::Clamp(rest.y, toBeginning.y, toEnd.y)};
}

void ScrollView::TurnWheel(float notches) {
    constexpr float wayOfANotch = 120;
    if (!IsEnabled() || isPressed_) return;
    if (auto* spring = Get<PanelSpring>()) spring->SetEnabled(false);
    // Seconds of its speed.
    const float run = Time::UnscaledDelta() / (1 - std::exp(-Friction * Time::UnscaledDelta()));
    // Run is the sum of the shrinking steps still to come, about 0.258 seconds at 60 frames a
    // second. One notch down therefore needs a speed of about 464 to cover 120 units. The way left
    // from earlier notches is kept, so quick turns add up.
    momentum = Vector3(WayOn((momentum * run).XY(), -notches * wayOfANotch)) / run;
}

void ScrollView::TurnPages(float count) {
    constexpr float newPart = 0.9f; // Of each page, so that its first line is known.
    if (!IsEnabled() || isPressed_) return;
    const Vector2 page = ClearRegion().Size() * newPart;
    const Vector3 place = GetObject()->LocalPosition();
    const auto* spring = Get<PanelSpring>();
    // Pressed again while the spring still runs, a key adds its page to the way that is left.
    const Vector2 rest = spring && spring->IsEnabled() ? (spring->target - place).XY() : Vector2();
    const Vector2 way = WayOn(rest, count * (CanMoveVertically() ? page.y : page.x));
    // Left alone, the momentum would move the content alongside the spring.
    momentum = {};
    // Lets OnLateFrame tell onStoppedMoving once the spring has switched itself off.
    isMoving_ = true;
    PanelSpring::Begin(GetObject(), place + Vector3(way), KeyStrength);
}

void ScrollView::DragThumb(Vector2 delta) {
    momentum = {};
    InvalidateBounds();
    Vector2 amount = DragAmount();
    // With 200 units of way for the thumb, 50 to the right add 0.25 to the amount. Upright the
    // sign turns, as amounts grow downwards.
    if (horizontalBar) amount.x += InParentOf(*horizontalBar->GetObject(), delta).x / horizontalBar->WayOfThumb();
    if (verticalBar) amount.y -= InParentOf(*verticalBar->GetObject(), delta).y / verticalBar->WayOfThumb();
    SetDragAmount(Maths::Clamp01(amount.x), Maths::Clamp01(amount.y), true);
}

static ScrollView* FindViewAt(Vector2 pixel) {
    const SceneObject* under = WidgetInput::HitAt(pixel);
    if (!under) return nullptr;
    if (ScrollView* view = under->GetAbove<ScrollView>()) return view;
    const auto* forwarder = under->GetAbove<DragForwarder>(); // It may be something beside the view.
    return forwarder ? forwarder->scrollView.Get() : nullptr;
}

// Keys turn the list under the pointer, or else one in the middle of the screen or of its halves.
static ScrollView* FindViewForKeys() {
    const float width = float(Screen::Width()), middle = float(Screen::Height()) / 2;
    for (const Vector2 place : {Input::PointerPosition(), Vector2(width / 2, middle), Vector2(width / 4, middle),
                                Vector2(width * 3 / 4, middle)})
        if (ScrollView* view = FindViewAt(place); view && (view->CanMoveVertically() || view->CanMoveHorizontally()))
            return view;
    return nullptr;
}

static void TurnLists() {
    if (const float notches = Input::Wheel() * 10)
        if (ScrollView* view = FindViewAt(Input::PointerPosition())) view->TurnWheel(notches);
    // The keys then belong to the text field; the wheel, handled above, still scrolls.
    if (TextInput::IsTyping()) return;
    const std::pair<Key, float> keys[] = {
        {Key::PageUp, -1}, {Key::PageDown, 1}, {Key::Home, -INFINITY}, {Key::End, INFINITY}};
    for (const auto& [key, pages] : keys)
        if (ScrollView* view = Input::IsKeyTyped(key) ? FindViewForKeys() : nullptr) view->TurnPages(pages);
}
static const bool takesWheel = (Frame::AddStep(FramePhase::Widgets, TurnLists, 1), true);

void ScrollView::OnShown() {
    // Being shown at another place must not count as movement in the next fixed step.
    seenAt_ = GetObject()->Position();
    // The flag is cleared even if the view isn't restricted. A view that was at rest when hidden
    // stays where code has put it.
    if (!std::exchange(wasHiddenMoving_, false) || !restrictWithinPanel) return;
    InvalidateBounds();
    RestrictWithinBounds(true); // A finger may have held it beyond its end.
}

void ScrollView::OnHidden() {
    // Has to be noted before the flags are cleared. Hiding ends a drag without onDragFinished or
    // onStoppedMoving.
    wasHiddenMoving_ = isMoving_;
    isPressed_ = isDragging_ = isMoving_ = false;
    momentum = {};
}

void ScrollView::OnFixedStep() {
    const Vector3 place = GetObject()->Position();
    // World positions are compared, so a parent that moves counts too.
    if (!(std::exchange(seenAt_, place) == place)) onAnyMoved();
}

void ScrollView::OnLateFrame() {
    // Drag has already moved the content, so only the speed is measured here. Emptying the
    // distance lets a frame without drags count as standing still.
    if (isPressed_) return FollowSpeed(momentum, std::exchange(dragged_, {}));
    if (momentum.LengthSquared() > 0) {
        isMoving_ = true;
        MoveRelative(momentum * Time::UnscaledDelta());
        SlowDown(momentum);
        // Once the content is beyond its bounds the spring takes over, and the momentum must not
        // work against it.
        if (restrictWithinPanel && RestrictWithinBounds(false)) momentum = {};
        return;
    }
    const auto* spring = Get<PanelSpring>();
    if (spring && spring->IsEnabled()) return;
    // Reached only without a finger, momentum or running spring, so the callbacks run once for
    // each movement.
    if (std::exchange(isMoving_, false)) onStoppedMoving();
}

// ---- DragForwarder ----

void DragForwarder::OnPress(bool isDown) {
    if (isDown == isPressed_) return;
    isPressed_ = isDown;
    // The nearest view is looked up at the press and kept until the parent changes, so that drags
    // needn't search.
    if (!GetView()) above_ = GetObject()->GetAbove<ScrollView>();
    if (ScrollView* view = GetView()) view->Press(isDown);
}

void DragForwarder::OnDrag(Vector2 delta) {
    if (ScrollView* view = GetView()) view->Drag(delta);
}

// A finger may go so far that its row is used for another place of the list: the view keeps the drag all the same.
void DragForwarder::OnHidden() {
    const ScrollView* view = GetView();
    if (isPressed_ && view && view->IsDragging() && view->GetObject()->IsActive()) {
        // Forgotten before the press is handed on, so that a later release here can't end the
        // view's drag.
        isPressed_ = false;
        return WidgetInput::PassPressTo(view->GetObject());
    }
    OnPress(false);
}

// ---- Springs ----

void SpringBase::OnEachFrame() {
    constexpr float near = 0.5f;
    // With strength 13 at 60 frames a second, about 0.805 of the way is left after a frame: 100
    // units become 80.5.
    const Vector3 rest = (GetObject()->LocalPosition() - target) * std::exp(-strength * Time::UnscaledDelta());
    if (rest.Length() > near) return MoveTo(target + rest);
    MoveTo(target);
    SetEnabled(false);
    // Switched off first and then run from a copy: a callback may begin this spring again, which
    // clears the list and must leave it switched on.
    const auto callbacks = onFinished;
    callbacks();
}

void PanelSpring::MoveTo(Vector3 position) {
    ScrollView* view = Get<ScrollView>();
    if (!view) return GetObject()->SetLocalPosition(position);
    // Goes through the view so that the clip offset shifts too; its MoveTo leaves the bars to the
    // caller.
    view->MoveTo(position);
    view->UpdateBars();
}

// ---- DragObject ----

Vector2 DragObject::WayBack() const {
    if (!restrictWithinPanel || !panelRegion || !target) return {};
    // Both boxes are measured in the space in which the target's local position counts, so the
    // result can simply be added to it. This is done anew at each call.
    const SceneObject& space = target->Parent() ? *target->Parent() : *target;
    Bounds content;
    if (contentRect) {
        const auto corners = contentRect->WorldCorners();
        content = Bounds::Around(space.ToLocal(corners[0]));
        for (const Vector3& corner : corners) content.Include(space.ToLocal(corner));
    } else
        content = Widgets::BoundsBelow(*target, &space).value_or(Bounds());
    const auto corners = panelRegion->WorldCorners();
    Bounds view = Bounds::Around(space.ToLocal(corners[0]));
    for (const Vector3& corner : corners) view.Include(space.ToLocal(corner));
    return {WayBackOnAxis(content.min.x, content.max.x, view.min.x, view.max.x, 0.5f),
            WayBackOnAxis(content.min.y, content.max.y, view.min.y, view.max.y, 0.5f)};
}

void DragObject::Move(Vector2 delta) {
    target->SetLocalPosition(target->LocalPosition() + Vector3(delta));
}

void DragObject::UpdateBounds() {
    if (target) Move(WayBack());
}

void DragObject::StopMomentum() {
    momentum_ = {};
    if (auto* spring = target ? target->Get<PositionSpring>() : nullptr) spring->SetEnabled(false);
}

void DragObject::OnPress(bool isDown) {
    isPressed_ = isDown;
    // Also set on release, so that the late frame checks the bounds at least once after it.
    isMoving_ = true;
    if (isDown) {
        static Ref<DragObject> last; // Several may move one target.
        // The momentum or spring of the one pressed before would otherwise go on moving the shared
        // target under the finger.
        if (last && last->target == target) last->StopMomentum();
        last = this;
        StopMomentum();
    } else if (dragEffect == DragEffect::None)
        StopMomentum();
}

void DragObject::OnDrag(Vector2 delta) {
    if (!target) return;
    Vector2 way = InParentOf(*target, delta).XY() * dragMovement;
    ResistBeyondBounds(way, WayBack(), dragEffect);
    dragged_ += way;
    Move(way);
    // Resistance is judged before the move, so one long drag can still cross the edge from inside;
    // without the spring effect it is taken back at once.
    if (dragEffect != DragEffect::MomentumAndSpring) UpdateBounds();
}

void DragObject::OnLateFrame() {
    if (!target || !isMoving_) return;
    if (isPressed_) return FollowSpeed(momentum_, std::exchange(dragged_, {}));
    // With no momentum left this is the last pass: it still checks the bounds below, and after it
    // an idle object measures nothing.
    isMoving_ = momentum_.LengthSquared() > 0;
    if (momentum_.LengthSquared() > 0) {
        Move(momentum_ * Time::UnscaledDelta());
        SlowDown(momentum_);
    }
    const Vector2 back = WayBack();
    if (back.Length() < 0.1f) return;
    momentum_ = {};
    if (dragEffect != DragEffect::MomentumAndSpring) return UpdateBounds();
    const auto* spring = target->Get<PositionSpring>();
    // A spring already on its way is left to finish.
    if (!spring || !spring->IsEnabled())
        PositionSpring::Begin(target, target->LocalPosition() + Vector3(back), SpringStrength);
}

void DragObject::OnHidden() {
    // isMoving_ stays set when hidden in mid-drag, so the next late frame checks the bounds.
    isPressed_ = false;
    StopMomentum();
}
