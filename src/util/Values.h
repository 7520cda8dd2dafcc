// Small operations on amounts and lists.
#pragma once
#include "engine/base/Random.h"
#include <cstdint>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace GameUtil {
inline RandomGenerator SharedRandom;

// A change, cut so that the amount stays within 0 and its maximum.
int ClampDelta(int current, int change, int maximum);
int ClampDeltaAtZero(int current, int change);
int AddWithFloorOne(int current, int change); // the new amount, at least 1

// Lists of ids as texts: "1:2:3".
std::string JoinIntList(const std::vector<int>& list);
std::vector<int> ParseColonIntList(std::string_view text);
std::vector<std::string> SplitToList(std::string_view text);
std::vector<std::string> SplitToListBy(std::string_view text, std::string_view separator); // without empty pieces

template <class T> void ShuffleList(std::vector<T>& list, RandomGenerator& random = SharedRandom) {
    for (size_t count = list.size(); count > 1; --count) std::swap(list[count - 1], list[random.Range(0, int(count))]);
}
template <class T> void ShuffleListSeeded(std::vector<T>& list, uint64_t seed) {
    RandomGenerator random(seed);
    ShuffleList(list, random);
}

int64_t NormalizeUnixSeconds(int64_t time); // which may be given in milliseconds
}
