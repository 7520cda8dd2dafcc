// The quests that the player has to reach before a friend can be invited.
#pragma once
#include "protocol/Enums.h"

namespace Table {
struct SummonQuest {
    CharacterGetCondition Condition = CharacterGetCondition::None;
    int Target = 0, Progress = 0; // Met once Progress reaches Target.
    int Value = 0;
};
}
