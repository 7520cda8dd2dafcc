// The course of the running stage, kept in memory.
#pragma once
#include "protocol/Enums.h"
#include <string>
#include <vector>

struct StagePlayRecord {
    IngamePlayStateType state;
    int stageId;
    std::string playKey;
};

namespace Stages {
inline std::vector<StagePlayRecord> PlayRecords;

void EnqueuePlayRecord(IngamePlayStateType state); // Init begins a new play.
void ClosePlayRecord();                            // Stores the result of the play.
}
