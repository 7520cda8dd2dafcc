// Which lessons are due after something that happened.
#pragma once
#include "util/TutorialTrigger.h"

namespace Table {
struct tb_Tutorial;
}

namespace Tutorials {
// The condition is in the lesson's row, the value says what happened.
bool CheckTrigger(TutorialTrigger trigger, std::string_view condition, std::string_view value);
bool IsTutorialCompleted(int id);
// Those that must come in their order are first.
std::vector<const Table::tb_Tutorial*> FindDue(TutorialTrigger trigger, std::string_view value);

// These concern lessons that wait for the stage that the player has reached now.
bool HasStageProgressTutorial();
bool RaiseStageProgressTriggers(); // False if none is due.
}
