/*
 * Splits the ids in the table's BaseCharacterIds into owned and not owned, and sorts either half
 * on request. Each id is turned into a short array of numbers, and the arrays are compared to give
 * the order. Nothing is cached, so each call reads the saved friends again.
 */
#include "rules/characters/CharacterLists.h"
#include "rules/characters/Characters.h"
#include "rules/characters/SavedCharacter.h"
#include "tables/Character.h"

namespace Characters {
namespace {
using UserData::SavedCharacter;

std::vector<int> GetIds(bool isOwned) {
    std::vector<int> ids;
    for (int id : Table::Character.BaseCharacterIds)
        if (SavedCharacter::IsOwned(id) == isOwned) ids.push_back(id);
    return ids;
}

// Arrays compare from the left, and a minus turns a column to descending. With GradeHigh, grade 3
// at level 5 and Order 12 gives {-3, -5, 12}, which comes before {-2, -9, 1}. The row is used
// unchecked, so the id must be in the table.
std::array<int, 3> SortKey(int id, CharacterSortType order) {
    const auto& row = *Table::Character.TryGetCharacterById(id);
    const auto* character = SavedCharacter::GetSavedCharacter(id);
    const int level = GetLevelOrNone(id);
    switch (order) {
    case CharacterSortType::GradeHigh: return {-row.Grade, -level, row.Order};
    case CharacterSortType::LevelLow: return {level, row.Grade, row.Order};
    case CharacterSortType::LevelHigh: return {-level, -row.Grade, row.Order};
    // The newest comes first. A friend without a saved block gets the largest int and so goes
    // last.
    case CharacterSortType::TimeRecent: return {character ? -character->createdTime : INT32_MAX, row.Order};
    default: return {row.Grade, level, row.Order};
    }
}

std::vector<int> Sorted(std::vector<int> ids, CharacterSortType order) {
    std::ranges::stable_sort(ids, {}, [order](int id) { return SortKey(id, order); });
    return ids;
}
}

std::vector<int> GetOwnedIds() {
    return GetIds(true);
}
std::vector<int> GetNotOwnedIds() {
    return GetIds(false);
}
int GetOwnedCount() {
    return SavedCharacter::GetCharacterCount();
}

std::vector<int> GetOwnedSorted(CharacterSortType order) {
    return Sorted(GetOwnedIds(), order);
}
// Friends that the player lacks have no level or time to sort by, so each order but GradeHigh
// falls back to GradeLow.
std::vector<int> GetNotOwnedSorted(CharacterSortType order) {
    const bool isDescending = order == CharacterSortType::GradeHigh;
    return Sorted(GetNotOwnedIds(), isDescending ? order : CharacterSortType::GradeLow);
}
}
