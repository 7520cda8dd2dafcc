/*
 * Keeps a board object in step with its cell, its place on the display and its view, and collects
 * the hits that it takes. The cell where it is registered (cellPoint) is apart from the cell that
 * it is passing over (movePoint), so it can belong to one while it still falls through another.
 * TryDamage only queues a hit and leaves life as it is. Objects are used again: SetupAtCell starts
 * a new use and Release ends it, and both go through ResetState, so whatever belongs to one use
 * has to be cleared there.
 */
#include "board/ChipAbstract.h"
#include "board/ActionNames.h"
#include "board/AreaInfoMgr.h"
#include "board/BigBlockContainer.h"
#include "board/Board.h"
#include "board/ChipEventQueue.h"
#include "board/ChipNormalBrush.h"
#include "board/ChipTweener.h"
#include "board/ChipTypeRule.h"
#include "board/ChipUnit.h"
#include "board/DimColors.h"
#include "board/gimmicks/BreakDropHandler.h"
#include "board/gimmicks/GimmickManager.h"
#include "board/IngameClock.h"
#include "board/ObjectActionList.h"
#include "board/special/ChipLaunchManager.h"
#include "board/special/SpecialChipManager.h"
#include "board/StageMainBoard.h"
#include "engine/scene/Frame.h"
#include "tables/IngameObject.h"
#include "ui/FxComponents.h"
#include "ui/FxManager.h"
#include "util/Definitions.h"
#include "util/PoolManager.h"

DESCRIBED(ChipAbstract)

using enum Direction;

namespace {
constexpr float NearRest = 2; // from which the root jumps back
constexpr int InFrontOfBoard = -500;
}

ChipAbstract::ChipAbstract() : actions_(*this), dimColors_(std::make_unique<DimColors>()) {}
ChipAbstract::~ChipAbstract() = default;

// ---- Set-up and end ----

void ChipAbstract::InitFromRecord(int x, int y, ObjectRow row, const LayerInfoRef& layer) {
    // The record has to be in place first: the set-up reads grade, life and effects from it.
    record = row;
    layerInfo = layer;
    SetupAtCell(x, y, true);
}

// SetupView comes first because it resets the state; values set before it, such as life, would be
// overwritten. Registering at the cell comes last, since it may turn the chip into another object
// at once. After the call the record may therefore differ from the one given.
void ChipAbstract::SetupAtCell(int x, int y, bool isDamageable) {
    SetupView(false, record->Grade);
    damageable = isDamageable;
    isDamage = record->IsDamage;
    // The grade is the number of lives: grade 3 gives life 3 and maxLife 3. Above 1, AcceptHitId
    // begins to compare hit ids.
    life = maxLife = record->Grade;
    lastHitId = damageNo = 0;
    partnerChip = nullptr;
    targetRecord = nullptr;
    GetObject()->SetLayer(0);
    SetLocalPosition(BoardSpace::CellToPosition(x, y));
    restPosition = GetLocalPosition();
    Board::GetInstance()->AddChip(this);
    RegisterAtCell(x, y);
}

void ChipAbstract::SetupView(bool keepsState, int /*grade*/) {
    GetObject()->SetLocalScale({1, 1, 1});
    if (!record->CreateFx.empty()) FxManager::PlayFx(record->CreateFx, {.parent = GetObject(), .target = viewRoot});
    tweener = viewRoot ? viewRoot->GetOrAdd<ChipTweener>() : nullptr;
    // A reused view may still have the tweener of its last use, so that is emptied before it is
    // tied to this chip.
    if (tweener) {
        tweener->Reset();
        tweener->onChannelDone = {this, &ChipAbstract::OnTweenChannelDone};
        tweener->onScaleFrame = {this, &ChipAbstract::OnScaleFrameStart};
        tweener->applyScale = {this, &ChipAbstract::ApplyScaleTween};
    }
    // With keepsState, life, binding, queued hits and the root's transform stay as they are; only
    // the view is set up again.
    if (!keepsState) {
        ResetState();
        ResetRoot();
    }
    if (!gravityAnimationComp) gravityAnimationComp = Get<GravityAnimationComp>();
}

