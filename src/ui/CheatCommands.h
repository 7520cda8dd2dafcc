// The developers' changes to the player's data.
#pragma once
#include "protocol/Enums.h"
#include <map>
#include <optional>
#include <vector>

namespace CheatCommandHelper {
void AddCharacterParts(int characterId, int count, bool isRandomPart); // Beyond the top level they become gold.
void GiveItem(int itemId, int count);
void ClearStages(int last, int stars); // All up to the last one.
void EndBuffs(int buffId);             // 0: all of them.
bool CanAffordItems(const std::vector<std::pair<int, int>>& items);
bool CanAffordItem(int itemId, int count);

// At the friend's level, by the ability's id or the sums by its type. Empty if the player has no such friend.
std::optional<std::map<int, float>> GetAbilityValues(int characterId);
std::map<AbilityType, float> GetAbilityValuesByType(int characterId);
}
