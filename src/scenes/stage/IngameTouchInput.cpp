/*
 * Turns touches on the board into swaps and taps. Each frame TouchTracker rebuilds its records
 * from the fingers, or from the mouse buttons if there are none, and carries over how long each
 * has rested. OnEachFrame passes new touches to Begin and those of the pressing finger to Follow,
 * which chooses between Swipe, Release and Slip. Between frames, press_ keeps the finger that is
 * down, lastTap_ a first tap that may get a partner, and early_ a swipe that waits for the
 * previous swap.
 */
#include "scenes/stage/IngameTouchInput.h"
#include "board/cells/AreaInfo.h"
#include "board/cells/Slot.h"
#include "board/chips/Chip.h"
#include "board/views/StageMainBoard.h"
#include "core/Lessons.h"
#include "engine/device/Screen.h"
#include "engine/render/Camera.h"
#include "engine/scene/Frame.h"
#include "engine/widgets/WidgetInput.h"
#include "engine/widgets/WidgetRoot.h"
#include "scenes/stage/StageScene.h"
#include "tables/Names.h"
#include "tables/TableManager.h"
#include "ui/PopupScene.h"

DESCRIBED(IngameTouchInput)

namespace {
constexpr float TapRadius = 20;      // Units of the board.
constexpr double EarlySeconds = 0.2; // How long a swipe waits for the previous swap to end.
constexpr double RestSeconds = 0.3;  // A finger that hasn't moved for this long isn't about to swipe.

float DistanceInUnits(Vector2 a, Vector2 b) { // Takes pixels.
    // With an active height of 1000, a screen 2000 pixels high and a scale of 2, 40 pixels are 40
    // * 1000 / 2000 / 2 = 10 units.
    return Distance(a, b) * float(WidgetRoot::ActiveHeight()) / float(Screen::Height()) / StageMainBoard::GetScale();
}
bool AreAdjacent(const Slot& a, const Slot& b) {
    // The same slot gives 0 and a diagonal neighbour 2, so neither counts.
    return std::abs(a.GetX() - b.GetX()) + std::abs(a.GetY() - b.GetY()) == 1;
}
}

// ---- Fingers ----

bool TouchRecord::IsHeldFor(double seconds) const {
    return canLongPress && phase == TouchPhase::Stationary &&
           Time::RealNow() - stationaryStart >= seconds - Time::Tolerance;
}

// The pointer is good only until the next Refresh, which replaces the records.
TouchRecord* TouchTracker::Find(int fingerId) {
    const auto found = std::ranges::find(records_, fingerId, &TouchRecord::fingerId);
    return found == records_.end() ? nullptr : &*found;
}

void TouchTracker::Refresh() {
    const std::vector<TouchRecord> before = std::exchange(records_, {});
    for (const Touch& touch : Input::Touches()) Add(before, {touch.fingerId, touch.position, touch.phase});
    if (!Input::Touches().empty()) return;
    const Vector2 pointer = Input::PointerPosition();
    for (int button = 0; button < 3; ++button) {
        // Moved stands for neither pressed nor released in this frame. Such a button gets a record
        // only while it is held, and Add makes it Stationary if the pointer hasn't moved.
        const auto phase = Input::IsButtonDown(button) ? TouchPhase::Began
                           : Input::IsButtonUp(button) ? TouchPhase::Ended
                                                       : TouchPhase::Moved;
        if (phase != TouchPhase::Moved || Input::IsButtonHeld(button)) Add(before, {button, pointer, phase});
    }
}

void TouchTracker::Add(const std::vector<TouchRecord>& before, TouchRecord touch) {
    // A touch that isn't new needs an unfinished record from the frame before. One whose beginning
    // was missed is ignored until it begins anew.
    if (touch.phase != TouchPhase::Began) {
        const auto last = std::ranges::find_if(before, [&](const TouchRecord& other) {
            return other.fingerId == touch.fingerId && other.phase != TouchPhase::Ended &&
                   other.phase != TouchPhase::Cancelled;
        });
        if (last == before.end()) return;
        if (touch.phase == TouchPhase::Moved && touch.position == last->position) touch.phase = TouchPhase::Stationary;
        touch.canLongPress = last->canLongPress || touch.phase == TouchPhase::Moved;
        // The rest goes on from its first still frame: a finger that stops at 10.0 and is still
        // there at 10.3 has rested for 0.3 seconds.
        touch.stationaryStart = last->phase == TouchPhase::Stationary ? last->stationaryStart : Time::RealNow();
    }
    records_.push_back(touch);
}

// ---- Moves ----

void IngameTouchInput::LoadDragThreshold() {
    dragThreshold = TableManager::GetConstInt(ConstKey::DragThreshold);
}

void IngameTouchInput::ResetTouch() {
    StageScene::GetInstance()->CancelBooster();
    Slip();
}

