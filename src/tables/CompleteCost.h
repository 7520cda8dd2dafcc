// The price of finishing something at once, by the minutes that are left.
#pragma once
#include "protocol/Enums.h"
#include "tables/Table.h"

namespace Table {
struct tb_CompleteCost {
    int Id = 0;
    std::string Locale;
    ::CompleteType CompleteType = ::CompleteType::None;
    int Minute = 0; // Up to which the price holds.
    int CostItemId = 0, Cost = 0;
    COLUMNS(tb_CompleteCost, Id, Locale, CompleteType, Minute, CostItemId, Cost)
};

struct CompleteCostTable : TableOf<&tb_CompleteCost::Id> {
    const tb_CompleteCost* TryGetCompleteCostById(int id) const { return Find(id); }
    // Beyond the longest time, its price holds too. Null if nothing is for sale.
    const tb_CompleteCost* GetWishLampCostByMinutes(int minutes) const;
    void PostLoad() override;

private:
    std::vector<const tb_CompleteCost*> wishLamp_; // The shortest time comes first.
};
extern CompleteCostTable CompleteCost;
}
