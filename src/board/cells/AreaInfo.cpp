/*
 * Runs one cell of the board: its covers, the painting of its slot, how its parts appear, and the
 * wave that passes through. The chip generator makes the covers, and the cell holds each kind in a
 * field of its own until a release method despawns the object and empties the field. Painting and
 * the loss of a cover layer or slot cover are passed on to the special chip manager, whose targets
 * depend on them. A wave is a sequence in one cell that starts the next cell along the gravity.
 */
#include "board/cells/AreaInfo.h"
#include "board/Board.h"
#include "board/cells/AreaInfoManager.h"
#include "board/cells/EmptySlot.h"
#include "board/cells/Slot.h"
#include "board/chips/Chip.h"
#include "board/chips/ChipTypeRule.h"
#include "board/gimmicks/CoverContainer.h"
#include "board/gimmicks/GimmickManager.h"
#include "board/gimmicks/PaintSlotHandler.h"
#include "board/moves/GenerateChipManager.h"
#include "board/special/SpecialChipManager.h"
#include "board/StageMissionManager.h"
#include "board/views/ActionNames.h"
#include "board/views/ObjectActionList.h"
#include "tables/IngameObject.h"
#include "ui/FxManager.h"
#include "util/PoolManager.h"

using enum Direction;

AreaInfo::AreaInfo(int x, int y) : point{x, y}, key(CellKey::MakeKey(x, y)), centre(BoardSpace::CellToPosition(x, y)) {}

Vector3 AreaInfo::GetPosition() const {
    // The slot's object is asked anew each time, so the answer follows it if it moves. The centre
    // was computed once, from the cell's coordinates.
    return slot ? slot->GetObject()->Position() : centre;
}

void AreaInfo::SetSideArea(Direction direction, AreaInfo* cell) {
    const bool isDiagonal = Directions::SplitDiagonal(direction).first != Invalid;
    // Stores a neighbour for a diagonal or for a direction that has a vector; other values are
    // ignored.
    if (isDiagonal || Directions::ToVector(direction) != Vector3()) sides_[size_t(direction)] = cell;
}

AreaInfo* AreaInfo::GetCorner(Direction corner) const {
    switch (corner) {
    case CornerTopLeft: return sides_[size_t(TopLeft)];
    case CornerTopRight: return sides_[size_t(TopRight)];
    case CornerBottomLeft: return sides_[size_t(BottomLeft)];
    case CornerBottomRight: return sides_[size_t(BottomRight)];
    default: return nullptr;
    }
}

// ---- Covers ----

bool AreaInfo::HasCoverLayer() const {
    const CoverContainer* cover = coverLayer;
    // A cover without life no longer counts, even while its object is still in the field.
    return cover && cover->life > 0;
}

bool AreaInfo::HasSlotCover() const {
    const CoverContainer* cover = slotCover;
    return cover && cover->life > 0;
}

bool AreaInfo::HasCoverBlock() const {
    // HasSlotCover must come first, since it also rules out an empty slotCover before the row is
    // read.
    return HasSlotCover() && slotCover->row->Element == ChipElement::CoverBlock;
}

bool AreaInfo::HasHiddenCoverTile() const {
    return HasSlotCover() && slotCover->row->Element == ChipElement::HiddenCoverTile;
}

CoverContainer* AreaInfo::GetCurtain() const {
    return curtain;
}

bool AreaInfo::HasRug() const {
    return slot && slot->IsRugVisible();
}

void AreaInfo::CreateCoverLayer(ChipElement element, Delegate<void(AreaInfo*)> onGone) {
    const auto* row = Table::IngameObject.TryGetIngameObjectByElementAndGrade(element);
    if (!row) return;
    coverLayer = Board::GetGenerateChipManager().CreateCoverContainer(
        this, row, {this, [onGone](AreaInfo* cell) {
                        Board::GetSpecialChipManager().RemoveCoverTarget(cell);
                        // The cover is gone from the cell before the board loop restarts and
                        // onGone runs, so both find the cell uncovered.
                        cell->ReleaseCoverLayer();
                        Board::GetInstance()->RestartBoardLoop();
                        onGone(cell);
                    }});
}

void AreaInfo::CreateSlotCover(ChipElement element, int grade) {
    const auto* row = Table::IngameObject.TryGetIngameObjectByElementAndGrade(element, grade);
    // A cover that is already there stays: a second call changes nothing, whatever its element or
    // grade.
    if (row && hasSlot && !slotCover) slotCover = Board::GetGenerateChipManager().CreateCoverContainer(this, row, {});
}

void AreaInfo::CreateCurtain(int id, Delegate<void(AreaInfo*)> onGone) {
    const auto* row = Table::IngameObject.TryGetIngameObjectByElementAndGrade(ChipElement::Curtain);
    if (!row) return;
    curtain = Board::GetGenerateChipManager().CreateCoverContainer(this, row, {this, [onGone](AreaInfo* cell) {
                                                                                   cell->ReleaseCurtain();
                                                                                   onGone(cell);
                                                                               }});
    if (!curtain) return;
    curtainId = id;
    // Hides the chip that is in the cell now. One that comes later isn't touched by this step.
    if (!chip) return;
    chip->HideViews();
    chip->SetUnderCurtain(true);
}

