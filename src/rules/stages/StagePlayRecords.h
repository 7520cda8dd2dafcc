// The course of the running stage, kept in memory.
#pragma once
#include "protocol/Enums.h"
#include <string>
#include <vector>

struct StagePlayRecord {
    ingamePlayStateType State;
    int StageId;
    std::string PlayKey;
};

namespace ServerData {
inline std::vector<StagePlayRecord> StagePlayRecords;

void EnqueueStagePlayRecord(ingamePlayStateType state); // Init begins a new play
void ClosePlayRecord();                                 // and stores its result
}
