/*
 * Answers questions about received server rewards with default values and records none of them.
 * Check methods return a value-initialized RewardStateType or false, and the getters of plain
 * values 0, false, null or an empty string, after NOT_BUILT() has run. No argument is read, so a
 * Set call, which returns false where it has a result, leaves the later Check for the same event
 * unchanged. GetSyncDataServerReward() hands out a single object shared by its callers.
 */
#include "userdata/SyncDataServerReward.h"
#include "engine/base/Log.h"

namespace UserData {
SyncDataServerReward::SyncDataServerReward() {
    NOT_BUILT();
}
SyncDataServerReward& SyncDataServerReward::GetSyncDataServerReward() {
    NOT_BUILT();
    // Built at the first call and kept until exit, as the return type needs an object that
    // outlives the call. It is not const, so a change made through one reference shows through the
    // others.
    static SyncDataServerReward none;
    return none;
}
RewardStateType SyncDataServerReward::CheckWeeklyAttendReceived(int /*eventUniqueId*/, int /*tableId*/) {
    NOT_BUILT();
    // Value-initializes the state: for an enum that is the value 0, so which state callers see
    // depends on how the enumerators are numbered.
    return {};
}
bool SyncDataServerReward::SetWeeklyAttendReward(int /*eventUniqueId*/, int /*tableId*/) {
    NOT_BUILT();
    return {};
}
void SyncDataServerReward::ReSetWeeklyAttendSingleReward(int /*tableId*/) {
    NOT_BUILT();
}
// The event isn't looked at, so a reset for one event is the same as for another.
void SyncDataServerReward::ResetWeeklyAttendData(const ServerEventDB& /*event*/) {
    NOT_BUILT();
}
RewardStateType SyncDataServerReward::CheckMonthlyAttendReceived(int /*eventUniqueId*/, int /*tableId*/) {
    NOT_BUILT();
    return {};
}
bool SyncDataServerReward::SetMonthlyAttendReward(int /*eventUniqueId*/, int /*tableId*/) {
    NOT_BUILT();
    return {};
}
void SyncDataServerReward::ReSetMonthlyAttendSingleReward(int /*tableId*/) {
    NOT_BUILT();
}
void SyncDataServerReward::ResetMonthlyAttendData(const ServerEventDB& /*event*/) {
    NOT_BUILT();
}
RewardStateType SyncDataServerReward::CheckLoginReceived() {
    NOT_BUILT();
    return {};
}
bool SyncDataServerReward::SetLoginReward(int /*rewardCount*/) {
    NOT_BUILT();
    return {};
}
void SyncDataServerReward::ResetLoginReward() {
    NOT_BUILT();
}
RewardStateType SyncDataServerReward::CheckPlayReceived() {
    NOT_BUILT();
    return {};
}
bool SyncDataServerReward::SetPlayReward(int /*eventUniqueId*/) {
    NOT_BUILT();
    return {};
}
void SyncDataServerReward::ResetPlayReward() {
    NOT_BUILT();
}
RewardStateType SyncDataServerReward::CheckPlayReceived2() {
    NOT_BUILT();
    return {};
}
bool SyncDataServerReward::SetPlayReward2(int /*eventUniqueId*/) {
    NOT_BUILT();
    return {};
}
void SyncDataServerReward::ResetPlayReward2() {
    NOT_BUILT();
}
RewardStateType SyncDataServerReward::CheckPreReserveReceived() {
    NOT_BUILT();
    return {};
}
bool SyncDataServerReward::SetPreReserveReward(int /*eventUniqueId*/) {
    NOT_BUILT();
    return {};
}
void SyncDataServerReward::ResetPreReserveReward() {
    NOT_BUILT();
}
RewardStateType SyncDataServerReward::CheckReturnReceived(int /*time*/) {
    NOT_BUILT();
    return {};
}
bool SyncDataServerReward::SetReturnReward(int /*time*/) {
    NOT_BUILT();
    return {};
}
bool SyncDataServerReward::GetContributionRewardedFlag(int /*weeklyId*/) {
    NOT_BUILT();
    return {};
}
bool SyncDataServerReward::SetGuildContributionReward(int /*weeklyId*/) {
    NOT_BUILT();
    return {};
}
void SyncDataServerReward::resetContributionRewardForCheat() {
    NOT_BUILT();
}
RewardStateType SyncDataServerReward::CheckFloorRewardReceived(int /*eventUniqueId*/, int /*floor*/) {
    NOT_BUILT();
    return {};
}
bool SyncDataServerReward::SetGuildFloorReward(int /*eventUniqueId*/, int /*floor*/) {
    NOT_BUILT();
    return {};
}
bool SyncDataServerReward::SetGuildTowerClearCountReward(int /*eventUniqueId*/, int /*clearCount*/) {
    NOT_BUILT();
    return {};
}
bool SyncDataServerReward::SetGuildTowerRankReward(int /*eventUniqueId*/) {
    NOT_BUILT();
    return {};
}
void SyncDataServerReward::ResetAllTowerData(const ServerEventDB& /*event*/) {
    NOT_BUILT();
}
RewardStateType SyncDataServerReward::CheckOccupyItemRewardReceived(int /*eventUniqueId*/, int /*tableId*/) {
    NOT_BUILT();
    return {};
}
bool SyncDataServerReward::SetGuildOccupyItemReward(int /*eventUniqueId*/, int /*tableId*/) {
    NOT_BUILT();
    return {};
}
// Two outcomes only: this rank check is a bool, unlike CheckOccupyItemRewardReceived(), which
// returns a RewardStateType, so code that handles one result can't simply be reused for the other.
bool SyncDataServerReward::CheckOccupyRankRewardRecived(int /*eventUniqueId*/) {
    NOT_BUILT();
    return {};
}
bool SyncDataServerReward::SetGuildOccupyRankReward(int /*eventUniqueId*/) {
    NOT_BUILT();
    return {};
}
void SyncDataServerReward::ResetAllOccupyData(const ServerEventDB& /*event*/) {
    NOT_BUILT();
}
bool SyncDataServerReward::CheckConquestRankRewardRecived(int /*eventUniqueId*/) {
    NOT_BUILT();
    return {};
}
bool SyncDataServerReward::SetGuildConquestRankReward(int /*eventUniqueId*/) {
    NOT_BUILT();
    return {};
}
int SyncDataServerReward::GetGuildAttendReward() {
    NOT_BUILT();
    return {};
}
bool SyncDataServerReward::SetGuildAttendReward(int /*time*/) {
    NOT_BUILT();
    return {};
}
// 0 also after SetGuildHeartReqDate(), which returns false and keeps no time; a caller that takes
// the result as a time gets 0 rather than a sign of failure.
int SyncDataServerReward::GetGuildHeartReqDate() {
    NOT_BUILT();
    return {};
}
bool SyncDataServerReward::SetGuildHeartReqDate(int /*time*/) {
    NOT_BUILT();
    return {};
}
void SyncDataServerReward::ResetGatherData(const ServerEventDB& /*event*/) {
    NOT_BUILT();
}
int SyncDataServerReward::GetGatherStep(int /*eventUniqueId*/) {
    NOT_BUILT();
    return {};
}
int SyncDataServerReward::GetGatherScore(int /*eventUniqueId*/) {
    NOT_BUILT();
    return {};
}
// Returns 0, not the new total or the points passed in: AddGatherScore(7, 50) gives 0, and
// GetGatherScore(7) afterwards gives 0 as well.
int SyncDataServerReward::AddGatherScore(int /*eventUniqueId*/, int /*score*/) {
    NOT_BUILT();
    return {};
}
RewardStateType SyncDataServerReward::CheckPiggyPurchase(int /*eventUniqueId*/, int /*step*/) {
    NOT_BUILT();
    return {};
}
bool SyncDataServerReward::SetPiggyPurchaseTime(int /*eventUniqueId*/, int /*step*/) {
    NOT_BUILT();
    return {};
}
void SyncDataServerReward::ResetPiggyPurchaseTime(int /*step*/) {
    NOT_BUILT();
}
bool SyncDataServerReward::SetGatherStep(int /*eventUniqueId*/, int /*step*/) {
    NOT_BUILT();
    return {};
}
void SyncDataServerReward::setPiggyBack(int /*step*/, int /*score*/) {
    NOT_BUILT();
}
RewardStateType SyncDataServerReward::CheckClearRewardReceived(int /*eventUniqueId*/, int /*clearCount*/) const {
    NOT_BUILT();
    return {};
}
RewardStateType SyncDataServerReward::CheckRankRewardReceived(int /*eventUniqueId*/) const {
    NOT_BUILT();
    return {};
}
// Null for each list type, so callers have to test it before they read a size or loop.
const std::vector<std::string>* SyncDataServerReward::GetGuildTimeCheckList(TimeCheckListType /*type*/) const {
    NOT_BUILT();
    return {};
}
// False even for two equal values: with "a" and "a" the answer is false, so a caller goes on as if
// the targets differed. The views are not kept, so the texts need to live only for the call.
bool SyncDataServerReward::CheckTimeTargetSame(TimeCheckListType /*type*/, std::string_view /*value1*/,
                                               std::string_view /*value2*/) {
    NOT_BUILT();
    return {};
}
// Neither the time nor the requester goes into the key, so two calls give equal strings;
// CheckTimeTargetSame() still answers false for such a pair.
std::string SyncDataServerReward::GetTimeCheckTargetKey(int /*time*/, const std::string& /*requesterId*/) {
    NOT_BUILT();
    return {};
}
void SyncDataServerReward::CheckUpdateSyncDataDifference(SyncDataBase& /*serverData*/) {
    NOT_BUILT();
}
}
