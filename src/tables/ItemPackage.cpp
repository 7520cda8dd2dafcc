/*
 * Gathers the rows of each package into a group after loading, from which an opening takes all
 * entries or draws some by weight.
 */
#include "tables/ItemPackage.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include <numeric>

Table::ItemPackageTable Table::ItemPackage;

namespace Table {
namespace {
constexpr int MostDraws = 10'000;

size_t DrawIndex(const std::vector<float>& rates) {
    const float total = std::accumulate(rates.begin(), rates.end(), 0.0f), drawn = Random::Range(0.0f, total);
    float sum = 0;
    for (size_t i = 0; i < rates.size(); ++i) {
        sum += rates[i];
        if (sum >= drawn) return i;
    }
    Log::Warning("packages: a draw of {} out of {} meets no entry", drawn, total);
    return rates.size() - 1;
}
}

std::vector<int> PackageGroup::PickRowIds() const {
    if (PickCount == 0) return RowIds;
    std::vector<int> picked;
    const size_t wanted = std::min(size_t(PickCount), RowIds.size());
    // An id that is already picked is drawn again, so entries never repeat. Rows of weight 0 might
    // hardly ever come up, hence the limit on draws.
    for (int draw = 0; picked.size() < wanted; ++draw) {
        if (draw == MostDraws) {
            Log::Error("package {}: {} of its entries can't be drawn", PackageId, wanted);
            return {};
        }
        const int id = RowIds[DrawIndex(Rates)];
        if (std::ranges::find(picked, id) == picked.end()) picked.push_back(id);
    }
    return picked;
}

const PackageGroup* ItemPackageTable::TryGetPackageGroupById(int packageId) const {
    const auto found = groups_.find(packageId);
    return found == groups_.end() ? nullptr : &found->second;
}

void ItemPackageTable::PostLoad() {
    groups_.clear();
    for (const auto& [id, row] : GetRows()) {
        PackageGroup& group = groups_[row.PackageId];
        group.PackageId = row.PackageId;
        group.RowIds.push_back(id);
        group.Rates.push_back(row.Rate);
        // The largest count so far holds: 2, 3, 1 give 3.
        group.PickCount = row.GetCount == 0 ? 0 : std::max(group.PickCount, row.GetCount);
    }
}
}
