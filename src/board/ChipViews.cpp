// What is seen of a chip: its way to a cell, its clips, and the ice or leaves on it.
#include "board/AreaInfoMgr.h"
#include "board/Board.h"
#include "board/CellLayerInfo.h"
#include "board/ChipAbstract.h"
#include "board/ChipEventQueue.h"
#include "board/ChipTweener.h"
#include "board/ChipUnit.h"
#include "board/gimmicks/BreakDropHandler.h"
#include "board/gimmicks/GenDisplaySlot.h"
#include "board/gimmicks/GimmickManager.h"
#include "board/GravityManager.h"
#include "board/IngameClock.h"
#include "board/ScoreManager.h"
#include "board/special/SpecialChipManager.h"
#include "board/StageMissionMgr.h"
#include "core/SoundManager.h"
#include "tables/IngameObject.h"
#include "ui/FxManager.h"
#include "util/Definitions.h"
#include "util/PoolManager.h"

using namespace ObjectAnimDefine;

// ---- Motion ----

void ChipAbstract::MoveToCell(int x, int y, ChipActionType kind, const ChipCallback& finished) {
    // The middle of the cell in board space: cell (2, 1) gives x = 73 * 2 + 36 = 182 and y = -73 -
    // 36 = -109.
    const Vector3 place = BoardSpace::CellToPosition(x, y);
    kind == ChipActionType::Drop ? AddDropWaypoint(place) : movePoints.push_back(place);
    StartAction(kind, finished);
    // The chip is registered at its new cell right after the action is started, not in the
    // finished callback.
    RegisterAtCell(x, y);
}

void ChipAbstract::DropAlongPath(const std::vector<Vector3>& points) {
    for (const Vector3 point : points) AddDropWaypoint(point);
    StartAction(ChipActionType::Drop);
}

void ChipAbstract::DropTo(Vector3 point) {
    AddDropWaypoint(point);
    StartAction(ChipActionType::Drop);
}

// ---- Hits ----

void ChipAbstract::Damage(const ChipCallback& finished) {
    // Without life no action starts and pendingDamage stays as it is. The callback still runs, at
    // once, so that a caller who waits for it goes on.
    if (life <= 0) return finished(this);
    // Moves the pending damage over and zeroes it in one step, so that no hit counts twice. It is
    // added because earlier damage may still be in flight: 1 in flight and 2 pending become 3 and
    // 0.
    damageInFlight += std::exchange(pendingDamage, 0);
    lastDamagePoint = cellPoint;
    StartAction(ChipActionType::Damage, finished);
}

void ChipAbstract::Break(const ChipCallback& finished) {
    StartAction(ChipActionType::Break, finished);
}

// ---- Ice and leaves ----

void ChipAbstract::SetBind(ChipElement element, int level) {
    const ObjectRow row = Table::IngameObject.TryGetIngameObjectByElementAndGrade(element, level);
    // An unknown element or level leaves the present bind and its view untouched.
    if (!row) return;
    // ShowBindLater calls this again for a bind that lost a level, so the view of the old level
    // has to go back to the pool first.
    if (bindUnit) PoolManager::Despawn(bindUnit->GetObject());
    bindRecord = row;
    bindElement = row->Element;
    bindLevel = level;
    // A row without a prefab still binds the chip. bindUnit is then null, and DamageBind goes on
    // without an animation to wait for.
    SceneObject* view = row->ChipPrefab.empty()
                            ? nullptr
                            : PoolManager::SpawnResource(AssetCategory::Object, row->ChipPrefab, GetObject());
    bindUnit = view ? view->Get<ChipUnit>() : nullptr;
    if (bindUnit) bindUnit->SetSortingOrder(50);
    OnBindChanged(true);
}

// Takes off as many levels as there are and returns the damage left over: amount 3 on level 2
// takes 2, breaks the bind and returns 1. The level falls at once, but the bind is removed or
// redrawn later, by ShowBindLater. Call it only while bindRecord is set, since the effects and
// sounds come from there.
int ChipAbstract::DamageBind(int amount) {
    isBindDamaged = true;
    const int taken = std::min(amount, bindLevel);
    bindLevel -= taken;
    if (!bindRecord->DamageFx.empty())
        FxManager::PlayFx(bindRecord->DamageFx, {.parent = GetObject()->Parent(), .target = GetObject()});
    // Scores the levels really taken, not the amount of the hit.
    Board::GetScoreManager().AddBlockScore(bindElement, taken);
    const bool isBroken = bindLevel < 1;
    if (isBroken) Board::GetStageMissionMgr().ReportMissionEvent(MissionType::BreakChip, bindElement, this, nullptr);
    SoundManager::PlaySound(isBroken ? bindRecord->BreakSfx : bindRecord->DamageSfx);

    const float seconds = bindUnit ? bindUnit->PlayAnimation(isBroken ? OB_remove : OB_hit) : 0;
    // Here record is the row of the chip itself, not of its bind. The chip moves along with a hit
    // that leaves levels, unless it is a BindIce itself.
    if (!isBroken && record->Element != ChipElement::BindIce) PlayAnimationSequence(OB_bind, {}, {});
    // Only one update may be waiting. A further hit replaces it, and the wait starts anew with the
    // length of the newest clip.
    IngameClock::StopRoutine(bindSequence_);
    bindSequence_ = IngameClock::StartRoutine(ShowBindLater(this, seconds));
    onBindBreak();
    return amount - taken;
}

// The board goes on once the last of it is gone; before, it shows its new level.
Sequence ChipAbstract::ShowBindLater(UseRef<ChipAbstract> chip, float seconds) {
    if (seconds > 0) co_await IngameClock::Wait(seconds);
    // During the wait the chip may have gone or lost its bind in another way.
    if (!chip || !chip->HasBind()) co_return;
    // The level is read after the wait, so it includes the latest hit. SetBind gets the same
    // element again, to fetch the row and view of the lower level.
    chip->bindLevel < 1 ? chip->RemoveBind() : chip->SetBind(chip->bindElement, chip->bindLevel);
}

