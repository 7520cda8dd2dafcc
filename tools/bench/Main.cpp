// Measurements, one row a figure: build/bench. The rows of the start run this program again, for a game of its own.
#include "core/Game.h"
#include "engine/device/Application.h"
#include "engine/render/Graphics.h"
#include <benchmark/benchmark.h>
#include <malloc.h>
#include <unistd.h>

int MeasureShop(std::string_view what);

namespace {
Application::Options OptionsFor(bool canDraw) {
    return {.dataFolder = std::filesystem::temp_directory_path() / "petalkin-bench-start",
            .seed = 1,
            .isHeadless = true,
            .canDraw = canDraw};
}

bool IsAnythingSeen() {
    const Image picture = Graphics::ReadFrame();
    for (size_t i = 0; i < picture.pixels.size(); i += 4)
        if (picture.pixels[i] || picture.pixels[i + 1] || picture.pixels[i + 2]) return true;
    return false;
}

// Until a frame shows something.
int PlayToFirstPicture() {
    Game::Start(OptionsFor(true));
    int frames = 0;
    do {
        Application::DrawNextFrame();
        Application::Turn();
    } while (!IsAnythingSeen() && ++frames < 600);
    fmt::print("{}\n", frames);
    std::fflush(stdout);
    _exit(0);
}

// Without a driver, once the title stands.
int WeighTitle() {
    constexpr int secondsToTitle = 20;
    Game::Start(OptionsFor(false));
    for (int frame = 0; frame < secondsToTitle * 60; ++frame) Application::Turn();
    const auto heap = mallinfo2();
    fmt::print("{}\n", double(heap.uordblks + heap.hblkhd) / 1e6);
    std::fflush(stdout);
    _exit(0);
}

double RunAgain(const char* what) {
    const std::string self = std::filesystem::read_symlink("/proc/self/exe");
    FILE* output = popen(fmt::format("env -u GALLIUM_NOOP '{}' {} 2>/dev/null", self, what).c_str(), "r");
    double answer = 0;
    if (!output || std::fscanf(output, "%lf", &answer) != 1) throw std::runtime_error("the game did not start");
    pclose(output);
    return answer;
}

void FirstFrame(benchmark::State& state) {
    for (auto _ : state) state.counters["empty frames"] = RunAgain("first-picture");
}
void EmptyGame(benchmark::State& state) {
    for (auto _ : state) state.counters["MB"] = RunAgain("weigh");
}
void Shop(benchmark::State& state, const char* what) {
    for (auto _ : state) state.counters["ms"] = RunAgain(what);
}
BENCHMARK_CAPTURE(Shop, first_lists, "shop-first-lists")
    ->Name("build the shop's lists for a new player")
    ->Iterations(1);
BENCHMARK_CAPTURE(Shop, lists, "shop-lists")->Name("build the shop's lists")->Iterations(1);
BENCHMARK_CAPTURE(Shop, opens, "shop-opens")->Name("open the shop")->Iterations(1);
BENCHMARK_CAPTURE(Shop, tab, "shop-tab")->Name("show another tab of the shop")->Iterations(1);
BENCHMARK(FirstFrame)->Name("start of the process to the first picture")->Unit(benchmark::kMillisecond)->UseRealTime();
BENCHMARK(EmptyGame)
    ->Name("heap of the game at its title")
    ->Unit(benchmark::kMillisecond)
    ->UseRealTime()
    ->Iterations(1);
}

int main(int count, char** words) {
    const std::string_view what = count > 1 ? words[1] : "";
    if (what == "first-picture") return PlayToFirstPicture();
    if (what == "weigh") return WeighTitle();
    if (what.starts_with("shop")) return MeasureShop(what);
    benchmark::Initialize(&count, words);
    if (benchmark::ReportUnrecognizedArguments(count, words)) return 1;
    benchmark::RunSpecifiedBenchmarks();
}