CoverContainer* AreaInfo::CreateHiddenPictureCover(const Table::tb_IngameObject* row, int pictureId) {
    hiddenPictureCover = Board::GetGenerateChipManager().CreateCoverContainer(
        this, row, {this, [](AreaInfo* cell) { cell->ReleaseHiddenPictureCover(); }});
    if (!hiddenPictureCover) return nullptr;
    hiddenPictureId = pictureId;
    hiddenPictureCover->SetSortingOrder(7);
    return hiddenPictureCover;
}

// Takes the field by reference, so that it is empty afterwards and the cell doesn't keep hold of
// an object that is back in the pool.
void AreaInfo::ReleaseCover(Ref<CoverContainer>& cover) {
    if (cover) PoolManager::Despawn(cover->GetObject());
    cover = nullptr;
}
void AreaInfo::ReleaseCoverLayer() {
    ReleaseCover(coverLayer);
}
void AreaInfo::ReleaseSlotCover() {
    ReleaseCover(slotCover);
}
void AreaInfo::ReleaseCurtain() {
    ReleaseCover(curtain);
}
void AreaInfo::ReleaseHiddenPictureCover() {
    ReleaseCover(hiddenPictureCover);
}

void AreaInfo::DamageSlotCover(int amount) {
    // A reference of its own, so that the steps below deal with the same cover even if the field
    // changes during the damage.
    const Ref<CoverContainer> cover = slotCover;
    if (!cover || cover->isAppearing) return;
    cover->Damage(amount);
    if (cover && cover->life > 0) return;
    // The listeners are called while the cover is still in its cell, and the target is removed
    // before the object is despawned.
    onSlotCoverGone(cover);
    Board::GetSpecialChipManager().RemoveSlotCoverTarget(this);
    ReleaseSlotCover();
    // Comes last, because CanPaintSlot refuses a cell as long as HasSlotCover is true.
    if (chip) chip->WakeBrushNeighbours();
}

// ---- The lawn ----

bool AreaInfo::CanPaintSlot(PaintBy by) const {
    using namespace ChipTypeRule;
    if (!hasSlot) return false;
    // Paint that the map brings skips the tests for cover layer, curtain and chip. It still needs
    // a slot without a live slot cover.
    if (by != PaintBy::Map) {
        if (HasCoverLayer() || curtain) return false;
        if (const Chip* above = chip) {
            const ChipElement element = above->record->Element;
            if (above->IsBound() || IsContainerOrGroupGimmick(element)) return false;
            // A chip with life left blocks the paint unless it is a plain one. A chip that can
            // take more damage also blocks it, except for the brush.
            if (above->life > 0 && !IsPlainChipType(element)) return false;
            if (by != PaintBy::Brush && above->CanTakeMoreDamage()) return false;
        }
    }
    return !HasSlotCover();
}

bool AreaInfo::TryPaintSlot(PaintBy by) {
    if (!slot) return false;
    // True also without new paint. Returning here keeps a second call from registering the slot
    // again or counting it twice for the goal.
    if (slot->IsPainted()) return true;
    if (!CanPaintSlot(by)) return false;
    slot->SetPainted(true);
    GimmickManager::GetPaintSlotHandler().AddPaintedSlot(slot);
    // What the map paints is registered as painted, but brings the goal no progress and removes no
    // target.
    if (by != PaintBy::Map) {
        Board::GetSpecialChipManager().RemovePaintTarget(this);
        Board::GetStageMissionManager().CountBrushPaint();
    }
    return true;
}

bool AreaInfo::IsPainted() const {
    return slot && slot->IsPainted();
}

bool AreaInfo::IsSendSplashDamage(Direction direction) const {
    // Blocks are looked up just for directions with a vector; for any other value the splash goes
    // through.
    const bool isSide = Directions::ToVector(direction) != Vector3();
    return !isSide || !HasDirection(splashBlocks_, direction);
}

// ---- How it looks ----

void AreaInfo::SetLayerVisible(AreaLayer layers, bool visible) {
    // The layers are bits, so one call can switch several of them.
    const auto has = [=](AreaLayer layer) { return int(layers) & int(layer); };
    if (has(AreaLayer::Slot)) {
        if (slot) slot->GetObject()->SetActive(visible);
        if (emptySlot) emptySlot->SetActive(visible);
    }
    if (has(AreaLayer::Chip) && chip) {
        chip->SetVisible(visible);
        chip->OnVisibilityChanged(visible);
    }
    if (has(AreaLayer::Fog) && HasCoverLayer()) coverLayer->SetViewActive(visible);
    if (has(AreaLayer::Curtain) && curtain) curtain->SetViewActive(visible);
}

