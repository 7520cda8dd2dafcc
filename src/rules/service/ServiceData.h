// The whole state of a player, as the game service sends and gets it.
#pragma once
#include "protocol/Messages.h"

namespace UserData {
void ApplyUserGameData(const PMUserGameData& data);       // Replaces account, money and stage progress.
bool ApplyUserDataChange(const PMUserDataChange& change); // False if it has expired or was applied before.
}

namespace PlayState {
PMUserBrief BuildUserBrief();
PMUserGameData BuildUserGameData();
void Clear(); // Forgets everything about the player.
}
