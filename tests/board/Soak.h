// Random boards with random moves, some of them while chips still fall.
#pragma once
#include <cstdint>
#include <string>
#include <vector>

struct SoakResult {
    std::string fault;       // empty: all went well
    std::string boardBefore; // the move that failed
    std::string log;         // the same for the same seed, whatever was played before
    int moves = 0;
    std::vector<double> settleSeconds; // of each move

    std::string LastLines(int count) const;
};

SoakResult PlayRandomBoard(uint64_t seed, int moves);
