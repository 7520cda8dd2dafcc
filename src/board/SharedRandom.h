// The random numbers of the board. New chips, and the order in which cells and chips are visited, depend on BoardSource
// alone, so that one seed gives one game. Everything else uses the engine's generator (Random::Range).
#pragma once
#include <array>
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

// WELL512: sixteen words of state. Never seeded, it draws zeros.
class Well512Random {
public:
    static constexpr int StateSize = 16;
    using State = std::array<uint32_t, StateSize>;

    uint32_t NextWord();
    int Range(int min, int max);       // Below max. An empty range gives min, without a draw.
    float Range(float min, float max); // Only whole steps from min on.
    int NextBit() { return int(NextWord() & 1); }
    std::vector<int> ShuffledIndices(int a, int b); // |b - a| numbers from a on, in any order.

    void Reseed();                            // Takes a seed from the clock.
    std::string GetStateText() const;         // Names the last seeding, whatever was drawn since.
    bool SetStateText(std::string_view text); // Restarts from that seeding. False if it is none; then nothing changes.

private:
    void Seed(const State& state, int index);

    State state_{}, seedState_{};
    int index_ = 0, seedIndex_ = 0;
};

namespace SharedRandom {
inline Well512Random BoardSource; // Reseeded at the start of each stage.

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
