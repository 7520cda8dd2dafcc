// Plays stages without a screen, to measure how hard they are:
//
//     build/bot 1 2 1000001 [plays 100] [player Steady] [turns 60]
//     build/bot day plays 20 player Steady         all of them; night, tower and field likewise
//     build/bot 1 turns 17 toTheEnd                goes on until the turns that are left have brought their points
//     build/bot day plays 4 like docs/Stages.md    fails where a steady player wins far more or less often than there
//     build/bot day same tests/board/Plays.txt     fails where one play doesn't go as it is told there
//     build/bot 1 film FOLDER [every 4]            one play, with a picture of every fourth frame
//     build/bot 1 rows                             all figures, for tools/balance
//
// By default a play has more turns than anybody needs, and wins if the map's turns were enough: tools/balance reads the
// chance for each number of turns off that one run. With `rows`, a line for each stage and player has both, the means
// of shuffles, of frames and of the moves that the first turns offered, then of each play the turns it took (0: never
// done) and its points. Faults go to the error stream.
#include "engine/base/Text.h"
#include "engine/content/Content.h"
#include "engine/device/Application.h"
#include "engine/render/Graphics.h"
#include "engine/scene/Frame.h"
#include "rules/goods/RewardManager.h"
#include "rules/stages/IngameState.h"
#include "rules/tutorial/SavedTutorial.h"
#include "tables/IngameStage.h"
#include "tables/TableManager.h"
#include "tables/Tutorial.h"
#include "tools/bot/Play.h"
#include "userdata/UserData.h"
#include <filesystem>
#include <fmt/format.h>
#include <fstream>
#include <map>
#include <set>
#include <unistd.h>

