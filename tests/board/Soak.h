// Random boards with random moves, some of them while chips still fall.
#pragma once
#include <cstdint>
#include <string>
#include <vector>

struct SoakResult {
    std::string fault;       // Empty if all went well.
    std::string boardBefore; // The board before the move that failed.
    std::string log;         // One seed always gives the same log.
    int moves = 0;
    std::vector<double> settleSeconds; // For each move.

    std::string LastLines(int count) const;
};

SoakResult PlayRandomBoard(uint64_t seed, int moves);
