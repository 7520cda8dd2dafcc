// How a season's pass ends, and the next one begins.
#pragma once
#include "userdata/RewardInfo.h"

struct ServerEventDB;

namespace Passes {
int GetCoinGoldValue(int coins);
int GetGoldAtEnd(); // The gold that the remaining medals are worth.

RewardLines ClaimAllQuests(); // Those of past periods, too.
RewardLines SettleEnded();    // Grants everything that was earned, and starts the pass that was waiting.
void LeaveOld();              // Call it once the old pass is settled.
void Begin();                 // Starts new quests, and restores what was settled too early by a fast clock.
void ResetLocalState();
void ResetTrial();
bool CutOldBlock(const ServerEventDB& newEvent); // True if the old pass is still held.
}
