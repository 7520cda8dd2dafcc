// Plays random boards without a screen until something does not come to rest: build/soak SEED BOARDS
#include "engine/base/Log.h"
#include "tests/board/Soak.h"
#include <fmt/format.h>

int main(int count, char** words) {
    const uint64_t first = count > 1 ? std::strtoull(words[1], nullptr, 10) : 1;
    const int boards = count > 2 ? std::atoi(words[2]) : 1000;
    const bool isLogged = count > 3;
    Log::Redirect([](Log::Level level, std::string_view line) {
        if (level != Log::Level::Info) fmt::print(stderr, "{}\n", line);
    });
    int moves = 0;
    std::vector<double> settles;
    for (uint64_t seed = first; seed < first + uint64_t(boards); ++seed) {
        const SoakResult result = PlayRandomBoard(seed, 10);
        if (isLogged) fmt::print("{}", result.log);
        moves += result.moves;
        settles.insert(settles.end(), result.settleSeconds.begin(), result.settleSeconds.end());
        if (result.fault.empty()) continue;
        fmt::print("seed {}: {}\n--- the board before it:\n{}--- the last of the log:\n{}", seed, result.fault,
                   result.boardBefore, result.LastLines(100));
        return 1;
    }
    std::ranges::sort(settles);
    if (!settles.empty())
        fmt::print("{} boards, {} moves; a move comes to rest within {:.1f} s, 99 of 100 within {:.1f} s\n", boards,
                   moves, settles[settles.size() / 2], settles[settles.size() * 99 / 100]);
    return 0;
}
