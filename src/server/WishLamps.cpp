/*
 * Functions for wish lamps. Each runs NOT_BUILT(), and those with a result return an empty
 * initializer: null for a lamp or a cost, 0 for minutes, false for the payment.
 */
#include "server/WishLamps.h"
#include "engine/base/Log.h"

int WishLamp::GetRemainMinute() const {
    NOT_BUILT();
    return {};
}
namespace ServerData {
const WishLamp* TryGetWishLampByTeamId(int /*teamId*/) {
    NOT_BUILT();
    // Null, so callers have to test it before they read the lamp.
    return {};
}
const WishLamp* TryGetWishLampByZoneId(int /*zoneId*/) {
    NOT_BUILT();
    return {};
}
std::vector<WishLamp> GetWishLamps() {
    NOT_BUILT();
    // The list is returned by value; changing it or its lamps changes only the caller's copy.
    return {};
}
void LoadWishLamp() {
    NOT_BUILT();
}
void StoreWishLamp(const PMWishLamp& /*lamp*/) {
    NOT_BUILT();
}
void SaveWishLamp(const PMWishLamp& /*lamp*/) {
    NOT_BUILT();
}
void ClearWishLamps() {
    NOT_BUILT();
}
void ClearWishLampsAfterReward() {
    NOT_BUILT();
}
void DropWishLamp() {
    NOT_BUILT();
}
void StartWishLamp(int /*teamId*/, int /*areaStarCount*/, const std::vector<WishLampCharacter>& /*characters*/,
                   int /*zoneId*/) {
    NOT_BUILT();
}
void ApplyWishLampWork(serverWorkType /*work*/) {
    NOT_BUILT();
}
int EndWishLampNow() {
    NOT_BUILT();
    // 0 minutes, the same number a lamp with no time left would give.
    return {};
}
bool PayInstantCompletion(int /*now*/, int /*minutes*/) {
    NOT_BUILT();
    return {};
}
const Table::tb_CompleteCost* GetWishLampCompleteCost(int /*minutes*/) {
    NOT_BUILT();
    return {};
}
void OpenWishLampResult(int /*zoneId*/) {
    NOT_BUILT();
}
void LogWishLampReward(const std::vector<RewardInfo>& /*rewards*/) {
    NOT_BUILT();
}
}
