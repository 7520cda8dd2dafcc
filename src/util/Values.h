// Small operations on amounts and lists.
#pragma once
#include "engine/base/Random.h"
#include <cstdint>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace Values {
// Separates the entries of a list in one text. Colons separate the parts of an entry.
inline constexpr std::string_view ListSeparator = ",";

// A change, cut so that the amount stays within 0 and its maximum.
int ClampDelta(int current, int change, int maximum);
int ClampDeltaAtZero(int current, int change);
int AddWithFloorOne(int current, int change); // The new amount, at least 1.

// Lists of ids as texts: "1:2:3".
std::string JoinIntList(const std::vector<int>& list);
std::vector<int> ParseColonIntList(std::string_view text);   // A piece that is no number is logged, and left out.
std::vector<std::string> SplitToList(std::string_view text); // Splits at ListSeparator.
std::vector<std::string> SplitToListBy(std::string_view text, std::string_view separator); // Leaves empty pieces out.

template <class T> void ShuffleListSeeded(std::vector<T>& list, uint64_t seed) { // One seed, one order.
    RandomGenerator random(seed);
    for (size_t count = list.size(); count > 1; --count) std::swap(list[count - 1], list[random.Range(0, int(count))]);
}
template <class T> void ShuffleList(std::vector<T>& list) {
    if (list.size() > 1) ShuffleListSeeded(list, RandomGenerator().NextBits());
}

// ---- Chance ----

bool RollPercent(float percent);       // One percentage point more often than it says: even 0 can succeed.
bool RollPercentChance(float percent); // As often as it says, but below 1 percent never.
int NextRandomId();

constexpr int LastDigit(int number) {
    return number < 0 ? -(number % 10) : number % 10; // Never negative.
}
int ValueIfLastWeek(int weekKey, int value);
}
