/*
 * Functions around the pass, its quests and its remaining rewards. Each runs NOT_BUILT(), and
 * those with a result then return an empty initializer. What that means depends on the return
 * type: null for a pointer, 0 for an int, false for a bool and no elements for a vector.
 */
#include "server/PassState.h"
#include "engine/base/Log.h"

namespace ServerData {
const ServerEventDB* GetRunningServerEvent(int /*kind*/) {
    NOT_BUILT();
    // Null here, so a caller has to test the pointer before reading the event.
    return {};
}
const ServerEventDB* GetCurrentPassEvent() {
    NOT_BUILT();
    return {};
}
int GetCurrentPassUniqueId() {
    NOT_BUILT();
    return {};
}
int GetCurrentPassGroup() {
    NOT_BUILT();
    return {};
}
UserData::SyncDataPassEvent* GetPassSyncData() {
    NOT_BUILT();
    // The pointer isn't const, so callers could write through it; they need the null test before
    // writing as well as before reading.
    return {};
}
int GetPassSyncDataGroup() {
    NOT_BUILT();
    return {};
}
UserData::SyncDataPassEvent* GetRunningPassSyncData() {
    NOT_BUILT();
    return {};
}
int GetRunningPassSyncDataGroup() {
    NOT_BUILT();
    return {};
}
bool IsRunningPassUniqueId(int /*uniqueId*/) {
    NOT_BUILT();
    return {};
}
bool IsCurrentPassPurchased() {
    NOT_BUILT();
    return {};
}
bool IsCurrentPassJoined() {
    NOT_BUILT();
    return {};
}
void SetCurrentPassJoined() {
    NOT_BUILT();
}
bool IsPassEndedUnrewarded() {
    NOT_BUILT();
    return {};
}
bool HasCoinsFromOtherPass() {
    NOT_BUILT();
    return {};
}
bool IsQelPass() {
    NOT_BUILT();
    return {};
}
bool IsStaleBattlePassBlock() {
    NOT_BUILT();
    return {};
}
bool IsPassTimeAtLeast(int /*time*/) {
    NOT_BUILT();
    return {};
}
int GetPassCoinGoldValue(int /*coins*/) {
    NOT_BUILT();
    return {};
}
int GetMaxHeart(int /*passUniqueId*/) {
    NOT_BUILT();
    return {};
}
int GetCurrentMaxHeart() {
    NOT_BUILT();
    return {};
}
int GetPassTrialCharacterId() {
    NOT_BUILT();
    return {};
}
bool IsPassTrialCharacter(int /*characterId*/) {
    NOT_BUILT();
    return {};
}
bool IsPassRewardReceived(int /*rewardId*/, bool /*isPaid*/) {
    NOT_BUILT();
    return {};
}
bool HasEnoughPassPoints(morvLogType /*logType*/, int /*rewardId*/) {
    NOT_BUILT();
    return {};
}
int GetRepeatPassPoints() {
    NOT_BUILT();
    return {};
}
RewardLines ClaimPassRewards(int /*passId*/, int /*group*/) {
    NOT_BUILT();
    return {};
}
bool MarkPassRewardReceived(int /*rewardId*/, bool /*isPaid*/, const RewardLines& /*granted*/) {
    NOT_BUILT();
    return {};
}
void ApplyPassStepReward(bool /*isFree*/, int /*step*/, bool /*isGranted*/) {
    NOT_BUILT();
}
void SettleEndedPass() {
    NOT_BUILT();
}
void ResetPassLocalState() {
    NOT_BUILT();
}
void ResetPassTrial() {
    NOT_BUILT();
}
void ResetPassQuestsForNewPass() {
    NOT_BUILT();
}
void ClaimEndedQelPassRewards() {
    NOT_BUILT();
}
bool CutOldPassBlock(const ServerEventDB& /*newEvent*/) {
    NOT_BUILT();
    return {};
}
std::vector<const Table::tb_Quest*> GetTodayPassQuests() {
    NOT_BUILT();
    // An empty list, not null, so a caller can loop over it without a test. The functions below
    // that return a single quest give null instead.
    return {};
}
const Table::tb_Quest* GetPassQuestBySlot(int /*day*/, int /*slot*/, int /*excludedId*/) {
    NOT_BUILT();
    return {};
}
const Table::tb_Quest* DrawTimeAttackQuest(int /*excludedId*/) {
    NOT_BUILT();
    return {};
}
void RefreshTimeAttackQuest(int /*excludedId*/) {
    NOT_BUILT();
}
void ReplaceTimeAttackQuest() {
    NOT_BUILT();
}
void AddRemainReward(RemainRewardType /*remainType*/, DataGroupType /*type*/, int /*id*/, int /*count*/,
                     morvLogType /*logType*/) {
    NOT_BUILT();
}
bool HasRemainReward(RemainRewardType /*remainType*/) {
    NOT_BUILT();
    return {};
}
std::optional<RewardLines> ClaimRemainRewards(RemainRewardType /*remainType*/) {
    NOT_BUILT();
    // For an optional this means no value at all, which differs from a RewardLines that is present
    // but empty. Callers must test it before they take the value.
    return {};
}
void ResetRemainRewards(RemainRewardType /*remainType*/) {
    NOT_BUILT();
}
}
