// The note of the stage being played. If the game dies, the next start finds it: it reports the interrupted play, or
// records the win.
#pragma once
#include "rules/plays/StageClear.h"
#include "userdata/SmallRecords.h"

namespace UserData {
// The note of a stage that is won, until its result is stored.
struct IngameWinInfo : IngameStartInfo {
    std::string playKey;
    WonPlay play;
    DESCRIBE_RECORD(IngameWinInfo, IngameStartInfo, playKey, play)
};

void SaveIngameStartNote(int stage, int time, IngameType type);
void SaveIngameWinNote(const std::string& playKey, const WonPlay& play); // In place of the start's.
std::optional<IngameStartInfo> GetIngameStartNote();
std::optional<IngameWinInfo> GetIngameWinNote(); // None if the stage isn't won.
bool HasIngameStartNote();
void ClearIngameStartNote();
void ClearStaleIngameStartNote();
}