void AreaInfo::SetDimmed(bool dim) {
    for (const auto& cover : {coverLayer, slotCover, curtain})
        if (cover) cover->SetDimmed(dim);
    if (chip) chip->SetDimmed(dim);
}

// Goes before PlayAppear: it hides what that method then brings in, and also drops the splash
// blocks.
void AreaInfo::PrepareAppear() {
    if (slot) slot->HideForAppear();
    if (chip) chip->HideViews();
    if (emptySlot) emptySlot->PrepareAppear();
    for (const auto& cover : {slotCover, coverLayer, curtain})
        if (cover) cover->HideForAppear();
    ClearSplashBlocks();
}

void AreaInfo::PlayAppear() {
    if (HasCoverLayer()) coverLayer->PlayAppear();
    if (slot) slot->PlayAppear();
    if (chip && chip->cellPoint == point) chip->PlayAppear(); // A chip on several cells appears once.
    if (emptySlot) emptySlot->PlayAppear();
    for (const auto& cover : {slotCover, curtain, hiddenPictureCover})
        if (cover) cover->PlayAppear();
}

void AreaInfo::SnapChipToCell() {
    // Uses the fixed centre and not GetPosition, which would follow the slot's object.
    if (chip) chip->SnapToPosition(centre);
}

// ---- The wave ----

void AreaInfo::StartWave(const AreaWave& wave) {
    // Reports the cell as busy before its sequence starts; CellWave reports the end once the delay
    // is over.
    AreaInfoManager::OnAreaWaveChanged(true, this);
    Board::GetInstance()->StartSequence(waveRoutine_, CellWave(this, wave));
}

// Both parameters are taken by value, because the sequence runs on after StartWave has returned
// and a reference to its argument could dangle.
Sequence AreaInfo::CellWave(Ref<AreaInfo> cell, AreaWave wave) {
    if (cell->slot) {
        SceneObject* slot = cell->slot->GetObject();
        const FxPlace belowChips{
            .parent = slot->Parent(), .target = slot, .layer = SortingLayer::IngameChip, .order = 28};
        // The start of a stage shows two effects in the cell, the periodic one and then its own.
        if (wave.reason == AreaWaveReason::StageStart)
            FxManager::PlayFx(cell->GetWaveFxName(AreaWaveReason::Periodic, wave.gravity), belowChips);
        FxManager::PlayFx(cell->GetWaveFxName(wave.reason, wave.gravity), belowChips);
        if (wave.nudgesChips) cell->NudgeChip();
    }
    co_await Seconds(wave.delay);
    AreaInfoManager::OnAreaWaveChanged(false, cell);
    // The same wave is handed on, so with a delay of 0.1 seconds the fourth cell begins about 0.3
    // seconds after the first. It ends at a cell that has no neighbour along its gravity.
    if (AreaInfo* next = cell->GetSideArea(cell->gravityDirection)) next->StartWave(wave);
}

// A chip at rest yields a little, and comes back.
void AreaInfo::NudgeChip() {
    const ObjectAction* nudge = ObjectActionList::GetSelfNamedAction(ActionName::WaveNudge);
    // The chip is used below without a test of its own, so this check has to turn away a cell
    // without one.
    if (!nudge || GetSwapBlockReason(this) != SwapBlockReason::None) return;
    const Vector3 way = Directions::ToVector(gravityDirection) * float(nudge->GetOptionInt(0));
    chip->PlayTween(TweenChannel::Position, 0, nudge->Duration, true, {}, way, nudge->AnimCurve);
}

std::string AreaInfo::GetWaveFxName(AreaWaveReason reason, Direction gravity) const {
    // Indexed by the value of AreaWaveReason, so the order must match that enum.
    constexpr std::string_view reasons[] = {"", "_Usual", "_Start"};
    const Point4& board = Board::GetBoardRect();
    const bool isSideways = HasDirection(gravity, RightLeft);
    const int min = isSideways ? board.yMin : board.xMin, max = isSideways ? board.yMax : board.xMax;
    // The band depends on the distance to the nearer edge, measured across the gravity. Nine
    // columns from 0 to 8 give edge 2: column 1 is Side, 2 is Middle and 4, at distance 4, is
    // Center. With seven columns edge is 1, so column 0 is Side and 1 is Middle.
    const int at = isSideways ? point.y : point.x, edge = max - min + 1 < 9 ? 1 : 2;
    const int toEdge = std::min(at - min, max - at);
    const std::string_view band = toEdge < edge ? "Side" : toEdge == edge ? "Middle" : "Center";
    return fmt::format("Ingame_Gravity_Background_{}{}", band, reasons[size_t(reason)]);
}

void AreaInfo::StopWave() {
    // Ends the sequence of this cell alone. A wave that has already been handed on continues in
    // the next cell's own routine.
    Component::StopSequence(waveRoutine_);
}
