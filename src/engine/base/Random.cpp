/*
 * Keeps two streams for the whole program: one gives seeds to generators made without one, the
 * other gives the shared numbers. FixedRandom saves both, reseeds them and puts them back when it
 * is destroyed.
 */
#include "engine/base/Random.h"
#include "engine/base/FixedRandom.h"
#include <chrono>
#include <fmt/format.h>

namespace {
struct Shared {
    // Seeds come from a stream of their own, so that making a generator does not disturb the shared one.
    RandomGenerator seeds{uint64_t(std::chrono::system_clock::now().time_since_epoch().count())};
    // Seeded explicitly: the default constructor would call All() while its static is still being
    // made.
    RandomGenerator numbers{seeds.NextBits()};
};

Shared& All() {
    static Shared shared;
    return shared;
}
}

RandomGenerator::RandomGenerator() : state_(All().seeds.NextBits()) {}

// SplitMix64
uint64_t RandomGenerator::NextBits() {
    uint64_t z = state_ += 0x9E3779B97F4A7C15;
    z = (z ^ z >> 30) * 0xBF58476D1CE4E5B9;
    z = (z ^ z >> 27) * 0x94D049BB133111EB;
    return z ^ z >> 31;
}

int RandomGenerator::Range(int low, int high) {
    if (high <= low) return low;
    const uint64_t count = uint64_t(int64_t(high) - low);
    __extension__ using Wide = unsigned __int128;
    // Scales 64 random bits to the range by keeping the top half of the product: with low 10, high
    // 14 and bits 2^63, 4 * 2^63 >> 64 is 2, which gives 12.
    return int(int64_t(low) + int64_t(Wide(NextBits()) * count >> 64));
}

float RandomGenerator::Range(float low, float high) {
    constexpr uint32_t steps = (1 << 24) - 1; // A float can't distinguish more.
    const float t = float(NextBits() >> 40) / float(steps);
    // Reaches both ends exactly, and has no high - low that could overflow.
    return low * (1 - t) + high * t;
}

std::string RandomId::ToText() const {
    return fmt::format("{:016x}{:016x}", high, low);
}

namespace Random {
void SetSeed(uint64_t seed) {
    All().seeds = RandomGenerator(seed);
    // Draws its seed from the stream set just above, so the order matters.
    All().numbers = RandomGenerator();
}

void SetNumbers(uint64_t seed) {
    All().numbers = RandomGenerator(seed);
}

int Range(int low, int high) {
    return All().numbers.Range(low, high);
}

float Range(float low, float high) {
    return All().numbers.Range(low, high);
}

RandomId NewId() {
    auto& numbers = All().numbers;
    const uint64_t high = numbers.NextBits();
    return {high, numbers.NextBits()};
}
}

FixedRandom::FixedRandom(uint64_t seed) : seeds_(All().seeds), numbers_(All().numbers) {
    Random::SetSeed(seed);
}

FixedRandom::~FixedRandom() {
    All().seeds = seeds_;
    All().numbers = numbers_;
}
