/*
 * Treats each stage as having no record: the lookup gives null, the list is empty, counters are 0
 * and checks false. NOT_BUILT() runs first in each body. Nothing is carried from one call to the
 * next, so the Add, Set and Update methods don't change what the Get and Check methods answer
 * afterwards.
 */
#include "userdata/SyncDataStage.h"
#include "engine/base/Log.h"

namespace UserData {
SyncDataStage::SyncDataStage(int /*id*/, int /*starCount*/, int /*score*/, std::string /*oid*/) {
    NOT_BUILT();
}
SyncDataStage* SyncDataStage::GetSyncDataStage(int /*id*/) {
    NOT_BUILT();
    return {};
}
std::vector<SyncDataStage*> SyncDataStage::GetAllStageInfo() {
    NOT_BUILT();
    return {};
}
// 0 comes back whatever the score and stars. Here the score stands before the star count, but the
// constructor takes the star count first; both are ints, so a swap compiles.
int SyncDataStage::UpdateStageRecord(int /*id*/, int /*score*/, int /*starCount*/, const std::string& /*oid*/) {
    NOT_BUILT();
    return {};
}
int SyncDataStage::GetRepeatCount(int /*id*/) {
    NOT_BUILT();
    return {};
}
// Returns 0 rather than a raised count: two calls for stage 5 give 0 and 0, not 1 and 2.
int SyncDataStage::AddRepeatCount(int /*id*/) {
    NOT_BUILT();
    return {};
}
void SyncDataStage::UpdateClearTime(int /*id*/) {
    NOT_BUILT();
}
int SyncDataStage::GetTryCount(int /*id*/) {
    NOT_BUILT();
    return {};
}
int SyncDataStage::AddTryCount(int /*id*/) {
    NOT_BUILT();
    return {};
}
int SyncDataStage::GetNightRepeatCount(int /*id*/) {
    NOT_BUILT();
    return {};
}
int SyncDataStage::AddNightRepeatCount(int /*id*/, const std::string& /*oid*/) {
    NOT_BUILT();
    return {};
}
int SyncDataStage::GetNightTryCount(int /*id*/) {
    NOT_BUILT();
    return {};
}
int SyncDataStage::AddNightTryCount(int /*id*/) {
    NOT_BUILT();
    return {};
}
bool SyncDataStage::CheckNightClear(int /*id*/) {
    NOT_BUILT();
    return {};
}
void SyncDataStage::SetNightClear(int /*id*/) {
    NOT_BUILT();
}
void SyncDataStage::ResetNightClear(int /*id*/) {
    NOT_BUILT();
}
bool SyncDataStage::CheckNightReward(int /*id*/) {
    NOT_BUILT();
    return {};
}
void SyncDataStage::SetNightReward(int /*id*/) {
    NOT_BUILT();
}
bool SyncDataStage::CheckOpenNightMode() {
    NOT_BUILT();
    return {};
}
bool SyncDataStage::IsBonusTurnFailureState(int /*id*/) {
    NOT_BUILT();
    return {};
}
bool SyncDataStage::IsNightBonusTurnFailureState(int /*id*/) {
    NOT_BUILT();
    return {};
}
// Takes no stage id, unlike the two checks above.
bool SyncDataStage::IsLeagueBonusTurnFailureState() {
    NOT_BUILT();
    return {};
}
void SyncDataStage::SetScore(int /*score*/, const std::string& /*oid*/) {
    NOT_BUILT();
}
int SyncDataStage::SetStarCount(int /*starCount*/) {
    NOT_BUILT();
    return {};
}
void SyncDataStage::UpdateClearTimeData() {
    NOT_BUILT();
}
void SyncDataStage::CheckUpdateSyncDataDifference(SyncDataBase& /*serverData*/) {
    NOT_BUILT();
}
}
