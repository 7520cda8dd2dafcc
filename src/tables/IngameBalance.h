// How kind the board is, what more turns cost, and the dice of each difficulty.
#pragma once
#include "protocol/Enums.h"
#include "tables/Table.h"

namespace Table {
// The chance that a new chip takes the colour of a neighbour, in thousandths, by the combo that runs.
struct tb_IngameBalance {
    int Id = 0;
    int Combo1 = 0, Combo2 = 0, Combo3 = 0, Combo4 = 0, Combo5 = 0;
    int MaxRatio = 0;

    int GetComboRatio(int index) const; // Counts from 0; -1: there is no such combo.

    COLUMNS(tb_IngameBalance, Id, Combo1, Combo2, Combo3, Combo4, Combo5, MaxRatio)
};

struct IngameBalanceTable : TableOf<&tb_IngameBalance::Id> {
    const tb_IngameBalance* TryGetIngameBalanceById(int id) const { return Find(id); }
};
extern IngameBalanceTable IngameBalance;

// The price of going on once the turns are used up, and the turns and boosters that it brings.
struct tb_IngameTurnPurchase {
    int Index = 0; // How often they were, plus 100 in the tower and 200 on occupied ground.
    int CostItemId = 0, CostValue = 0;
    ::DataGroupType DataGroupType = ::DataGroupType::None;
    int RewardId = 0, RewardCount = 0;
    COLUMNS(tb_IngameTurnPurchase, Index, CostItemId, CostValue, DataGroupType, RewardId, RewardCount)
};

struct IngameTurnPurchaseTable : TableOf<&tb_IngameTurnPurchase::Index> {
    const tb_IngameTurnPurchase* TryGetIngameTurnPurchaseByIndex(int index) const { return Find(index); }
    const tb_IngameTurnPurchase* TryGetLastOfGroup(int index) const; // Its price holds for all later offers.
    static MorvLogType GetLogType(int index);
};
extern IngameTurnPurchaseTable IngameTurnPurchase;

struct tb_IngameDifficulty {
    std::string Is;
    int NormalDice = 0, NightDice = 0, TowerDice = 0, OccupyDice = 0, LeagueDice = 0, NormalAddStarDice = 0;
    COLUMNS(tb_IngameDifficulty, Is, NormalDice, NightDice, TowerDice, OccupyDice, LeagueDice, NormalAddStarDice)
};

struct IngameDifficultyTable : TableOf<&tb_IngameDifficulty::Is> {
    const tb_IngameDifficulty* TryGetIngameDifficultyByName(std::string_view name) const { return Find(name); }
};
extern IngameDifficultyTable IngameDifficulty;
}
