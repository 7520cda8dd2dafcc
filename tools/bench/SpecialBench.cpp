// The heaviest moves: two prisms on a board with everything, and many flights at once. Frames are told in the time that
// they take of the processor, whatever else runs on it.
#include "board/special/ChipLaunchManager.h"
#include "tests/board/GimmickBoard.h"
#include "tools/bench/Allocations.h"
#include "tools/bench/ProcessorTime.h"
#include <benchmark/benchmark.h>
#include <malloc.h>

namespace {
// Until the board rests: the time of each frame.
std::vector<double> FramesOfMove(const TextBoard& board) {
    std::vector<double> frames;
    // Ends after three frames at rest in a row, as a single still frame can lie between two steps
    // of a move: rest, rest, motion counts 1, 2, 0. The other limit is 3,600 frames for a board
    // that never rests. At least three frames are returned, so Report has something to read.
    for (int quiet = 0; quiet < 3 && frames.size() < 60 * 60; quiet = board.IsAtRest() ? quiet + 1 : 0) {
        const double before = ProcessorMilliseconds();
        TextBoard::Step();
        frames.push_back(ProcessorMilliseconds() - before);
    }
    return frames;
}

// Takes a copy, because it sorts the frames. There has to be at least one.
void Report(benchmark::State& state, std::vector<double> frames) {
    std::ranges::sort(frames);
    state.counters["worst ms"] = frames.back();
    // Of 500 sorted frames this is the one at 495, with four slower ones behind it. The index
    // stays below the size for any list that isn't empty.
    state.counters["99 of 100 ms"] = frames[frames.size() * 99 / 100];
}

std::unique_ptr<TextBoard> MakeFullest() {
    std::string text;
    // A statement of its own, since it fills the text that the board is then built from. Within
    // one call the order of the two wouldn't be certain.
    const TextBoardRules rules = GimmickBoards::MakeFullest(text);
    return std::make_unique<TextBoard>(text, rules);
}

void TwoPrisms(benchmark::State& state) {
    std::vector<double> frames;
    for (auto _ : state)
        for (int play = 0; play < 5; ++play) {
            // A new board for each of the five plays, whose frames go into one list: the worst
            // frame is the worst of all five. Building the board isn't among them.
            const auto board = MakeFullest();
            const auto isFree = [](int x, int y) {
                const AreaInfo& cell = TextBoard::At(x, y);
                return cell.chip && cell.chip->record->Type == IngameObjectType::Normal && !cell.curtain &&
                       !cell.HasCoverLayer();
            };
            // Looks along row 0 for the first two free neighbours, puts the prisms there and
            // stops. It reads up to x 10, so the board needs 11 columns.
            for (int x = 0; x < 10; ++x) {
                if (!isFree(x, 0) || !isFree(x + 1, 0)) continue;
                board->Put(x, 0, ChipElement::Prism);
                board->Put(x + 1, 0, ChipElement::Prism);
                // A refused swap would leave the board at rest, and the figures would tell of
                // nothing.
                if (!board->Swap({x, 0}, Direction::Right)) throw std::runtime_error("the prisms can't be swapped");
                break;
            }
            const auto move = FramesOfMove(*board);
            frames.insert(frames.end(), move.begin(), move.end());
        }
    Report(state, std::move(frames));
}
BENCHMARK(TwoPrisms)->Name("two prisms on the fullest board")->Unit(benchmark::kMillisecond)->Iterations(1);

void TargetSearch(benchmark::State& state) {
    const auto board = MakeFullest();
    StageMissionManager& missions = Board::GetStageMissionManager();
    for (const ChipElement more : {ChipElement::Fog, ChipElement::CoverBlock, ChipElement::BindIce,
                                   ChipElement::HiddenPicture, ChipElement::Cake, ChipElement::Knot_P})
        missions.AddMission(0, more, 99);
    SpecialChipManager& manager = Board::GetSpecialChipManager();
    // After the missions are added, so that the targets are built with them.
    manager.RebuildTargets();
    const auto carried = ChipElement(state.range(0));
    int flights = 0;
    for (auto _ : state) {
        benchmark::DoNotOptimize(manager.PickKiteRetarget(nullptr, carried));
        // Clears what the picks have left in the turn's state, so that it doesn't grow with the
        // number of iterations. The call is timed, spread over 20 searches.
        if (++flights % 20 == 0) manager.ResetTurnState();
    }
}
BENCHMARK(TargetSearch)
    ->Name("one search for a target, by what the kite carries")
    ->Unit(benchmark::kMicrosecond)
    ->Arg(int(ChipElement::Invalid))
    ->Arg(int(ChipElement::Vertical))
    ->Arg(int(ChipElement::BigBomb));

void TwentyLaunches(benchmark::State& state) {
    TextBoard board(GimmickBoards::Fruits(11, 9));
    const auto play = [&] {
        Chip* box = board.Put(5, 8, ChipElement::BoxGift);
        // Taken after the box is placed and before the launches, so the difference at the end is
        // what they have left on the heap, with the two lists below.
        const size_t heap = mallinfo2().uordblks;
        for (int i = 0; i < 20; ++i) Board::GetChipLaunchManager().LaunchFromChip(*box, ChipElement::BigBomb);
        std::vector<double> frames;
        std::vector<size_t> made; // Allocations of each frame.
        while (board.stage->board->IsEffectPlaying()) {
            const size_t known = CountAllocations();
            const double before = ProcessorMilliseconds();
            TextBoard::Step();
            made.push_back(CountAllocations() - known); // Before the list itself grows.
            frames.push_back(ProcessorMilliseconds() - before);
        }
        std::ranges::sort(made);
        // The median stands for the frames of flight and the largest for the landing. Both need at
        // least one frame.
        state.counters["allocations in the air"] = double(made[made.size() / 2]);
        state.counters["as they land"] = double(made.back());
        state.counters["KB more than before"] = (double(mallinfo2().uordblks) - double(heap)) / 1e3;
        Board::GetChipLaunchManager().ClearBusy();
        // Puts normal chips back for the next play wherever something else is left. The kinds go
        // 1, 3, 1, 3 along a row and 1, 2, 3, 4 down a column, so two refilled neighbours never
        // match; (5, 8) gets 1 + 18 % 4 = 3.
        for (const auto& cell : AreaInfoManager::AllCells())
            if (cell->chip->record->Type != IngameObjectType::Normal)
                board.Put(cell->GetX(), cell->GetY(), ChipElement(1 + (cell->GetX() * 2 + cell->GetY()) % 4));
        return frames;
    };
    // Three plays ahead, so that what is allocated only once doesn't count. They set the counters
    // too, but the measured play comes last and overwrites them.
    for (int warm = 0; warm < 3; ++warm) play();
    for (auto _ : state) Report(state, play());
}
BENCHMARK(TwentyLaunches)->Name("twenty launches in the air")->Unit(benchmark::kMillisecond)->Iterations(1);
}
