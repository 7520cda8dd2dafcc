// Attendance events and what each day gives: by weeks, or in one list for a month.
#pragma once
#include "protocol/Enums.h"
#include "tables/EventFormType.h"
#include "tables/Table.h"

namespace Table {
struct tb_Attendance {
    int Id = 0;
    ::AttendanceType AttendanceType = ::AttendanceType::None;
    std::string Title, Description;
    ::EventFormType EventFormType = ::EventFormType::Default;
    std::vector<std::string> TitleColor, DescColor, CautionColor;
    COLUMNS(tb_Attendance, Id, AttendanceType, Title, Description, EventFormType, TitleColor, DescColor, CautionColor)
};

struct AttendanceTable : TableOf<&tb_Attendance::Id> {
    const tb_Attendance* TryGetAttendanceById(int id) const { return Find(id); }
};
extern AttendanceTable Attendance;

struct tb_AttendanceReward {
    int Id = 0, GroupId = 0;
    int WeekCount = 0; // 0: of the month.
    int Step = 0;
    ::DataGroupType DataGroupType = ::DataGroupType::None;
    int RewardId = 0, RewardCount = 0;
    std::vector<std::string> RewardDayColor;
    COLUMNS(tb_AttendanceReward, Id, GroupId, WeekCount, Step, DataGroupType, RewardId, RewardCount, RewardDayColor)
};

// Adds two look-ups by GroupId to the base's look-up by Id. Until PostLoad has run, the group
// queries find nothing.
struct AttendanceRewardTable : TableOf<&tb_AttendanceReward::Id> {
    const tb_AttendanceReward* TryGetAttendanceRewardById(int id) const { return Find(id); }
    // Null if the group has no such rows.
    const RowList* TryGetMonthlyRewardsByGroupId(int groupId) const { return months_.Find(groupId); }
    // For a group with both kinds of rows this gives only the weekly ones, all weeks together.
    const RowList* TryGetWeekRewardsByGroupId(int groupId) const { return weeks_.Find(groupId); }
    // Returns a list of its own, as the filtered one isn't stored. The pointers in it still lead
    // to this table's rows. No match gives nullopt, never an empty list.
    std::optional<RowList> TryGetWeekRewardsByGroupIdAndWeekCount(int groupId, int week) const;
    int GetMaxWeekCountByGroupId(int groupId) const;
    void PostLoad() override;

private:
    // They point at the table's rows and don't own them. A row is in exactly one of the two: in
    // months_ if its WeekCount is 0, otherwise in weeks_.
    OrderedMap<int, RowList> months_, weeks_;
};
extern AttendanceRewardTable AttendanceReward;
}
