// Ids and values that have a meaning of their own, for all of the game.
#pragma once
#include <string>

namespace Texts {
inline const std::string DefaultText; // The empty text, returned where there is none.
}

namespace Stages {
constexpr int NightIdOffset = 1'000'000; // The night version of a stage has the stage's id plus this.
constexpr int UnlimitedCount = -999;     // The number of tickets while an unlimited buff runs.

constexpr int ToBaseId(int stageId) {
    return stageId < NightIdOffset ? stageId : stageId - NightIdOffset;
}
}

namespace Characters {
constexpr int DefaultId = 100'100;
constexpr int GetGroupId(int id) {
    return id / 100 * 100;
}
constexpr int MakeLevelId(int grade, int level) {
    return grade * 100 + level;
}
}
