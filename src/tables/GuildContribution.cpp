#include "tables/GuildContribution.h"

Table::GuildContributionTable Table::GuildContribution;
Table::GuildContributionRewardTable Table::GuildContributionReward;
Table::GuildEmblemTable Table::GuildEmblem;

namespace Table {
void GuildContributionTable::PostLoad() {
    sorted_.clear();
    for (const auto& [id, row] : GetRows()) sorted_.push_back(&row);
    std::stable_sort(sorted_.begin(), sorted_.end(), [](const auto* a, const auto* b) { return a->Point > b->Point; });
}

const tb_GuildContributionReward* GuildContributionRewardTable::TryGetGuildContributionRewardByPoint(int points) const {
    for (const auto& [id, row] : GetRows())
        if (row.MinPoint <= points && points <= row.MaxPoint) return &row;
    return nullptr;
}

void GuildEmblemTable::PostLoad() {
    basicIds_.clear();
    activeIds_.clear();
    for (const auto& [id, row] : GetRows()) {
        if (!row.Active) continue;
        activeIds_.push_back(id);
        if (row.GuildEmblemGetType == GuildEmblemGetType::Basic) basicIds_.push_back(id);
    }
    std::sort(basicIds_.begin(), basicIds_.end());
    std::sort(activeIds_.begin(), activeIds_.end());
}
}
