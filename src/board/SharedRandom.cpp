/*
 * Produces the repeatable number sequence of the board from sixteen words and an index. Ranges,
 * shuffles and weighted picks draw through NextWord, so one draw more or less shifts all that
 * follow. Successful seeding ends in Seed, which also keeps the start state for GetStateText.
 * PrerolledRandom is apart from this: it fills itself from the engine's generator.
 */
#include "board/SharedRandom.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include <charconv>
#include <fmt/format.h>

uint32_t Well512Random::NextWord() {
    const auto at = [&](int place) -> uint32_t& { return state_[size_t(place & 15)]; };
    const uint32_t a = at(index_), c = at(index_ + 13);
    const uint32_t b = a ^ c ^ (a << 16) ^ (c << 15);
    uint32_t d = at(index_ + 9);
    d ^= d >> 11;
    const uint32_t mixed = at(index_) = b ^ d;
    // The index runs backwards round the ring: 5 becomes 4, and 0 becomes 15.
    index_ = (index_ + 15) & 15;
    uint32_t& word = at(index_);
    word ^= (word << 2) ^ (b << 18) ^ d ^ (d << 28) ^ ((mixed << 5) & 0xDA442D20u);
    if (logsDraws_) Log::Debug("draw {}", ++drawCount_);
    return word;
}

int Well512Random::Range(int min, int max) {
    // The span is taken in 64 bits, since from -2,000,000,000 to 2,000,000,000 it would overflow
    // an int.
    return max <= min ? min : int(min + int64_t(NextWord() % uint32_t(int64_t(max) - min)));
}

float Well512Random::Range(float min, float max) {
    return max <= min ? min : std::trunc(min + std::fmod(float(NextWord()), max - min));
}

std::vector<int> Well512Random::ShuffledIndices(int a, int b) {
    const int count = std::abs(b - a);
    std::vector<int> indices(size_t(count), 0);
    for (int i = 0; i < count; ++i) indices[size_t(i)] = a + i;
    // Takes one draw per index, even for a single one, because Range(0, 1) isn't empty.
    for (int i = 0; i < count; ++i) std::swap(indices[size_t(i)], indices[size_t(Range(0, count))]);
    return indices;
}

int Well512Random::PickWeighted(std::span<const int> weights) {
    int sum = 0;
    for (const int weight : weights) sum += weight;
    // Weights 2, 0, 3 sum to 5. A draw of 3 leaves 1 after the first, still 1 after the second,
    // and -2 after the third, so 2 is returned. A weight of 0 can't be picked.
    int rest = Range(0, sum);
    for (size_t i = 0; i < weights.size(); ++i)
        if ((rest -= weights[i]) < 0) return int(i);
    return -1;
}

// ---- Seeds ----

void Well512Random::Seed(const State& state, int index) {
    state_ = seedState_ = state;
    index_ = seedIndex_ = index;
    drawCount_ = 0;
}

void Well512Random::Reseed() {
    RandomGenerator fresh;
    Reseed(fresh);
}

void Well512Random::Reseed(RandomGenerator& seeds) {
    const int index = seeds.Range(0, 15);
    State state;
    for (uint32_t& word : state) word = uint32_t(seeds.Range(0, 10'000));
    Seed(state, index);
}

bool Well512Random::SeedFromArray(std::span<const uint32_t> words, int index) {
    if (words.size() > StateSize || index < 0) return false;
    State state = state_;
    std::ranges::copy(words, state.begin());
    Seed(state, index % StateSize);
    return true;
}

// Reads sixteen words and the index, with commas between and nothing after them. All goes into
// locals first, so a bad text leaves the generator as it was.
bool Well512Random::SetStateText(std::string_view text) {
    std::array<uint32_t, StateSize + 1> numbers;
    const char* at = text.data();
    const char* const end = at + text.size();
    for (size_t i = 0; i < numbers.size(); ++i) {
        if (i > 0 && (at == end || *at++ != ',')) return false;
        const auto [next, error] = std::from_chars(at, end, numbers[i]);
        if (error != std::errc()) return false;
        at = next;
    }
    if (at != end || numbers.back() >= StateSize) return false;
    State state;
    std::copy_n(numbers.begin(), StateSize, state.begin());
    Seed(state, int(numbers.back()));
    return true;
}

std::string Well512Random::GetStateText() const {
    return fmt::format("{},{}", fmt::join(seedState_, ","), seedIndex_);
}

PrerolledRandom::PrerolledRandom(int min, int max, int count) {
    for (int i = 0; i < count; ++i) values_.push_back(Random::Range(min, max));
}

int PrerolledRandom::Next() {
    if (values_.empty()) return 0;
    // Steps before it reads: the first call gives the second value, and the first value comes at
    // the end of the round.
    cursor_ = (cursor_ + 1) % values_.size();
    return values_[cursor_];
}
