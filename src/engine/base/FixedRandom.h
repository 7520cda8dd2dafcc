// Random numbers that can be drawn again.
#pragma once
#include "engine/base/Random.h"

// While it exists, all random numbers follow from its seed. Afterwards they continue as if it had never existed.
class FixedRandom {
public:
    explicit FixedRandom(uint64_t seed);
    ~FixedRandom();
    FixedRandom(const FixedRandom&) = delete;

private:
    RandomGenerator seeds_, numbers_;
};
