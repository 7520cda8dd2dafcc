/*
 * Defines the functions for the reward result window, its list of rewards and the rewards
 * registered for purchases. Each body calls NOT_BUILT and uses none of its arguments. Results are
 * empty values: false, 0, a null pointer or a list without lines.
 */
#include "userdata/RewardResults.h"
#include "engine/base/Log.h"

namespace RewardManager {
// The texts, the rewards and the callback are taken by value, so the caller's own objects need not
// outlive the call.
void OpenRewardResult(RewardResultFormType /*form*/, std::string /*title*/, std::string /*description*/,
                      DataGroupType /*type*/, int /*id*/, RewardLines /*rewards*/, bool /*isActiveEquip*/,
                      Action /*closeCallBack*/) {
    NOT_BUILT();
}
void OpenRewardResultDefault(std::string /*title*/, DataGroupType /*type*/, int /*id*/, RewardLines /*rewards*/,
                             Action /*closeCallBack*/) {
    NOT_BUILT();
}
void OpenRewardResultWithDescription(std::string /*title*/, std::string /*description*/, DataGroupType /*type*/,
                                     int /*id*/, RewardLines /*rewards*/, Action /*closeCallBack*/) {
    NOT_BUILT();
}
void ProcessCheckSelectPiece(std::string /*title*/, std::string /*subTitle*/, Action /*callback*/) {
    NOT_BUILT();
}
bool IsResultRunning() {
    NOT_BUILT();
    return {};
}
void SetResultRunning(bool /*isRunning*/) {
    NOT_BUILT();
}
DataGroupType GetResultDataGroup() {
    NOT_BUILT();
    return {};
}
void SetResultDataGroup(DataGroupType /*type*/) {
    NOT_BUILT();
}
int GetResultId() {
    NOT_BUILT();
    return {};
}
const RewardLines& GetResultItems() {
    NOT_BUILT();
    // The function returns a reference, so the empty list has to be static: a plain local would be
    // gone once the call ends. All callers are given this same object.
    static RewardLines none;
    return none;
}
void SetRewardList(RewardLines /*rewards*/) {
    NOT_BUILT();
}
void ClearRewardLists() {
    NOT_BUILT();
}
void AddRewardLine(const RewardInfo& /*line*/) {
    NOT_BUILT();
}
int GetPendingRewardCount(int /*id*/, bool /*includeListB*/) {
    NOT_BUILT();
    return {};
}
void RegisterPurchaseRewards(const std::string& /*key*/, int /*shopId*/, RewardLines /*rewards*/) {
    NOT_BUILT();
}
const RewardLines* GetPurchaseRewards(const std::string& /*key*/, int /*shopId*/) {
    NOT_BUILT();
    // Null, unlike the empty list of GetResultItems: a pointer can tell no entry from an entry
    // without rewards, so it has to be tested before use.
    return {};
}
void RemovePurchaseRewards(const std::string& /*key*/, int /*shopId*/) {
    NOT_BUILT();
}
void ClearPurchaseRewards() {
    NOT_BUILT();
}
void OnWishLampResultClosed() {
    NOT_BUILT();
}
RewardLines GrantWishLampRewards(int /*zoneId*/, const RewardLines& /*rewards*/, const RewardLines& /*bonusRewards*/) {
    NOT_BUILT();
    // The caller gets an empty list by value, even when both lists passed in hold lines.
    return {};
}
}
