// Brings the stored state in line with the tables at the start of the game, and gives a new player the first things.
#pragma once
#include <string>

namespace StartChecks {
void Run();
void EnsureNickname();
std::string MakeRandomNickname();
void GrantMissedProfileReward(int questId);
}
