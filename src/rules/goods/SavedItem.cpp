/*
 * Keeps the stock of items and the running time of buffs as saved blocks, one block for an item
 * id. The static methods find or create the block, and the methods of the block itself change the
 * numbers and call UpdateDataToDB. Stock is held between 0 and a maximum that the caller passes
 * in. Occupy items also carry a season in etc, and stock of another season is dropped before new
 * stock is added. Buffs are a start and an end in server time, so what remains is worked out on
 * reading.
 */
#include "rules/goods/SavedItem.h"
#include "rules/goods/Items.h"
#include "rules/stages/IngameState.h"
#include "rules/stages/StagePlayRecords.h"
#include "tables/Item.h"
#include "tables/Names.h"
#include "tables/TableManager.h"
#include "util/ItemKinds.h"
#include "util/TimeStamp.h"

namespace UserData {
DESCRIBED_BLOCK(SavedItem)
DESCRIBED_BLOCK(SavedBuff)

namespace {
int Within(int64_t count, int maxCount) {
    // A negative maximum is treated as 0, since clamp needs its upper bound not to lie under the
    // lower one. With a maximum of 10, 13 gives 10 and -2 gives 0.
    return int(std::clamp<int64_t>(count, 0, std::max(0, maxCount)));
}

bool IsIngameBooster(int itemId) {
    // The test relies on the booster ids lying in one unbroken range, with the hammer first and
    // the rainbow last.
    return itemId >= FixedItemId::BoosterHammer && itemId <= FixedItemId::BoosterRainbow;
}

int GetSeasonValue(int itemId) {
    switch (itemId) {
    case FixedItemId::OccupyDefence: return TableManager::GetConstInt(ConstKey::Item31SeasonValue);
    case FixedItemId::OccupyBomb: return TableManager::GetConstInt(ConstKey::Item32SeasonValue);
    case FixedItemId::OccupyRandomGet: return TableManager::GetConstInt(ConstKey::Item33SeasonValue);
    // Old stock of other items is worth nothing, so DropOldStock returns 0 for it.
    default: return 0;
    }
}

// The season in which an item may be added must be known, but to developers and the service.
bool MayAddToSeason(MorvLogType logType, int season) {
    if (logType == MorvLogType::Cheat || logType == MorvLogType::Admin) return true;
    const bool isGuildReward =
        logType == MorvLogType::GuildTowerRankReward || logType == MorvLogType::GuildTowerClearReward;
    // Guild tower rewards need a real season, as 0 stands for none. Other log types are refused
    // even with a season.
    return isGuildReward && season != 0;
}

int MinutesAfter(int time, int minutes) {
    // The sum is made in 64 bits, because a long buff could overflow an int. Time 1000 and 5
    // minutes give 1300.
    return int(std::clamp<int64_t>(int64_t(time) + int64_t(minutes) * TimeStamp::SecondsPerMinute, 0, INT32_MAX));
}
}

// ---- Items ----

SavedItem::SavedItem(int id, int count, int maxCount) : id(id), count(Within(count, maxCount)) {
    Key = MakeSyncKey(Kind, id);
}

SavedItem* SavedItem::GetSavedItem(int id) {
    return FindBlock<SavedItem>(id);
}

std::vector<SavedItem*> SavedItem::GetAllItemInfo() {
    return GetObjectList<SavedItem>();
}

int SavedItem::GetItemCount(int id) {
    const auto* item = GetSavedItem(id);
    return item ? item->count : 0;
}

int SavedItem::AddItemCount(int id, int count, int maxCount, MorvLogType /*logType*/) {
    int change = count; // The first amount of an item counts whole, also beyond the maximum.
    if (auto* item = GetSavedItem(id)) {
        const int before = item->count;
        item->AddItemCount(count, maxCount);
        // The caller learns what really fitted: with 8 held, a maximum of 10 and 5 added, this is
        // 2.
        change = item->count - before;
    } else if (count > 0)
        Create<SavedItem>(id, count, maxCount);

    // Only a gain during play is recorded. Using up a booster, or gaining one outside a stage,
    // leaves no record.
    if (count > 0 && IsIngameBooster(id) && Stages::IsInIngameScene())
        Stages::EnqueuePlayRecord(IngamePlayStateType::Booster);
    return change;
}

int SavedItem::SetItemCount(int id, int count, int maxCount, MorvLogType /*logType*/) {
    auto* item = GetSavedItem(id);
    // A new block starts from nothing, so its count after the limit is also the change.
    if (!item) return Create<SavedItem>(id, count, maxCount).count;
    const int before = item->count;
    item->SetItemCount(count, maxCount);
    return item->count - before;
}

int SavedItem::AddItemCountWithEtc(int id, int count, int maxCount, MorvLogType logType, int etc) {
    // The season is checked for gains only. Spending passes with whatever etc the caller gives and
    // leaves the season of the stock as it is.
    if (!IsResetItem(id) || (count > 0 && !MayAddToSeason(logType, etc))) return 0;
    auto* item = GetSavedItem(id);
    if (!item) {
        if (count <= 0) return 0;
        Create<SavedItem>(id, count, maxCount).SetEtcValue(etc);
        return count;
    }
    if (count > 0) {
        // The drop must come before etc is written, or the seasons would match and the old stock
        // would survive. With 7 of season 3 in stock, adding 2 for season 4 leaves 2.
        item->DropOldStock(etc);
        item->etc = etc;
    }
    // Read after the drop, so the lost old stock isn't part of the returned change.
    const int before = item->count;
    item->AddItemCount(count, maxCount);
    return item->count - before;
}

bool SavedItem::IsResetItem(int itemId) {
    switch (Items::GetType(itemId)) {
    case ItemType::OccupyDefence:
    case ItemType::OccupyBomb:
    case ItemType::OccupyRandomget:
    case ItemType::OccupyArrow: return true;
    default: return false;
    }
}

int SavedItem::ResetItem(int itemId, int etc) {
    auto* item = GetSavedItem(itemId);
    return item ? item->DropOldStock(etc) : 0;
}

void SavedItem::AddItemCount(int addCount, int maxCount) {
    // Added in 64 bits, so that a huge gain ends at the maximum and doesn't wrap around.
    count = Within(int64_t(count) + addCount, maxCount);
    UpdateDataToDB();
}

void SavedItem::SetItemCount(int newCount, int maxCount) {
    count = Within(newCount, maxCount);
    UpdateDataToDB();
}

void SavedItem::SetEtcValue(int newEtc) {
    etc = newEtc;
    UpdateDataToDB();
}

int SavedItem::DropOldStock(int season) {
    // Stock of the current season stays, and so do items without a season, whatever number is
    // passed.
    if (season == etc || !IsResetItem(id)) return 0;
    // The worth must be taken before the count is cleared. 4 items at a season value of 50 return
    // 200.
    const int value = GetSeasonValue(id) * count;
    count = etc = 0;
    UpdateDataToDB();
    return value;
}

void SavedItem::CheckValidation() {
    constexpr int highestCount = 100'000'000;
    const auto* row = Table::Item.TryGetItemById(id);
    if (!row) return TableManager::AddTableVerificationResult(fmt::format("the player has the unknown item {}", id));
    // Items without a maximum in the table are measured against the general limit instead.
    if (count > (row->MaxCount > 0 ? row->MaxCount : highestCount))
        TableManager::AddTableVerificationResult(fmt::format("the player has {} of the item {}", count, id));
}

void SavedItem::TakeDifference(SavedBlock& serverData) {
    if (count != static_cast<SavedItem&>(serverData).count) KeepLocalState();
}

// ---- Buffs ----

SavedBuff::SavedBuff(int id, int start, int end) : id(id), start(start), end(end) {
    Key = MakeSyncKey(Kind, id);
}

SavedBuff* SavedBuff::GetSavedBuff(int id) {
    auto* buff = FindBlock<SavedBuff>(id);
    const int now = TimeStamp::GetServerNow();
    // The length is kept: a buff from 1000 to 1600, read at 900, becomes 900 to 1500. So even a
    // plain read can write the block.
    if (buff && buff->start > now) buff->SetBuffTime(now, now + (buff->end - buff->start)); // The clock was ahead.
    return buff;
}

std::vector<SavedBuff*> SavedBuff::GetAllBuffInfo() {
    return GetObjectList<SavedBuff>();
}

void SavedBuff::AddBuff(int itemId, int minutes) {
    const int now = TimeStamp::GetServerNow();
    auto* buff = GetSavedBuff(itemId);
    // A running buff grows from its old end, so no time is lost; an expired one starts again from
    // now. At 1000 with the end at 1300, 5 minutes give 1600, while -10 would give 700 and ends
    // the buff at 1000. Minutes of 0 or less neither revive nor create a buff.
    if (buff && now < buff->end)
        buff->SetBuffTime(now, std::max(now, MinutesAfter(buff->end, minutes)));
    else if (buff && minutes > 0)
        buff->SetBuffTime(now, MinutesAfter(now, minutes));
    else if (minutes > 0)
        Create<SavedBuff>(itemId, now, MinutesAfter(now, minutes));
}

int SavedBuff::GetBuffRemainSec(int id) {
    const auto* buff = GetSavedBuff(id);
    const int now = TimeStamp::GetServerNow();
    return buff && now >= buff->start ? std::max(0, buff->end - now) : 0;
}

int SavedBuff::GetBuffRemainSecWithMargin(int id) {
    constexpr int margin = 20;
    const auto* buff = GetSavedBuff(id);
    const int now = TimeStamp::GetServerNow();
    // A buff that ended 5 seconds ago still gives 15 here, and one that ended 20 or more seconds
    // ago gives 0.
    return buff && now >= buff->start ? std::max(0, buff->end - now + margin) : 0;
}

int SavedBuff::GetBuffEndTime(int id) {
    const auto* buff = GetSavedBuff(id);
    // The end may lie in the past. 0 means that the player has never had a block for this buff, or
    // has none now.
    return buff ? buff->end : 0;
}

void SavedBuff::SetBuffTime(int newStart, int newEnd) {
    start = newStart;
    end = newEnd;
    UpdateDataToDB();
}

void SavedBuff::ResetTime(int buffId) {
    // 0 fits whichever buff this is called on. The buff ends now, but its block stays for AddBuff
    // to use again.
    if (buffId == 0 || buffId == id) SetBuffTime(start, TimeStamp::GetServerNow());
}

void SavedBuff::CheckValidation() {
    if (!Table::Item.TryGetItemById(id))
        TableManager::AddTableVerificationResult(fmt::format("the player has the buff of the unknown item {}", id));
}

void SavedBuff::TakeDifference(SavedBlock& serverData) {
    const auto& other = static_cast<SavedBuff&>(serverData);
    if (start != other.start || end != other.end) KeepLocalState();
}
}
