#include "rules/stages/IngamePlayStats.h"
#include "protocol/Enums.h"
#include "tables/ItemIngame.h"

namespace IngamePlayStats {
void CountItemUsed(int itemId) {
    if (Table::ItemIngame.TryGetItemIngameById(itemId)) ++ItemUses[itemId];
}
void CountItemPurchase(int itemId) {
    if (Table::ItemIngame.TryGetItemIngameById(itemId)) ++ItemPurchases[itemId];
}
void CountSpecialChipMade(ChipElement element) {
    ++SpecialChipsMade[element];
}
void SetFirstKeepgoingFlag() {
    IsFirstKeepgoing = true;
}
void Reset() {
    ItemUses.clear();
    ItemPurchases.clear();
    SpecialChipsMade.clear();
    CombinationCount = 0;
    IsFirstKeepgoing = false;
}
}
