/*
 * Answers that no row is rewarded, and keeps no mark: lookups give null, false or an empty list,
 * and SetRewarded(), ResetRewarded() and RemoveRewarded() run NOT_BUILT() without using the row
 * id.
 */
#include "userdata/SyncDataStarAdventure.h"
#include "engine/base/Log.h"

namespace UserData {
SyncDataStarAdventure::SyncDataStarAdventure(int /*id*/) {
    NOT_BUILT();
}
SyncDataStarAdventure* SyncDataStarAdventure::GetSyncDataStarAdventure(int /*id*/) {
    NOT_BUILT();
    return {};
}
std::vector<SyncDataStarAdventure*> SyncDataStarAdventure::GetAllPointRewardInfo() {
    NOT_BUILT();
    return {};
}
RewardStateType SyncDataStarAdventure::CheckAbleReceiveReward(int /*rowId*/) {
    NOT_BUILT();
    return {};
}
void SyncDataStarAdventure::SetRewarded(int /*rowId*/, morvLogType /*logType*/, LogKey /*key*/) {
    NOT_BUILT();
}
void SyncDataStarAdventure::ResetRewarded(int /*rowId*/) {
    NOT_BUILT();
}
bool SyncDataStarAdventure::GetRewarded(int /*rowId*/) const {
    NOT_BUILT();
    return {};
}
// False, and GetRewarded() for the same row is false afterwards too, so the result can't tell a
// new row from one added before.
bool SyncDataStarAdventure::AddRewarded(int /*rowId*/) {
    NOT_BUILT();
    return {};
}
void SyncDataStarAdventure::CheckRewardigration() {
    NOT_BUILT();
}
void SyncDataStarAdventure::CheckValidation() {
    NOT_BUILT();
}
void SyncDataStarAdventure::CheckUpdateSyncDataDifference(SyncDataBase& /*serverData*/) {
    NOT_BUILT();
}
void SyncDataStarAdventure::RemoveRewarded(int /*rowId*/) {
    NOT_BUILT();
}
}