void ChipAbstract::RemoveBind() {
    // Comes first, while the bind's element and record can still be read from the chip.
    Board::GetSpecialChipManager().RemoveBoundChip(this);
    bindElement = ChipElement::Invalid;
    bindRecord = nullptr;
    bindLevel = 0;
    // The fields are cleared before this call, so whatever it reaches finds a chip without a bind.
    OnBindChanged(false);
    if (bindUnit) PoolManager::Despawn(bindUnit->GetObject());
    bindUnit = nullptr;
    OnBindRemoved();
    // The chip is free again, so it may complete a match or have room to fall: a match check is
    // queued for it, and gravity is started at its cell.
    Board::GetChipEventQueue().AddChipEvent(ChipEventState::Waiting, ChipEventType::MatchCheck, this);
    GravityManager::EnqueueGravityStartAt(GetCellX(), GetCellY(), GravityMoveType::All);
}

// ---- Cells ----

void ChipAbstract::OnEnterCell() {
    const AreaInfo* cell = AreaInfoMgr::GetArea(storedPoint);
    // Only a chip that came from a generator sets off the display slot, and only if its stored
    // point has a cell with such a slot.
    if (fromGenerator && cell && cell->genDisplaySlot) cell->genDisplaySlot->PlayHit();
}

// ---- The root ----

Vector3 ChipAbstract::GetRootLocalPosition() const {
    return viewRoot ? viewRoot->LocalPosition() : Vector3();
}

Vector3 ChipAbstract::GetRootLocalEulerAngles() const {
    return viewRoot ? viewRoot->LocalRotation().ToEuler() : Vector3();
}

Vector3 ChipAbstract::GetRootLocalScale() const {
    // Without a root the scale is 1 on each axis, so that multiplying by it changes nothing.
    return viewRoot ? viewRoot->LocalScale() : Vector3{1, 1, 1};
}

void ChipAbstract::SetRootLocalPosition(Vector3 position) {
    if (viewRoot) viewRoot->SetLocalPosition(position);
}

// Multiplies the present scale, so calls add up: 0.5 twice leaves a quarter. ResetRootTransform
// with the Scale channel undoes it.
void ChipAbstract::ScaleRoot(Vector3 factor) {
    if (!viewRoot) return;
    const Vector3 scale = viewRoot->LocalScale();
    viewRoot->SetLocalScale({scale.x * factor.x, scale.y * factor.y, scale.z * factor.z});
}

void ChipAbstract::ResetRootTransform(TweenChannel channels) {
    if (!viewRoot) return;
    if (HasChannel(channels, TweenChannel::Position)) viewRoot->SetLocalPosition({});
    if (HasChannel(channels, TweenChannel::Rotation)) viewRoot->SetLocalRotation({});
    // The resting scale is GetViewScale(), which need not be 1.
    if (HasChannel(channels, TweenChannel::Scale)) viewRoot->SetLocalScale(Vector3{1, 1, 1} * GetViewScale());
}

// ---- Looks ----

void ChipAbstract::SetUnderCurtain(bool under) {
    if (viewUnit) viewUnit->SetAnimationEnabled(!under);
    const auto sized = std::dynamic_pointer_cast<const SizedLayerInfo>(layerInfo);
    // A square layer sets the scale by its width, under a curtain or not: width 1 gives 0.5, width
    // 2 gives 1. Everything else, a layer of 2 by 1 included, has 0.5 under a curtain and 1
    // outside.
    const float scale = sized && sized->width == sized->height ? float(sized->width) * 0.5f : under ? 0.5f : 1;
    GetObject()->SetLocalScale({scale, scale, 1});
}

bool ChipAbstract::CanPlayClips() const {
    return GetObject()->IsActive() && viewUnit && viewUnit->IsActive();
}

float ChipAbstract::GetClipLength(std::string_view clip) const {
    return viewUnit ? viewUnit->GetClipLength(clip) : 0;
}

void ChipAbstract::SetIdleClip(std::string_view clip) {
    if (viewUnit) viewUnit->SetDefaultClip(clip);
}

void ChipAbstract::PlayIdle() {
    if (viewUnit) viewUnit->PlayDefaultClip();
}

void ChipAbstract::PlayAnimationSequence(std::string_view first, std::string_view second, std::string_view last) {
    if (!CanPlayClips()) return;
    // Clips that the view doesn't have become empty strings, which the steps below skip.
    const auto known = [&](std::string_view clip) {
        return viewUnit->HasClip(clip) ? std::string(clip) : std::string();
    };
    std::string clips[] = {known(first), known(second), known(last)};
    // If the first clip is missing, the second moves up. An empty clips[0] after this means that
    // both are missing.
    if (clips[0].empty()) std::swap(clips[0], clips[1]);
    // With nothing to play, a sequence that is already running goes on undisturbed.
    if (clips[0].empty() && clips[2].empty()) return;
    StopSequence(clipSequence_);
    StartSequence(clipSequence_, PlayClips(clips[0], clips[1], clips[2]));
}

// Takes its strings by value because it outlives the call, and the caller's views may be gone
// after the first wait.
Sequence ChipAbstract::PlayClips(std::string first, std::string second, std::string last) {
    for (const std::string& clip : {first, second})
        if (!clip.empty()) co_await IngameClock::Wait(viewUnit->PlayAnimation(clip));
    // The last clip is started but not waited for, so the sequence ends while it plays.
    if (!last.empty()) viewUnit->PlayAnimation(last);
}