namespace {
constexpr double MostStray = 40; // Points between two shares of wins. More isn't chance,
constexpr int EnoughPlays = 20;  // once there are this many plays.

constexpr std::string_view Usage =
    "bot day|night|tower|field|NUMBER … [plays N] [player Beginner|Steady|Expert] [turns N] "
    "[toTheEnd] [rows] [film FOLDER [every N]] [like docs/Stages.md] [same tests/board/Plays.txt]";

// The place of a folder is the number of millions in its stages' ids.
constexpr std::string_view Folders[] = {"day", "night", "tower", "field"};

struct Options {
    std::vector<int> stages;
    std::set<int> folders; // Folders whose stages are all played.
    std::vector<PlayerKind> players{PlayerKind::Beginner, PlayerKind::Steady, PlayerKind::Expert};
    int plays = 100, turns = 60;
    std::string film; // The folder for its pictures.
    std::string like; // The table that the wins are compared with.
    std::string same; // The text that single plays are compared with.
    int every = 4;
    bool isToTheEnd = false, printsRows = false;
};

Options Read(int count, char** words) {
    Options options;
    for (int i = 1; i < count; ++i) {
        const std::string word = words[i];
        const auto next = [&]() -> std::string {
            return i + 1 < count ? words[++i] : throw std::runtime_error("nothing follows \"" + word + "\"");
        };
        const auto number = [](const std::string& text) {
            const auto value = Text::ParseInt(text);
            if (!value || *value < 1)
                throw std::runtime_error(fmt::format("expected a number from 1 on, found \"{}\"\n{}", text, Usage));
            return *value;
        };
        if (word == "plays")
            options.plays = number(next());
        else if (word == "turns")
            options.turns = number(next());
        else if (word == "toTheEnd")
            options.isToTheEnd = true;
        else if (word == "rows")
            options.printsRows = true;
        else if (word == "film")
            options.film = next(), options.plays = 1, options.players = {PlayerKind::Steady};
        else if (word == "every")
            options.every = number(next());
        else if (word == "player") {
            const auto player = ParseEnum<PlayerKind>(next());
            options.players = {player ? *player
                                      : throw std::runtime_error(fmt::format("there is no such player\n{}", Usage))};
        } else if (word == "like")
            options.like = next(), options.players = {PlayerKind::Steady};
        else if (word == "same")
            options.same = next();
        else if (const auto folder = std::ranges::find(Folders, word); folder != std::end(Folders))
            options.folders.insert(int(folder - Folders));
        else
            options.stages.push_back(number(word));
    }
    return options;
}

std::vector<int> StagesOf(const Options& options) {
    std::vector<int> stages = options.stages;
    for (const auto& [id, row] : Table::IngameStage.GetRows())
        if (options.folders.contains(id / 1'000'000)) stages.push_back(id);
    return stages;
}

std::string NameOf(int stage) { // Empty for stages that nobody measures.
    if (size_t(stage / 1'000'000) >= std::size(Folders)) return {};
    return fmt::format("{}/{}", Folders[stage / 1'000'000], stage % 1'000'000);
}

// The figures that tools/balance wrote, by the name of the stage.
struct Measured {
    std::string news; // The objects that first appear there.
    int turns;
    double chance; // Percent that a steady player wins.
};
std::map<std::string, Measured> ReadMeasured(const std::string& file) {
    std::map<std::string, Measured> stages;
    std::ifstream table(file);
    for (std::string line; std::getline(table, line);) {
        const auto cells = Text::Split(line, "|"); // The first cell is empty.
        if (cells.size() < 8 || cells[1].find('/') == std::string::npos) continue;
        stages[std::string(Text::Trim(cells[1]))] = {std::string(Text::Trim(cells[2])), std::stoi(cells[4]),
                                                     std::stod(cells[6])};
    }
    if (stages.empty()) throw std::runtime_error(file + " measures no stage");
    return stages;
}

double ChanceOf(const std::vector<Result>& results) {
    return 100.0 * double(std::ranges::count_if(results, [](const Result& result) { return result.turns > 0; })) /
           double(results.size());
}

void PrintChance(int stage, PlayerKind player, const std::vector<Result>& results, int turns) {
    const auto won = [turns](const Result& result) { return result.turns > 0 && result.turns <= turns; };
    fmt::print("stage {}, {} player: {} of {} plays won in {} turns\n", stage, Text::ToLower(EnumText(player)),
               std::ranges::count_if(results, won), results.size(), turns);
}

void PrintRow(int stage, PlayerKind player, const std::vector<Result>& results) {
    double frames = 0, shuffles = 0, moves = 0;
    std::string plays;
    for (const Result& result : results) {
        frames += result.frames, shuffles += result.shuffles, moves += result.moves;
        plays += fmt::format(" {}:{}", result.turns, result.score);
    }
    const double count = double(results.size());
    fmt::print("{} {} {:.3f} {:.0f} {:.1f}{}\n", stage, EnumText(player), shuffles / count, frames / count,
               moves / count, plays);
}

// False if a play never came to rest.
bool PrintFaults(int stage, const std::vector<Result>& results) {
    bool isSound = true;
    for (size_t i = 0; i < results.size(); ++i) {
        const std::string& fault = results[i].fault;
        isSound = isSound && !fault.starts_with("never");
        if (!fault.empty()) fmt::print(stderr, "stage {}, seed {}: {}\n", stage, i + 1, fault);
    }
    return isSound;
}

bool Strays(const std::vector<Result>& results, const Measured* known) {
    return known && std::abs(ChanceOf(results) - known->chance) > MostStray;
}

// Plays a stage as one of the players, and prints how it went. False if a play never came to rest, or the player wins
// far more or less often than is known.
bool Measure(const Template& screen, int stage, PlayerKind player, const Options& options, const Measured* known) {
    const int turns = known ? known->turns : options.turns;
    std::vector<Result> results;
    const auto playOn = [&](int plays) {
        while (int(results.size()) < plays) {
            Play play(screen, stage, turns, results.size() + 1);
            results.push_back(options.isToTheEnd ? play.RunToTheEnd(player) : play.Run(player));
        }
    };
    playOn(options.plays);
    while (Strays(results, known) && int(results.size()) < EnoughPlays) playOn(int(results.size()) + 2);
    if (options.printsRows)
        PrintRow(stage, player, results);
    else
        PrintChance(stage, player, results, std::min(turns, IngameState::GetTurnCount()));
    std::fflush(stdout);
    const bool isSound = PrintFaults(stage, results);
    if (!Strays(results, known)) return isSound;
    fmt::print(stderr, "{}: a steady player wins {:.0f} % of {} plays; {} has {:.0f} %\n", NameOf(stage),
               ChanceOf(results), results.size(), options.like, known->chance);
    return false;
}

// Plays each stage once, and names those where it went otherwise than the file tells. UPDATE_PLAYS=1 writes it again.
bool PlaySame(const Template& screen, const std::vector<int>& stages, const std::string& file) {
    const bool isUpdate = std::getenv("UPDATE_PLAYS");
    auto measured = ReadMeasured("docs/Stages.md");
    std::map<std::string, std::string> told; // By the name of the stage.
    std::ifstream lines(file);
    for (std::string name, play; lines >> name && std::getline(lines >> std::ws, play);) told[name] = play;
    int changed = 0;
    for (const int stage : stages) {
        Play play(screen, stage, {}, 1);
        play.RunToTheEnd(PlayerKind::Steady);
        const std::string name = NameOf(stage), now = play.Tell(), before = std::exchange(told[name], now);
        if (isUpdate || now == before) continue;
        ++changed;
        const std::string& news = measured[name].news;
        fmt::print(stderr, "{}{}\n    before: {}\n    now:    {}\n", name, news.empty() ? "" : ", new there: " + news,
                   before, now);
    }
    if (isUpdate) {
        std::ofstream again(file);
        for (const auto& [id, row] : Table::IngameStage.GetRows())
            if (const auto play = told.find(NameOf(id)); play != told.end())
                again << play->first << ' ' << play->second << '\n';
        if (!again.flush()) throw std::runtime_error("can't write " + file);
    }
    if (changed > 0)
        fmt::print(
            stderr,
            "{} of {} plays went otherwise than {} tells. If that is meant: UPDATE_PLAYS=1 ./test -R stages_same\n",
            changed, stages.size(), file);
    return changed == 0;
}

void LoadPlayer(const std::filesystem::path& folder) {
    TableManager::LoadAllTables();
    while (TableManager::BundleLoadCount > 0) Frame::Run(false);
    UserData::OpenDatabase(folder);
    UserData::LoadSavedData();
    RewardManager::Initialize();
    UserData::Transaction([] { // No lesson interrupts the plays.
        for (const auto& [id, row] : Table::Tutorial.GetRows()) UserData::SavedTutorial::SetClear(id);
    });
}
}

