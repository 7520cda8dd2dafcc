/*
 * Gathers the active collection rows into groups when they are loaded. The head row gives a group
 * its title and reward, and its id goes into the list that is shown.
 */
#include "tables/Collection.h"

Table::CollectionTable Table::Collection;

namespace Table {
void CollectionTable::PostLoad() {
    groups_.Clear();
    groupIds_.clear();
    for (const auto& [id, row] : GetRows()) {
        if (!row.Active) continue;
        CollectionGroup& group = groups_[row.GroupId];
        if (row.IsHead()) {
            groupIds_.push_back(id);
            if (group.Members.empty())
                group = {id, row.TitleLocale, row.RewardDataGroupType, row.RewardID, row.RewardCount, {}};
        }
        group.Members.push_back(&row);
    }
    // Heads with the same OrderId keep the order of the rows.
    std::ranges::stable_sort(groupIds_, {}, [this](int id) { return Find(id)->OrderId; });
}
}
