// Steps on the board of a stage. Cells are counted from the upper left one.
#include "board/cells/AreaInfo.h"
#include "board/cells/AreaInfoManager.h"
#include "board/cells/Slot.h"
#include "board/chips/Chip.h"
#include "board/Directions.h"
#include "board/views/StageMainBoard.h"
#include "core/SoundManager.h"
#include "engine/render/Camera.h"
#include "scenes/stage/IngameTouchInput.h"
#include "scenes/stage/StageScene.h"
#include "scenes/stage/StageSceneUI.h"
#include "tutorial/Steps.h"
#include "tutorial/TutorialManager.h"
#include "tutorial/UITutorialTouch.h"
#include "ui/ScreenLayout.h"

using TutorialSteps::Overlay, TutorialSteps::PlayEffectAt;

namespace {
constexpr std::string_view UnlockSound = "order", UnlockEffect = "Special_Born";
constexpr float UnlockSeconds = 1.2f;

// Dereferences without a test, so the steps below may run only while a StageScene exists.
StageScene& Stage() {
    return *StageScene::GetInstance();
}

// Serves swipes as well as gravity. Max is no direction and becomes Invalid.
Direction ToGravity(TutorialDirection direction) {
    switch (direction) {
    case TutorialDirection::Up: return Direction::Top;
    case TutorialDirection::Down: return Direction::Bottom;
    case TutorialDirection::Left: return Direction::Left;
    case TutorialDirection::Right: return Direction::Right;
    default: return Direction::Invalid;
    }
}

// The argument names the way gravity pulls, not a side of the screen. Anything but the four
// directions gives None.
TutorialTarget ButtonOf(TutorialDirection gravity) {
    switch (gravity) {
    case TutorialDirection::Up: return TutorialTarget::Stage_Gravity_Up;
    case TutorialDirection::Down: return TutorialTarget::Stage_Gravity_Down;
    case TutorialDirection::Left: return TutorialTarget::Stage_Gravity_Left;
    case TutorialDirection::Right: return TutorialTarget::Stage_Gravity_Right;
    default: return TutorialTarget::None;
    }
}

// ---- Waiting ----

Sequence IngameWaitReadyToPlay() {
    // The turn loop must have started, and no booster may be waiting for its target. The short
    // pause comes after both.
    co_await TutorialManager::WaitFor([] { return Stage().isTurnLoopStarted && !Stage().moves.isBoosterTargetMode; });
    co_await Seconds(0.2);
}

Sequence IngameWaitControl() {
    co_await NextFrame(); // A swipe of the step before begins to move in the next frame.
    // Without the frame above, this could hold before the swap has set isSwapping, and the next
    // step would begin in the middle of the move.
    co_await TutorialManager::WaitFor(
        [] { return Stage().CanShowHint() && !Stage().board->isSwapping && !Stage().moves.isBoosterTargetMode; });
}

// ---- Showing cells through the dim ----

struct DimChipData {
    // The position is a cell and the size is counted in cells, as the 1, 1 for a single chip in
    // IngameFocusChip shows.
    int PositionX = 0, PositionY = 0, SizeX = 0, SizeY = 0;
    DESCRIBE_RECORD(DimChipData, void, PositionX, PositionY, SizeX, SizeY)
};
// These holes are cut with the end Dim. The move steps below close holes with the end Move, so the
// two kinds are told apart by this tag.
Sequence IngameDimChip(std::vector<DimChipData> holes) {
    for (const auto& hole : holes)
        Overlay().CutChipHole(hole.PositionX, hole.PositionY, hole.SizeX, hole.SizeY, DimHoleEnd::Dim);
    // Without a co_await in the body, this line is what makes the function a coroutine that can
    // return a Sequence.
    co_return;
}

struct FocusChipData {
    int PositionX = 0, PositionY = 0;
    DESCRIBE_RECORD(FocusChipData, void, PositionX, PositionY)
};
// A cell without a chip gets no hole and stays dark. The holes end with Move, the kind that
// IngameDragEvent and IngameTouchEvent close.
Sequence IngameFocusChip(std::vector<FocusChipData> cells) {
    for (const auto& cell : cells)
        if (AreaInfoManager::GetChipAt(cell.PositionX, cell.PositionY))
            Overlay().CutChipHole(cell.PositionX, cell.PositionY, 1, 1, DimHoleEnd::Move);
    co_return;
}

struct DimData {
    int PositionX = 0, PositionY = 0;
    TutorialBarrierSide Side = TutorialBarrierSide::Max;
    int Size = 0;
    DESCRIBE_RECORD(DimData, void, PositionX, PositionY, Side, Size)
};
Sequence IngameDimBarrier(std::vector<DimData> bars) {
    // CutBarrierHole takes the size before the side, while the record lists the side first.
    for (const auto& bar : bars) Overlay().CutBarrierHole(bar.PositionX, bar.PositionY, bar.Size, bar.Side);
    co_return;
}

// ---- A demanded move ----

struct TutorialIngameDragEventData {
    int PositionX = 0, PositionY = 0;
    TutorialDirection Direction = TutorialDirection::Max;
    DESCRIBE_RECORD(TutorialIngameDragEventData, void, PositionX, PositionY, Direction)
};
// Along its line either way, and longer than a tap that slips.
bool IsSwipeAlong(TutorialDirection direction) {
    const auto& area = Overlay().GetTouchArea();
    // Both ends are turned into local UI positions first, so that the length can be compared with
    // the threshold scaled by the board.
    const Vector3 way =
        ScreenLayout::ToUiLocalPosition(area.dragEndPosition) - ScreenLayout::ToUiLocalPosition(area.dragStartPosition);
    // The diagonals belong to the quarter that begins there, counterclockwise.
    const bool isUpright = (way.y >= way.x && way.y > -way.x) || (way.y <= way.x && way.y < -way.x);
    // A way of (10, 40) or (10, -40) is upright and fits Up and Down alike; (40, 10) fits Left and
    // Right. Of the diagonals, (30, 30) counts as upright and (-30, 30) does not. With a threshold
    // of 10 and a scale of 0.5, the swipe must be longer than 5.
    return isUpright == (direction == TutorialDirection::Up || direction == TutorialDirection::Down) &&
           way.XY().Length() > float(Stage().GetTouchInput()->dragThreshold) * StageMainBoard::GetScale();
}
Sequence IngameDragEvent(TutorialIngameDragEventData data) {
    const int x = data.PositionX, y = data.PositionY;
    const TutorialDirection direction = data.Direction;
    co_await TutorialManager::WaitFor([] { return Stage().moves.canSwipe && Stage().CanShowHint(); });
    // Without a slot at the cell, the step ends before any guide is shown.
    if (!AreaInfoManager::GetSlotAt(x, y)) co_return;
    // For the guide y grows upwards, so Up is (0, 1), although the rows of cells are counted
    // downwards.
    const Vector2 way = direction == TutorialDirection::Up     ? Vector2{0, 1}
                        : direction == TutorialDirection::Down ? Vector2{0, -1}
                        : direction == TutorialDirection::Left ? Vector2{-1, 0}
                                                               : Vector2{1, 0};
    Overlay().ShowDragGuide(x, y, int(way.x), int(way.y));
    do {
        // First the start of a drag, then its end, since the end position is final only when the
        // finger is up. A swipe that does not fit leaves the guide in place and waits for another.
        co_await Until([] { return Overlay().GetTouchArea().isDragging; });
        co_await Until([] { return !Overlay().GetTouchArea().isDragging; });
    } while (!IsSwipeAlong(direction));
    Overlay().CloseDimHoles(DimHoleEnd::Move);
    Overlay().ClearFocus();
    // Makes the demanded move, not the one that was swiped: if Up is asked for and the player
    // swipes down, the chip still goes up. The chip is read now, after the waiting.
    Stage().moves.TrySwapChip(AreaInfoManager::GetChipAt(x, y), ToGravity(direction));
}

struct TutorialIngameTouchEventData {
    int PositionX = 0, PositionY = 0;
    DESCRIBE_RECORD(TutorialIngameTouchEventData, void, PositionX, PositionY)
};
Sequence IngameTouchEvent(TutorialIngameTouchEventData data) {
    // In booster target mode any slot will do; otherwise its chip must be a special one.
    Slot* slot = AreaInfoManager::GetSlotAt(data.PositionX, data.PositionY);
    // The chip to tap may have moved on.
    if (!slot || !(Stage().moves.isBoosterTargetMode || IsSpecial(slot->GetArea()->chip))) co_return;
    // If OnPressSlot refuses the press, isWaitingInput stays true and the overlay goes on asking
    // for the tap.
    const auto press = [slot] { Overlay().isWaitingInput = !Stage().moves.OnPressSlot(slot); };
    Overlay().isWaitingInput = Overlay().isScreenTapBlocked = true;
    constexpr float size = BoardSpace::CellSize;
    // The rectangle is centred on the slot: a cell size of 100 would give -50, -50, 100, 100. The
    // slot lies on the board, so the marker needs the stage's camera and the board's scale.
    Overlay().AddTargetMarker(slot->GetObject(), Stage().MainCamera, {-size / 2, -size / 2, size, size},
                              TutorialTargetMarkType::Touch, {slot, press}, StageMainBoard::GetScale());
    co_await TutorialSteps::WaitForTap();
    Overlay().CloseDimHoles(DimHoleEnd::Move);
}

// ---- Gravity ----

struct TutorialIngameControlLockData {
    // 1 locks a button and any other value unlocks it. All four are set each time, so a field left
    // at 0 opens its button.
    int IsUpLock = 0, IsDownLock = 0, IsLeftLock = 0, IsRightLock = 0;
    DESCRIBE_RECORD(TutorialIngameControlLockData, void, IsUpLock, IsDownLock, IsLeftLock, IsRightLock)
};
Sequence IngameControlLock(TutorialIngameControlLockData data) {
    StageSceneUI& hud = *StageSceneUI::GetInstance();
    hud.UpdateGravityButtonLock(Direction::Left, data.IsLeftLock == 1);
    hud.UpdateGravityButtonLock(Direction::Right, data.IsRightLock == 1);
    hud.UpdateGravityButtonLock(Direction::Top, data.IsUpLock == 1);
    hud.UpdateGravityButtonLock(Direction::Bottom, data.IsDownLock == 1);
    co_return;
}

struct TutorialIngameControlUnlockData {
    TutorialDirection Direction = TutorialDirection::Max;
    DESCRIBE_RECORD(TutorialIngameControlUnlockData, void, Direction)
};
Sequence IngameControlUnLock(TutorialIngameControlUnlockData data) {
    // Opens just the named button; the locks of the other three stay as they are.
    StageSceneUI::GetInstance()->UpdateGravityButtonLock(ToGravity(data.Direction), false);
    SoundManager::PlaySound(UnlockSound);
    // The string is built explicitly, as a string_view does not convert to std::string by itself.
    // The step lasts until the effect is over, with its time fixed by UnlockSeconds.
    co_await PlayEffectAt(ButtonOf(data.Direction), std::string(UnlockEffect), UnlockSeconds);
}
}

// The two waiting steps take no data and have no number. IngameDimChip, IngameFocusChip and
// IngameDimBarrier take a vector, so one step can cut several holes.
const std::vector<TutorialScript::StepKind> TutorialScript::StageSteps = {
    {Type::IngameWaitReadyToPlay, IngameWaitReadyToPlay},
    {Type::IngameWaitControl, IngameWaitControl},
    {Type::IngameDimChip, 4, IngameDimChip},
    {Type::IngameFocusChip, 2, IngameFocusChip},
    {Type::IngameDimBarrier, 4, IngameDimBarrier},
    {Type::IngameDragEvent, 3, IngameDragEvent},
    {Type::IngameTouchEvent, 2, IngameTouchEvent},
    {Type::IngameControlLock, 4, IngameControlLock},
    {Type::IngameControlUnLock, 1, IngameControlUnLock},
};
