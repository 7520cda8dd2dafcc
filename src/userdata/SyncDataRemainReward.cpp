/*
 * Keeps no reward it is given: a lookup by id gives null, the full list is empty, and the add, sum
 * and reset methods run NOT_BUILT() and leave their arguments alone.
 */
#include "userdata/SyncDataRemainReward.h"
#include "engine/base/Log.h"

namespace UserData {
SyncDataRemainReward::SyncDataRemainReward(int /*id*/) {
    NOT_BUILT();
}
SyncDataRemainReward* SyncDataRemainReward::GetSyncDataRemainReward(int /*id*/) {
    NOT_BUILT();
    return {};
}
// The vector is returned by value, and being empty rather than null it can be looped over without
// a test.
std::vector<SyncDataRemainReward*> SyncDataRemainReward::GetAllRemainReward() {
    NOT_BUILT();
    return {};
}
void SyncDataRemainReward::AddRemainReward(RemainRewardType /*remainType*/, DataGroupType /*type*/, int /*id*/,
                                           int /*count*/, morvLogType /*logType*/, int /*eventId*/) {
    NOT_BUILT();
}
void SyncDataRemainReward::ResetRemainRewardData() {
    NOT_BUILT();
}
void SyncDataRemainReward::CheckUpdateSyncDataDifference(SyncDataBase& /*serverData*/) {
    NOT_BUILT();
}
void SyncDataRemainReward::AddRemainRewardData(const SimpleRewardInfo& /*reward*/) {
    NOT_BUILT();
}
void SyncDataRemainReward::SumRemainRewardData(const SimpleRewardInfo& /*reward*/) {
    NOT_BUILT();
}
}
