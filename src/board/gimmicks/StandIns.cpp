// Stands in for the gimmicks until the board that they stand on is built: an empty board.
#pragma GCC diagnostic ignored "-Wunused-parameter"
#include "board/AreaInfo.h"
#include "board/ChipAbstract.h"
#include "board/ChipUnitGroupEdge.h"
#include "board/gimmicks/Barrier.h"
#include "board/gimmicks/BarrierHandler.h"
#include "board/gimmicks/BreakDropHandler.h"
#include "board/gimmicks/ChampagneHandler.h"
#include "board/gimmicks/ConditionUnit.h"
#include "board/gimmicks/CoverBlockHandler.h"
#include "board/gimmicks/CoverContainer.h"
#include "board/gimmicks/CoverLayerHandler.h"
#include "board/gimmicks/CurtainHandler.h"
#include "board/gimmicks/DirectionRocketHandler.h"
#include "board/gimmicks/GenDisplaySlot.h"
#include "board/gimmicks/GeneratorDisplayHandler.h"
#include "board/gimmicks/GimmickManager.h"
#include "board/gimmicks/GroupGimmickHandler.h"
#include "board/gimmicks/HiddenPictureHandler.h"
#include "board/gimmicks/MagnetHandler.h"
#include "board/gimmicks/MailBoxHandler.h"
#include "board/gimmicks/MergeDoorHandler.h"
#include "board/gimmicks/MultiCellBlockHandler.h"
#include "board/gimmicks/OrderRemoveHandler.h"
#include "board/gimmicks/PaintSlotHandler.h"
#include "board/gimmicks/PopcornBombHandler.h"
#include "board/gimmicks/StoneHandler.h"
#include "board/gimmicks/TubeHandler.h"
#include "engine/base/Log.h"
#include "stage/CellSetup.h"
#include "stage/FxManager.h"

DESCRIBED(Barrier)
DESCRIBED(CoverContainer)
DESCRIBED(GenDisplaySlot)
DESCRIBED(GimmickManager)

struct GimmickManager::Handlers {
    // Each handler is held by value, once. The getters pick a handler by its type, and std::get
    // compiles only when that type occurs exactly once in the tuple, so a type must not be listed
    // twice in GIMMICK_HANDLERS.
    std::tuple<GIMMICK_HANDLERS> all;
};
// make_unique value-initialises the whole tuple, so the handlers exist as soon as the manager
// does. It needs the complete Handlers type, which is why the struct is defined above.
GimmickManager::GimmickManager() : handlers_(std::make_unique<Handlers>()) {}
// Defined here, after Handlers is complete, because a std::unique_ptr has to see the full type to
// delete it.
GimmickManager::~GimmickManager() = default;
// Empty because the constructor has already made the handlers.
void GimmickManager::Init() {}
// Joins Get to the type name, so CoverBlockHandler yields GetCoverBlockHandler(). The first
// parameter only receives the _ that is passed through FOR_EACH. Each getter reaches the tuple
// through GetInstance(), so callers need no manager of their own.
#define GET_HANDLER(_, Handler)                                                                                        \
    Handler& GimmickManager::Get##Handler() {                                                                          \
        return std::get<Handler>(GetInstance().handlers_->all);                                                        \
    }
// Uses the same list as the tuple, so a type added to GIMMICK_HANDLERS gets its storage and its
// getter definition together. The class must declare a matching getter, or this line fails to
// compile.
FOR_EACH(GET_HANDLER, _, GIMMICK_HANDLERS)