void ChipAbstract::ResetState() {
    // This goes first, while storedPoint still tells where the chip is listed. The board may be
    // missing here, unlike in Release.
    if (Board* stage = Board::GetInstance()) stage->MoveDisplayChip(storedPoint, NoPoint, this);
    if (!GetObject()->IsActiveSelf()) GetObject()->SetActive(true);
    mustTrack_ = true;
    movePoint = NoPoint; // a hidden chip isn't tracked
    restPosition = {};
    replacementRecord = previousRecord = nullptr;
    // The bind's view is a pooled object of its own. It has to go back before the pointer is
    // cleared, or nothing would lead to it.
    if (bindUnit) PoolManager::Despawn(bindUnit->GetObject());
    bindUnit = nullptr;
    bindElement = matchResultElement = ChipElement::Invalid;
    bindRecord = nullptr;
    bindLevel = 0;
    life = record->Grade;
    carriesPaint = breakRequested = fromGenerator = suppressDamageFxOnce = isCombinePlay = isBindDamaged = false;
    specialActionId = damageTargeted = immuneTicks = pendingDamage = damageInFlight = 0;
    lastDamageCause = DamageType::Invalid;
    lastDamagePoint = NoPoint;
    scaleResetPending_ = false;
    actions_.Clear();
    ClearWaypoints();
    SetDropDelay(0);
    if (tweener) tweener->Reset();
    // Dropped without being called; Release has called them before it comes here.
    releaseCallbacks_.clear();
    damageEntries.clear();
    receivedHitIds_.clear();
    fallMotion.Reset();
    ResetRootTransform(TweenChannel::Position | TweenChannel::Scale | TweenChannel::Rotation);
    // Has to follow the reset of fallMotion, whose delay it reads.
    SetBreakDelay(fallMotion.breakDelay);
    FxManager::StopFx(specialCreateFx);
    specialCreateFx = nullptr;
    // The colours are put back before they are forgotten, otherwise a dimmed chip would come back
    // dark in its next use.
    dimColors_->RestoreAndForget();
    isDarkened = false;
    onSceneStart = onBreakEnd = onBreakStart = onDamaged = onBindBreak = nullptr;
    if (!GimmickManager::HasNoInstance()) GimmickManager::GetBreakDropHandler().RemoveDrops(this);
    specialMatchFx_ = nullptr;
}

// The chip leaves the areas, the target lists and the board before its callbacks run, so they find
// it already gone from there. Its record and state are still intact for them, because ResetState
// follows only afterwards.
void ChipAbstract::Release() {
    AreaInfoMgr::MoveChipRegistration(this, -1, -1);
    AreaInfoMgr::ForgetChip(this);
    Board::GetSpecialChipManager().RemoveChipFromTargets(this);
    Board::GetInstance()->RemoveChip(this);
    cellPoint = NoPoint;
    ClearWaypoints();
    // The list is taken out before the loop, so a callback may add another without disturbing it.
    // One added that way is not called: ResetState clears it.
    for (const ChipCallback& released : std::exchange(releaseCallbacks_, {})) released(this);
    ResetState();
    IngameClock::StopRoutine(bindSequence_);
    StopAllSequences();
    clipSequence_ = bindSequence_ = nullptr;
}

void ChipAbstract::AddReleaseCallback(const ChipCallback& callback) {
    // The same callback is kept once, however often it is added.
    if (std::ranges::find(releaseCallbacks_, callback) == releaseCallbacks_.end())
        releaseCallbacks_.push_back(callback);
}

void ChipAbstract::OnHidden() {
    StopBump();
}

