/*
 * Collects the rows by group and event at load, then finds rewards in those lists by number or by
 * the grade that a value falls into. A grade lookup first reduces the list to one row per grade,
 * highest Sum first, and walks down it. The lists keep pointers to the table's rows.
 */
#include "tables/service/RankReward.h"

Table::RankRewardTable Table::RankReward;

namespace Table {
const RankRewardTable::RowList* RankRewardTable::TryGetRankRewardsByGroupAndEventType(int group,
                                                                                      EventType event) const {
    const auto found = byGroupAndEvent_.find({group, event});
    return found == byGroupAndEvent_.end() ? nullptr : &found->second;
}

const tb_RankReward* RankRewardTable::TryGetRankRewardByNumber(int group, EventType event, int number) const {
    if (const RowList* rows = TryGetRankRewardsByGroupAndEventType(group, event))
        for (const tb_RankReward* row : *rows)
            if (row->Number == number) return row;
    return nullptr;
}

RankRewardTable::RowList RankRewardTable::GetGradeRewards(EventType event, int group) const {
    RowList grades;
    const RowList* rows = TryGetRankRewardsByGroupAndEventType(group, event);
    if (!rows) return grades;
    for (const tb_RankReward* row : *rows) {
        // Several rows may share a grade; the first one met stands for it, and its Sum is the one
        // compared later.
        const bool isKnown =
            std::ranges::any_of(grades, [&](const tb_RankReward* other) { return other->Grade == row->Grade; });
        if (row->Grade != 0 && !isKnown) grades.push_back(row);
    }
    // TryGetGradeRewardByValue depends on this falling order.
    std::ranges::stable_sort(grades, std::greater(), &tb_RankReward::Sum);
    return grades;
}

// A grade reaches up to its own threshold, from that of the next lower one.
const tb_RankReward* RankRewardTable::TryGetGradeRewardByValue(EventType event, int group, int value) const {
    const RowList grades = GetGradeRewards(event, group);
    if (value <= 0 || grades.empty()) return nullptr;
    // The lower bound is inclusive. With Sums of 300, 200 and 100, a value of 200 gives the row of
    // 300, 199 gives that of 200, and 50 falls through to the last. A value above 300 also gives
    // the first row.
    for (size_t i = 0; i + 1 < grades.size(); ++i)
        if (grades[i + 1]->Sum <= value) return grades[i];
    return grades.back();
}

void RankRewardTable::PostLoad() {
    byGroupAndEvent_.clear();
    for (const auto& [id, row] : GetRows()) byGroupAndEvent_[{row.Group, row.EventType}].push_back(&row);
}
}
