// Counts of the running play beside its score.
#pragma once
#include <map>
#include <string>

enum class ChipElement : int;

namespace IngamePlayStats {
inline std::map<int, int> ItemUses; // Counts by item id; only boosters have an entry.
inline std::map<int, int> ItemPurchases;
inline std::map<ChipElement, int> SpecialChipsMade;
inline int CombinationCount = 0; // Pairs of special chips.
inline bool IsFirstKeepgoing = false;

void CountItemUsed(int itemId);
void CountItemPurchase(int itemId);
void CountSpecialChipMade(ChipElement element);
void SetFirstKeepgoingFlag(); // The first purchase of extra turns ever.
void Reset();

std::string GetUsedItemsLogText();
std::string GetSpecialChipsLogText();
std::string FormatSpecialChipCountsText(const std::map<ChipElement, int>& counts);
}
