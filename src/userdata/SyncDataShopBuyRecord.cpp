/*
 * Answers for a shop entry without looking at it: the lookup gives null, the list is empty and the
 * bool methods false. NOT_BUILT() runs first in each body. Setters keep nothing, so IsConfirmed()
 * after SetConfirmed() for the same shop is still false, as is IsPopuped() after SetPopuped().
 * FindOrCreate() alone returns an object.
 */
#include "userdata/SyncDataShopBuyRecord.h"
#include "engine/base/Log.h"

namespace UserData {
SyncDataShopBuyRecord::SyncDataShopBuyRecord(int /*id*/) {
    NOT_BUILT();
}
SyncDataShopBuyRecord* SyncDataShopBuyRecord::GetSyncDataShopBuyRecord(int /*shopId*/) {
    NOT_BUILT();
    return {};
}
std::vector<SyncDataShopBuyRecord*> SyncDataShopBuyRecord::GetAllShopBuyRecord() {
    NOT_BUILT();
    return {};
}
void SyncDataShopBuyRecord::AddShopBuyRecord(int /*shopId*/, int /*eventId*/, int /*tab*/) {
    NOT_BUILT();
}
void SyncDataShopBuyRecord::CreateShopBuyRecord(int /*shopId*/, int /*eventId*/, int /*tab*/, bool /*isInitialize*/) {
    NOT_BUILT();
}
bool SyncDataShopBuyRecord::SetPassShopBuyRecord(int /*shopId*/, int /*targetCount*/) {
    NOT_BUILT();
    return {};
}
// Takes the content id first and the shop id second, while SetPassShopBuyRecord() starts with the
// shop id. All are plain ints, so the compiler won't notice a swap.
bool SyncDataShopBuyRecord::SetShopBuyRecord(int /*contentId*/, int /*shopId*/, int /*targetCount*/) {
    NOT_BUILT();
    return {};
}
void SyncDataShopBuyRecord::ProcessCheckReset(const Table::tb_Shop& /*row*/) {
    NOT_BUILT();
}
bool SyncDataShopBuyRecord::IsAvailable(const Table::tb_Shop& /*row*/) {
    NOT_BUILT();
    return {};
}
bool SyncDataShopBuyRecord::AbleBuy(const Table::tb_Shop& /*row*/) {
    NOT_BUILT();
    return {};
}
// False whatever the time, also for one given to SetEndTime() just before.
bool SyncDataShopBuyRecord::CheckEndState(int /*shopId*/, int /*time*/) {
    NOT_BUILT();
    return {};
}
bool SyncDataShopBuyRecord::IsConfirmed(int /*shopId*/) {
    NOT_BUILT();
    return {};
}
void SyncDataShopBuyRecord::SetConfirmed(int /*shopId*/) {
    NOT_BUILT();
}
bool SyncDataShopBuyRecord::IsPopuped(int /*shopId*/) {
    NOT_BUILT();
    return {};
}
void SyncDataShopBuyRecord::SetPopuped(int /*shopId*/) {
    NOT_BUILT();
}
void SyncDataShopBuyRecord::SetEndTime(int /*shopId*/, int /*time*/) {
    NOT_BUILT();
}
void SyncDataShopBuyRecord::SetStartTime(int /*shopId*/, int /*time*/) {
    NOT_BUILT();
}
void SyncDataShopBuyRecord::ResetRecord(int /*eventUniqueId*/) {
    NOT_BUILT();
}
void SyncDataShopBuyRecord::UpdateServerSeqToDB(int /*serverSeq*/) {
    NOT_BUILT();
}
void SyncDataShopBuyRecord::CheckUpdateSyncDataDifference(SyncDataBase& /*serverData*/) {
    NOT_BUILT();
}
SyncDataShopBuyRecord& SyncDataShopBuyRecord::FindOrCreate(int /*shopId*/) {
    NOT_BUILT();
    // Shared by all shop ids: FindOrCreate(1) and FindOrCreate(2) return the same object, so the
    // two can't hold different records.
    static SyncDataShopBuyRecord none;
    return none;
}
void SyncDataShopBuyRecord::AddShopBuyRecordData(int /*eventId*/, int /*tab*/) {
    NOT_BUILT();
}
void SyncDataShopBuyRecord::SetShopBuyRecordData(int /*eventId*/, int /*count*/, int /*tab*/) {
    NOT_BUILT();
}
}
