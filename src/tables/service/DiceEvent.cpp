/*
 * Splits the reward rows on loading into boards, gauges and draws, each by group, and answers
 * questions about one group from these lists. The lists hold pointers to the table's rows, so
 * PostLoad must rebuild them whenever the rows change. Most look-ups go through FirstWith, which
 * takes the first row that passes a test.
 */
#include "tables/service/DiceEvent.h"

Table::DiceEventTable Table::DiceEvent;
Table::DiceEventRewardTable Table::DiceEventReward;

namespace Table {
namespace {
// Null rows mean that the group has none of this kind, which gives null like a search without a
// match.
template <class Test> const tb_DiceEventReward* FirstWith(const DiceEventRewardTable::RowList* rows, const Test& test) {
    if (rows)
        for (const tb_DiceEventReward* row : *rows)
            if (test(*row)) return row;
    return nullptr;
}
auto HasStep(int step) {
    // The step is captured by value, since the test outlives this call.
    return [step](const tb_DiceEventReward& row) { return row.Step == step; };
}
}

int DiceEventRewardTable::GetBoardCountByGroupId(int groupId) const {
    const RowList* board = boards_.Find(groupId);
    return board ? int(board->size()) : 0;
}

const tb_DiceEventReward* DiceEventRewardTable::TryGetBoardRewardByGroupIdAndStep(int groupId, int step) const {
    return FirstWith(boards_.Find(groupId), HasStep(step));
}
const tb_DiceEventReward* DiceEventRewardTable::TryGetGageRewardByGroupIdAndStep(int groupId, int step) const {
    return FirstWith(gauges_.Find(groupId), HasStep(step));
}
// Any row passes, so this is the group's first one; nothing is drawn here.
const tb_DiceEventReward* DiceEventRewardTable::TryGetRandomRewardByGroupId(int groupId) const {
    return FirstWith(draws_.Find(groupId), [](const auto&) { return true; });
}
const tb_DiceEventReward* DiceEventRewardTable::TryGetLastGageRewardByGroupId(int groupId) const {
    const RowList* gauge = gauges_.Find(groupId);
    if (!gauge) return nullptr;
    // A list is only created together with its first row, so it is never empty and the result can
    // be dereferenced. Of equal steps the first row wins.
    return *std::ranges::max_element(*gauge, {}, &tb_DiceEventReward::Step);
}
const tb_DiceEventReward* DiceEventRewardTable::TryGetCharacterGageRewardByGroupId(int groupId) const {
    return FirstWith(gauges_.Find(groupId),
                     [](const auto& row) { return row.DataGroupType == DataGroupType::Character; });
}
// BoardLast rows lie among the boards, because PostLoad puts everything there that is neither
// Gauge nor Random.
const tb_DiceEventReward* DiceEventRewardTable::TryGetLastBoardRewardByGroupId(int groupId) const {
    return FirstWith(boards_.Find(groupId),
                     [](const auto& row) { return row.DiceRewardType == DiceEventRewardType::BoardLast; });
}

void DiceEventRewardTable::PostLoad() {
    boards_.Clear();
    gauges_.Clear();
    draws_.Clear();
    for (const auto& [id, row] : GetRows()) {
        using enum DiceEventRewardType;
        auto& place = row.DiceRewardType == Gauge ? gauges_ : row.DiceRewardType == Random ? draws_ : boards_;
        place[row.GroupId].push_back(&row);
    }
}
}
