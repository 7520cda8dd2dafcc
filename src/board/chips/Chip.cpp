/*
 * Keeps a pooled chip's state consistent from set-up, through cells, motion and hits, to its
 * release. Set-up copies life and damage flags from the table row, clears what the former use left
 * behind, then registers the chip with the board and its cell. The chip has two places: cellPoint,
 * the cell it belongs to, changes as soon as a move starts, while movePoint is worked out from the
 * object's position by a later refresh. Motion and damage are only prepared here, as waypoints and
 * counts; the action controller then plays them as StepFrame advances it. TryDamage fills the
 * count that Damage later sends into flight.
 */
#include "board/chips/Chip.h"
#include "board/Board.h"
#include "board/cells/AreaInfoManager.h"
#include "board/chips/ChipEventQueue.h"
#include "board/chips/ChipTweener.h"
#include "board/chips/ChipTypeRule.h"
#include "board/chips/ChipUnit.h"
#include "board/gimmicks/BreakDropHandler.h"
#include "board/gimmicks/GenDisplaySlot.h"
#include "board/gimmicks/GimmickManager.h"
#include "board/IngameClock.h"
#include "board/special/ChipLaunchManager.h"
#include "board/special/SpecialChipManager.h"
#include "board/views/DimColors.h"
#include "tables/IngameObject.h"
#include "ui/FxComponents.h"
#include "ui/FxManager.h"
#include "util/PoolManager.h"

DESCRIBED(Chip)

using enum Direction;

Chip::Chip() : actions_(*this), dimColors_(std::make_unique<DimColors>()) {}
// Defined here because the header only forward-declares DimColors, and unique_ptr needs the
// complete type to delete it.
Chip::~Chip() = default;

// ---- Set-up and end ----

void Chip::InitFromRecord(int x, int y, ObjectRow row, const LayerInfoRef& layer) {
    record = row;
    layerInfo = layer;
    SetupAtCell(x, y, true);
}

