/*
 * Prepares sorted lists of contributions and emblem ids after a load, and finds the reward whose
 * range holds a number of points. PostLoad clears its lists first, so that another load leaves no
 * old rows or ids in them.
 */
#include "tables/GuildContribution.h"

Table::GuildContributionTable Table::GuildContribution;
Table::GuildContributionRewardTable Table::GuildContributionReward;
Table::GuildEmblemTable Table::GuildEmblem;

namespace Table {
void GuildContributionTable::PostLoad() {
    sorted_.clear();
    for (const auto& [id, row] : GetRows()) sorted_.push_back(&row);
    // The sort is stable, so deeds with equal points stay in table order.
    std::ranges::stable_sort(sorted_, std::greater(), &tb_GuildContribution::Point);
}

const tb_GuildContributionReward* GuildContributionRewardTable::TryGetGuildContributionRewardByPoint(int points) const {
    // The first range that fits wins; points outside all ranges give null.
    for (const auto& [id, row] : GetRows())
        if (row.MinPoint <= points && points <= row.MaxPoint) return &row;
    return nullptr;
}

void GuildEmblemTable::PostLoad() {
    basicIds_.clear();
    activeIds_.clear();
    for (const auto& [id, row] : GetRows()) {
        // An inactive emblem enters neither list, even if it is basic. An active basic one enters
        // both.
        if (!row.Active) continue;
        activeIds_.push_back(id);
        if (row.GuildEmblemGetType == GuildEmblemGetType::Basic) basicIds_.push_back(id);
    }
    std::ranges::sort(basicIds_);
    std::ranges::sort(activeIds_);
}
}
