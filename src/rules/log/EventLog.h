// The event log: what became of the messages and changes that the service has sent, by event number.
#pragma once
#include "engine/base/Reflect.h"
#include "userdata/Records.h"
#include <optional>

namespace UserData {
struct SyncEventChangeData {
    std::vector<int> indexs;
    std::vector<bool> indexResults;
    DESCRIBE_RECORD(SyncEventChangeData, void, indexs, indexResults)
};
struct SyncEventMessageConfirmData {
    int messageId = 0;
    int64_t confirmTime = 0;
    DESCRIBE_RECORD(SyncEventMessageConfirmData, void, messageId, confirmTime)
};

std::vector<SyncEventDB> GetSyncEventRows();
const SyncEventDB* GetSyncEventRow(int eventNumber);
std::optional<std::string> GetSyncEventInfo(int eventNumber);
void AddSyncEventRow(int eventNumber, int type, const std::string& info, int64_t time);
void LogChangeResults(const std::vector<int>& indexs, const std::vector<bool>& results);
void LogMessageConfirm(int messageId, int64_t confirmTime);
}

namespace PlayState {
int NextEventNum(); // Also numbers gifts that wait for the player, and requests to the service.
int64_t NextLogSeq();
}
