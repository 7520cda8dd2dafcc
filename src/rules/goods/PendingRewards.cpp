#include "rules/goods/PendingRewards.h"

namespace PendingRewards {
namespace {
RewardLines lampRewards, lampBonusRewards;
}

void SetLists(RewardLines rewards, RewardLines bonusRewards) {
    lampRewards = std::move(rewards);
    lampBonusRewards = std::move(bonusRewards);
}
void ClearLists() {
    SetLists({}, {});
}
int GetCount(int id, bool includesBonus) {
    int64_t count = 0;
    const auto add = [&](const RewardLines& lines) {
        for (const RewardInfo& line : lines)
            if (line.id == id) count += line.count;
    };
    if (includesBonus) add(lampBonusRewards);
    add(lampRewards);
    return int(std::min<int64_t>(count, INT32_MAX));
}
}
