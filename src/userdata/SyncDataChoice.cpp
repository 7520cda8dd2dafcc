/*
 * Holds the bodies of two classes, SyncDataChoice and SyncDataHeartPocket. Each body runs
 * NOT_BUILT(), and those with a result then return null, false or an empty list.
 */
#include "userdata/SyncDataChoice.h"
#include "engine/base/Log.h"

namespace UserData {
SyncDataChoice::SyncDataChoice(int /*itemId*/, int /*itemCount*/, morvLogType /*where*/) {
    NOT_BUILT();
}
// Returns null, so the pointer needs a test before use. The heart pocket lookup by id does the
// same.
SyncDataChoice* SyncDataChoice::GetSyncDataChoice(int /*id*/) {
    NOT_BUILT();
    return {};
}
std::vector<SyncDataChoice*> SyncDataChoice::GetAllChoiceInfo() {
    NOT_BUILT();
    return {};
}
void SyncDataChoice::SetRewarded(int /*characterId*/, int /*giveItemCount*/) {
    NOT_BUILT();
}
void SyncDataChoice::LoadToList() {
    NOT_BUILT();
}
void SyncDataChoice::CheckUpdateSyncDataDifference(SyncDataBase& /*serverData*/) {
    NOT_BUILT();
}
SyncDataHeartPocket::SyncDataHeartPocket(std::string /*accountId*/, std::string /*name*/) {
    NOT_BUILT();
}
SyncDataHeartPocket* SyncDataHeartPocket::GetSyncDataHeartPocket(int /*id*/) {
    NOT_BUILT();
    return {};
}
std::vector<SyncDataHeartPocket*> SyncDataHeartPocket::GetAllHeartPocket() {
    NOT_BUILT();
    return {};
}
void SyncDataHeartPocket::ReceiveHeartFromPocket(int /*id*/) {
    NOT_BUILT();
}
// Takes a whole list of ids, where ReceiveHeartFromPocket takes one.
void SyncDataHeartPocket::ReceiveAutoHeartFromPocket(const std::vector<int>& /*ids*/) {
    NOT_BUILT();
}
void SyncDataHeartPocket::RemoveHeartFromPocket(int /*id*/) {
    NOT_BUILT();
}
bool SyncDataHeartPocket::CheckHeartPocketReddot() {
    NOT_BUILT();
    return {};
}
void SyncDataHeartPocket::CheckUpdateSyncDataDifference(SyncDataBase& /*serverData*/) {
    NOT_BUILT();
}
}
