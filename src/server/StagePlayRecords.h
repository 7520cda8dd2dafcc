// The course of the running stage, kept in memory.
#pragma once
#include "protocol/Enums.h"

namespace ServerData {
void EnqueueStagePlayRecord(ingamePlayStateType state); // Init begins a new play
void ClosePlayRecord();                                 // and stores its result
}
