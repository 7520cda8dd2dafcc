/*
 * Runs NOT_BUILT() in each function and makes no use of the arguments. The values handed back are
 * empty: null for a slot, 0 for an id or log type, and no text or list entries. Nothing is stored,
 * so no call changes what another one answers, and callers have to cope with a null slot.
 */
#include "userdata/BoosterSlots.h"
#include "engine/base/Log.h"

IngameItemSlot::IngameItemSlot(const Table::tb_ItemIngame& /*row*/) {
    NOT_BUILT();
}
void IngameItemSlot::AddCount(int /*amount*/) {
    NOT_BUILT();
}
void IngameItemSlot::SetCount(int /*count*/) {
    NOT_BUILT();
}
std::string IngameItemSlot::GetCountText() const {
    NOT_BUILT();
    return {};
}
int IngameItemSlot::GetUseLogType(IngameType /*type*/) {
    NOT_BUILT();
    return {};
}
void IngameItemSlot::ConsumeBooster() {
    NOT_BUILT();
}
namespace RewardManager {
void CreateBoosterSlots() {
    NOT_BUILT();
}
IngameItemSlot* GetBoosterSlot(int /*itemId*/) {
    NOT_BUILT();
    return {};
}
IngameItemSlot* AddBoosterSlotCount(int /*itemId*/, int /*amount*/) {
    NOT_BUILT();
    return {};
}
int GetStartBoosterIdByPosition(int /*position*/) {
    NOT_BUILT();
    return {};
}
int GetIngameBoosterIdBySlot(int /*position*/) {
    NOT_BUILT();
    return {};
}
IngameItemSlot* GetStartBoosterSlotByPosition(int /*position*/) {
    NOT_BUILT();
    return {};
}
IngameItemSlot* GetIngameBoosterSlotByPosition(int /*position*/) {
    NOT_BUILT();
    return {};
}
const std::vector<int>& GetIngameBoosterIds() {
    NOT_BUILT();
    // Returned by reference, so it has to outlive the call; a local vector would leave the caller
    // with a dangling reference.
    static std::vector<int> none;
    return none;
}
std::vector<IngameItemSlot*> GetActiveBoosterSlots() {
    NOT_BUILT();
    return {};
}
void ResetBoosterSlotStates() {
    NOT_BUILT();
}
}
