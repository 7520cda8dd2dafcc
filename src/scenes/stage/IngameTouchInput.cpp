#include "scenes/stage/IngameTouchInput.h"
#include "board/AreaInfo.h"
#include "board/Chip.h"
#include "board/Slot.h"
#include "core/Lessons.h"
#include "engine/device/Screen.h"
#include "engine/render/Camera.h"
#include "engine/widgets/WidgetInput.h"
#include "engine/widgets/WidgetRoot.h"
#include "scenes/stage/StageScene.h"
#include "tables/IngameObject.h"
#include "tables/Names.h"
#include "tables/TableManager.h"
#include "ui/PopupScene.h"

DESCRIBED(IngameTouchInput)

namespace {
constexpr float TapRadius = 20; // units of the layout

float DistanceInUnits(Vector2 a, Vector2 b) { // of two pixels
    return Distance(a, b) * float(WidgetRoot::ActiveHeight()) / float(Screen::Height());
}
bool AreAdjacent(const Slot& a, const Slot& b) {
    return std::abs(a.GetX() - b.GetX()) + std::abs(a.GetY() - b.GetY()) == 1;
}
}

// ---- Fingers ----

void TouchTracker::Refresh() {
    const std::vector<TouchRecord> before = std::exchange(records_, {});
    for (const Touch& touch : Input::Touches()) Add(before, {touch.fingerId, touch.position, touch.phase});
    if (!Input::Touches().empty()) return;
    const Vector2 pointer = Input::PointerPosition();
    for (int button = 0; button < 3; ++button) {
        const auto phase = Input::IsButtonDown(button) ? TouchPhase::Began
                           : Input::IsButtonUp(button) ? TouchPhase::Ended
                                                       : TouchPhase::Moved;
        if (phase != TouchPhase::Moved || Input::IsButtonHeld(button)) Add(before, {button, pointer, phase});
    }
}

void TouchTracker::Add(const std::vector<TouchRecord>& before, const TouchRecord& touch) {
    const auto isSame = [&](const TouchRecord& other) {
        return other.fingerId == touch.fingerId && other.phase != TouchPhase::Ended &&
               other.phase != TouchPhase::Cancelled;
    };
    if (touch.phase == TouchPhase::Began || std::ranges::any_of(before, isSame)) records_.push_back(touch);
}

// ---- Moves ----

void IngameTouchInput::LoadDragThreshold() {
    dragThreshold = TableManager::GetConstInt(ConstKey::DragThreshold);
}

void IngameTouchInput::ResetTouch() {
    press_ = lastTap_ = {};
    StageScene::GetInstance()->CancelPendingInput(true, false);
}

void IngameTouchInput::OnEachFrame() {
    const StageScene* stage = StageScene::GetInstance();
    if (!Camera::Main() || !stage) return;
    touches_.Refresh();
    const bool takesMoves = stage->canPressSlot || stage->canTapSpecialChip || stage->canSwipe;
    if (!takesMoves || !stage->HasTurnsLeft()) {
        if (press_.slot || lastTap_.slot) ResetTouch();
        return;
    }
    if (Lessons::isPlaying || PopupScene::GetOpenPopupCount() > 0) return;

    const TouchRecord* touch = FindBoardTouch();
    if (!touch) return;
    if (touch->phase == TouchPhase::Began) return Begin(*touch);
    if (!press_.slot) return;
    if (touch->phase == TouchPhase::Ended)
        Release(*touch);
    else if (touch->phase != TouchPhase::Cancelled)
        Drag(*touch);
}

Slot* IngameTouchInput::FindSlotAt(Vector2 pixel) {
    const Camera& camera = *Camera::Main();
    const PointHit hit = WidgetInput::FlatColliderAt(camera.ScreenToWorld(pixel).XY(), camera.layers);
    return hit ? hit.collider->Get<Slot>() : nullptr;
}

// The first on the board; with none there, the last, which may be the end of a press.
const TouchRecord* IngameTouchInput::FindBoardTouch() const {
    const auto& records = touches_.GetRecords();
    for (const TouchRecord& touch : records)
        if (FindSlotAt(touch.position)) return &touch;
    return records.empty() ? nullptr : &records.back();
}

void IngameTouchInput::Begin(const TouchRecord& touch) {
    if (WidgetInput::HitAt(touch.position)) return; // a button above the board
    Slot* slot = FindSlotAt(touch.position);
    if (!slot || (slot->GetArea()->chip && !Board::IsInBoard(slot->GetArea()->point))) return;
    press_ = {slot, touch.position};
    if (Chip* chip = slot->GetArea()->chip; chip && chip->record->IsMoveAble && !chip->IsBound())
        chip->PlayBump(); // it answers the finger at once
}

Direction IngameTouchInput::GetSwipeDirection(Vector2 drag) {
    if (std::abs(drag.y) >= std::abs(drag.x)) return drag.y >= 0 ? Direction::Top : Direction::Bottom;
    return drag.x > 0 ? Direction::Right : Direction::Left;
}

void IngameTouchInput::Drag(const TouchRecord& touch) {
    if (DistanceInUnits(press_.pixel, touch.position) <= float(dragThreshold)) return;
    const Press press = press_;
    StageScene::GetInstance()->TrySwapChip(press.slot->GetArea()->chip,
                                           GetSwipeDirection(touch.position - press.pixel));
    ResetTouch();
}

void IngameTouchInput::Release(const TouchRecord& touch) {
    StageScene& stage = *StageScene::GetInstance();
    const Press press = press_;
    AreaInfo& cell = *press.slot->GetArea();
    const UseRef<Chip> chip = cell.chip;
    if (!Board::IsInBoard(cell.point)) return ResetTouch();
    if (DistanceInUnits(press.pixel, touch.position) >= TapRadius) return;
    if (stage.OnPressSlot(press.slot)) return ResetTouch();
    if (lastTap_.slot == press.slot && stage.canTapSpecialChip) {
        stage.TapSpecialChip(chip);
        return ResetTouch();
    }
    if (lastTap_.slot && stage.canSwipe) {
        const AreaInfo& first = *lastTap_.slot->GetArea();
        if (AreAdjacent(*lastTap_.slot, *press.slot)) {
            stage.TrySwapChip(first.chip, Directions::FromTo(&first, &cell));
            return ResetTouch();
        }
        if (!chip) return ResetTouch();
    }
    lastTap_ = press;
    press_ = {};
}
