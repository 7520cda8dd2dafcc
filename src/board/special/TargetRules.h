// The targets of effects: cells that count for a goal, or for a gimmick that waits.
#pragma once
#include <vector>

class AreaInfo;
enum class ChipElement : int;

namespace Targets {
bool HasNewRules(); // Older stages keep the rules that they were made for.
bool IsTargetOf(ChipElement element, const AreaInfo* cell);
std::vector<ChipElement> GetConditionElements(); // What curtains and bottles wait for.
}
