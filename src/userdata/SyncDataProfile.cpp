/*
 * Gives the same blank answer for any profile type or id: lookups return null or false, the add
 * methods false, and GetJson() an empty string. Each body runs NOT_BUILT() first.
 * GetSyncDataProfileData() differs in form, as it has to return a reference and so keeps one
 * object for it.
 */
#include "userdata/SyncDataProfile.h"
#include "engine/base/Log.h"

namespace UserData {
SyncDataProfile::SyncDataProfile() {
    NOT_BUILT();
}
SyncDataProfile* SyncDataProfile::GetSyncDataProfile() {
    NOT_BUILT();
    return {};
}
SyncDataProfile& SyncDataProfile::GetSyncDataProfileData() {
    NOT_BUILT();
    // A reference can't be null, so one function-local object is built at the first call and lives
    // until the program ends. Callers share it: what one writes into it, the next one sees.
    static SyncDataProfile none;
    return none;
}
bool SyncDataProfile::HasProfile(int /*id*/) {
    NOT_BUILT();
    return {};
}
bool SyncDataProfile::HasFrame(int /*id*/) {
    NOT_BUILT();
    return {};
}
bool SyncDataProfile::HasBack(int /*id*/) {
    NOT_BUILT();
    return {};
}
bool SyncDataProfile::AddImage(int /*id*/, morvLogType /*logType*/, const std::optional<LogCounterSet>& /*context*/) {
    NOT_BUILT();
    return {};
}
bool SyncDataProfile::AddFrame(int /*id*/, morvLogType /*logType*/, const std::optional<LogCounterSet>& /*context*/) {
    NOT_BUILT();
    return {};
}
bool SyncDataProfile::AddBack(int /*id*/, morvLogType /*logType*/, const std::optional<LogCounterSet>& /*context*/) {
    NOT_BUILT();
    return {};
}
void SyncDataProfile::RemoveProfile(int /*id*/) {
    NOT_BUILT();
}
void SyncDataProfile::SetBackId(int /*backId*/) {
    NOT_BUILT();
}
bool SyncDataProfile::HasProfile(ProfileType /*type*/, int /*id*/) const {
    NOT_BUILT();
    return {};
}
// Null, not an empty list, so a caller has to test the pointer before looping over it.
const std::vector<int>* SyncDataProfile::GetProfileList(ProfileType /*type*/) const {
    NOT_BUILT();
    return {};
}
bool SyncDataProfile::AddProfileData(ProfileType /*type*/, int /*id*/, morvLogType /*logType*/,
                                     const std::optional<LogCounterSet>& /*context*/) {
    NOT_BUILT();
    return {};
}
void SyncDataProfile::RemoveProfileData(int /*id*/) {
    NOT_BUILT();
}
std::string SyncDataProfile::GetJson() {
    NOT_BUILT();
    return {};
}
void SyncDataProfile::AfterReading() {
    NOT_BUILT();
}
void SyncDataProfile::CheckValidation() {
    NOT_BUILT();
}
void SyncDataProfile::CheckUpdateSyncDataDifference(SyncDataBase& /*serverData*/) {
    NOT_BUILT();
}
std::vector<int>* SyncDataProfile::ListOf(ProfileType /*type*/) {
    NOT_BUILT();
    return {};
}
}
