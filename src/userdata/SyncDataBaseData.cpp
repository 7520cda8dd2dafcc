/*
 * Holds the bodies of ShopBonusRecord's constructor and of SyncDataBaseData, reached through
 * GetSyncDataBaseData. Each body runs NOT_BUILT(), and those with a result then return an empty
 * one: zero, false, an empty text or list, or null. The two functions that return references keep
 * a local static for that purpose, which all their callers share.
 */
#include "userdata/SyncDataBaseData.h"
#include "engine/base/Log.h"

namespace UserData {
ShopBonusRecord::ShopBonusRecord(int /*shopId*/, int /*bonusCount*/, bool /*isEnd*/, int /*eventId*/, int /*time*/) {
    NOT_BUILT();
}
SyncDataBaseData::SyncDataBaseData() {
    NOT_BUILT();
}
SyncDataBaseData& SyncDataBaseData::GetSyncDataBaseData() {
    NOT_BUILT();
    // Constructed during the first call that gets here, which runs the constructor above as well.
    // Later calls return the same object.
    static SyncDataBaseData none;
    return none;
}
void SyncDataBaseData::SetFirstKeepgoingStage(int /*stage*/) {
    NOT_BUILT();
}
void SyncDataBaseData::SetFirstHeartBuyStage(int /*stage*/) {
    NOT_BUILT();
}
void SyncDataBaseData::SetGuildExperience(int /*value*/) {
    NOT_BUILT();
}
void SyncDataBaseData::SetAppsFlyerToken(const std::string& /*token*/) {
    NOT_BUILT();
}
std::string SyncDataBaseData::GetAppsFlyerToken() {
    NOT_BUILT();
    return {};
}
void SyncDataBaseData::SetShopJson(const std::string& /*json*/) {
    NOT_BUILT();
}
std::string SyncDataBaseData::GetShopJson() {
    NOT_BUILT();
    return {};
}
void SyncDataBaseData::AddNameCount() {
    NOT_BUILT();
}
int SyncDataBaseData::GetNameCount() {
    NOT_BUILT();
    return {};
}
int SyncDataBaseData::GetTowerRepeatCount() {
    NOT_BUILT();
    return {};
}
int SyncDataBaseData::AddTowerRepeatCount() {
    NOT_BUILT();
    return {};
}
void SyncDataBaseData::ResetTowerRepeatCount() {
    NOT_BUILT();
}
int SyncDataBaseData::GetLeagueRepeatCount() {
    NOT_BUILT();
    return {};
}
int SyncDataBaseData::AddLeagueRepeatCount() {
    NOT_BUILT();
    return {};
}
void SyncDataBaseData::ResetLeagueRepeatCount() {
    NOT_BUILT();
}
void SyncDataBaseData::AddToCheckData(DataGroupType /*type*/, int /*tableId*/, int /*value*/) {
    NOT_BUILT();
}
void SyncDataBaseData::AddCheck(const IdCheck& /*check*/) {
    NOT_BUILT();
}
bool SyncDataBaseData::CheckCollectionRewarded(int /*collectionId*/) {
    NOT_BUILT();
    return {};
}
void SyncDataBaseData::SetCollectionRewarded(int /*collectionId*/) {
    NOT_BUILT();
}
void SyncDataBaseData::ResetCollectionRewared(int /*collectionId*/) {
    NOT_BUILT();
}
void SyncDataBaseData::ResetCollectionRewared() {
    NOT_BUILT();
}
int SyncDataBaseData::GetCollectionRewarededCount() {
    NOT_BUILT();
    return {};
}
// The empty result is an optional without a value, which is not the same as one that holds an
// empty string. SaveShopBonusRecord returns a plain string and cannot make that difference.
std::optional<std::string> SyncDataBaseData::AddShopBonusRecord(int /*shopId*/) {
    NOT_BUILT();
    return {};
}
std::string SyncDataBaseData::SaveShopBonusRecord(int /*shopId*/, int /*bonusCount*/, bool /*isEnd*/, int /*eventId*/,
                                                  int /*time*/) {
    NOT_BUILT();
    return {};
}
// Returns a reference to a list that outlives the call, while the overload with a shop and an
// event returns a list of its own that the caller may keep or change.
const std::vector<ShopBonusRecord>& SyncDataBaseData::GetShopBonusRecords() {
    NOT_BUILT();
    static std::vector<ShopBonusRecord> none;
    return none;
}
std::vector<ShopBonusRecord> SyncDataBaseData::GetShopBonusRecords(int /*shopId*/, int /*eventId*/) {
    NOT_BUILT();
    return {};
}
// Returns a null pointer, so the result needs a test before it is followed.
const ShopBonusRecord* SyncDataBaseData::GetShopBonusRecordForUnpaid(int /*shopId*/) {
    NOT_BUILT();
    return {};
}
bool SyncDataBaseData::HasShopBonusRecord(std::string_view /*key*/) {
    NOT_BUILT();
    return {};
}
void SyncDataBaseData::updateEnd(const ShopBonusRecord& /*record*/) {
    NOT_BUILT();
}
void SyncDataBaseData::RemoveShopBonusRecord(int /*shopId*/) {
    NOT_BUILT();
}
// SyncDataPassEvent::LeaveOldRun calls this when a new run of the BonusShop content begins, inside
// the same transaction that resets the event's block.
void SyncDataBaseData::RemoveAllShopBonusRecordEnd() {
    NOT_BUILT();
}
void SyncDataBaseData::CheckUpdateSyncDataDifference(SyncDataBase& /*serverData*/) {
    NOT_BUILT();
}
}
