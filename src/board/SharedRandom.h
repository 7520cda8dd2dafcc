// The random numbers of the board. New chips, and the order in which cells and chips are visited, depend on BoardSource
// alone, so that one seed gives one game. Everything else uses the engine's generator (Random::Range).
#pragma once
#include <array>
#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <vector>

class RandomGenerator;

// WELL512: sixteen words of state. Never seeded, it draws zeros.
class Well512Random {
public:
    static constexpr int StateSize = 16;
    using State = std::array<uint32_t, StateSize>;

    uint32_t NextWord();
    int NextInt() { return int(NextWord() % 2'147'483'647u); }
    int Range(int min, int max);       // Below max. An empty range gives min, without a draw.
    float Range(float min, float max); // Only whole steps from min on.
    int NextBit() { return int(NextWord() & 1); }
    bool NextBool() { return !NextBit(); }
    bool RollOutOf32(int chance) { return chance > 0 && int(NextWord() & 31) + 1 <= chance; }
    int PickWeighted(std::span<const int> weights); // -1 if all are 0.
    std::vector<int> ShuffledIndices(int a, int b); // |b - a| numbers from a on, in any order.

    void Reseed(); // Takes a seed from the clock.
    void Reseed(RandomGenerator& seeds);
    std::string GetStateText() const; // Names the last seeding, whatever was drawn since.
    // Both restart from a known seed. If it is invalid, they return false and change nothing.
    bool SetStateText(std::string_view text);
    bool SeedFromArray(std::span<const uint32_t> words, int index);
    void SetDrawLog(bool on) { logsDraws_ = on; }

private:
    void Seed(const State& state, int index);

    State state_{}, seedState_{};
    int index_ = 0, seedIndex_ = 0, drawCount_ = 0;
    bool logsDraws_ = false;
};

// Numbers that are drawn once, and served in turn.
class PrerolledRandom {
public:
    PrerolledRandom(int min, int max, int count);
    int Next();

private:
    std::vector<int> values_;
    size_t cursor_ = 0;
};

namespace SharedRandom {
inline Well512Random SourceA, BoardSource, SourceC; // Reseeded at the start of each stage. A and C are spare.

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