// To be called after the record was exchanged. Life and maxLife are not taken from the new record
// here.
void ChipAbstract::RefreshRecord() {
    specialActionId = 0;
    isDamage = record->IsDamage;
}

// ---- Place ----

AreaInfo* ChipAbstract::GetCell() const {
    return AreaInfoMgr::GetArea(cellPoint);
}

// What was launched at this cell, and found no chip there, turns this one into itself.
void ChipAbstract::RegisterAtCell(int x, int y) {
    AreaInfoMgr::MoveChipRegistration(this, x, y);
    cellPoint = {x, y};
    ChipLaunchManager& launches = Board::GetChipLaunchManager();
    // A chip that is hit, broken or busy is not converted; the launch stays deferred.
    const bool isFree = pendingDamage == 0 && damageInFlight == 0 && life > 0 && actions_.IsFreeToMove();
    if (isFree && ChipTypeRule::IsRedGreenBlueYellow(record->Element) && launches.HasDeferred()) {
        // A chip that already has the launched element would not change, so the row is handed to
        // EnqueueDeferred instead.
        if (const ObjectRow row = launches.TakeDeferredAt(cellPoint))
            row->Element == record->Element ? launches.EnqueueDeferred(row) : launches.ConvertChip(*this, row);
    }
    // Comes after a possible conversion, so it works with the final record.
    OnCellChanged();
}

void ChipAbstract::RefreshGridPoint() {
    mustTrack_ = false;
    movePoint = BoardSpace::PositionToCell(GetLocalPosition());
    // As long as the chip is over the same cell nothing more happens, so visibility and
    // OnEnterCell are handled once for each cell entered and not in each frame.
    if (storedPoint == movePoint) return;
    Board::GetInstance()->MoveDisplayChip(storedPoint, movePoint, this);
    // Outside the board, or over a cell without a slot, the chip counts as not visible.
    OnVisibilityChanged(Board::IsInBoard(movePoint) && AreaInfoMgr::HasSlotAt(movePoint.x, movePoint.y));
    OnEnterCell();
}

// Like RefreshGridPoint, but without the visibility and enter-cell steps, and it leaves mustTrack_
// alone.
void ChipAbstract::SyncPoints() {
    movePoint = BoardSpace::PositionToCell(GetLocalPosition());
    Board::GetInstance()->MoveDisplayChip(storedPoint, movePoint, this);
}

void ChipAbstract::NotifyMoved(bool isMoving) {
    // The match check is not skipped; isMoving only tells the queue to keep the chip listed as
    // playing.
    Board::GetChipEventQueue().FinishMove(this, isMoving, false);
}

// ---- Motion ----

void ChipAbstract::AddDropWaypoint(Vector3 point) {
    dropWaypoints.push_back(point);
    // The rest position is the end of the path so far, not the place where the chip is now: after
    // points A and B it is B.
    restPosition = point;
}

void ChipAbstract::ClearWaypoints() {
    movePoints.clear();
    dropWaypoints.clear();
}

void ChipAbstract::SnapToPosition(Vector3 position) {
    // The drop is stopped first, or its next step could move the chip away from the new position.
    StopAction(ChipActionType::Drop);
    ClearWaypoints();
    SetLocalPosition(position);
    restPosition = position;
}

void ChipAbstract::SetDropDelay(float seconds) {
    // A negative delay counts as 0. The ticks are derived here, so both fields should change only
    // through this method.
    dropDelay = std::max(seconds, 0.0f);
    dropDelayTicks = IngameClock::ToTicks(dropDelay);
}

// Each brush among the eight neighbours paints around its own cell, not around this one.
void ChipAbstract::WakeBrushNeighbours() {
    const AreaInfo* cell = GetCell();
    if (!cell) return;
    for (const Direction direction : {Top, Bottom, Left, Right, TopLeft, TopRight, BottomLeft, BottomRight}) {
        const AreaInfo* next = cell->GetSideArea(direction);
        if (auto* brush = next ? dynamic_cast<ChipNormalBrush*>(next->chip.Get()) : nullptr)
            brush->PaintAround(brush->GetCell());
    }
}

