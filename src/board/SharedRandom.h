// The chance of the board. Which chips come, and in which order cells and chips are visited, is drawn from BoardSource
// alone, so that one seed gives one game; all other chance comes from the engine's generator (Random::Range).
#pragma once
#include <array>
#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <vector>

// WELL512: sixteen words of state. Never seeded, it draws zeros.
class Well512Random {
public:
    static constexpr int StateSize = 16;

    uint32_t NextWord();
    int NextInt() { return int(NextWord() % 2'147'483'647u); }
    int Range(int min, int max);       // below max; an empty range gives min, without a draw
    float Range(float min, float max); // whole numbers from min on
    int NextBit() { return int(NextWord() & 1); }
    bool NextBool() { return !NextBit(); }
    bool RollOutOf32(int chance);
    int PickWeighted(std::span<const int> weights); // -1: all are 0
    std::vector<int> ShuffledIndices(int a, int b); // |b - a| numbers from a on

    void Reseed(); // anew, from the engine's generator
    // False, and nothing changes: more than 16 words, or no place among them.
    bool SeedFromArray(std::span<const uint32_t> words, int index);
    std::string GetStateText() const;         // of the last seeding, so that reading it starts over
    bool SetStateText(std::string_view text); // false, and nothing changes: not such a text

    void SetDrawLog(bool on) { logsDraws_ = on; }

private:
    using State = std::array<uint32_t, StateSize>;
    void Seed(const State& state, int index);

    State state_{}, seedState_{};
    int index_ = 0, seedIndex_ = 0, drawCount_ = 0;
    bool logsDraws_ = false;
};

namespace SharedRandom {
inline Well512Random SourceA, BoardSource, SourceC; // reseeded together at the start of each stage

inline std::vector<int> ShuffledIndices(int a, int b) {
    return BoardSource.ShuffledIndices(a, b);
}
// A copy in another order. Each place is swapped with any place, so some orders come more often than others.
template <class T> std::vector<T> ShuffleList(const std::vector<T>& list) {
    std::vector<T> shuffled;
    shuffled.reserve(list.size());
    for (const int index : ShuffledIndices(0, int(list.size()))) shuffled.push_back(list[size_t(index)]);
    return shuffled;
}
}

// Numbers drawn once and served in turn, the second of them first.
class PrerolledRandom {
public:
    PrerolledRandom(int min, int max, int count);
    int Next(); // 0: it holds none

private:
    std::vector<int> values_;
    size_t cursor_ = 0;
};