int main(int count, char** words) try {
    const Options options = Read(count, words);
    if (options.stages.empty() && options.folders.empty()) throw std::runtime_error(std::string(Usage));
    const auto folder = std::filesystem::temp_directory_path() / fmt::format("petalkin-bot-{}", getpid());
    std::filesystem::remove_all(folder);
    if (!options.film.empty()) {
        Application::Start({.width = 1280, .height = 720, .dataFolder = folder, .seed = 1, .isHeadless = true});
        Graphics::Start();
        film = {options.film, options.every};
        std::filesystem::create_directories(options.film);
    }
    LoadPlayer(folder);
    const auto screen = Content::Load<Template>("Scenes/Ingame");
    if (options.film.empty()) Play::LeaveOutViews(*screen);
    const auto known = options.like.empty() ? std::map<std::string, Measured>() : ReadMeasured(options.like);
    const std::vector<int> stages = StagesOf(options);
    bool isSound = options.same.empty() || PlaySame(*screen, stages, options.same);
    for (const int stage : options.same.empty() ? stages : std::vector<int>()) {
        const auto before = known.find(NameOf(stage));
        for (const PlayerKind player : options.players)
            isSound &= Measure(*screen, stage, player, options, before == known.end() ? nullptr : &before->second);
    }
    UserData::Database().Close();
    if (!options.film.empty()) Graphics::Stop(), Application::Stop();
    std::filesystem::remove_all(folder);
    return isSound ? 0 : 1;
} catch (const std::exception& error) {
    fmt::print(stderr, "{}\n", error.what());
    return 1;
}
