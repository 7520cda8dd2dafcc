// Random numbers that can be drawn again.
#pragma once
#include "engine/base/Random.h"

// While it lives, all that the game draws follows from its seed. What is drawn later is as if it had never been there.
class FixedRandom {
public:
    explicit FixedRandom(uint64_t seed);
    ~FixedRandom();
    FixedRandom(const FixedRandom&) = delete;

private:
    RandomGenerator seeds_, numbers_;
};
