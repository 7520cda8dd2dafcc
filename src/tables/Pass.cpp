/*
 * Finds how many medals complete a pass: the goal of the step that has no next one.
 */
#include "tables/Pass.h"

Table::PassTable Table::Pass;
Table::PassRewardTable Table::PassReward;

namespace Table {
int PassRewardTable::GetFinalGoalCountByGroup(int group) const {
    if (const RowList* steps = TryGetPassRewardsByGroup(group))
        for (const tb_PassReward* step : *steps)
            if (step->NextId == 0) return step->GoalCount;
    return 0;
}
}
