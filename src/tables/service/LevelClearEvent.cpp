/*
 * Groups the rows when the table loads and answers questions about a group from the two ends of
 * its sorted list, so both getters need PostLoad to have run.
 */
#include "tables/service/LevelClearEvent.h"

Table::LevelClearEventTable Table::LevelClearEvent;

namespace Table {
EventFormType LevelClearEventTable::GetEventFormTypeByGroupId(int groupId) const {
    const RowList* steps = byGroup_.Find(groupId);
    return steps ? steps->front()->EventFormType : EventFormType::Default;
}

int LevelClearEventTable::GetLastClearCountByGroupId(int groupId) const {
    const RowList* steps = byGroup_.Find(groupId);
    return steps ? steps->back()->ClearCount : 0;
}

void LevelClearEventTable::PostLoad() {
    byGroup_ = GroupBy(&tb_LevelClearEvent::GroupId);
    // Sorting by Id is what makes front() the first step and back() the last.
    for (auto& [group, steps] : byGroup_) std::ranges::sort(steps, {}, &tb_LevelClearEvent::Id);
}
}