void IngameTouchInput::OnEachFrame() {
    const StageScene* stage = StageScene::GetInstance();
    if (!Camera::Main() || !stage) return;
    // Comes before the returns below, as a finger whose beginning is missed would be ignored until
    // it is lifted.
    touches_.Refresh();
    const bool takesMoves = stage->moves.canPressSlot || stage->moves.canTapSpecialChip || stage->moves.canSwipe;
    if (!takesMoves || !stage->HasTurnsLeft()) {
        // Resets only if something is open, and so not in every frame in which moves are refused.
        if (press_.slot || lastTap_.slot || early_.chip) ResetTouch();
        return;
    }
    if (Lessons::isPlaying || PopupScene::GetOpenPopupCount() > 0) return;

    if (!touches_.GetRecords().empty()) lastTouchTime = Time::Now();
    // Begin looks this finger up without a check for null, so a press whose finger is gone must be
    // dropped before the loop.
    if (press_.slot && !touches_.Find(press_.fingerId)) press_ = {}; // It ended below a popup.
    if (early_.chip && stage->board->swapPair.IsEmpty()) PlayEarlySwipe();
    for (const TouchRecord& touch : touches_.GetRecords())
        if (touch.phase == TouchPhase::Began)
            Begin(touch);
        else if (press_.slot && press_.fingerId == touch.fingerId)
            Follow(touch);
}

Slot* IngameTouchInput::FindSlotAt(Vector2 pixel) {
    const Camera& camera = *Camera::Main();
    const PointHit hit = WidgetInput::FlatColliderAt(camera.ScreenToWorld(pixel).XY(), camera.layers);
    return hit ? hit.collider->Get<Slot>() : nullptr;
}

void IngameTouchInput::Begin(const TouchRecord& touch) {
    // One finger at a time, but a thumb that only holds the device stops no other.
    if (press_.slot && press_.fingerId != touch.fingerId && !touches_.Find(press_.fingerId)->IsHeldFor(RestSeconds))
        return;
    // From here on the new touch replaces a resting finger, even if it hits nothing itself.
    press_ = {};
    if (WidgetInput::HitAt(touch.position)) return; // A button covers the board.
    Slot* slot = FindSlotAt(touch.position);
    // An empty slot outside the board passes here; Release then resets the touch.
    if (!slot || (slot->GetArea()->chip && !Board::IsInBoard(slot->GetArea()->point))) return;
    press_ = {slot, touch.position, touch.fingerId};
    StageScene::GetInstance()->moves.AnswerPress(*slot->GetArea());
}

void IngameTouchInput::Follow(const TouchRecord& touch) {
    if (touch.phase == TouchPhase::Cancelled) return Slip();
    // Distance is tested before the end of the touch, so a quick finger that is lifted beyond the
    // threshold still swipes.
    if (DistanceInUnits(press_.pixel, touch.position) > float(dragThreshold))
        Swipe(touch.position - press_.pixel);
    else if (touch.phase == TouchPhase::Ended)
        Release(touch);
}

// Neither a tap nor a swipe. A chosen booster stays chosen.
void IngameTouchInput::Slip() {
    press_ = lastTap_ = {};
    early_ = {};
    StageScene::GetInstance()->moves.ClearSelectFx();
}

Direction IngameTouchInput::GetSwipeDirection(Vector2 drag) {
    // A drag of (12, -12) goes to the bottom, one of (12, -11) to the right.
    if (std::abs(drag.y) >= std::abs(drag.x)) return drag.y >= 0 ? Direction::Top : Direction::Bottom;
    return drag.x > 0 ? Direction::Right : Direction::Left;
}

void IngameTouchInput::Swipe(Vector2 drag) {
    StageScene& stage = *StageScene::GetInstance();
    const UseRef<Chip> chip = press_.slot->GetArea()->chip;
    const Direction direction = GetSwipeDirection(drag);
    const bool isEarly = stage.moves.canSwipe && !stage.board->swapPair.IsEmpty();
    if (!isEarly) stage.moves.TrySwapChip(chip, direction);
    ResetTouch();
    // Must follow ResetTouch, which would clear it.
    if (isEarly) early_ = {chip, direction, Time::Now() + EarlySeconds};
}

void IngameTouchInput::PlayEarlySwipe() {
    // Taken out first, so it gets a single try. A swipe made at 5.0 is played if the swap ends by
    // 5.2 and dropped if it ends later.
    const EarlySwipe swipe = std::exchange(early_, {});
    if (Time::Now() <= swipe.until) StageScene::GetInstance()->moves.TrySwapChip(swipe.chip, swipe.direction);
}

void IngameTouchInput::Release(const TouchRecord& touch) {
    StageScene& stage = *StageScene::GetInstance();
    const Press press = press_;
    AreaInfo& cell = *press.slot->GetArea();
    const UseRef<Chip> chip = cell.chip;
    if (!Board::IsInBoard(cell.point)) return ResetTouch();
    // With a dragThreshold of 30, a finger lifted 25 units away has neither swiped nor tapped.
    if (DistanceInUnits(press.pixel, touch.position) >= TapRadius) return Slip();
    if (stage.moves.OnPressSlot(press.slot)) return ResetTouch();
    if (lastTap_.slot == press.slot && stage.moves.canTapSpecialChip) {
        stage.moves.TapSpecialChip(chip);
        return ResetTouch();
    }
    if (lastTap_.slot && stage.moves.canSwipe) {
        const AreaInfo& first = *lastTap_.slot->GetArea();
        // The second tap on a neighbour swaps the first chip towards it.
        if (AreAdjacent(*lastTap_.slot, *press.slot)) {
            stage.moves.TrySwapChip(first.chip, Directions::FromTo(&first, &cell));
            return ResetTouch();
        }
        // A tap further off pairs with nothing. On an empty cell it ends the attempt; on a chip it
        // becomes the new first tap below.
        if (!chip) return ResetTouch();
    }
    lastTap_ = press;
    press_ = {};
}
