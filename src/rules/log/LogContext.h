// Why an amount changes: registered before the change, found by its key, consumed by the log of the change.
#pragma once
#include "protocol/Enums.h"

enum class LogKey : int { None = 0 };

struct LogCounterSet {
    LogKey Key = LogKey::None;
    morvLogType LogType = morvLogType::None;
    rewardTableType TableType = rewardTableType::None; // the table whose row is the cause
    int TableId = 0;
};
