/*
 * Holds the bodies of SyncDataItem and SyncDataBuff. Both have static functions that take an id
 * beside members that work on one object. Each body runs NOT_BUILT(), and those with a result then
 * return zero, false, null or an empty list.
 */
#include "userdata/SyncDataItem.h"
#include "engine/base/Log.h"

namespace UserData {
SyncDataItem::SyncDataItem(int /*id*/, int /*count*/, int /*maxCount*/) {
    NOT_BUILT();
}
// Returns null, so the pointer needs a test before use; GetItemCount returns a plain number and
// needs none.
SyncDataItem* SyncDataItem::GetSyncDataItem(int /*id*/) {
    NOT_BUILT();
    return {};
}
std::vector<SyncDataItem*> SyncDataItem::GetAllItemInfo() {
    NOT_BUILT();
    return {};
}
int SyncDataItem::GetItemCount(int /*id*/) {
    NOT_BUILT();
    return {};
}
// This static form names the item and a log type and returns a number. The member of the same name
// further down has neither the id nor the log type and returns nothing.
int SyncDataItem::AddItemCount(int /*id*/, int /*count*/, int /*maxCount*/, morvLogType /*logType*/) {
    NOT_BUILT();
    return {};
}
int SyncDataItem::SetItemCount(int /*id*/, int /*count*/, int /*maxCount*/, morvLogType /*logType*/) {
    NOT_BUILT();
    return {};
}
int SyncDataItem::AddItemCountWithEtc(int /*id*/, int /*count*/, int /*maxCount*/, morvLogType /*logType*/,
                                      int /*etc*/) {
    NOT_BUILT();
    return {};
}
bool SyncDataItem::isResetItem(int /*itemId*/) {
    NOT_BUILT();
    return {};
}
int SyncDataItem::ResetItem(int /*itemId*/, int /*etc*/) {
    NOT_BUILT();
    return {};
}
void SyncDataItem::AddItemCount(int /*count*/, int /*maxCount*/) {
    NOT_BUILT();
}
void SyncDataItem::SetItemCount(int /*count*/, int /*maxCount*/) {
    NOT_BUILT();
}
void SyncDataItem::SetEtcValue(int /*etc*/) {
    NOT_BUILT();
}
int SyncDataItem::CheckResetItem(int /*etc*/) {
    NOT_BUILT();
    return {};
}
void SyncDataItem::CheckValidation() {
    NOT_BUILT();
}
void SyncDataItem::CheckUpdateSyncDataDifference(SyncDataBase& /*serverData*/) {
    NOT_BUILT();
}
SyncDataBuff::SyncDataBuff(int /*id*/, int /*start*/, int /*end*/) {
    NOT_BUILT();
}
// Returns null, so callers must test the pointer. The functions for the remaining seconds and the
// end time return 0 instead.
SyncDataBuff* SyncDataBuff::GetSyncDataBuff(int /*id*/) {
    NOT_BUILT();
    return {};
}
std::vector<SyncDataBuff*> SyncDataBuff::GetAllBuffInfo() {
    NOT_BUILT();
    return {};
}
void SyncDataBuff::AddBuff(int /*itemId*/, int /*minutes*/) {
    NOT_BUILT();
}
int SyncDataBuff::GetBuffRemainSec(int /*id*/) {
    NOT_BUILT();
    return {};
}
int SyncDataBuff::GetBuffRemainSecWithMargin(int /*id*/) {
    NOT_BUILT();
    return {};
}
int SyncDataBuff::GetBuffEndTime(int /*id*/) {
    NOT_BUILT();
    return {};
}
void SyncDataBuff::SetBuffTime(int /*start*/, int /*end*/) {
    NOT_BUILT();
}
void SyncDataBuff::resetTime(int /*id*/) {
    NOT_BUILT();
}
void SyncDataBuff::CheckValidation() {
    NOT_BUILT();
}
void SyncDataBuff::CheckUpdateSyncDataDifference(SyncDataBase& /*serverData*/) {
    NOT_BUILT();
}
}
