// What the player has to reach before a character can be summoned.
#pragma once
#include "protocol/Enums.h"

namespace Table {
struct SummonQuest {
    characterGetCondition Condition = characterGetCondition::None;
    int Target = 0, Progress = 0; // Met once Progress reaches Target.
    int Value = 0;
};
}
