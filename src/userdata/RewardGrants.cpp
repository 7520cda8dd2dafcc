#include "userdata/RewardGrants.h"
#include "engine/base/Log.h"

namespace RewardManager {
RewardLines GiveReward(DataGroupType /*type*/, int /*id*/, int /*count*/, morvLogType /*logType*/, LogKey /*key*/,
                       int /*choice*/) {
    NOT_BUILT();
    return {};
}
RewardLines GrantPackageRows(const std::vector<int>& /*rowIds*/, morvLogType /*logType*/, LogKey /*key*/) {
    NOT_BUILT();
    return {};
}
void GrantCharacterParts(int /*characterId*/, int /*count*/, morvLogType /*logType*/, RewardLines& /*granted*/,
                         bool /*isRandom*/) {
    NOT_BUILT();
}
void GrantBuff(int /*buffId*/, int /*count*/, morvLogType /*logType*/, RewardLines* /*granted*/, LogKey /*key*/) {
    NOT_BUILT();
}
bool GiveCharacter(int /*id*/, morvLogType /*logType*/, const std::optional<LogCounterSet>& /*context*/) {
    NOT_BUILT();
    return {};
}
bool GiveProfile(int /*id*/, morvLogType /*logType*/, const std::optional<LogCounterSet>& /*context*/) {
    NOT_BUILT();
    return {};
}
SplitParts SplitSurplusCharacterParts(int /*characterId*/, int /*count*/) {
    NOT_BUILT();
    return {};
}
bool HasReward(DataGroupType /*type*/, int /*id*/, int /*count*/) {
    NOT_BUILT();
    return {};
}
bool HasGrantedReward() {
    NOT_BUILT();
    return {};
}
bool ApplyPassPurchase() {
    NOT_BUILT();
    return {};
}
bool ApplyPassPurchaseWithReward() {
    NOT_BUILT();
    return {};
}
void EndPass() {
    NOT_BUILT();
}
bool HasCurrentPass() {
    NOT_BUILT();
    return {};
}
}
