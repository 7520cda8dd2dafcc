/*
 * Sorts the attendance rewards into monthly and weekly lists by group when they are loaded, and
 * answers questions about weeks from the weekly lists.
 */
#include "tables/Attendance.h"

Table::AttendanceTable Table::Attendance;
Table::AttendanceRewardTable Table::AttendanceReward;

namespace Table {
std::optional<AttendanceRewardTable::RowList>
AttendanceRewardTable::TryGetWeekRewardsByGroupIdAndWeekCount(int groupId, int week) const {
    RowList found;
    if (const RowList* rows = weeks_.Find(groupId))
        std::ranges::copy_if(*rows, std::back_inserter(found),
                             [&](const tb_AttendanceReward* row) { return row->WeekCount == week; });
    return found.empty() ? std::nullopt : std::optional(found);
}

// Weeks 1, 1 and 2 give 2, and a group without weekly rows gives 0. The starting value only shows
// if every week count is negative.
int AttendanceRewardTable::GetMaxWeekCountByGroupId(int groupId) const {
    const RowList* rows = weeks_.Find(groupId);
    if (!rows) return 0;
    int last = months_.Contains(groupId) ? 0 : rows->front()->WeekCount;
    for (const tb_AttendanceReward* row : *rows) last = std::max(last, row->WeekCount);
    return last;
}

void AttendanceRewardTable::PostLoad() {
    // The old lists point at rows of the earlier load, so they go before new ones are added.
    months_.Clear();
    weeks_.Clear();
    for (const auto& [id, row] : GetRows()) (row.WeekCount == 0 ? months_ : weeks_)[row.GroupId].push_back(&row);
}
}
