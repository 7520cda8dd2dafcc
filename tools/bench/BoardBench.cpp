// The board of a stage, without a picture.
#include "board/moves/MatchManager.h"
#include "tests/board/TextBoard.h"
#include "tools/bench/ProcessorTime.h"
#include "util/PoolManager.h"
#include <benchmark/benchmark.h>
#include <chrono>
#include <malloc.h>
#include <numeric>
#include <random>

namespace {
constexpr int WholeStage = 25; // Moves.

// The width of eleven cells is written out here, while the number of rows follows MaxBoardHeight.
std::string FullBoard() {
    std::string text;
    for (int y = 0; y < BoardConstants::MaxBoardHeight; ++y) text += ". . . . . . . . . . .\n";
    return text;
}

// Picks one of the moves that FindMoves offers at this moment. False means that there are none
// left; true says that a move was tried, since what TrySwapChip returns is not read. The caller's
// generator starts from a fixed seed, so the choices can repeat from run to run.
bool MakeMove(const TextBoard& board, std::minstd_rand& chance) {
    const auto moves = Board::GetMatchManager().FindMoves();
    if (moves.empty()) return false;
    const HintInfo& move = moves[chance() % moves.size()];
    // A hint without a target cell is a chip to tap where it stands. The comma drops what the tap
    // returns.
    if (!move.targetCell) return board.stage->moves.TapSpecialChip(move.movingChip), true;
    board.stage->moves.TrySwapChip(move.movingChip,
                                   Directions::FromTo(move.movingChip->cellPoint, move.targetCell->point));
    return true;
}

double MillisecondsOfFrame() {
    const double start = ProcessorMilliseconds();
    TextBoard::Step();
    return ProcessorMilliseconds() - start;
}

void FramesOfMoves(benchmark::State& state) {
    const TextBoard board(FullBoard());
    std::minstd_rand chance(1);
    std::vector<double> frames;
    // After each move at least one frame is run, even if the board still counts as at rest. The
    // moves end early when MakeMove finds none.
    for (auto _ : state)
        for (int move = 0; move < 100 && MakeMove(board, chance); ++move) do
                frames.push_back(MillisecondsOfFrame());
            while (!board.IsAtRest());
    // Both figures below need this order: the last element is the worst frame, and the other is
    // picked by its index. Of 2000 frames that is index 1998; up to 1000 frames it is the last
    // one, so both figures agree.
    std::ranges::sort(frames);
    // Other moves take more or fewer frames, so only this one can be compared between two states of the game.
    state.counters["mean ms"] = std::accumulate(frames.begin(), frames.end(), 0.0) / double(frames.size());
    state.counters["worst ms"] = frames.back();
    state.counters["999 of 1000 ms"] = frames[frames.size() * 999 / 1000];
}
BENCHMARK(FramesOfMoves)->Name("100 moves on a full board")->Unit(benchmark::kMillisecond)->Iterations(1);

void FrameAtRest(benchmark::State& state) {
    const TextBoard board(FullBoard());
    for (auto _ : state) TextBoard::Step();
    // Read after the timed loop, so that what the first frames allocate once is not counted. The
    // figure is the growth over 100 frames, not over one, and is subtracted as double because the
    // heap may also shrink.
    const size_t before = mallinfo2().uordblks;
    TextBoard::Step(100);
    state.counters["bytes"] = double(mallinfo2().uordblks) - double(before);
}
BENCHMARK(FrameAtRest)->Name("frame of a board at rest")->Unit(benchmark::kMicrosecond);

void AllHints(benchmark::State& state) {
    const TextBoard board(FullBoard());
    for (auto _ : state) Board::GetMatchManager().BuildHints();
}
BENCHMARK(AllHints)->Name("all hints of a full board")->Unit(benchmark::kMicrosecond);

// Each play has a stage of its own.
void Replace(TextBoard& board) {
    // From here until the last line board.stage stands for a destroyed stage, so nothing between
    // may use it. The pools are emptied before the new stage is made, or its preload would find
    // objects of the former one.
    DestroyNow(board.stage->GetObject());
    PoolManager::DespawnAndDestroy();
    TextBoard::Step(2);
    board.stage = Instantiate(Content::Load<Template>("Scenes/Ingame")->Root())->GetBelow<StageScene>();
}

// The milliseconds of its longest frame.
double Preload(const TextBoard& board) {
    using Clock = std::chrono::steady_clock;
    // Taken before the sequence starts, so that work done at once by StartSequence counts as part
    // of the first frame.
    auto begin = Clock::now();
    const SequenceRef preload = board.stage->StartSequence(board.stage->Preload());
    double longest = 0;
    for (;; TextBoard::Step()) {
        // One reading ends a frame and begins the next, so no time falls between them. With
        // readings at 0, 12 and 20 ms the frames are 12 and 8, and 12 is returned. The end is
        // checked after the measurement, so the last frame counts too.
        const auto now = Clock::now();
        longest = std::max(longest, std::chrono::duration<double, std::milli>(now - begin).count());
        if (!preload) return longest;
        begin = now;
    }
}

void PreloadStage(benchmark::State& state) {
    TextBoard board(FullBoard());
    double longest = 0;
    for (auto _ : state) {
        state.PauseTiming();
        Replace(board);
        state.ResumeTiming();
        longest += Preload(board);
    }
    // The sum is divided by the number of iterations: 10 and 14 ms give 12.
    state.counters["ms of the longest frame"] = benchmark::Counter(longest, benchmark::Counter::kAvgIterations);
}
BENCHMARK(PreloadStage)->Name("preload of a stage, pools empty")->Unit(benchmark::kMillisecond);

void WholeStages(benchmark::State& state) {
    std::minstd_rand chance(1);
    TextBoard board(FullBoard());
    const auto play = [&] {
        Replace(board);
        Preload(board);
        board.stage->StartScene();
        TextBoard::StepUntil([&] { return board.stage->moves.canSwipe; }, 20);
        for (int move = 0; move < WholeStage && MakeMove(board, chance); ++move) board.Rest(20);
    };
    int stages = 0;
    size_t after20 = 0;
    for (auto _ : state) {
        play();
        // The growth is counted from the twentieth stage on, so that what the first ones leave in
        // caches doesn't look like a leak. With 100 iterations it covers 80 stages; with fewer
        // than 20 after20 stays 0 and the figure is left out.
        if (++stages == 20) after20 = mallinfo2().uordblks;
    }
    state.counters["stages/s"] = benchmark::Counter(stages, benchmark::Counter::kIsRate);
    if (after20) state.counters["MB more than after 20"] = (double(mallinfo2().uordblks) - double(after20)) / 1e6;
}
BENCHMARK(WholeStages)->Name("stage of 25 moves")->Unit(benchmark::kMillisecond)->Iterations(100);
}
