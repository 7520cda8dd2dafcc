/*
 * Gives access to the cached ServerEventDB rows and tells whether an event is running at the
 * current server time. Lookups go through the one RowMap below: LoadServerEvents fills it,
 * GetServerEventDB finds a row, and GetActiveServerEventDB adds the time check. The functions that
 * take messages or wish lamp values run NOT_BUILT() and, where they have a result, return an empty
 * one.
 */
#include "userdata/ServiceData.h"
#include "engine/base/Log.h"
#include "protocol/PCommon.pb.h"
#include "userdata/RowCache.h"
#include "util/TimeStamp.h"

namespace UserData {
namespace {
// Keyed by the Key member of the row, the same key that the lookups below take.
RowMap<&ServerEventDB::Key> serverEvents;
}

void ApplyUserGameData(const PMUserGameData& /*data*/) {
    NOT_BUILT();
}
bool ApplyUserDataChange(const PMUserDataChange& /*change*/) {
    NOT_BUILT();
    return {};
}
std::string BuildWishLampCharactersJson(const PMWishLamp& /*lamp*/) {
    NOT_BUILT();
    return {};
}
void SetWishLampServerState(const PMWishLamp& /*lamp*/) {
    NOT_BUILT();
}
// The empty result is a null pointer, so callers have to test it before use.
std::unique_ptr<PMWishLamp> GetWishLampServerState() {
    NOT_BUILT();
    return {};
}
void ClearWishLampServerState() {
    NOT_BUILT();
}
void SetWishLampProgress(const PMWishLamp& /*lamp*/) {
    NOT_BUILT();
}
void ClearWishLampProgress() {
    NOT_BUILT();
}
void SetWishLampCharacter(int /*slot*/, int /*characterId*/) {
    NOT_BUILT();
}
const std::map<int64_t, ServerEventDB>& GetServerEvents() {
    return serverEvents.All();
}
void LoadServerEvents() {
    serverEvents.Load();
}
const ServerEventDB* GetServerEventDB(int64_t key) {
    return serverEvents.Find(key);
}
// Null covers both an unknown key and an event outside its time, so a caller that must tell them
// apart needs GetServerEventDB.
const ServerEventDB* GetActiveServerEventDB(int64_t key) {
    const auto* event = GetServerEventDB(key);
    const int64_t now = TimeStamp::GetServerNow();
    // Both ends belong to the event: with StartTime 100 and EndTime 200 it is active at 100 and at
    // 200, but not at 99 or 201. CloseTime plays no part here. The test for null comes first
    // because the times are read through the pointer.
    return event && event->StartTime <= now && now <= event->EndTime ? event : nullptr;
}
ServerEventDB ServerEventFromMessage(const PMServerEvent& /*message*/) {
    NOT_BUILT();
    return {};
}
const ServerEventDB& StoreServerEvent(const PMServerEvent& /*message*/) {
    NOT_BUILT();
    // The result is a reference, so it needs an object that outlives the call. All callers share
    // this one.
    static ServerEventDB none;
    return none;
}
void ApplyServerEvent(const PMServerEvent& /*message*/) {
    NOT_BUILT();
}
std::vector<const ServerEventDB*> GetRunningPeriodShopEvents() {
    NOT_BUILT();
    return {};
}
void StartServerEventTimers() {
    NOT_BUILT();
}
int64_t GetEventBlockKey(const ServerEventDB& /*event*/) {
    NOT_BUILT();
    return {};
}
void CreateEventBlock(const ServerEventDB& /*event*/) {
    NOT_BUILT();
}
void AddEventScore(const ServerEventDB& /*event*/, int /*score*/, int /*stage*/) {
    NOT_BUILT();
}
void AddClearEventScores(IngameType /*type*/, int /*stage*/) {
    NOT_BUILT();
}
bool JoinRankEvent(int /*leagueUniqueId*/, int64_t /*key*/, const std::string& /*rankKey*/, int /*lastTime*/) {
    NOT_BUILT();
    return {};
}
}
