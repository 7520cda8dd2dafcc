// Measurements, one row a figure: build/bench. Each row runs in its own process, so that none affects another.
#include "core/Game.h"
#include "engine/base/Text.h"
#include "engine/device/Application.h"
#include "engine/render/Graphics.h"
#include "tools/bench/Game.h"
#include <benchmark/benchmark.h>
#include <malloc.h>
#include <unistd.h>

namespace {
// The folder follows TMPDIR, so in a process started by RunAgain it lies within the OwnFolder of
// the one that started it.
Application::Options OptionsFor(bool canDraw) {
    return {.dataFolder = std::filesystem::temp_directory_path() / "petalkin-bench-start",
            .seed = 1,
            .isHeadless = true,
            .canDraw = canDraw};
}

// Four bytes make a pixel. The fourth is left out, so a frame that is black but opaque still
// counts as empty.
bool IsAnythingSeen() {
    const Image picture = Graphics::ReadFrame();
    for (size_t i = 0; i < picture.pixels.size(); i += 4)
        if (picture.pixels[i] || picture.pixels[i + 1] || picture.pixels[i + 2]) return true;
    return false;
}

// Until a frame shows something.
int PlayToFirstPicture() {
    // Counts the empty frames before the first picture: if the third frame shows something, 2 is
    // printed. After 600 empty ones it gives up and prints 600.
    Game::Start(OptionsFor(true));
    int frames = 0;
    do {
        Application::DrawNextFrame();
        Application::Turn();
    } while (!IsAnythingSeen() && ++frames < 600);
    fmt::print("{}\n", frames);
    // _exit doesn't flush what is buffered, and into a pipe the number would be lost without this.
    std::fflush(stdout);
    _exit(0);
}

// Without a driver, once the title stands.
int WeighTitle() {
    constexpr int secondsToTitle = 20;
    Game::Start(OptionsFor(false));
    // A fixed 1200 turns; whether the title has been reached is not checked.
    for (int frame = 0; frame < secondsToTitle * 60; ++frame) Application::Turn();
    const auto heap = mallinfo2();
    // Large blocks that malloc maps on their own are missing from uordblks, so hblkhd is added.
    fmt::print("{}\n", double(heap.uordblks + heap.hblkhd) / 1e6);
    std::fflush(stdout);
    _exit(0);
}

// In which all games that are measured keep their data. It goes with the run.
class OwnFolder {
public:
    // The path is made before TMPDIR changes, so it lies in the usual temporary folder. Processes
    // started later inherit the variable and put their folders in here, so one removal also takes
    // what they leave behind when they end by _exit.
    OwnFolder() {
        std::filesystem::create_directories(path_);
        setenv("TMPDIR", path_.c_str(), 1);
    }
    ~OwnFolder() {
        // With an error code the removal reports failure without throwing, which would end the
        // program in a destructor.
        std::error_code ignored;
        std::filesystem::remove_all(path_, ignored);
    }

private:
    const std::filesystem::path path_ =
        std::filesystem::temp_directory_path() / fmt::format("petalkin-bench-{}", getpid());
};

std::vector<std::string> RunAgain(std::string_view arguments) { // returns what it prints
    // Resolved here, because within the command the link would lead to another program.
    const std::string self = std::filesystem::read_symlink("/proc/self/exe");
    FILE* output = popen(fmt::format("'{}' {} 2>/dev/null", self, arguments).c_str(), "r");
    std::vector<std::string> lines;
    // Each line keeps its line break. If the command can't be started the result is empty, and the
    // callers take that as a failure.
    for (char line[1000]; output && std::fgets(line, sizeof line, output);) lines.emplace_back(line);
    if (output) pclose(output);
    return lines;
}

double Ask(std::string_view what) {
    const auto lines = RunAgain(what);
    if (lines.empty()) throw std::runtime_error("the game did not start");
    // The number is expected in the last line, so the game may print others before it.
    return std::stod(lines.back());
}

void FirstFrame(benchmark::State& state) {
    for (auto _ : state) state.counters["empty frames"] = Ask("first-picture");
}
void EmptyGame(benchmark::State& state) {
    for (auto _ : state) state.counters["MB"] = Ask("weigh");
}
void Screen(benchmark::State& state, const char* what) {
    for (auto _ : state) state.counters["ms"] = Ask(what);
}

// The least of several games, since other programs disturb them.
void Goal(benchmark::State& state, const char* what, int games) {
    for (auto _ : state)
        for (int game = 0; game < games; ++game)
            for (const std::string& line : RunAgain(what)) {
                // A line "ms=3.5" gives the name "ms" and the number 3.5; a line without a number
                // is skipped.
                const auto [name, number] = Text::Cut(line, "=");
                if (number.empty()) continue;
                const double value = std::stod(std::string(number));
                // The first game sets a figure and later ones can only lower it: 9.1, 8.4 and 8.8
                // give 8.4. Each figure is lowered by itself, so two in one row may come from
                // different games.
                const auto [known, isNew] = state.counters.try_emplace(std::string(name), value);
                if (!isNew) known->second.value = std::min(known->second.value, value);
            }
}
// The word at the end of each capture is passed to a new process, where main chooses the
// measurement by how it begins.
BENCHMARK_CAPTURE(Screen, first_lists, "shop-first-lists")
    ->Name("build the shop's lists for a new player")
    ->Iterations(1);
BENCHMARK_CAPTURE(Screen, lists, "shop-lists")->Name("build the shop's lists")->Iterations(1);
BENCHMARK_CAPTURE(Screen, opens, "shop-opens")->Name("open the shop")->Iterations(1);
BENCHMARK_CAPTURE(Screen, tab, "shop-tab")->Name("show another tab of the shop")->Iterations(1);
BENCHMARK_CAPTURE(Screen, pass, "screen-pass")->Name("open the season pass for the first time")->Iterations(1);
BENCHMARK_CAPTURE(Screen, lamp, "screen-lamp")->Name("open the wish lamp for the first time")->Iterations(1);
BENCHMARK_CAPTURE(Screen, trail, "screen-trail")->Name("drag the trail of a pass, longest frame")->Iterations(1);
// The rows of docs/Speed.md.
#define GOAL(what, games, name) BENCHMARK_CAPTURE(Goal, game, "goal-" what, games)->Name("goal: " name)->Iterations(1)
// The macro joins the texts to "goal-play". MeasureGoal goes by what follows the last hyphen, so
// "first-lobby" opens the lobby.
GOAL("play", 3, "start of the process to the title's button");
GOAL("first-lobby", 3, "see the lobby for the first time");
GOAL("first-start", 3, "open the start popup for the first time");
GOAL("first-zone", 3, "see another zone for the first time");
GOAL("first-shop", 3, "open the shop for the first time");
GOAL("japanese-shop", 3, "open the shop for the first time in Japanese");
GOAL("first-costumes", 3, "see the shop's costumes for the first time");
GOAL("first-friends", 3, "open the friends for the first time");
GOAL("first-stage", 3, "see a stage for the first time");
GOAL("memory", 1, "memory of a stage without a graphics card");
GOAL("frame-lobby", 1, "frame of the lobby without a graphics card");
GOAL("frame-popup", 1, "frame of a popup without a graphics card");
GOAL("frame-stage", 1, "frame of a stage without a graphics card");
// Real time, since the work is done in another process, whose processor time would not be counted
// here.
BENCHMARK(FirstFrame)->Name("start of the process to the first picture")->Unit(benchmark::kMillisecond)->UseRealTime();
BENCHMARK(EmptyGame)
    ->Name("heap of the game at its title")
    ->Unit(benchmark::kMillisecond)
    ->UseRealTime()
    ->Iterations(1);

// Runs one benchmark in a new process and prints its row. If no line of the output begins with the
// name, the row says "failed" and the run goes on with the next.
void RunOne(const std::string& name, const std::string& arguments) {
    std::string pattern = name; // which the shell and the filter must read as it stands
    // A dot fits any character, so "shop's" becomes "shop.s" and still matches, while the quote
    // can't end the quoted argument. The ^ and $ around the pattern keep out longer names that
    // contain this one.
    std::ranges::replace_if(
        pattern, [](char c) { return !std::isalnum(uint8_t(c)) && c != ' '; }, '.');
    bool isMeasured = false;
    // The filter comes after the user's arguments, so that it replaces one given there.
    for (const std::string& line : RunAgain(fmt::format("{} --benchmark_filter='^{}$'", arguments, pattern)))
        if (line.starts_with(name)) {
            isMeasured = true;
            fmt::print("{:<66}{}", name, line.substr(line.find_first_not_of(' ', name.size())));
        }
    if (!isMeasured) fmt::print("{:<66}failed\n", name);
    std::fflush(stdout);
}
}

