/*
 * Runs NOT_BUILT() in each function and answers queries with empty values, whatever the arguments
 * are. Single rows come back as null, lists and maps without entries, and yes-or-no questions as
 * false. The functions that add, remove or log store nothing, so a query after them answers the
 * same as before.
 */
#include "userdata/KeyedRecords.h"
#include "engine/base/Log.h"
#include "userdata/RewardInfo.h"

namespace UserData {
const std::map<int64_t, ReddotDB>& GetReddots() {
    NOT_BUILT();
    // Static because the map is returned by reference and must still exist after the call. The
    // other functions here that return a reference do the same.
    static std::map<int64_t, ReddotDB> none;
    return none;
}
const ReddotDB* GetReddot(reddotType /*type*/, int /*id*/) {
    NOT_BUILT();
    return {};
}
bool HasReddot(reddotType /*type*/, int /*id*/) {
    NOT_BUILT();
    return {};
}
bool HasReddotOfType(reddotType /*type*/) {
    NOT_BUILT();
    return {};
}
void AddReddot(reddotType /*type*/, int /*id*/) {
    NOT_BUILT();
}
void RemoveReddot(reddotType /*type*/, int /*id*/) {
    NOT_BUILT();
}
void LoadSyncEventRows() {
    NOT_BUILT();
}
std::vector<SyncEventDB> GetSyncEventRows() {
    NOT_BUILT();
    return {};
}
const SyncEventDB* GetSyncEventRow(int /*eventNumber*/) {
    NOT_BUILT();
    return {};
}
// The result is an empty optional, which is not the same as a row whose info is an empty text.
// Check it before reading the value.
std::optional<std::string> GetSyncEventInfo(int /*eventNumber*/) {
    NOT_BUILT();
    return {};
}
void AddSyncEventRow(int /*eventNumber*/, int /*type*/, const std::string& /*info*/, int64_t /*time*/) {
    NOT_BUILT();
}
void LogChangeResults(const std::vector<int>& /*indexs*/, const std::vector<bool>& /*results*/) {
    NOT_BUILT();
}
void LogMessageConfirm(int /*messageId*/, int64_t /*confirmTime*/) {
    NOT_BUILT();
}
const std::vector<SyncDataChoice*>& GetPendingChoices() {
    NOT_BUILT();
    static std::vector<SyncDataChoice*> none;
    return none;
}
void AddPendingChoice(SyncDataChoice& /*choice*/) {
    NOT_BUILT();
}
void RemovePendingChoice(int /*choiceId*/) {
    NOT_BUILT();
}
void ClearPendingChoices() {
    NOT_BUILT();
}
// An empty optional means that there is no result at all; a list without rewards would be a
// different answer.
std::optional<std::vector<RewardInfo>> ReceiveChoiceReward(int /*choiceId*/, int /*characterId*/,
                                                           morvLogType /*logType*/) {
    NOT_BUILT();
    return {};
}
bool AddHeartHelper(const std::string& /*accountId*/) {
    NOT_BUILT();
    return {};
}
std::vector<std::string> GetHeartHelpers() {
    NOT_BUILT();
    return {};
}
void SaveIngameStartNote(int /*stage*/, int /*time*/, IngameType /*type*/) {
    NOT_BUILT();
}
// Agrees with HasIngameStartNote, which returns false: there is no note to read.
std::optional<IngameStartInfo> GetIngameStartNote() {
    NOT_BUILT();
    return {};
}
bool HasIngameStartNote() {
    NOT_BUILT();
    return {};
}
void ClearIngameStartNote() {
    NOT_BUILT();
}
void ClearStaleIngameStartNote() {
    NOT_BUILT();
}
const std::map<int, FriendDB>& GetFriendRows() {
    NOT_BUILT();
    static std::map<int, FriendDB> none;
    return none;
}
// Null matches the empty map of GetFriendRows. Callers must check the pointer before using the
// row.
const FriendDB* GetFriendRow(int /*stageId*/) {
    NOT_BUILT();
    return {};
}
const ZoneNpcDB* GetZoneNpcRow(int64_t /*id*/) {
    NOT_BUILT();
    return {};
}
const ZoneFieldUserDB* GetZoneFieldRow(int64_t /*id*/) {
    NOT_BUILT();
    return {};
}
void SetZoneFieldInfo(int64_t /*id*/, const std::string& /*info*/) {
    NOT_BUILT();
}
bool HasQuestRewardToReceive(QuestTitleType /*title*/) {
    NOT_BUILT();
    return {};
}
}
