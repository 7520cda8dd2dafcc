// Why an amount changes: registered before the change, found by its key, consumed by the log of the change.
#pragma once
#include "protocol/Enums.h"

enum class LogKey : int { None = 0 };

struct LogCounterSet {
    LogKey key = LogKey::None;
    MorvLogType logType = MorvLogType::None;
    RewardTableType tableType = RewardTableType::None; // The table whose row is the cause.
    int tableId = 0;
};
