#include "tables/Pass.h"

namespace Table {
const PassRewardTable::RowList* PassRewardTable::TryGetPassRewardsByGroup(int group) const {
    const auto found = byGroup_.find(group);
    return found == byGroup_.end() ? nullptr : &found->second;
}

int PassRewardTable::GetFinalGoalCountByGroup(int group) const {
    if (const RowList* steps = TryGetPassRewardsByGroup(group))
        for (const tb_PassReward* step : *steps)
            if (step->NextId == 0) return step->GoalCount;
    return 0;
}

void PassRewardTable::PostLoad() {
    byGroup_.clear();
    for (const auto& [id, row] : GetRows()) byGroup_[row.Group].push_back(&row);
}
}
