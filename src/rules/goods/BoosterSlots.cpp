/*
 * Holds one slot for each row of in-stage items, with a copy of the player's count and the choice
 * made for the coming stage. CreateSlots has to run first, and again after the tables are loaded
 * anew, as slots point to table rows. It also keeps two lists of ids, and each id in them has a
 * slot, which is why the functions that walk them use GetSlot without a check for null.
 */
#include "rules/goods/BoosterSlots.h"
#include "protocol/PMailRewardItem.pb.h"
#include "rules/goods/RewardManager.h"
#include "rules/log/ClientLogManager.h"
#include "rules/stages/IngameState.h"
#include "tables/Item.h"
#include "tables/ItemIngame.h"
#include "tables/Names.h"
#include "tables/TableManager.h"

IngameItemSlot::IngameItemSlot(const Table::tb_ItemIngame& row)
    : ingameRow(&row), itemRow(Table::Item.TryGetItemById(row.Id)), count_(RewardManager::GetCount(row.Id)) {}

void IngameItemSlot::AddCount(int amount) {
    SetCount(count_ + amount);
}

void IngameItemSlot::SetCount(int count) {
    // Taking 5 from a count of 3 leaves 0.
    count_ = std::max(0, count);
}

std::string IngameItemSlot::GetCountText() const {
    // With a highest count of 99, 99 is shown as 99 and 100 as 99+. Without an item row or a
    // limit, the full count is shown.
    const int highest = itemRow ? itemRow->UiMaxCount : 0;
    return highest > 0 && count_ > highest ? fmt::format("{}+", highest) : std::to_string(count_);
}

MorvLogType IngameItemSlot::GetUseLogType(IngameType type) {
    return type == IngameType::Occupy ? MorvLogType::UseOccupyBoosteritem : MorvLogType::UseIngameBoosteritem;
}

void IngameItemSlot::ConsumeBooster() {
    // A given booster costs nothing: only the choice is cleared.
    if (state == IngameItemSlotState::Free) {
        state = IngameItemSlotState::None;
        return;
    }
    if (RewardManager::GetCount(ingameRow->Id) < 1) return;
    const auto logType = GetUseLogType(IngameState::CurrentType);
    // If the item can't be taken from the player, the slot stays chosen. The slot's own count is
    // not changed here.
    if (RewardManager::AddItem(ingameRow->Id, -1, logType, ClientLogManager::NewKey(logType)))
        state = IngameItemSlotState::None;
}

namespace Boosters {
namespace {
std::map<int, IngameItemSlot> slots;
std::vector<int> startBoosterIds, ingameBoosterIds;

// Count comes from the list in the call, so positions end at 3 for start boosters and at 2 for
// tools. Others give 0.
template <size_t Count> int IdAt(const std::string_view (&places)[Count], int position) {
    return position >= 0 && position < int(Count) ? TableManager::GetConstInt(places[position]) : 0;
}

void CreateSlot(const Table::tb_ItemIngame& row) {
    // A row of any other type gets a slot too, but is in neither list.
    slots.emplace(row.Id, row);
    if (row.ItemType == IngameItemKind::Starter) startBoosterIds.push_back(row.Id);
    if (row.ItemType == IngameItemKind::Booster) ingameBoosterIds.push_back(row.Id);
}
}

void CreateSlots() {
    const auto isGone = [](int id) { return !Table::ItemIngame.TryGetItemIngameById(id); };
    // Lists and slots lose the same ids, so no listed id is left without its slot.
    for (auto* ids : {&startBoosterIds, &ingameBoosterIds}) std::erase_if(*ids, isGone);
    std::erase_if(slots, [&](const auto& slot) { return isGone(slot.first); });
    for (const auto& [id, row] : Table::ItemIngame.GetRows()) {
        // A known slot is updated in place: pointers to it, its state and its button stay as they
        // are.
        if (auto* slot = GetSlot(id)) {
            slot->ingameRow = &row; // The tables may have been loaded again.
            slot->itemRow = Table::Item.TryGetItemById(id);
            slot->SetCount(RewardManager::GetCount(id));
        } else
            CreateSlot(row);
    }
}

IngameItemSlot* GetSlot(int itemId) {
    const auto found = slots.find(itemId);
    return found == slots.end() ? nullptr : &found->second;
}

IngameItemSlot* AddCount(int itemId, int amount) {
    auto* slot = GetSlot(itemId);
    if (slot) slot->AddCount(amount);
    return slot;
}

int GetStartIdByPosition(int position) {
    using namespace ConstKey;
    return IdAt({StartBooster0, StartBooster1, StartBooster2, StartBooster3}, position);
}

int GetIngameIdBySlot(int position) {
    using namespace ConstKey;
    return IdAt({IngameBooster0, IngameBooster1, IngameBooster2}, position);
}

const std::vector<int>& GetIngameIds() {
    return ingameBoosterIds;
}

IngameItemSlot* GetStartSlotByPosition(int position) {
    return GetSlot(GetStartIdByPosition(position));
}

IngameItemSlot* GetIngameSlotByPosition(int position) {
    return GetSlot(GetIngameIdBySlot(position));
}

std::vector<IngameItemSlot*> GetActiveSlots() {
    std::vector<IngameItemSlot*> active;
    for (int id : startBoosterIds)
        if (auto* slot = GetSlot(id); slot->state != IngameItemSlotState::None) active.push_back(slot);
    return active;
}

void ResetSlots() {
    for (int id : startBoosterIds) GetSlot(id)->state = IngameItemSlotState::None;
}

std::vector<PMMailRewardItem> BuildItemList() {
    std::vector<PMMailRewardItem> items;
    for (const auto* ids : {&startBoosterIds, &ingameBoosterIds})
        for (int id : *ids) {
            // Boosters with a count of 0 are listed as well.
            PMMailRewardItem& item = items.emplace_back();
            item.set_id(id);
            item.set_count(GetSlot(id)->GetCount());
        }
    return items;
}
}
