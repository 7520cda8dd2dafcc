// The whole state of a player, as the game service sends it.
#pragma once
#include "protocol/Messages.h"

namespace UserData {
void ApplyUserGameData(const PMUserGameData& data);       // replaces account, money and stage progress
bool ApplyUserDataChange(const PMUserDataChange& change); // false: expired, or taken before
}