void Barrier::Init(BarrierKind kind, Direction side, const Table::tb_IngameObject* row) {
    NOT_BUILT();
}
void Barrier::Break() {
    NOT_BUILT();
}
void Barrier::SetDim(bool dim) {
    NOT_BUILT();
}
BarrierHandler::Key BarrierHandler::Key::Mirrored() const {
    NOT_BUILT();
    // A value-initialised key: the result does not depend on the key it is called on.
    return {};
}
void BarrierHandler::AddWall(int x, int y, Direction side, BarrierKind kind, SceneObject* parent) {
    NOT_BUILT();
}
Barrier* BarrierHandler::CreateWallView(BarrierKind kind, Direction side, SceneObject* parent) {
    NOT_BUILT();
    // A null view, whatever the kind or side.
    return {};
}
void BarrierHandler::SetDim(bool dim) {
    NOT_BUILT();
}
void BarrierHandler::Clear() {
    NOT_BUILT();
}
// This query, CanPass, IsFeedSideOpen and CanSlideDiagonally answer directly, without NOT_BUILT().
// Their answers belong together: no wall on any side means that every passage is open. If one of
// them changes, the others have to follow.
BarrierKind BarrierHandler::GetWallKind(int x, int y, Direction side) const {
    return BarrierKind::None;
}
bool BarrierHandler::HasWall(int x, int y, Direction side) const {
    NOT_BUILT();
    // False, in step with GetWallKind, which gives BarrierKind::None for every side.
    return {};
}
bool BarrierHandler::IsWallBetween(Point2 a, Point2 b) const {
    NOT_BUILT();
    // False for every pair of points. They are not compared, so equal or distant points give the
    // same answer as neighbours.
    return {};
}
bool BarrierHandler::CanPass(const AreaInfo* cell, Direction direction) const {
    // Nothing blocks a move without walls. The cell is not read, so even a null cell gives true.
    return true;
}
bool BarrierHandler::IsFeedSideOpen(int x, int y, Direction fall) const {
    // Every cell can be fed from any fall direction. The coordinates are not checked, so a point
    // off the board counts as open too.
    return true;
}
bool BarrierHandler::CanSlideDiagonally(const AreaInfo* from, const AreaInfo* to) const {
    // Neither cell is read. This rules out walls only; it says nothing about whether the target
    // cell is free.
    return true;
}
void BarrierHandler::Damage(int x, int y, Direction side, DamageType cause, float delay, int times) {
    NOT_BUILT();
}
void BarrierHandler::DamageAround(const AreaInfo* cell, DamageType cause) {
    NOT_BUILT();
}
void BarrierHandler::DamageAroundCell(Point2 cell, float delay) {
    NOT_BUILT();
}
void BarrierHandler::DamageLines(float delay, const std::vector<std::vector<LineSegment>>& lines) {
    NOT_BUILT();
}
void BarrierHandler::DamagePath(float delay, Point2 from, Direction direction, int count) {
    NOT_BUILT();
}
void BarrierHandler::DamageArea(Point2 centre, int range, float delay) {
    NOT_BUILT();
}
void BarrierHandler::BreakNow(Key key) {
    NOT_BUILT();
}
Sequence BarrierHandler::BreakAfter(Key key, float delay) {
    // The co_return makes this a coroutine, so the returned Sequence is built by its promise type.
    // There is no co_await before it, so the delay is not waited for and the key is not used.
    co_return;
}
void BarrierHandler::BreakAllWalls(float delay) {
    NOT_BUILT();
}
Sequence BarrierHandler::BreakAllAfter(float delay) {
    // As in BreakAfter, the body ends without a wait, however long the delay is.
    co_return;
}
void BreakDropHandler::Register(ChipAbstract* chip, const std::vector<ChipElement>& given) {
    NOT_BUILT();
}
void BreakDropHandler::LaunchDrops(ChipAbstract* chip) {
    NOT_BUILT();
}
bool ChampagneUnit::Init(ChipAbstract* champagne, const SizedTargetLayerInfo& record) {
    NOT_BUILT();
    return {};
}
bool ChampagneUnit::TryTake(MissionType kind, ChipElement element) {
    NOT_BUILT();
    // False means that nothing was taken, for every mission kind and element.
    return {};
}
std::string_view ChampagneUnit::GetArrivalSound() const {
    NOT_BUILT();
    // An empty view whose data() is null, so it must not be passed to code that expects a
    // terminated C string.
    return {};
}
void ChampagneUnit::Complete() {
    NOT_BUILT();
}
void ChampagneUnit::Fire() {
    NOT_BUILT();
}
void ChampagneHandler::Register(ChipAbstract* chip) {
    NOT_BUILT();
}
const ChampagneUnit* ChampagneHandler::GetUnit(const ChipAbstract* chip) const {
    NOT_BUILT();
    // Null for every chip, so a caller has to test the pointer before it reads a unit.
    return {};
}
void ChampagneHandler::RemoveUnit(int id) {
    NOT_BUILT();
}
bool ConditionUnit::SetCondition(ChipElement element, int count) {
    NOT_BUILT();
    return {};
}
bool ConditionUnit::TryTake(MissionType kind, ChipElement element) {
    NOT_BUILT();
    // The same answer as ChampagneUnit::TryTake: false, whatever is offered.
    return {};
}
void ConditionUnit::CountArrived() {
    NOT_BUILT();
}
Vector3 ConditionUnit::GetCounterPosition() const {
    NOT_BUILT();
    return {};
}
void ConditionUnit::ShowCounter(bool show) {
    NOT_BUILT();
}
void ConditionUnit::AddOpenElement(std::vector<ChipElement>& elements) const {
    // The list belongs to the caller. No element is appended to it here, and what it already holds
    // stays.
    NOT_BUILT();
}
void CoverBlockHandler::RegisterCover(AreaInfo* cell, ChipElement element, int grade) {
    // StoneHandler::ThrowBeds calls this with grade 1 and then tests the cell's slotCover before
    // using it, so it copes with a cell that still has no cover after the call.
    NOT_BUILT();
}
void CoverBlockHandler::Clear() {
    NOT_BUILT();
}
bool CoverBlockHandler::CanDamage(const AreaInfo* cell) const {
    NOT_BUILT();
    // False for every cell, which agrees with HitNow and QueueHit below: they report no hit
    // either.
    return {};
}
void CoverBlockHandler::Damage(AreaInfo* cell, int damage, bool isMissionCheck) {
    NOT_BUILT();
}
bool CoverBlockHandler::HitNow(AreaInfo* cell, int damage) {
    NOT_BUILT();
    return {};
}
bool CoverBlockHandler::QueueHit(AreaInfo* cell, bool force) {
    NOT_BUILT();
    // False even when force is set.
    return {};
}
void CoverBlockHandler::AddPending(AreaInfo* cell, int count) {
    NOT_BUILT();
}
void CoverBlockHandler::ApplyPendingHits() {
    NOT_BUILT();
}
void CoverContainer::Init(AreaInfo* cell, const Table::tb_IngameObject* newRow, Gone onGone) {
    NOT_BUILT();
}
void CoverContainer::Damage(int damage) {
    NOT_BUILT();
}
Sequence CoverContainer::AfterFade(float seconds) {
    // Ends without waiting for the given seconds. The co_return has to stay: without it the
    // function would no longer be a coroutine and would have to return a Sequence object itself.
    co_return;
}
void CoverContainer::ShowNewLevel() {
    NOT_BUILT();
}
Sequence CoverContainer::RebuildAfter(float seconds) {
    co_return;
}
void CoverContainer::RebuildView() {
    NOT_BUILT();
}
void CoverContainer::GrowLife(int max) {
    // StoneHandler::ThrowBeds passes its limit of 3 as max when the cell has a flower bed already.
    NOT_BUILT();
}
void CoverContainer::Break(bool playEffects) {
    NOT_BUILT();
}
void CoverContainer::PlayDamageFx() {
    // TubeHandler::Fly calls this on a cell's cover layer when the paint has landed.
    NOT_BUILT();
}
FxInstance* CoverContainer::PlayFx(std::string_view name) {
    NOT_BUILT();
    // Null for every name, so the result has to be tested before use.
    return {};
}
float CoverContainer::PlayClip(std::string_view name, float speed) {
    NOT_BUILT();
    // Zero, the same as GetClipLength gives, so the two agree for any clip and speed.
    return {};
}
float CoverContainer::GetClipLength(std::string_view name) const {
    NOT_BUILT();
    return {};
}
void CoverContainer::PlayAppearClip() {
    // StoneHandler::ThrowBeds calls this both for a bed that has just grown and for a new one.
    NOT_BUILT();
}
Sequence CoverContainer::Appear() {
    co_return;
}
void CoverContainer::HideForAppear() {
    NOT_BUILT();
}
void CoverContainer::PlayAppear() {
    NOT_BUILT();
}
void CoverContainer::SetDimmed(bool dim) {
    NOT_BUILT();
}
void CoverContainer::SetSortingOrder(int order) {
    NOT_BUILT();
}
void CoverContainer::SetSortingOrder(int order, SortingLayer layer) {
    NOT_BUILT();
}
void CoverContainer::SetViewLayer(int engineLayer) {
    NOT_BUILT();
}
void CoverContainer::SetViewActive(bool active) {
    NOT_BUILT();
}
ChipUnitGroupEdge* CoverContainer::GetGroupEdge() const {
    NOT_BUILT();
    // Null: no edge is reported for this cover.
    return {};
}
void CoverContainer::StartIdleEffect() {
    NOT_BUILT();
}
Sequence CoverContainer::Idle() {
    // Ends at once instead of looping, so this coroutine leaves nothing running for StopIdleEffect
    // to end.
    co_return;
}
void CoverContainer::StopIdleEffect() {
    NOT_BUILT();
}
void CoverLayerHandler::Register(ChipElement element, AreaInfo* cell) {
    NOT_BUILT();
}
void CoverLayerHandler::OnBoardBuilt() {
    NOT_BUILT();
}
void CoverLayerHandler::Clear() {
    NOT_BUILT();
}
bool CoverLayerHandler::IsCoverLayerCell(const AreaInfo* cell) const {
    NOT_BUILT();
    return {};
}
void CoverLayerHandler::RemoveCoverCell(const AreaInfo* cell) {
    NOT_BUILT();
}
bool CoverLayerHandler::QueueCoverHit(AreaInfo* cell, float delay) {
    NOT_BUILT();
    // Reports that no hit was queued. IsCoverHitQueued below agrees, since it gives false for
    // every cell and delay.
    return {};
}
bool CoverLayerHandler::IsCoverHitQueued(const AreaInfo* cell, float delay) const {
    NOT_BUILT();
    return {};
}
bool CoverLayerHandler::QueueSideCoverHits(const ChipAbstract* chip, AreaInfo* cell, float delay, Direction sides) {
    NOT_BUILT();
    return {};
}
void CoverLayerHandler::ApplyQueuedHits() {
    NOT_BUILT();
}
Sequence CoverLayerHandler::DamageAfter(Ref<AreaInfo> cell, float delay) {
    // A coroutine keeps its by-value parameters in its own frame, so the Ref is a copy that does
    // not depend on the caller's variable.
    co_return;
}
void CoverLayerHandler::PlayHitSound() {
    NOT_BUILT();
}
bool CoverLayerHandler::Damage(AreaInfo* cell) {
    NOT_BUILT();
    return {};
}
void CoverLayerHandler::UnlinkSide(AreaInfo& cell, Direction side) {
    NOT_BUILT();
}
bool CoverLayerHandler::ClearAllCovers() {
    NOT_BUILT();
    // False: no cover was cleared. CurtainHandler::OpenAll and
    // GimmickManager::ClearCoversAndCurtains answer the same way.
    return {};
}
bool CurtainUnit::Init(AreaInfo* cell, const CurtainCoverInfo& record) {
    NOT_BUILT();
    return {};
}
void CurtainUnit::BuildEdges() {
    NOT_BUILT();
}
std::string_view CurtainUnit::GetArrivalSound() const {
    NOT_BUILT();
    return {};
}
void CurtainUnit::Open() {
    NOT_BUILT();
}
Sequence CurtainUnit::OpenSequence(std::shared_ptr<CurtainUnit> unit, float wait) {
    // The unit is passed as a shared_ptr by value, so the coroutine frame shares its ownership
    // until the frame is destroyed.
    co_return;
}
void CurtainHandler::Register(AreaInfo* cell, const CurtainCoverInfo& record) {
    NOT_BUILT();
}
void CurtainHandler::BuildEdges() {
    NOT_BUILT();
}
bool CurtainHandler::OpenAll() {
    NOT_BUILT();
    return {};
}
void CurtainHandler::RemoveUnit(int id) {
    NOT_BUILT();
}
void DirectionRocketHandler::Register(ChipAbstract* chip) {
    NOT_BUILT();
}
bool DirectionRocketHandler::Forget(const ChipAbstract* chip) {
    NOT_BUILT();
    return {};
}
void DirectionRocketHandler::RefreshDirection() {
    NOT_BUILT();
}
float DirectionRocketHandler::Fire(ChipAbstract* chip) {
    NOT_BUILT();
    // Zero for every chip, the same as GimmickManager::GetRocketWait.
    return {};
}
void GenDisplaySlot::Init(Point2 cell, Direction direction) {
    NOT_BUILT();
}
void GenDisplaySlot::Refresh() {
    NOT_BUILT();
}
void GenDisplaySlot::Deactivate() {
    NOT_BUILT();
}
void GenDisplaySlot::PlayHit() {
    NOT_BUILT();
}
void GenDisplaySlot::Switch(bool isActive) {
    NOT_BUILT();
}
Sequence GenDisplaySlot::PlaySwitch() {
    co_return;
}
float GenDisplaySlot::PlayClip(std::string_view name) {
    NOT_BUILT();
    return {};
}
void GeneratorDisplayHandler::OnBoardBuilt() {
    NOT_BUILT();
}
void GeneratorDisplayHandler::RefreshAll() {
    NOT_BUILT();
}
void GeneratorDisplayHandler::DeactivateAll() {
    NOT_BUILT();
}
void GimmickManager::RegisterChip(const CellSetup& setup, ChipAbstract* chip) {
    NOT_BUILT();
}
void GimmickManager::RegisterGeneratedChip(ChipAbstract* chip) {
    NOT_BUILT();
}
void GimmickManager::RegisterCellCovers(const CellSetup& setup) {
    NOT_BUILT();
}
void GimmickManager::OnBoardBuilt() {
    // BoardSetUp::Build calls this once all cell setups and covers are applied, but before it
    // fills the random cells, so those cells may still lack a chip.
    NOT_BUILT();
}
void GimmickManager::HideBeforeIntro() {
    NOT_BUILT();
}
void GimmickManager::ShowAfterIntro() {
    NOT_BUILT();
}
void GimmickManager::OnGravityChanged() {
    NOT_BUILT();
}
void GimmickManager::SetDimmed(bool dim) {
    NOT_BUILT();
}
float GimmickManager::GetRocketWait(ChipAbstract* chip) {
    NOT_BUILT();
    return {};
}
bool GimmickManager::ClearCoversAndCurtains() {
    NOT_BUILT();
    return {};
}
bool GimmickManager::CoversSeveralCells(const ChipAbstract& chip) {
    NOT_BUILT();
    // False for every chip, so each one counts as covering a single cell.
    return {};
}
bool GimmickManager::RunSettleGimmicks() {
    NOT_BUILT();
    // False on every call, so a loop that repeats while this is true stops after its first test.
    return {};
}
Sequence GimmickManager::Settle() {
    // Ends without a suspension of its own.
    co_return;
}
Sequence GimmickManager::FinishHits() {
    co_return;
}
bool GroupGimmickUnit::IsLinked(Direction direction) const {
    NOT_BUILT();
    return {};
}
void GroupGimmickUnit::ReleaseEdge() {
    NOT_BUILT();
}
void GroupGimmickHandler::Register(int groupId, ChipAbstract* chip) {
    NOT_BUILT();
}
void GroupGimmickHandler::OnBoardBuilt() {
    NOT_BUILT();
}
void GroupGimmickHandler::OnGravityChanged(Direction gravity) {
    NOT_BUILT();
}
void GroupGimmickHandler::SetDimmed(bool dim) {
    NOT_BUILT();
}
void GroupGimmickHandler::Clear() {
    NOT_BUILT();
}
GroupGimmickHandler::Group GroupGimmickHandler::GetGroup(int groupId) const {
    NOT_BUILT();
    return {};
}
int GroupGimmickHandler::GetGroupId(const ChipAbstract* chip) const {
    NOT_BUILT();
    // Zero for every chip, so the ids do not tell one chip from another.
    return {};
}
std::vector<ChipAbstract*> GroupGimmickHandler::GetChipsOfGroup(const ChipAbstract* chip) const {
    NOT_BUILT();
    // Empty: the list does not even contain the chip that was passed in.
    return {};
}
bool GroupGimmickHandler::CanBreakAlone(const ChipAbstract* chip) const {
    // No chip is held back by a group. The pointer is not read, and this agrees with the empty
    // list from GetChipsOfGroup.
    return true;
}
void GroupGimmickHandler::RemoveGroup(int groupId) {
    NOT_BUILT();
}
void GroupGimmickHandler::RemoveChip(const ChipAbstract* chip) {
    NOT_BUILT();
}
void HiddenPictureHandler::Register(AreaInfo* cell, const HiddenCoverInfo& info) {
    NOT_BUILT();
}
void HiddenPictureHandler::Show(bool show) {
    NOT_BUILT();
}
void HiddenPictureHandler::OnTileGone(int id) {
    NOT_BUILT();
}
Sequence HiddenPictureHandler::Reveal(int id) {
    co_return;
}
void MagnetHandler::Register(ChipAbstract* chip) {
    NOT_BUILT();
}
void MagnetHandler::HitCell(AreaInfo* cell, DamageType cause, int damageNo, Direction side) {
    NOT_BUILT();
}
MagnetHandler::Pair MagnetHandler::FindPair() const {
    NOT_BUILT();
    // A value-initialised Pair that does not depend on any registered chip.
    return {};
}
Sequence MagnetHandler::PullAll() {
    co_return;
}
Sequence MagnetHandler::Pull(Pair pair) {
    co_return;
}
void MailBoxHandler::Register(ChipNormalContainer* box) {
    NOT_BUILT();
}
void MailBoxHandler::CloseAll() {
    NOT_BUILT();
}
Sequence MailBoxHandler::Close(std::vector<UseRef<ChipNormalContainer>> boxes, const Table::tb_IngameObject* closed) {
    // The list of boxes is taken by value, so it lives in the coroutine frame and the caller may
    // drop its own.
    co_return;
}
void OysterHandler::Register(ChipNormalContainer* oyster) {
    NOT_BUILT();
}
void OysterHandler::BreakAll() {
    NOT_BUILT();
}
Sequence OysterHandler::Break(std::vector<UseRef<ChipNormalContainer>> oysters) {
    co_return;
}
void MergeDoorHandler::RegisterDoor(AreaInfo* cell) {
    NOT_BUILT();
}
Sequence MergeDoorHandler::Report(Ref<AreaInfo> door) {
    co_return;
}
MergeDoorHandler::Merge MergeDoorHandler::FindMerge() const {
    NOT_BUILT();
    return {};
}
Sequence MergeDoorHandler::MergeAll() {
    co_return;
}
void MultiCellBlockHandler::Register(ChipAbstract* chip) {
    NOT_BUILT();
}
const MultiCellBlockUnit* MultiCellBlockHandler::GetUnit(const ChipAbstract* chip) const {
    NOT_BUILT();
    return {};
}
std::vector<Ref<AreaInfo>> MultiCellBlockHandler::CoverCells(ChipAbstract* chip, int width, int height) {
    NOT_BUILT();
    // Empty for every width and height; the chip's own cell is not listed either.
    return {};
}
void MultiCellBlockHandler::OnBroken(ChipAbstract* chip) {
    NOT_BUILT();
}
void OrderRemoveHandler::Register(int order, ChipAbstract* chip) {
    NOT_BUILT();
}
int OrderRemoveHandler::GetOrder(const ChipAbstract* chip) const {
    NOT_BUILT();
    return {};
}
bool OrderRemoveHandler::IsLockedByOrder(const ChipAbstract* chip) const {
    NOT_BUILT();
    // False for every chip, so the order locks nothing.
    return {};
}
void OrderRemoveHandler::ResetOrder() {
    NOT_BUILT();
}
void OrderRemoveHandler::Clear() {
    NOT_BUILT();
}
void OrderRemoveHandler::Refresh(ChipAbstract* chip, int order) {
    NOT_BUILT();
}
void OrderRemoveHandler::OnGone(ChipAbstract* chip, int order) {
    NOT_BUILT();
}
void PaintSlotHandler::AddPaintedSlot(Slot* slot) {
    NOT_BUILT();
}
void PaintSlotHandler::FlushPaintedSlots(bool immediate, bool gravityFx) {
    NOT_BUILT();
}
void PopcornBombHandler::Register(ChipAbstract* chip) {
    NOT_BUILT();
}
void PopcornBombHandler::Explode(ChipAbstract* chip) {
    NOT_BUILT();
}
void StoneHandler::Register(ChipAbstract* chip) {
    NOT_BUILT();
}
void StoneHandler::Spread(ChipAbstract* chip) {
    NOT_BUILT();
}
Sequence StoneHandler::ThrowBeds(std::vector<Ref<AreaInfo>> cells, float wait) {
    co_return;
}
void TubeHandler::Register(ChipAbstract* chip) {
    NOT_BUILT();
}
bool TubeHandler::IsCellReserved(const AreaInfo* cell) const {
    NOT_BUILT();
    // No cell counts as reserved, so this never excludes a cell from being chosen.
    return {};
}
void TubeHandler::OnBroken(ChipAbstract* chip) {
    NOT_BUILT();
}
void TubeHandler::StartFlight(AreaInfo* from, AreaInfo* cell, Row tube, Row colour) {
    NOT_BUILT();
}
Sequence TubeHandler::Fly(Ref<AreaInfo> cell, UseRef<FxInstance> trail, Row tube, Row colour) {
    // Ends without a wait, and both refs are held by value in the coroutine frame.
    co_return;
}
bool TubeHandler::Recolour(AreaInfo* cell, Row tube, Row colour) {
    NOT_BUILT();
    return {};
}
