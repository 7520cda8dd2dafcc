/*
 * Keeps tallies of one play in the maps and flags of the header, and turns two of them into log
 * text. The Count functions add to the maps as things happen, and Reset clears every tally at
 * once. The text functions only read, so the texts have to be fetched before Reset.
 */
#include "rules/stages/IngamePlayStats.h"
#include "engine/base/Text.h"
#include "protocol/Enums.h"
#include "tables/ItemIngame.h"
#include "tables/Texts.h"
#include "util/Values.h"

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

std::string GetUsedItemsLogText() {
    std::vector<std::string> pieces;
    for (const auto& [id, count] : ItemUses) {
        // A start item is written with 1 however often it was counted: id 12 counted 3 times gives
        // 1, id 20 gives 3.
        const bool isStartItem = id >= 11 && id <= 14; // Used once or not at all.
        if (count != 0) pieces.push_back(Texts::FormatCount(id, isStartItem ? 1 : count));
    }
    return Text::Join(pieces, Values::ListSeparator);
}

std::string GetSpecialChipsLogText() {
    return FormatSpecialChipCountsText(SpecialChipsMade);
}

// The table below, not the map, decides order and content: an element outside it is left out. Two
// Prism and one Vertical give 13 with 1, then 16 with 2.
std::string FormatSpecialChipCountsText(const std::map<ChipElement, int>& counts) {
    constexpr std::pair<ChipElement, int> codes[] = {{ChipElement::Horizontal, 12},
                                                     {ChipElement::Vertical, 13},
                                                     {ChipElement::SmallBomb, 14},
                                                     {ChipElement::BigBomb, 15},
                                                     {ChipElement::Prism, 16}};
    std::vector<std::string> pieces;
    for (const auto& [element, code] : codes) {
        const auto made = counts.find(element);
        if (made != counts.end() && made->second != 0) pieces.push_back(Texts::FormatCount(code, made->second));
    }
    return Text::Join(pieces, Values::ListSeparator);
}
}