// ---- Actions ----

void ChipAbstract::StartAction(ChipActionType kind, const ChipCallback& finished) {
    // Making the chip visible runs overridable code that may end it. The reference then reads as
    // null and no action is started.
    const UseRef<ChipAbstract> self = this;
    if (!GetObject()->IsActiveSelf()) {
        SetVisible(true);
        OnVisibilityChanged(true);
    }
    if (self) actions_.Play(kind, finished);
}

void ChipAbstract::StepFrame() {
    actions_.Step();
    // Counted after the actions: if one sets 3 ticks during this step, 2 are left at the end of
    // it.
    if (immuneTicks > 0) --immuneTicks;
}

// ---- Hits ----

bool ChipAbstract::TryDamage(int amount, DamageType cause, ChipElement sourceElement, float delay, int hitId, int, int,
                             int) {
    // AcceptHitId stands last because it remembers the id. A hit refused for another reason must
    // not use its id up.
    if (amount < 1 || !damageable || !AcceptHitId(hitId)) return false;
    damageEntries.push_back({amount, delay, cause, sourceElement, hitId});
    // Capped at the total life: with 2 pending of 4, a hit of 3 gives 4 and not 5. The entry
    // itself keeps the full amount.
    pendingDamage = std::min(pendingDamage + amount, GetTotalLife());
    if (cause == DamageType::Invalid || cause == DamageType::Match) lastHitId = hitId;
    return true;
}

// What has several lives loses one for each blow, unless its row lets one blow hit it again and again.
bool ChipAbstract::AcceptHitId(int hitId) {
    // Id 0 stands for no particular blow, and with a single life there is nothing to tell apart;
    // neither is remembered. With maxLife 3, id 7 is accepted the first time, and the second time
    // only if the record allows overlap.
    if (hitId == 0 || maxLife <= 1) return true;
    if (std::ranges::count(receivedHitIds_, hitId)) return record->IsOverlapDamage;
    receivedHitIds_.push_back(hitId);
    return true;
}

bool ChipAbstract::CanTakeMoreDamage() const {
    if (life < 1) return false;
    // These two elements take hits as long as they live, even if the pending damage already equals
    // their total life.
    return record->Element == ChipElement::MailBox || record->Element == ChipElement::Oyster ||
           pendingDamage < GetTotalLife();
}

bool ChipAbstract::IsBrokenByBoosterItem() const {
    return IsBound() || record->IsBreakToBoosterItem;
}

bool ChipAbstract::AcceptsSplashFrom(ChipElement element) const {
    return record->HasRecvSplashDamageType(element) || record->HasRecvSplashDamageType(ChipElement::All);
}

bool ChipAbstract::BindAcceptsSplashFrom(ChipElement element) const {
    // While bound, what counts is the row of the bind and not that of the chip. Without a bind row
    // the answer is no.
    return bindRecord &&
           (bindRecord->HasRecvSplashDamageType(element) || bindRecord->HasRecvSplashDamageType(ChipElement::All));
}

int ChipAbstract::GetDamageNo() const {
    // A number drawn here is not stored, so two calls give two different blows. To strike several
    // targets with one blow, call once and keep the result.
    return damageNo ? damageNo : Board::GetInstance()->NextDamageNo();
}

void ChipAbstract::BreakBind() {
    // The whole level is given as damage, so all layers are struck in one call.
    if (IsBound()) DamageBind(bindLevel);
}

void ChipAbstract::OnBreakBegin() {
    if (!record->IsGravity) WakeBrushNeighbours();
}

// ---- The root of its view ----

void ChipAbstract::ResetRoot() {
    if (!viewRoot) return;
    viewRoot->SetLocalPosition({});
    viewRoot->SetLocalRotation({});
    viewRoot->SetLocalScale({1, 1, 1});
}

