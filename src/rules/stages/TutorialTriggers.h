// Which tutorials are due after something that happened.
#pragma once
#include "util/TutorialTrigger.h"

namespace Table {
struct tb_Tutorial;
}

namespace Tutorials {
// The condition stands in the tutorial's row, the value tells what happened.
bool CheckTrigger(TutorialTrigger trigger, std::string_view condition, std::string_view value);
bool IsTutorialCompleted(int id);
// Those that must come in their order are first.
std::vector<const Table::tb_Tutorial*> FindDue(TutorialTrigger trigger, std::string_view value);

// Of those that wait for the player to come as far as he is now.
bool HasStageProgressTutorial();
bool RaiseStageProgressTriggers(); // false: none is due
}
