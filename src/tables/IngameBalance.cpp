/*
 * Reads combo ratios by index, finds the last offer in a group of turn purchases, and picks the
 * log type for that group. The group is the index divided by 100 without the remainder: 3, 103 and
 * 203 belong to groups 0, 1 and 2.
 */
#include "tables/IngameBalance.h"

Table::IngameBalanceTable Table::IngameBalance;
Table::IngameTurnPurchaseTable Table::IngameTurnPurchase;
Table::IngameDifficultyTable Table::IngameDifficulty;

namespace Table {
int tb_IngameBalance::GetComboRatio(int index) const {
    const std::array ratios{Combo1, Combo2, Combo3, Combo4, Combo5};
    // Index 0 is Combo1 and 4 is Combo5. The range is tested before the cast, which would turn a
    // negative index into a huge one.
    return index >= 0 && index < int(ratios.size()) ? ratios[size_t(index)] : -1;
}

const tb_IngameTurnPurchase* IngameTurnPurchaseTable::TryGetLastOfGroup(int index) const {
    const tb_IngameTurnPurchase* last = nullptr;
    // Compares keys, so the order of rows doesn't matter. With rows 101 to 105, index 107 gives
    // 105. Null if the group has no row.
    for (const auto& [key, row] : GetRows())
        if (key / 100 == index / 100 && (!last || last->Index < key)) last = &row;
    return last;
}

MorvLogType IngameTurnPurchaseTable::GetLogType(int index) {
    switch (index / 100) {
    case 1: return MorvLogType::KeepgoingTower;
    case 2: return MorvLogType::KeepgoingOccupy;
    default: return MorvLogType::KeepgoingNormal;
    }
}
}
