/*
 * Hands out event and log numbers from counters that UserData keeps, and works out how many stars
 * are left to spend. Event numbers wrap around and skip those still in use, while log numbers only
 * count up. The other functions, apart from the plain setter for the change number, call NOT_BUILT
 * and return an empty value where a result is due.
 */
#include "userdata/PlayState.h"
#include "engine/base/Log.h"
#include "protocol/PClientData.pb.h"
#include "protocol/PCommon.pb.h"
#include "userdata/KeyedRecords.h"
#include "userdata/SyncDataChoice.h"
#include "userdata/SyncDataServerWork.h"
#include "userdata/UserData.h"

namespace PlayState {
namespace {
// Numbers come round again, while what bears them may still wait for the player.
bool IsEventNumUsed(int number) {
    using namespace UserData;
    // All these kinds share one range of numbers, so a single hit in any of them makes the number
    // unusable.
    return FindBlock<SyncDataChoice>(number) || FindBlock<SyncDataHeartPocket>(number) ||
           FindBlock<SyncDataServerWork>(number) || GetSyncEventRow(number);
}
}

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
    // The floor covers a used count above the total: 12 stars with 5 used leave 7, but 5 with 8
    // used give 0 instead of -3.
    return std::max(0, UserData::GetStarCount() - UserData::GetUsedStarCount());
}
int NextEventNum() {
    // The limit lies below the largest 32-bit int, so adding 1 cannot overflow. After a wrap,
    // counting resumes at 100 and leaves out the numbers below it.
    constexpr int LastNumber = 2'000'000'000, FirstNumberAgain = 100;
    int number = UserData::GetEventNum();
    // The stored number is the last one handed out, so the step comes before the check. From
    // 1,999,999,999 the next is 2,000,000,000, then 100; if 100 is still in use, 101 is tried.
    do number = number < LastNumber ? number + 1 : FirstNumberAgain;
    while (IsEventNumUsed(number));
    // Only the accepted number is stored, and the next call goes on from it.
    UserData::SetEventNum(number);
    return number;
}
int64_t NextLogSeq() {
    // The counter is raised before it is read, so a stored 0 gives 1 as the first number.
    UserData::SetLogSeq(UserData::GetLogSeq() + 1);
    return UserData::GetLogSeq();
}
void SetChangeDataNum(int number) {
    UserData::SetChangeDataNum(number);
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
