// What the player has to reach before a character can be summoned.
#pragma once
#include "protocol/Enums.h"

namespace Table {
struct SummonQuest {
    characterGetCondition condition = characterGetCondition::None;
    int goal = 0, progress = 0;
    int value = 0;
};
}
