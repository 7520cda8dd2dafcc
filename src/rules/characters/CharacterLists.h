// Friends in the orders that their screens offer, without their costumes.
#pragma once
#include <vector>

enum class CharacterSortType { GradeLow, GradeHigh, LevelLow, LevelHigh, TimeRecent, Max };

namespace Characters {
inline CharacterSortType ChosenSort = CharacterSortType::GradeLow; // The order that the player chose last.

// In the order of the table.
std::vector<int> GetOwnedIds();
std::vector<int> GetNotOwnedIds();
int GetOwnedCount();

std::vector<int> GetOwnedSorted(CharacterSortType order);
std::vector<int> GetNotOwnedSorted(CharacterSortType order);
}
