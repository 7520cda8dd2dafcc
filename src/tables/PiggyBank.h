// The steps of the piggy bank.
#pragma once
#include "tables/Table.h"

namespace Table {
struct tb_PiggyBank {
    int Id = 0, GroupId = 0;
    int Step = 0;          // Counts from 1.
    int StepGoalCount = 0; // The most that the step takes.
    COLUMNS(tb_PiggyBank, Id, GroupId, Step, StepGoalCount)
};

struct PiggyBankTable : TableOf<&tb_PiggyBank::Id> {
    const tb_PiggyBank* TryGetPiggyBankByGroupAndStep(int groupId, int step) const {
        // Walks the rows until group and step both match; a pair that no row has ends in null, as
        // with a step past the group's last.
        for (const auto& [id, row] : GetRows())
            if (row.GroupId == groupId && row.Step == step) return &row;
        return nullptr;
    }
    // Counts the rows of the group whatever their Step, so an unknown group gives 0.
    int GetStepCountByGroup(int groupId) const {
        return int(
            std::ranges::count_if(GetRows(), [&](const auto& entry) { return entry.second.GroupId == groupId; }));
    }
};
extern PiggyBankTable PiggyBank;
}
