// The player's characters in the orders that the character screens offer.
#pragma once
#include <vector>

enum class CharacterSortType { GradeLow, GradeHigh, LevelLow, LevelHigh, TimeRecent, Max };

namespace RewardManager {
inline std::vector<int> OwnedCharacterIds, NotOwnedCharacterIds;      // base characters, in the order of the table
inline CharacterSortType CharacterSort = CharacterSortType::GradeLow; // chosen last

void RebuildCharacterLists();
int GetOwnedCharacterCount();
const std::vector<int>& GetOwnedSorted(CharacterSortType order);
const std::vector<int>& GetNotOwnedSorted(CharacterSortType order); // by grade only
}
