// The client log: statistics of the stage being played, the contexts that say why goods change, and one record for each
// logged action of the player. Finished records are kept for a while, for developers to read.
#pragma once
#include "rules/log/LogContext.h"
#include "userdata/LogD.h"
#include <deque>
#include <optional>

namespace ClientLogManager {
void Initialize();

// ---- Statistics of the running stage, by the names of StageLogKeys ----

int GetCounter(std::string_view key);
void AddCounter(std::string_view key, int amount);
void SetCounter(std::string_view key, int value);
void SetStatText(std::string_view key, std::string_view value); // The text is kept in small letters.
std::string GetStatText(std::string_view key);
void Clear();

// ---- Contexts: made before goods change, consumed by the log of the change ----

LogCounterSet CreateLogContext(MorvLogType logType, RewardTableType tableType = RewardTableType::None, int tableId = 0);
LogKey NewKey(MorvLogType logType, RewardTableType tableType = RewardTableType::None, int tableId = 0); // Of a new one.
std::optional<LogCounterSet> FindLogContext(LogKey key);
std::optional<LogCounterSet> TakeLogContext(LogKey key);
std::optional<LogCounterSet> TakeCheckedLogContext(LogKey key, MorvLogType logType);
LogCounterSet CopyLogContext(const LogCounterSet& context);
LogCounterSet CopyLogContextType(const LogCounterSet& context);

// ---- Records ----

LogD NewLogRecord(LogId id);
const std::deque<LogD>& GetFinishedRecords();     // The last ones, oldest first.
std::string ToText(const LogD& record);           // Lists the columns that aren't empty, for developers.
void WriteBuilderLog(const std::string& command); // A developer's command.
}
