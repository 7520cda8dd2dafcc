/*
 * Keeps one stored block of counters, first-time marks, reward marks and purchase bonuses. The
 * methods fetch it through Data(), change it in memory and write it with UpdateDataToDB, either
 * directly or through Store. A purchase bonus begins as an open record whose key goes back to the
 * caller; UpdateEnd closes it by that key, and closed records can then be removed together. Code
 * that changes a list in place has to write the block itself afterwards.
 */
#include "rules/SyncDataBaseData.h"
#include "rules/events/ServiceData.h"
#include "rules/quests/QuestProgress.h"
#include "rules/stages/IngamePlayStats.h"
#include "tables/Character.h"
#include "tables/Profile.h"
#include "tables/Quest.h"
#include "tables/Shop.h"
#include "userdata/BlankBlocks.h"
#include "userdata/UserData.h"
#include "util/DebugLog.h"
#include "util/ServerEventKind.h"
#include "util/TimeStamp.h"

namespace UserData {
DESCRIBED_BLOCK(SyncDataBaseData)

namespace {
SyncDataBaseData& Data() {
    return SyncDataBaseData::GetSyncDataBaseData();
}

// Sets one field and writes the block at once. T can be deduced from the member alone, which is
// why ResetCollectionRewarded can pass {} for an empty list.
template <class T> void Store(T SyncDataBaseData::*member, T value) {
    SyncDataBaseData& data = Data();
    data.*member = std::move(value);
    data.UpdateDataToDB();
}

// False as well for a quest that is unknown to the tables or has no saved progress.
bool IsQuestCleared(int questId) {
    const auto* row = Table::Quest.TryGetQuestById(questId);
    const auto* quest = row ? SyncDataQuest::GetSyncDataQuest(*row) : nullptr;
    return quest && quest->IsCleared(*row);
}

// What shows that something was obtained in this way.
int ProofOf(GetType route, int targetId, int value) {
    // A result of 0 stands for no proof. An achievement with target 50 gives 50 once that quest is
    // cleared and 0 before; the purchase-like routes pass on the caller's value.
    switch (route) {
    case GetType::Star: return GetStarCount();
    case GetType::Shop:
    case GetType::Pass:
    case GetType::Skin:
    case GetType::Attendance:
    case GetType::Collection: return value;
    case GetType::Achieve: return IsQuestCleared(targetId) ? targetId : 0;
    case GetType::Preorder: {
        const auto* event = GetServerEventDB(int64_t(ServerEventKind::PreReserve));
        return event ? event->UniqueId : 0;
    }
    default: return 0;
    }
}
}

// The key joins shop, event and time, as in 12:5:1700000000. The bonus count is not part of it, so
// it can't tell two records apart.
ShopBonusRecord::ShopBonusRecord(int shopId, int bonusCount, bool isEnd, int eventId, int time)
    : key(fmt::format("{}:{}:{}", shopId, eventId, time)),
      shopId(shopId),
      bonusCount(bonusCount),
      isEnd(isEnd),
      eventId(eventId),
      time(time) {}

// Kind and FIXEDID are the same for each instance, so they all share one key and there is a single
// stored block.
SyncDataBaseData::SyncDataBaseData() {
    Key = MakeSyncKey(Kind, FIXEDID);
}

SyncDataBaseData& SyncDataBaseData::GetSyncDataBaseData() {
    return FindOrBlank<SyncDataBaseData>(FIXEDID);
}

void SyncDataBaseData::SetFirstKeepgoingStage(int stage) {
    // 0 means not set yet, so only the first stage is kept, and the flag for the play's statistics
    // is raised only with it.
    if (Data().firstKeepGoingStage != 0) return;
    Store(&SyncDataBaseData::firstKeepGoingStage, stage);
    IngamePlayStats::SetFirstKeepgoingFlag();
}
void SyncDataBaseData::SetFirstHeartBuyStage(int stage) {
    if (Data().firstHeartBuyStage == 0) Store(&SyncDataBaseData::firstHeartBuyStage, stage);
}
void SyncDataBaseData::SetGuildExperience(int value) {
    Store(&SyncDataBaseData::guildExperience, value);
}
void SyncDataBaseData::SetShopJson(const std::string& json) {
    Store(&SyncDataBaseData::shopjson, json);
}
std::string SyncDataBaseData::GetShopJson() {
    return Data().shopjson;
}
void SyncDataBaseData::AddNameCount() {
    Store(&SyncDataBaseData::nameCount, GetNameCount() + 1);
}
int SyncDataBaseData::GetNameCount() {
    return Data().nameCount;
}

int SyncDataBaseData::GetTowerRepeatCount() {
    return Data().towerRepeat;
}
// Returns the count after the increase: the first call after a reset gives 1.
int SyncDataBaseData::AddTowerRepeatCount() {
    Store(&SyncDataBaseData::towerRepeat, GetTowerRepeatCount() + 1);
    return GetTowerRepeatCount();
}
void SyncDataBaseData::ResetTowerRepeatCount() {
    Store(&SyncDataBaseData::towerRepeat, 0);
}
int SyncDataBaseData::GetLeagueRepeatCount() {
    return Data().leagueRepeat;
}
int SyncDataBaseData::AddLeagueRepeatCount() {
    Store(&SyncDataBaseData::leagueRepeat, GetLeagueRepeatCount() + 1);
    return GetLeagueRepeatCount();
}
void SyncDataBaseData::ResetLeagueRepeatCount() {
    Store(&SyncDataBaseData::leagueRepeat, 0);
}

// ---- How things were obtained ----

void SyncDataBaseData::AddToCheckData(DataGroupType type, int tableId, int value) {
    ::GetType route = ::GetType::None;
    // An id missing from its table keeps route None and target 0, and is still recorded, with a
    // proof of 0.
    int targetId = 0;
    if (type == DataGroupType::Profile) {
        if (const auto* row = Table::Profile.TryGetProfileById(tableId))
            route = row->GetType, targetId = row->TargetTableId;
    } else if (type == DataGroupType::Character) {
        if (const auto* row = Table::Character.TryGetCharacterById(tableId))
            route = row->AcquireType, targetId = row->GetTableId;
    } else
        return;
    if (route == ::GetType::Default) return; // every player has it
    // A character from the shop with value 30 is stored as its type, its id, the Shop route and
    // 30.
    AddCheck({int(type), tableId, int(route), ProofOf(route, targetId, value)});
}

void SyncDataBaseData::AddCheck(const IdCheck& check) {
    SyncDataBaseData& data = Data();
    const auto isSame = [&](const IdCheck& other) { return other.dataType == check.dataType && other.id == check.id; };
    // Type and id alone identify an entry, so the first route recorded for a thing stays, even if
    // it is obtained again in another way.
    if (std::ranges::any_of(data.checks, isSame)) return;
    data.checks.push_back(check);
    data.UpdateDataToDB();
}

// ---- Collection rewards ----

bool SyncDataBaseData::CheckCollectionRewarded(int collectionId) {
    // Id 0 counts as rewarded, so SetCollectionRewarded never stores it.
    return collectionId == 0 ||
           std::ranges::find(Data().rewardRecords, collectionId, &IdTime::id) != Data().rewardRecords.end();
}

void SyncDataBaseData::SetCollectionRewarded(int collectionId) {
    // Keeps each id in the list once. The reset by id relies on this when it erases a single
    // entry, and so does the count of rewarded collections.
    if (CheckCollectionRewarded(collectionId)) return;
    Data().rewardRecords.push_back({collectionId, TimeStamp::GetServerNow()});
    Data().UpdateDataToDB();
}

void SyncDataBaseData::ResetCollectionRewarded(int collectionId) {
    auto& records = Data().rewardRecords;
    const auto found = std::ranges::find(records, collectionId, &IdTime::id);
    if (found == records.end()) return;
    records.erase(found);
    Data().UpdateDataToDB();
}

void SyncDataBaseData::ResetCollectionRewarded() {
    Store(&SyncDataBaseData::rewardRecords, {});
}

int SyncDataBaseData::GetCollectionRewardedCount() {
    return int(Data().rewardRecords.size());
}

// ---- Bonuses of purchases ----

std::optional<std::string> SyncDataBaseData::AddShopBonusRecord(int shopId) {
    const auto* event = GetActiveServerEventDB(int64_t(ServerEventKind::BonusShop));
    const auto* row = Table::Shop.TryGetShopById(shopId);
    // A bonus needs an active event whose group equals the shop category of the product. In any
    // other case nothing is stored and the caller gets no key.
    if (!event || !row || int(row->ShopCategoryType) != event->Group) return std::nullopt;
    DebugLog::Log(fmt::format("product {} brings a bonus of {}", shopId, row->GetEventBonusCount()));
    return SaveShopBonusRecord(shopId, row->GetEventBonusCount(), false, event->UniqueId, TimeStamp::GetServerNow());
}

std::string SyncDataBaseData::SaveShopBonusRecord(int shopId, int bonusCount, bool isEnd, int eventId, int time) {
    const ShopBonusRecord record(shopId, bonusCount, isEnd, eventId, time);
    // Appended without a search for duplicates, so the list stays in the order in which records
    // were added.
    Data().shopBonusRecords.push_back(record);
    Data().UpdateDataToDB();
    return record.key;
}

// Refers to the live list, so adding or removing records can invalidate iterators and pointers
// into it. The overload with a shop and an event returns copies instead.
const std::vector<ShopBonusRecord>& SyncDataBaseData::GetShopBonusRecords() {
    return Data().shopBonusRecords;
}

std::vector<ShopBonusRecord> SyncDataBaseData::GetShopBonusRecords(int shopId, int eventId) {
    std::vector<ShopBonusRecord> found;
    std::ranges::copy_if(GetShopBonusRecords(), std::back_inserter(found), [&](const ShopBonusRecord& record) {
        return record.shopId == shopId && record.eventId == eventId;
    });
    return found;
}

// Gives the open record that was added first, or null. The pointer leads into the live list, so
// use it before records are added or removed.
const ShopBonusRecord* SyncDataBaseData::GetShopBonusRecordForUnpaid(int shopId) {
    for (const ShopBonusRecord& record : GetShopBonusRecords())
        if (record.shopId == shopId && !record.isEnd) return &record;
    return nullptr;
}

bool SyncDataBaseData::HasShopBonusRecord(std::string_view key) {
    return std::ranges::find(GetShopBonusRecords(), key, &ShopBonusRecord::key) != GetShopBonusRecords().end();
}

void SyncDataBaseData::UpdateEnd(const std::string& key) {
    auto& records = Data().shopBonusRecords;
    const auto found = std::ranges::find_if(records, [&](const ShopBonusRecord& record) {
        return record.key == key && !record.isEnd; // two bought in one second have the same key
    });
    if (found == records.end()) return;
    // Closes one record per call; two with the same key need two calls.
    found->isEnd = true;
    Data().UpdateDataToDB();
}

// Drops open records of the product too, unlike RemoveAllShopBonusRecordEnd, which keeps every
// open one.
void SyncDataBaseData::RemoveShopBonusRecord(int shopId) {
    std::erase_if(Data().shopBonusRecords, [&](const ShopBonusRecord& record) { return record.shopId == shopId; });
    Data().UpdateDataToDB();
}

void SyncDataBaseData::RemoveAllShopBonusRecordEnd() {
    std::erase_if(Data().shopBonusRecords, [](const ShopBonusRecord& record) { return record.isEnd; });
    Data().UpdateDataToDB();
}

void SyncDataBaseData::CheckUpdateSyncDataDifference(SyncDataBase& /*serverData*/) {
    UpdateDataToDB(); // the local block always wins
}
}
