// The player's own profile card, and the price of a new name on it.
#pragma once
#include "protocol/Messages.h"

namespace PlayerCards {
PMUserProfileDetail BuildOwn();

int GetNicknameChangePrice(); // The first change is free.
void PayNicknameChange();
}
