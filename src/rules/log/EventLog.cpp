/*
 * Keeps the sync event rows by number, and hands out the numbers for them and for log records.
 * LogChangeResults and LogMessageConfirm pass their data to LogSyncEvent, which turns it into
 * JSON, draws a number with NextEventNum and adds the row. NextEventNum in turn looks into these
 * rows, so that it skips the numbers still in use.
 */
#include "rules/log/EventLog.h"
#include "engine/base/JsonRecord.h"
#include "engine/base/Log.h"
#include "protocol/Enums.h"
#include "userdata/RowCache.h"
#include "userdata/SavedBlock.h"
#include "userdata/UserData.h"
#include "util/TimeStamp.h"

namespace UserData {
namespace {
RowMap<&SyncEventDB::EventNo> syncEvents;

template <class Info> void LogSyncEvent(SyncEventType type, const Info& info) {
    AddSyncEventRow(PlayState::NextEventNum(), int(type), ToJson(info), TimeStamp::GetServerNow());
}
}

std::vector<SyncEventDB> GetSyncEventRows() {
    std::vector<SyncEventDB> rows;
    for (const auto& [number, row] : syncEvents.All()) rows.push_back(row);
    return rows;
}

const SyncEventDB* GetSyncEventRow(int eventNumber) {
    return syncEvents.Find(eventNumber);
}

std::optional<std::string> GetSyncEventInfo(int eventNumber) {
    const SyncEventDB* row = GetSyncEventRow(eventNumber);
    // Copies the text, so the result doesn't depend on the row staying in the map.
    return row ? std::optional(row->Info) : std::nullopt;
}

void AddSyncEventRow(int eventNumber, int type, const std::string& info, int64_t time) {
    // A taken number leaves only this error line behind; nothing is returned, so the caller
    // doesn't learn that its row was dropped.
    if (!syncEvents.Add({eventNumber, type, info, time}))
        Log::Error("event log: number {} is taken, {} is dropped", eventNumber, info);
}

void LogChangeResults(const std::vector<int>& indexs, const std::vector<bool>& results) {
    LogSyncEvent(SyncEventType::SolveChangeUserdata, SyncEventChangeData{indexs, results});
}

void LogMessageConfirm(int messageId, int64_t confirmTime) {
    LogSyncEvent(SyncEventType::MessageConfirm, SyncEventMessageConfirmData{messageId, confirmTime});
}
}

namespace PlayState {
// Numbers come round again, while what bears them may still wait for the player.
static bool IsEventNumUsed(int number) {
    constexpr SyncDataType numbered[] = {SyncDataType::Choice, SyncDataType::HeartPocket, SyncDataType::ServerWork};
    return UserData::GetSyncEventRow(number) || std::ranges::any_of(numbered, [&](SyncDataType kind) {
               return UserData::GetSavedBlock(UserData::MakeSyncKey(kind, number));
           });
}

int NextEventNum() {
    constexpr int lastNumber = 2'000'000'000, firstNumberAgain = 100;
    int number = UserData::GetEventNum();
    // The limit is tested before the addition, so the int can't overflow: after 2'000'000'000
    // comes 100, and if that is in use, 101.
    do number = number < lastNumber ? number + 1 : firstNumberAgain;
    while (IsEventNumUsed(number));
    // Saved only once a free number is found; the next search goes on from it.
    UserData::SetEventNum(number);
    return number;
}

int64_t NextLogSeq() {
    UserData::SetLogSeq(UserData::GetLogSeq() + 1);
    return UserData::GetLogSeq();
}
}
