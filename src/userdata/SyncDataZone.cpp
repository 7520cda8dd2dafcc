/*
 * Answers zone questions with null, an empty list, false or 0, after a call of NOT_BUILT() in each
 * body. States, times and star counts passed in are not kept, so what a zone answers doesn't
 * depend on earlier calls.
 */
#include "userdata/SyncDataZone.h"
#include "engine/base/Log.h"

namespace UserData {
SyncDataZone::SyncDataZone(int /*id*/) {
    NOT_BUILT();
}
SyncDataZone* SyncDataZone::GetSyncDataZone(int /*id*/) {
    NOT_BUILT();
    return {};
}
SyncDataZone* SyncDataZone::GetSyncDataZoneByStage(int /*stage*/) {
    NOT_BUILT();
    return {};
}
std::vector<SyncDataZone*> SyncDataZone::GetAllZoneInfo() {
    NOT_BUILT();
    return {};
}
bool SyncDataZone::CheckCreateNewZone(int /*stage*/) {
    NOT_BUILT();
    return {};
}
int SyncDataZone::GetZoneStarCount(int /*id*/) {
    NOT_BUILT();
    return {};
}
// The first argument is a stage, while GetZoneStarCount() takes a zone id; adding 3 here leaves
// that count at 0.
void SyncDataZone::AddZoneStarCount(int /*stage*/, int /*addStarCount*/) {
    NOT_BUILT();
}
bool SyncDataZone::NeedGetZoneClearReward() const {
    NOT_BUILT();
    return {};
}
void SyncDataZone::ForcedUpdateToClearRewardedState() {
    NOT_BUILT();
}
void SyncDataZone::SetClearRewarded(RewardStateType /*state*/) {
    NOT_BUILT();
}
void SyncDataZone::ResetReward() {
    NOT_BUILT();
}
void SyncDataZone::SetProbeRewardTime(int /*startTime*/) {
    NOT_BUILT();
}
// False also for a start time just given to SetProbeRewardTime().
bool SyncDataZone::CheckProbeRewardDuplication(int /*startTime*/) const {
    NOT_BUILT();
    return {};
}
const SimpleStageInfo* SyncDataZone::GetStageRecord(int /*stage*/) const {
    NOT_BUILT();
    return {};
}
void SyncDataZone::UpdateEnterState() {
    NOT_BUILT();
}
void SyncDataZone::CheckValidation() {
    NOT_BUILT();
}
void SyncDataZone::CheckUpdateSyncDataDifference(SyncDataBase& /*serverData*/) {
    NOT_BUILT();
}
}
