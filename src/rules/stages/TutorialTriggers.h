// Whether something that happened starts a tutorial.
#pragma once
#include "util/TutorialTrigger.h"

namespace Tutorials {
// The condition stands in the tutorial's row, the value tells what happened.
bool CheckTrigger(TutorialTrigger trigger, std::string_view condition, std::string_view value);
}
