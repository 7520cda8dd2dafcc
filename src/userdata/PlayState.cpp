#include "userdata/PlayState.h"
#include "engine/base/Log.h"
#include "protocol/PClientData.pb.h"
#include "protocol/PCommon.pb.h"

namespace PlayState {
void Init() {
    NOT_BUILT();
}
void Clear() {
    NOT_BUILT();
}
void SetMaxStage(int /*stageId*/) {
    NOT_BUILT();
}
void AdvanceMaxStage() {
    NOT_BUILT();
}
void RefreshPastLastOpenStage() {
    NOT_BUILT();
}
void SetCurrentZoneId(int /*zoneId*/) {
    NOT_BUILT();
}
void SetNightZoneId(int /*zoneId*/) {
    NOT_BUILT();
}
void SetReachedZoneId(int /*zoneId*/) {
    NOT_BUILT();
}
void SetLobbyNightMode(bool /*isNight*/) {
    NOT_BUILT();
}
int GetAvailableStarCount() {
    NOT_BUILT();
    return {};
}
int NextEventNum() {
    NOT_BUILT();
    return {};
}
int64_t NextLogSeq() {
    NOT_BUILT();
    return {};
}
void SetChangeDataNum(int /*number*/) {
    NOT_BUILT();
}
bool IsAllNightStagesCleared() {
    NOT_BUILT();
    return {};
}
bool NeedsMoreNormalPlay() {
    NOT_BUILT();
    return {};
}
void KeepUnderThreeStars(int /*stageId*/, int /*stars*/) {
    NOT_BUILT();
}
void AddContinueClear() {
    NOT_BUILT();
}
void ResetContinueClear() {
    NOT_BUILT();
}
void AddContinueFailure() {
    NOT_BUILT();
}
void ResetContinueFailure() {
    NOT_BUILT();
}
void AddNightContinueClear() {
    NOT_BUILT();
}
void ResetNightContinueClear() {
    NOT_BUILT();
}
void AddContinueFailureNight() {
    NOT_BUILT();
}
void ResetContinueFailureNight() {
    NOT_BUILT();
}
void AddContinueFailureTower() {
    NOT_BUILT();
}
void AddContinueFailureOccupy() {
    NOT_BUILT();
}
void AddLeagueClear() {
    NOT_BUILT();
}
void ResetLeagueContinueClear() {
    NOT_BUILT();
}
void AddContinueFailureLeague() {
    NOT_BUILT();
}
void ResetContinueFailureLeague() {
    NOT_BUILT();
}
void AddPlayCountLeague() {
    NOT_BUILT();
}
PMUserBrief BuildUserBrief() {
    NOT_BUILT();
    return {};
}
PMUserGameData BuildUserGameData() {
    NOT_BUILT();
    return {};
}
}
