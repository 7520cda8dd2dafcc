// Plays random boards without a screen until one doesn't come to rest. Help lists the words that it takes.
#include "engine/base/Log.h"
#include "tests/board/GimmickBoard.h"
#include "tests/board/Soak.h"
#include <fmt/format.h>
#include <malloc.h>

namespace {
constexpr const char* Help =
    R"(soak SEED BOARDS                    random boards of fruit, 10 moves each; a third word prints their log
soak gimmicks FIRST BOARDS MOVES    with everything that a map can hold
soak stages COUNT                   one after the other: what is left of them in memory grows no more
)";

// Takes its own copy because it sorts it, which lets an index serve as a percentile: with 200
// moves, the entries at 100 and 198 are the middle and the 99th of 100. Without moves it prints
// nothing, since back() needs at least one entry.
void PrintTimes(std::vector<double> seconds, int boards) {
    std::ranges::sort(seconds);
    if (!seconds.empty())
        fmt::print("{} boards, {} moves; a move comes to rest within {:.1f} s, 99 of 100 within {:.1f} s, all within "
                   "{:.1f} s\n",
                   boards, seconds.size(), seconds[seconds.size() / 2], seconds[seconds.size() * 99 / 100],
                   seconds.back());
}

// Plays the numbers from first up to first + boards - 1 and stops at the first fault, whose text
// then takes the place of the times. The result becomes the exit code of the program.
int PlayGimmicks(int first, int boards, int moves) {
    std::vector<double> seconds;
    for (int number = first; number < first + boards; ++number) {
        const auto played = GimmickBoards::Play(number, moves);
        seconds.insert(seconds.end(), played.seconds.begin(), played.seconds.end());
        if (!played.fault.empty()) return fmt::print("{}", played.fault), 1;
    }
    PrintTimes(std::move(seconds), boards);
    return 0;
}

// The same twenty boards again and again.
int PlayStages(int count) {
    constexpr int different = 20, moves = 5;
    for (int stage = 1; stage <= count; ++stage) {
        // The remainder runs through 1 to 19 and then 0, so stage 21 plays the board of stage 1
        // again.
        const auto played = GimmickBoards::Play(int(GimmickBoards::AllPieces().size()) + stage % different, moves);
        if (!played.fault.empty()) return fmt::print("{}", played.fault), 1;
        // Reports after stage 20, when each board has had its first turn, then after 100, 200 and
        // so on. Later figures compare with that first one.
        if (stage % (different * 5) == 0 || stage == different)
            fmt::print("after {} stages: {:.2f} MB, {} components\n", stage, double(mallinfo2().uordblks) / 1e6,
                       FindComponents(Component::StaticType()).size());
    }
    return 0;
}
}

int main(int count, char** words) {
    // Info lines are dropped and the rest go to stderr, which keeps stdout for the results.
    Log::Redirect([](Log::Level level, std::string_view line) {
        if (level != Log::Level::Info) fmt::print(stderr, "{}\n", line);
    });
    const std::string_view kind = count > 1 ? words[1] : "";
    // An empty word needs its own test, as the search for a non-digit finds nothing in it.
    if (kind != "gimmicks" && kind != "stages" && (kind.empty() || kind.find_first_not_of("0123456789") != kind.npos))
        return fmt::print(stderr, "{}", Help), 2;
    // A word left out counts as 1, one that isn't a number as 0.
    const auto number = [&](int word) { return count > word ? std::atoi(words[word]) : 1; };
    if (kind == "gimmicks") return PlayGimmicks(number(2), number(3), number(4));
    if (kind == "stages") return PlayStages(number(2));
    const uint64_t first = std::strtoull(words[1], nullptr, 10);
    const int boards = count > 2 ? std::atoi(words[2]) : 1000;
    const bool isLogged = count > 3;
    std::vector<double> settles;
    // "soak 7 3" plays the seeds 7, 8 and 9.
    for (uint64_t seed = first; seed < first + uint64_t(boards); ++seed) {
        const SoakResult result = PlayRandomBoard(seed, 10);
        if (isLogged) fmt::print("{}", result.log);
        settles.insert(settles.end(), result.settleSeconds.begin(), result.settleSeconds.end());
        if (result.fault.empty()) continue;
        fmt::print("seed {}: {}\n--- the board before it:\n{}--- the last of the log:\n{}", seed, result.fault,
                   result.boardBefore, result.LastLines(100));
        return 1;
    }
    PrintTimes(std::move(settles), boards);
    return 0;
}
