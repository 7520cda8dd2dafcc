/*
 * Checks that seeded generators repeat their numbers and that ranges keep their bounds.
 */
#include "engine/base/Random.h"
#include <gtest/gtest.h>
#include <limits>
#include <vector>

TEST(Random, OneSeedGivesTheSameNumbersEverywhere) {
    RandomGenerator generator(7);
    std::vector<int> numbers;
    for (int i = 0; i < 5; ++i) numbers.push_back(generator.Range(0, 100));
    // Fixed numbers also reveal a changed algorithm, which comparing two runs would miss.
    EXPECT_EQ(numbers, (std::vector{38, 1, 90, 58, 45}));

    const auto run = [] {
        Random::SetSeed(3);
        // Generators without a seed of their own depend on SetSeed: they differ from each other
        // but repeat with each run.
        RandomGenerator first, second;
        EXPECT_NE(first.Range(0, 1'000'000), second.Range(0, 1'000'000));
        return std::pair(first.NextBits(), Random::NewId());
    };
    EXPECT_EQ(run(), run());
}

TEST(Random, StaysInItsRangeAndReachesBothEnds) {
    RandomGenerator generator(1);
    int seen[3] = {};
    // The upper bound is exclusive for whole numbers; a 2 would index past the array.
    for (int i = 0; i < 3000; ++i) ++seen[generator.Range(-1, 2) + 1];
    for (int count : seen) EXPECT_NEAR(count, 1000, 100);
    EXPECT_EQ(generator.Range(5, 5), 5);
    EXPECT_EQ(generator.Range(5, 2), 5);
    constexpr int lowest = std::numeric_limits<int>::min(), highest = std::numeric_limits<int>::max();
    bool negative = false, positive = false;
    // The width of this range, 2^32 - 1, does not fit an int.
    for (int i = 0; i < 50; ++i) (generator.Range(lowest, highest) < 0 ? negative : positive) = true;
    EXPECT_TRUE(negative && positive);
    for (int i = 0; i < 1000; ++i) {
        const float value = generator.Range(0.1f, 0.3f);
        EXPECT_TRUE(value >= 0.1f && value <= 0.3f) << value;
    }
}