// The order matters. SetupView resets the chip and so would wipe restPosition and the points if it
// ran later. RegisterAtCell comes last because it may hand the chip to a waiting launch, which
// depends on life and the damage counts.
void Chip::SetupAtCell(int x, int y, bool isDamageable) {
    SetupView(false, record->Grade);
    damageable = isDamageable;
    isDamage = record->IsDamage;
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

void Chip::SetupView(bool keepsState, int /*grade*/) {
    GetObject()->SetLocalScale({1, 1, 1});
    if (!record->CreateFx.empty()) FxManager::PlayFx(record->CreateFx, {.parent = GetObject(), .target = viewRoot});
    tweener = viewRoot ? viewRoot->GetOrAdd<ChipTweener>() : nullptr;
    if (tweener) {
        tweener->Reset();
        tweener->onChannelDone = {this, &Chip::OnTweenChannelDone};
        tweener->onScaleFrame = {this, &Chip::OnScaleFrameStart};
        tweener->applyScale = {this, &Chip::ApplyScaleTween};
    }
    if (!keepsState) ResetState();
    if (!gravityAnimationComp) gravityAnimationComp = Get<GravityAnimationComp>();
}

void Chip::ResetState() {
    if (Board* board = Board::GetInstance()) board->MoveDisplayChip(storedPoint, NoPoint, this);
    if (!GetObject()->IsActiveSelf()) GetObject()->SetActive(true);
    visibilityLocked = false;
    mustTrack_ = true;
    movePoint = NoPoint; // Hidden chips aren't tracked.
    restPosition = {};
    replacementRecord = previousRecord = nullptr;
    // The view of ice or leaves is pooled on its own, so it must go back before the pointer to it
    // is dropped.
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
    chipDirection = All;
    scaleResetPending_ = false;
    actions_.Clear();
    ClearWaypoints();
    SetDropDelay(0);
    if (tweener) tweener->Reset();
    // Dropped without a call. Release has already taken and run its callbacks by the time it gets
    // here.
    releaseCallbacks_.clear();
    damageEntries.clear();
    receivedHitIds_.clear();
    fallMotion.Reset();
    ResetRootTransform();
    if (rootObject) { // A chip can go while it leans over.
        rootObject->SetLocalPosition({});
        rootObject->SetLocalRotation({});
        rootObject->SetLocalScale({1, 1, 1});
    }
    // Must follow fallMotion.Reset(), so that the delay comes from the reset settings and not from
    // those of the former use.
    SetBreakDelay(fallMotion.breakDelay);
    FxManager::StopFx(specialCreateFx);
    specialCreateFx = nullptr;
    dimColors_->Restore();
    isDarkened = false;
    // The next user of this pooled object must not trigger the listeners of the last one.
    onSceneStart = onBreakEnd = onBreakStart = onDamaged = onBindBreak = nullptr;
    if (Board::GetInstance()) GimmickManager::GetBreakDropHandler().RemoveDrops(this);
    specialMatchFx_ = nullptr;
}

void Chip::Release() {
    AreaInfoManager::MoveChipRegistration(this, -1, -1);
    AreaInfoManager::ForgetChip(this);
    Board::GetSpecialChipManager().RemoveChipFromTargets(this);
    Board::GetInstance()->RemoveChip(this);
    cellPoint = NoPoint;
    ClearWaypoints();
    // Callbacks run before ResetState, so they can still read the row, life and ice, but cellPoint
    // is already NoPoint. The list is emptied first, so a callback may add another without
    // disturbing the loop; ResetState then drops the new one uncalled.
    for (const ChipCallback& released : std::exchange(releaseCallbacks_, {})) released(this);
    ResetState();
    IngameClock::StopRoutine(bindSequence_);
    StopAllSequences();
    clipSequence_ = bindSequence_ = nullptr;
}

void Chip::AddReleaseCallback(const ChipCallback& callback) {
    if (std::ranges::find(releaseCallbacks_, callback) == releaseCallbacks_.end())
        releaseCallbacks_.push_back(callback);
}

void Chip::OnHidden() {
    StopBump();
}

void Chip::RefreshRecord() {
    specialActionId = 0;
    isDamage = record->IsDamage;
}

// ---- Place ----

AreaInfo* Chip::GetCell() const {
    return AreaInfoManager::GetArea(cellPoint);
}

// Something launched at this cell may have found no chip. It now takes this one.
void Chip::RegisterAtCell(int x, int y) {
    AreaInfoManager::MoveChipRegistration(this, x, y);
    cellPoint = {x, y};
    ChipLaunchManager& launches = Board::GetChipLaunchManager();
    const bool isFree = pendingDamage == 0 && damageInFlight == 0 && life > 0 && actions_.IsFreeToMove();
    if (isFree && ChipTypeRule::IsRedGreenBlueYellow(record->Element) && launches.HasDeferred()) {
        // A launch of the chip's own colour would change nothing, so it goes back to the queue;
        // one of another colour converts the chip.
        if (const ObjectRow row = launches.TakeDeferredAt(cellPoint))
            row->Element == record->Element ? launches.EnqueueDeferred(row) : launches.ConvertChip(*this, row);
    }
    OnCellChanged();
}

static bool IsSeenAt(Point2 cell) {
    return Board::IsInBoard(cell) && AreaInfoManager::HasSlotAt(cell.x, cell.y);
}

bool Chip::IsInView() const {
    return IsSeenAt(movePoint);
}

void Chip::RefreshGridPoint() {
    // Cleared even if the cell turns out to be the same, so a chip at rest is not looked at again
    // until SetLocalPosition sets the flag.
    mustTrack_ = false;
    movePoint = BoardSpace::PositionToCell(GetLocalPosition());
    if (storedPoint == movePoint) return;
    Board::GetInstance()->MoveDisplayChip(storedPoint, movePoint, this);
    // On its way from one cell to the next, it is seen in both.
    const Direction gravity = Board::GetGravityDirection();
    // With gravity towards the bottom, a chip one cell above the top edge already counts as
    // visible, because the next cell on its way is seen.
    OnVisibilityChanged(IsInView() || IsSeenAt(Directions::Offset(movePoint, gravity)) ||
                        IsSeenAt(Directions::Offset(movePoint, Directions::GetOpposite(gravity))));
    OnEnterCell();
}

// Moves only the entry in the board's list. Unlike RefreshGridPoint, it calls neither
// OnVisibilityChanged nor OnEnterCell and leaves mustTrack_ as it is.
void Chip::SyncPoints() {
    movePoint = BoardSpace::PositionToCell(GetLocalPosition());
    Board::GetInstance()->MoveDisplayChip(storedPoint, movePoint, this);
}

void Chip::NotifyMoved(bool isMoving) {
    ChipEventQueue& queue = Board::GetChipEventQueue();
    isMoving ? queue.StartMove(this) : queue.FinishMove(this);
}

void Chip::OnEnterCell() {
    const AreaInfo* cell = AreaInfoManager::GetArea(storedPoint);
    if (fromGenerator && cell && cell->genDisplaySlot) cell->genDisplaySlot->PlayHit();
}

// ---- Motion ----

void Chip::MoveToCell(int x, int y, ChipActionType kind, const ChipCallback& finished) {
    const Vector3 place = BoardSpace::CellToPosition(x, y);
    kind == ChipActionType::Drop ? AddDropWaypoint(place) : movePoints.push_back(place);
    StartAction(kind, finished);
    RegisterAtCell(x, y);
}

// Leaves cellPoint alone, so registering the chip at its new cell is up to the caller.
void Chip::DropAlongPath(const std::vector<Vector3>& points) {
    for (const Vector3 point : points) AddDropWaypoint(point);
    StartAction(ChipActionType::Drop);
}

void Chip::DropTo(Vector3 point) {
    AddDropWaypoint(point);
    StartAction(ChipActionType::Drop);
}

// Each point moves restPosition along, so after A, B and C it is C.
void Chip::AddDropWaypoint(Vector3 point) {
    dropWaypoints.push_back(point);
    restPosition = point;
}

void Chip::ClearWaypoints() {
    movePoints.clear();
    dropWaypoints.clear();
}

void Chip::SnapToPosition(Vector3 position) {
    StopAction(ChipActionType::Drop);
    ClearWaypoints();
    SetLocalPosition(position);
    restPosition = position;
}

// Sets seconds and ticks together so that they agree; a negative delay counts as 0.
void Chip::SetDropDelay(float seconds) {
    dropDelay = std::max(seconds, 0.0f);
    dropDelayTicks = IngameClock::ToTicks(dropDelay);
}

// Needs a valid cellPoint, so it has to run before Release clears it. Each neighbour paints around
// its own cell, and for most chips PaintAround does nothing.
void Chip::WakeBrushNeighbours() {
    const AreaInfo* cell = GetCell();
    if (!cell) return;
    for (const Direction direction : {Top, Bottom, Left, Right, TopLeft, TopRight, BottomLeft, BottomRight}) {
        const AreaInfo* next = cell->GetSideArea(direction);
        if (next && next->chip) next->chip->PaintAround(next->chip->GetCell());
    }
}

// ---- Actions ----

void Chip::StartAction(ChipActionType kind, const ChipCallback& finished) {
    // Showing the chip runs virtual code that may release it. The action must then not start on an
    // object that is back in its pool.
    const UseRef<Chip> self = this;
    if (!GetObject()->IsActiveSelf()) {
        SetVisible(true);
        OnVisibilityChanged(true);
    }
    if (self) actions_.Play(kind, finished);
}

void Chip::StepFrame() {
    actions_.Step();
    // Counted down after the step, so with immuneTicks at 1 the actions of this frame still see
    // the chip as immune.
    if (immuneTicks > 0) --immuneTicks;
}

// ---- Hits ----

bool Chip::TryDamage(PendingDamage hit) {
    // AcceptHitId stands last because it records the id; a hit refused for its amount or by
    // damageable leaves no trace.
    if (hit.amount < 1 || !damageable || !AcceptHitId(hit.hitId)) return false;
    damageEntries.push_back(hit);
    // Capped at life plus ice: with life 2, bindLevel 1 and 2 pending, a hit of 2 gives 3, not 4.
    // The entry itself keeps its full amount.
    pendingDamage = std::min(pendingDamage + hit.amount, GetTotalLife());
    if (hit.cause == DamageType::Invalid || hit.cause == DamageType::Match) lastHitId = hit.hitId;
    return true;
}

// One blow takes at most one life from a chip, unless its row allows repeated hits.
bool Chip::AcceptHitId(int hitId) {
    // With three lives, the first hit with id 7 is recorded and a second with id 7 is refused,
    // unless the row allows overlap. Hits without an id, and chips with a single life, skip the
    // list.
    if (hitId == 0 || maxLife <= 1) return true;
    if (std::ranges::count(receivedHitIds_, hitId)) return record->IsOverlapDamage;
    receivedHitIds_.push_back(hitId);
    return true;
}

// Mailboxes and oysters take hits beyond their total while they live. Others stop once the waiting
// hits cover it: life 2, no ice and 2 pending gives false.
bool Chip::CanTakeMoreDamage() const {
    if (life < 1) return false;
    return record->Element == ChipElement::MailBox || record->Element == ChipElement::Oyster ||
           pendingDamage < GetTotalLife();
}

bool Chip::IsBrokenByBoosterItem() const {
    return IsBound() || record->IsBreakToBoosterItem;
}

bool Chip::AcceptsSplashFrom(ChipElement element) const {
    return record->HasRecvSplashDamageType(element) || record->HasRecvSplashDamageType(ChipElement::All);
}

bool Chip::BindAcceptsSplashFrom(ChipElement element) const {
    return bindRecord &&
           (bindRecord->HasRecvSplashDamageType(element) || bindRecord->HasRecvSplashDamageType(ChipElement::All));
}

// With damageNo at 0, two calls give two numbers, so keep the result if several hits are to share
// one.
int Chip::GetDamageNo() const {
    return damageNo ? damageNo : Board::GetInstance()->NextDamageNo();
}

void Chip::Damage(const ChipCallback& finished) {
    if (life <= 0) return finished(this);
    // Added, not assigned, because earlier hits may still be in flight: 2 pending and 1 in flight
    // become 0 and 3. Hits accepted from now on wait for the next pass.
    damageInFlight += std::exchange(pendingDamage, 0);
    lastDamagePoint = cellPoint;
    StartAction(ChipActionType::Damage, finished);
}

bool IsSpecial(const Chip* chip) {
    return chip && chip->record && chip->record->Type == IngameObjectType::SpecialChip;
}
