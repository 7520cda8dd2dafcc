/*
 * Keeps account-wide values in a single saved block and gives static access to them. Plain values
 * are replaced through Store, while the lists are edited in place and then stored with
 * UpdateDataToDB. The lists hold proofs of how things were obtained, rewarded collections and
 * purchase bonuses; a bonus record starts unpaid, is marked by UpdateEnd and can be cleared away
 * afterwards.
 */
#include "rules/characters/SavedBaseData.h"
#include "engine/base/Log.h"
#include "rules/characters/Characters.h"
#include "rules/events/ServerEvents.h"
#include "rules/quests/SavedQuest.h"
#include "rules/stages/IngamePlayStats.h"
#include "tables/Character.h"
#include "tables/Profile.h"
#include "tables/Quest.h"
#include "tables/Shop.h"
#include "userdata/BlankBlocks.h"
#include "userdata/UserData.h"
#include "util/ServerEventKind.h"
#include "util/TimeStamp.h"

namespace UserData {
DESCRIBED_BLOCK(SavedBaseData)

namespace {
SavedBaseData& Data() {
    return SavedBaseData::GetSavedBaseData();
}

// Replaces one field and stores the block, even if the value is the same as before. The value
// arrives as a copy, so a caller may pass something that was read from the block itself.
template <class T> void Store(T SavedBaseData::*member, T value) {
    SavedBaseData& data = Data();
    data.*member = std::move(value);
    data.UpdateDataToDB();
}

bool IsQuestCleared(int questId) {
    const auto* row = Table::Quest.TryGetQuestById(questId);
    const auto* quest = row ? SavedQuest::GetSavedQuest(*row) : nullptr;
    // A quest that is missing from the table or has no saved state counts as not cleared.
    return quest && quest->IsCleared(*row);
}

// The value that shows that something was obtained in this way.
int ProofOf(GetType route, int targetId, int value) {
    // 0 stands for a missing proof. For Achieve with target 12 the result is 12 once quest 12 is
    // cleared and 0 before. Routes without a case of their own give 0 too.
    switch (route) {
    case GetType::Star: return GetStarCount();
    case GetType::Shop:
    case GetType::Pass:
    case GetType::Skin:
    case GetType::Attendance:
    case GetType::Collection: return value;
    case GetType::Achieve: return IsQuestCleared(targetId) ? targetId : 0;
    case GetType::Preorder: {
        const auto* event = ServerEvents::Get(int64_t(ServerEventKind::PreReserve));
        return event ? event->UniqueId : 0;
    }
    default: return 0;
    }
}
}

// The key joins product, event and time, in another order than the parameters: product 7, event 3
// and time 1000 give "7:3:1000". The initializers read the parameters, not the members, so the key
// can be built first.
ShopBonusRecord::ShopBonusRecord(int shopId, int bonusCount, bool isEnd, int eventId, int time)
    : key(fmt::format("{}:{}:{}", shopId, eventId, time)),
      shopId(shopId),
      bonusCount(bonusCount),
      isEnd(isEnd),
      eventId(eventId),
      time(time) {}

SavedBaseData::SavedBaseData() {
    Key = MakeSyncKey(Kind, FixedId);
}

SavedBaseData& SavedBaseData::GetSavedBaseData() {
    return FindOrBlank<SavedBaseData>(FixedId);
}

void SavedBaseData::SetFirstKeepgoingStage(int stage) {
    // 0 means not set yet. Only the first stage gets past this line, so the flag in the play
    // statistics is set along with it and not again by later stages.
    if (Data().firstKeepGoingStage != 0) return;
    Store(&SavedBaseData::firstKeepGoingStage, stage);
    IngamePlayStats::SetFirstKeepgoingFlag();
}
void SavedBaseData::SetFirstHeartBuyStage(int stage) {
    if (Data().firstHeartBuyStage == 0) Store(&SavedBaseData::firstHeartBuyStage, stage);
}
void SavedBaseData::SetGuildExperience(int value) {
    Store(&SavedBaseData::guildExperience, value);
}
void SavedBaseData::SetShopJson(const std::string& json) {
    Store(&SavedBaseData::shopjson, json);
}
std::string SavedBaseData::GetShopJson() {
    return Data().shopjson;
}
void SavedBaseData::SetAppsFlyerToken(const std::string& token) {
    Store(&SavedBaseData::appsflyerToken, token);
}
std::string SavedBaseData::GetAppsFlyerToken() {
    return Data().appsflyerToken;
}
void SavedBaseData::AddNameCount() {
    Store(&SavedBaseData::nameCount, GetNameCount() + 1);
}
int SavedBaseData::GetNameCount() {
    return Data().nameCount;
}

int SavedBaseData::GetTowerRepeatCount() {
    return Data().towerRepeat;
}
// Returns the count after the increase, so the first call after a reset gives 1.
int SavedBaseData::AddTowerRepeatCount() {
    Store(&SavedBaseData::towerRepeat, GetTowerRepeatCount() + 1);
    return GetTowerRepeatCount();
}
void SavedBaseData::ResetTowerRepeatCount() {
    Store(&SavedBaseData::towerRepeat, 0);
}
int SavedBaseData::GetLeagueRepeatCount() {
    return Data().leagueRepeat;
}
int SavedBaseData::AddLeagueRepeatCount() {
    Store(&SavedBaseData::leagueRepeat, GetLeagueRepeatCount() + 1);
    return GetLeagueRepeatCount();
}
void SavedBaseData::ResetLeagueRepeatCount() {
    Store(&SavedBaseData::leagueRepeat, 0);
}

// ---- How things were obtained ----

void SavedBaseData::AddToCheckData(DataGroupType type, int tableId, int value) {
    ::GetType route = ::GetType::None;
    int targetId = 0;
    // Both tables name a route and the target that proves it. An id without a row keeps route None
    // and is still recorded, with proof 0; other data types leave no entry.
    if (type == DataGroupType::Profile) {
        if (const auto* row = Table::Profile.TryGetProfileById(tableId))
            route = row->GetType, targetId = row->TargetTableId;
    } else if (type == DataGroupType::Character) {
        if (const auto* row = Table::Character.TryGetCharacterById(tableId))
            route = row->AcquireType, targetId = row->GetTableId;
    } else
        return;
    if (route == ::GetType::Default) return; // Every player has it.
    // A friend from the shop with value 55 is recorded with proof 55, whereas for a quest route
    // the value is ignored and the target quest decides.
    AddCheck({int(type), tableId, int(route), ProofOf(route, targetId, value)});
}

// Type and id together identify an entry. The first one stands: a later call with another route or
// proof for the same thing changes nothing.
void SavedBaseData::AddCheck(const IdCheck& check) {
    SavedBaseData& data = Data();
    const auto isSame = [&](const IdCheck& other) { return other.dataType == check.dataType && other.id == check.id; };
    if (std::ranges::any_of(data.checks, isSame)) return;
    data.checks.push_back(check);
    data.UpdateDataToDB();
}

void SavedBaseData::ArrangeCheckData() {
    // The route is looked up in the tables again instead of being taken from the entry's getType.
    // Character parts use the row of their character; an unknown id gives None.
    const auto getRoute = [](const IdCheck& check) {
        const auto type = DataGroupType(check.dataType);
        const auto* profile = type == DataGroupType::Profile ? Table::Profile.TryGetProfileById(check.id) : nullptr;
        const auto* character = type == DataGroupType::Character || type == DataGroupType::Characterpart
                                    ? Table::Character.TryGetCharacterById(check.id)
                                    : nullptr;
        return profile ? profile->GetType : character ? character->AcquireType : ::GetType::None;
    };
    SavedBaseData& data = Data();
    bool hasChanged = false;
    for (IdCheck& check : data.checks) {
        // An existing proof is never overwritten. An entry with id 210 and value 0 from an event
        // or shop gets value 210, which also makes a second run skip it.
        if (check.value != 0 || !Characters::IsEventOrShopAcquireType(getRoute(check))) continue;
        check.value = check.id;
        hasChanged = true;
    }
    // One store covers all the entries that were filled in, and none happens if nothing changed.
    if (hasChanged) data.UpdateDataToDB();
}

// ---- Collection rewards ----

bool SavedBaseData::CheckCollectionRewarded(int collectionId) {
    // Id 0 counts as rewarded, so SetCollectionRewarded never adds a record for it.
    return collectionId == 0 ||
           std::ranges::find(Data().rewardRecords, collectionId, &IdTime::id) != Data().rewardRecords.end();
}

void SavedBaseData::SetCollectionRewarded(int collectionId) {
    // Keeps each collection to one record. GetCollectionRewardedCount, which is just the size of
    // the list, and the reset that erases a single match rely on this.
    if (CheckCollectionRewarded(collectionId)) return;
    Data().rewardRecords.push_back({collectionId, TimeStamp::GetServerNow()});
    Data().UpdateDataToDB();
}

void SavedBaseData::ResetCollectionRewarded(int collectionId) {
    auto& records = Data().rewardRecords;
    const auto found = std::ranges::find(records, collectionId, &IdTime::id);
    if (found == records.end()) return;
    records.erase(found);
    Data().UpdateDataToDB();
}

void SavedBaseData::ResetCollectionRewarded() {
    // The braces become an empty list, since the type is deduced from the member alone.
    Store(&SavedBaseData::rewardRecords, {});
}

int SavedBaseData::GetCollectionRewardedCount() {
    return int(Data().rewardRecords.size());
}

// ---- Bonuses of purchases ----

std::optional<std::string> SavedBaseData::AddShopBonusRecord(int shopId) {
    const auto* event = ServerEvents::GetActive(int64_t(ServerEventKind::BonusShop));
    const auto* row = Table::Shop.TryGetShopById(shopId);
    // The event's Group holds a shop category, and only products of that category bring the bonus.
    // Without a running event, a known product or a match nothing is recorded.
    if (!event || !row || int(row->ShopCategoryType) != event->Group) return std::nullopt;
    Log::Debug("product {} brings a bonus of {}", shopId, row->GetEventBonusCount());
    // The record starts with isEnd false, so GetShopBonusRecordForUnpaid finds it until UpdateEnd
    // is called with the returned key.
    return SaveShopBonusRecord(shopId, row->GetEventBonusCount(), false, event->UniqueId, TimeStamp::GetServerNow());
}

std::string SavedBaseData::SaveShopBonusRecord(int shopId, int bonusCount, bool isEnd, int eventId, int time) {
    const ShopBonusRecord record(shopId, bonusCount, isEnd, eventId, time);
    Data().shopBonusRecords.push_back(record);
    Data().UpdateDataToDB();
    return record.key;
}

void SavedBaseData::SetShopBonusRecords(const std::vector<ShopBonusRecord>& records) {
    Store(&SavedBaseData::shopBonusRecords, records);
}
// This is the live list, not a copy: adding or removing records can leave references and iterators
// into it dangling.
const std::vector<ShopBonusRecord>& SavedBaseData::GetShopBonusRecords() {
    return Data().shopBonusRecords;
}

std::vector<ShopBonusRecord> SavedBaseData::GetShopBonusRecords(int shopId, int eventId) {
    std::vector<ShopBonusRecord> found;
    std::ranges::copy_if(GetShopBonusRecords(), std::back_inserter(found), [&](const ShopBonusRecord& record) {
        return record.shopId == shopId && record.eventId == eventId;
    });
    return found;
}

// Gives the unpaid record of the product that stands first in the list. The pointer goes into the
// live list, so it must not be kept across a call that adds or removes records.
const ShopBonusRecord* SavedBaseData::GetShopBonusRecordForUnpaid(int shopId) {
    for (const ShopBonusRecord& record : GetShopBonusRecords())
        if (record.shopId == shopId && !record.isEnd) return &record;
    return nullptr;
}

// Paid records count as well, as long as they haven't been removed.
bool SavedBaseData::HasShopBonusRecord(std::string_view key) {
    return std::ranges::find(GetShopBonusRecords(), key, &ShopBonusRecord::key) != GetShopBonusRecords().end();
}

// Ends one record per call. If two records share a key, the first call ends the earlier one and a
// second call the other; a further call finds nothing and stores nothing.
void SavedBaseData::UpdateEnd(const std::string& key) {
    auto& records = Data().shopBonusRecords;
    // Two bought in one second have the same key.
    const auto found = std::ranges::find_if(
        records, [&](const ShopBonusRecord& record) { return record.key == key && !record.isEnd; });
    if (found == records.end()) return;
    found->isEnd = true;
    Data().UpdateDataToDB();
}

namespace {
// Removes the records that the filter picks and stores the block once, even if none matched.
template <class Filter> void RemoveBonuses(const Filter& isRemoved) {
    std::erase_if(Data().shopBonusRecords, [&](const ShopBonusRecord& record) {
        if (!isRemoved(record)) return false;
        Log::Debug("the bonus {} is removed", record.key);
        return true;
    });
    Data().UpdateDataToDB();
}
}

// Drops the records of the product whether they were paid or not, unlike
// RemoveAllShopBonusRecordEnd, which leaves unpaid ones alone.
void SavedBaseData::RemoveShopBonusRecord(int shopId) {
    RemoveBonuses([shopId](const ShopBonusRecord& record) { return record.shopId == shopId; });
}

void SavedBaseData::RemoveAllShopBonusRecordEnd() {
    RemoveBonuses([](const ShopBonusRecord& record) { return record.isEnd; });
}

void SavedBaseData::TakeDifference(SavedBlock& /*serverData*/) {
    UpdateDataToDB(); // The local block always wins.
}
}
