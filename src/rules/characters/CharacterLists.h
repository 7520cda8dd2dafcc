// The player's characters in the orders that the character screens offer. All lists hold base characters.
#pragma once
#include <vector>

enum class CharacterSortType { GradeLow, GradeHigh, LevelLow, LevelHigh, TimeRecent, Max };

namespace RewardManager {
inline CharacterSortType CharacterSort = CharacterSortType::GradeLow; // the order that the player chose last

// In the order of the table.
std::vector<int> GetOwnedCharacterIds();
std::vector<int> GetNotOwnedCharacterIds();
int GetOwnedCharacterCount();

std::vector<int> GetOwnedSorted(CharacterSortType order);
std::vector<int> GetNotOwnedSorted(CharacterSortType order);
}
