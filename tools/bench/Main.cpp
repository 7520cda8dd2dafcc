// Measurements, one row a figure: build/bench. The rows of the start run this program again, for a game of its own.
#include "core/Game.h"
#include "engine/device/Application.h"
#include <benchmark/benchmark.h>
#include <malloc.h>
#include <unistd.h>

namespace {
Application::Options OptionsFor(bool canDraw) {
    return {.dataFolder = std::filesystem::temp_directory_path() / "petalkin-bench-start",
            .seed = 1,
            .isHeadless = true,
            .canDraw = canDraw};
}

// Until its first frame is drawn, or, without a driver, until its heap can be weighed.
int PlayFirstFrame(bool isDrawn) {
    Game::Start(OptionsFor(isDrawn));
    if (isDrawn) Application::DrawNextFrame();
    Application::Turn();
    fmt::print("{}\n", double(mallinfo2().uordblks + mallinfo2().hblkhd) / 1e6);
    std::fflush(stdout);
    _exit(0);
}

double RunAgain(const char* what) {
    const std::string self = std::filesystem::read_symlink("/proc/self/exe");
    FILE* output = popen(fmt::format("'{}' {} 2>/dev/null", self, what).c_str(), "r");
    double answer = 0;
    if (!output || std::fscanf(output, "%lf", &answer) != 1) throw std::runtime_error("the game did not start");
    pclose(output);
    return answer;
}

void FirstFrame(benchmark::State& state) {
    for (auto _ : state) RunAgain("first-frame");
}
void EmptyGame(benchmark::State& state) {
    for (auto _ : state) state.counters["MB"] = RunAgain("weigh");
}
BENCHMARK(FirstFrame)
    ->Name("start of the process to the first drawn frame")
    ->Unit(benchmark::kMillisecond)
    ->UseRealTime();
BENCHMARK(EmptyGame)->Name("heap of the started game")->Unit(benchmark::kMillisecond)->UseRealTime()->Iterations(1);
}

int main(int count, char** words) {
    const std::string_view what = count > 1 ? words[1] : "";
    if (what == "first-frame" || what == "weigh") return PlayFirstFrame(what == "first-frame");
    benchmark::Initialize(&count, words);
    if (benchmark::ReportUnrecognizedArguments(count, words)) return 1;
    benchmark::RunSpecifiedBenchmarks();
}
