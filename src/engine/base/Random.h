// Random numbers. One seed gives one order of numbers on every machine.
#pragma once
#include <compare>
#include <cstdint>
#include <string>

class RandomGenerator {
public:
    RandomGenerator(); // Seeded from the clock, or from the run's seed when one is set.
    explicit RandomGenerator(uint64_t seed) : state_(seed) {}

    uint64_t NextBits();
    int Range(int low, int high);       // low ≤ result < high; an empty range gives low.
    float Range(float low, float high); // low ≤ result ≤ high.

private:
    uint64_t state_;
};

struct RandomId {
    uint64_t high = 0, low = 0;

    std::string ToText() const; // 32 hexadecimal digits.
    auto operator<=>(const RandomId&) const = default;
};

// The generator that all share.
namespace Random {
void SetSeed(uint64_t seed);    // Later generators without a seed of their own follow from this one.
void SetNumbers(uint64_t seed); // Of this generator alone.
int Range(int low, int high);
float Range(float low, float high);
RandomId NewId();
}