float ChipAbstract::GetViewScale() const {
    if (!record) return 1;
    // A ratio of 0 in the row means that none is set for bound chips, and the normal size applies.
    return IsBound() && record->BindSizeRatio != 0 ? record->BindSizeRatio : record->SizeRatio;
}

void ChipAbstract::PlayTween(TweenChannel channel, float delay, float duration, bool resetRoot, Vector3 from,
                             Vector3 to, const Curve& curve, const Action& finished) {
    // Without a tweener nothing is played, and finished is not called either.
    if (!tweener) return;
    if (resetRoot) ResetRoot();
    tweener->Add(channel, {from, to, delay, duration, curve, finished});
}

void ChipAbstract::StopTweenChannel(TweenChannel channel, bool resetRoot) {
    if (tweener) tweener->StopChannel(channel);
    if (resetRoot) ResetRoot();
}

// A root that ends 2 or more from rest glides back: at a distance of 3 it gets a second tween, at
// 1 it is reset at once. The second tween ends at rest, so the next call takes the reset and the
// chain stops.
void ChipAbstract::OnTweenChannelDone(TweenChannel channel) {
    const Vector3 place = GetRootLocalPosition(), rest = {};
    const ObjectAction* back = ObjectActionList::GetSelfNamedAction(ActionName::ReturnToRest);
    if (channel == TweenChannel::Position && back && Distance(place, rest) >= NearRest)
        return PlayTween(channel, 0, back->Duration, false, place, rest, back->AnimCurve);
    ResetRootTransform(channel);
}

void ChipAbstract::ApplyScaleTween(Vector3 value) {
    // A pending reset is used up by the first frame, so that the factor applies to the plain scale
    // and not to what an earlier tween left.
    if (std::exchange(scaleResetPending_, false)) ResetRootTransform(TweenChannel::Scale);
    ScaleRoot(value);
}

// ---- Looks ----

std::string_view ChipAbstract::GetRestClip() const {
    return HasDirection() ? Directions::GetDirectionClipName(chipDirection, Board::GetGravityDirection())
                          : ObjectAnimDefine::OB_idle;
}

void ChipAbstract::PlayBump() {
    // One bump at a time: a second would take the already shifted root as its start.
    if (!bumpRoutine_ && viewRoot && GetObject()->IsActive() && life > 0) StartSequence(bumpRoutine_, BumpMotion());
}

Sequence ChipAbstract::BumpMotion() {
    const ObjectAction* bump = ObjectActionList::GetSelfNamedAction(ActionName::Bump);
    const Vector3 start = GetRootLocalPosition();
    const Vector3 against = Directions::GetDirectionVector(Board::GetGravityDirection()) * -1;
    const float from = bump ? bump->GetOptionFloat(0) : 0, to = bump ? bump->GetOptionFloat(1) : 0;
    for (float elapsed = 0; bump && elapsed < bump->Duration; elapsed += Time::Delta()) {
        // The curve's value is clamped, so the root stays between the two offsets. From 0 to 10, a
        // value of 0.5 lifts it by 5 against gravity.
        const float part = Maths::Clamp01(bump->AnimCurve.Evaluate(elapsed / bump->Duration));
        SetRootLocalPosition(start + against * Maths::Lerp(from, to, part));
        co_await NextFrame();
    }
    SetRootLocalPosition({});
}

void ChipAbstract::StopBump() {
    // Without a bump the root is left alone, so the offset of a running tween survives the call.
    if (!bumpRoutine_) return;
    StopSequence(bumpRoutine_);
    bumpRoutine_ = nullptr;
    SetRootLocalPosition({});
}

void ChipAbstract::PlayLanding(int, const Action&) {
    StopBump();
    SetRootLocalPosition({});
}