int main(int count, char** words) {
    const std::string_view what = count > 1 ? words[1] : "";
    // These words come from RunAgain. They are handled before the benchmark library sees them, as
    // it would reject them.
    if (what == "first-picture") return PlayToFirstPicture();
    if (what == "weigh") return WeighTitle();
    if (what.starts_with("goal")) return MeasureGoal(what);
    if (what.starts_with("shop") || what.starts_with("screen")) return MeasureScreen(what);
    if (what == "--help") {
        fmt::print("bench [--benchmark_filter=PATTERN] [--benchmark_list_tests]\n"
                   "Measures all that fits the pattern, each in a process of its own, and prints a row for each.\n");
        return 0;
    }
    // Must exist before the first RunAgain, so that the new processes inherit its TMPDIR.
    const OwnFolder folder;
    std::string arguments;
    for (int i = 1; i < count; ++i) arguments += fmt::format("'{}' ", words[i]);
    // A process that is asked for the list must not ask another one for it, or this would go on
    // without end.
    const bool onlyLists = arguments.find("--benchmark_list_tests") != std::string::npos;
    const auto names = onlyLists ? std::vector<std::string>() : RunAgain(arguments + "--benchmark_list_tests");
    // With several names each gets a process of its own. That process comes here again with a
    // filter that fits one name, so it goes on below and measures by itself.
    if (names.size() > 1) {
        for (const std::string& name : names) RunOne(name.substr(0, name.find('\n')), arguments);
        return 0;
    }
    // Takes the flags it knows out of words and lowers count; what remains is reported as unknown.
    benchmark::Initialize(&count, words);
    if (benchmark::ReportUnrecognizedArguments(count, words)) return 1;
    benchmark::RunSpecifiedBenchmarks();
}
