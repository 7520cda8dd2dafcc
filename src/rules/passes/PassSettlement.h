// How a season's pass ends, and the next one begins.
#pragma once
#include "userdata/RewardInfo.h"

struct ServerEventDB;

namespace Passes {
int GetCoinGoldValue(int coins);
int GetGoldAtEnd(); // The gold that the remaining medals are worth.

RewardLines ClaimAllQuests();              // Those of past periods, too.
RewardLines SettleEnded();                 // Grants everything that was earned, and starts the pass that was waiting.
void BeginRun(const ServerEventDB& event); // Refused while the player still holds the old pass.
void ResetLocalState();
void ResetTrial();
}