void ChipAbstract::PlayAppear() {
    SetVisible(true);
    OnVisibilityChanged(true);
    const bool isLarge = GimmickManager::CoversSeveralCells(*this);
    const ObjectAction* appear =
        ObjectActionList::GetAction(ActionName::ChipAppear, isLarge ? ActionName::LargeAppear : ActionName::Appear);
    if (appear)
        PlayTween(TweenChannel::Scale, appear->GetOptionFloat(0), appear->Duration, true, appear->GetOptionVector(1),
                  appear->GetOptionVector(2), appear->AnimCurve);
    // HideViews switches the units off one by one, so showing the chip alone would not bring them
    // back.
    for (const auto& unit : {viewUnit, bindUnit})
        if (unit) unit->SetActive(true);
    if (IsBound()) OnBindChanged(true);
    const auto clip = chipDirection == Direction::All
                          ? std::string_view()
                          : Directions::GetDirectionClipName(chipDirection, Board::GetGravityDirection());
    // The first that fits is played: the clip for its direction, then onSceneStart, then the idle
    // clip. The first returns early, so onSceneStart is not called after it. A bound chip gets no
    // clip here.
    if (!IsBound() && viewUnit && viewUnit->HasClip(clip)) return PlayAnimationSequence(clip, {}, {});
    if (onSceneStart)
        onSceneStart();
    else if (!IsBound())
        PlayAnimationSequence(ObjectAnimDefine::OB_idle, {}, {});
}

void ChipAbstract::HideViews() {
    SetVisible(false);
    if (bindUnit) bindUnit->SetActive(false);
    if (viewUnit) viewUnit->SetActive(false);
}

void ChipAbstract::PlayDamageFx() {
    // Only squares of 3 by 3 cells or more use the large effect, and only if the row names one; 2
    // by 2 and 3 by 2 take the normal one.
    const bool isLarge = cellSize.x == cellSize.y && cellSize.x > 2 && !record->DamageFx_33.empty();
    const std::string& name = isLarge ? record->DamageFx_33 : record->DamageFx;
    // The flag is read first, so it is used up even when there is no effect to suppress.
    if (std::exchange(suppressDamageFxOnce, false) || name.empty()) return;
    const Vector3 place = GetLocalPosition() + Vector3{0, 0, InFrontOfBoard};
    // Placed under the chip's parent, so the effect goes on when the chip itself is switched off.
    FxManager::PlayFx(name, {.parent = GetObject()->Parent(), .position = place, .order = 9999});
}

void ChipAbstract::PlaySpecialCreateFx(float angle) {
    specialCreateFx = FxManager::PlayFx(FxNameDefine::Ingame_Block_Swap,
                                        {.parent = GetObject()->Parent(), .target = GetObject(), .angle = angle});
}

void ChipAbstract::SetDimmed(bool dim) {
    if (dim) {
        // Dimming twice in a row would otherwise remember the dimmed colours as the real ones.
        dimColors_->RestoreAndForget();
        dimColors_->Remember(*GetObject());
    }
    dimColors_->Set(dim, ColorDefine::LightGray);
    isDarkened = dim;
}

void ChipAbstract::SetVisible(bool visible) {
    if (!visibilityLocked) GetObject()->SetActive(visible);
}

static Sequence HideLater(UseRef<ChipAbstract> chip, float seconds) {
    co_await Seconds(seconds);
    // The chip may be gone after the wait. This sets the object directly, so visibilityLocked
    // doesn't hold it back as it does in SetVisible.
    if (chip) chip->GetObject()->SetActive(false);
}

void ChipAbstract::HideAfter(float seconds) {
    IngameClock::StartRoutine(HideLater(this, seconds));
}

void ChipAbstract::SetGravityAnimation(Direction gravity) {
    if (gravityAnimationComp) gravityAnimationComp->OnGravityChanged(gravity);
}

// Null, or a chip without a record, is not special.
bool IsSpecial(const ChipAbstract* chip) {
    return chip && chip->record && chip->record->Type == IngameObjectType::SpecialChip;
}
