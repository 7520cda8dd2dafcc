// The answers of an empty board, until the board itself stands.
#include "board/special/AreaBombEffect.h"
#include "board/special/ChipLaunchManager.h"
#include "board/special/PrismEffect.h"
#include "board/special/SpecialChipManager.h"
#include "engine/base/Log.h"
#include "scenes/stage/StageScene.h"

// The target lists and flight counts are not changed here or in the void methods that follow, so
// the order of these calls does not matter to them.
void SpecialChipManager::ResetTurnState() {
    NOT_BUILT();
}
void SpecialChipManager::RebuildTargets() {
    NOT_BUILT();
}
void SpecialChipManager::CollectTargetsForChip(const ChipAbstract*) {
    NOT_BUILT();
}
void SpecialChipManager::RemoveChipFromTargets(const ChipAbstract*) {
    NOT_BUILT();
}
void SpecialChipManager::RemoveGroupTarget(const ChipAbstract*) {
    NOT_BUILT();
}
void SpecialChipManager::RemoveBoundChip(const ChipAbstract*) {
    NOT_BUILT();
}
void SpecialChipManager::RemovePaintTarget(const AreaInfo*) {
    NOT_BUILT();
}
void SpecialChipManager::RemoveSlotCoverTarget(const AreaInfo*) {
    NOT_BUILT();
}
void SpecialChipManager::RemoveCoverTarget(const AreaInfo*) {
    NOT_BUILT();
}
bool SpecialChipManager::ReserveChip(const ChipAbstract*) {
    NOT_BUILT();
    // The empty braces give false, the same answer as a refused reservation, so the caller has
    // nothing to release.
    return {};
}
void SpecialChipManager::ReserveCell(const AreaInfo*) {
    NOT_BUILT();
}
void SpecialChipManager::ReleaseChipReservation(const ChipAbstract*) {
    NOT_BUILT();
}
void SpecialChipManager::ReleaseCellReservation(const AreaInfo*) {
    NOT_BUILT();
}
bool SpecialChipManager::IsChipReserved(const ChipAbstract*) const {
    NOT_BUILT();
    return {};
}
bool SpecialChipManager::IsCellReserved(const AreaInfo*) const {
    NOT_BUILT();
    return {};
}
AreaInfo* SpecialChipManager::PickRocketTarget(const AreaInfo&) {
    NOT_BUILT();
    // Yields a null pointer, which callers must read as no target. No cell or chip is reserved
    // along with it.
    return {};
}
AreaInfo* SpecialChipManager::PickKiteRetarget(const ChipAbstract*, ChipElement) {
    NOT_BUILT();
    return {};
}
bool SpecialChipManager::IsMissionTargetCell(ChipElement, const AreaInfo*) {
    NOT_BUILT();
    return {};
}
int SpecialChipManager::GetMissionRelevance(const AreaInfo*, bool) const {
    NOT_BUILT();
    // Zero means that neither a goal nor a gimmick waits for the cell.
    return {};
}
bool SpecialChipManager::IsRocketAvoidedCell(const AreaInfo*, ChipElement) {
    NOT_BUILT();
    return {};
}
std::vector<AreaInfo*> SpecialChipManager::GetDiamondArea(Point2, int) {
    NOT_BUILT();
    // An empty list, so a loop over the area runs zero times.
    return {};
}
SpecialChipManager::KiteBlast SpecialChipManager::PrepareKiteBlast(ChipAbstract&,
                                                                   const Table::tb_IngameSpecialChipMatch&, bool) {
    NOT_BUILT();
    // The flights in this result are empty, so there is no cell to send a kite to.
    return {};
}
Sequence SpecialChipManager::RunKiteBlast(UseRef<ChipAbstract>, const Table::tb_IngameSpecialChipMatch*,
                                          std::vector<Ref<AreaInfo>>, Action, bool) {
    NOT_BUILT();
    // This statement makes the function a coroutine. Without it, the body would be a plain
    // function that ends without returning its Sequence, which is undefined behaviour.
    co_return;
}
void SpecialChipManager::LaunchKite(AreaInfo*, AreaInfo&, const Table::tb_IngameSpecialChipMatch&, float) {
    NOT_BUILT();
}
PrismEffect::ObjectRow PrismEffect::ChooseTargetColour() const {
    NOT_BUILT();
    return {};
}
void PrismEffect::ResetTurn() {
    NOT_BUILT();
}
bool PrismEffect::IsPrismTargetable(const AreaInfo&) {
    NOT_BUILT();
    return {};
}
bool PrismEffect::IsPrismTargetCell(Point2) const {
    NOT_BUILT();
    return {};
}
PrismEffect::Hits PrismEffect::BuildDamageTargets(ChipAbstract&, const Table::tb_IngameSpecialChipMatch&, bool) {
    NOT_BUILT();
    return {};
}
Sequence PrismEffect::PlaySequence(UseRef<ChipAbstract>, MatchRow, Hits, Action, bool) {
    NOT_BUILT();
    // Needed for the same reason as in RunKiteBlast: it turns the body into a coroutine that ends
    // at once.
    co_return;
}
PrismEffect::Hits PrismEffect::BuildBoosterTargets(const AreaInfo&) {
    NOT_BUILT();
    return {};
}
Sequence PrismEffect::PlayBoosterSequence(UseRef<ChipAbstract>, Hits, Vector3) {
    NOT_BUILT();
    co_return;
}
void ChipLaunchManager::LaunchFromChip(ChipAbstract&, ChipElement, SceneObject*) {
    NOT_BUILT();
}
void ChipLaunchManager::ConvertChip(ChipAbstract&, ObjectRow) {
    NOT_BUILT();
}
ChipLaunchManager::ObjectRow ChipLaunchManager::TakeDeferredAt(Point2) {
    NOT_BUILT();
    return {};
}
void ChipLaunchManager::FlushDeferred() {
    NOT_BUILT();
}
void ChipLaunchManager::OnBoardRectChanged() {
    NOT_BUILT();
}

std::vector<Point2> AreaBombEffect::GetAreaPoints(Point2, int) {
    NOT_BUILT();
    // No points at all, not even the centre, so callers must cope with an empty area.
    return {};
}

void StageScene::ExecuteSpecialMatch(ChipAbstract*, const Action& finished, bool) {
    NOT_BUILT();
    // Runs before this method returns, so the caller must have its state in order before the call.
    // The reference is not kept, so a temporary callback is fine.
    finished();
}
void StageScene::DispatchDamageTargets(std::vector<DamageTarget>, DamageType, bool) {
    NOT_BUILT();
}
void StageScene::DispatchPrismTargets(std::vector<DamageTarget>) {
    NOT_BUILT();
}
void StageScene::ApplyDamageTarget(const DamageTarget&, DamageType, bool) {
    NOT_BUILT();
}
void StageScene::OnSpecialEffectFinished(AreaInfo*) {
    NOT_BUILT();
}
Sequence StageScene::RunSpecialMatchList(std::vector<std::string>, Action done) {
    NOT_BUILT();
    // Called inside the coroutine before it ends, so whoever waits for the sequence finds the
    // callback already run. The callback is a by-value parameter and lives in the coroutine's own
    // frame, so it doesn't depend on the caller's copy.
    done();
    co_return;
}
void StageScene::AssignPrismColour(ChipAbstract*) {
    NOT_BUILT();
}
