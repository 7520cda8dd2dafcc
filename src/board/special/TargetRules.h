// What effects may aim at: which cells count for a goal, or for what a gimmick waits for.
#pragma once

class AreaInfo;
enum class ChipElement : int;

namespace Targets {
bool HasNewRules(); // older stages keep those that they were made for
bool IsTargetOf(ChipElement element, const AreaInfo* cell);
}
