// Plays stages without a screen, to measure how hard they are:
//
//     build/bot 1 2 1000001 [plays 100] [player Steady] [turns 60]
//     build/bot day plays 20 player Steady         all of them; night, tower and field likewise
//     build/bot 1 turns 17 toTheEnd                goes on until the turns that are left have brought their points
//     build/bot 1 film FOLDER [every 4]            one play, with a picture of every fourth frame
//
// By default a play has more turns than anybody needs: tools/balance reads the chance for each number of turns off that
// one run. A line for each stage and player: both, the mean of shuffles and frames, then of each play the turns
// it took (0: never done) and its points; what went wrong goes to the error stream.
#include "board/AreaInfoManager.h"
#include "board/gimmicks/GimmickManager.h"
#include "board/MatchManager.h"
#include "board/ScoreManager.h"
#include "board/SharedRandom.h"
#include "board/StageMissionManager.h"
#include "core/SoundManager.h"
#include "engine/base/Random.h"
#include "engine/base/Text.h"
#include "engine/content/Content.h"
#include "engine/device/Application.h"
#include "engine/render/Graphics.h"
#include "engine/scene/Frame.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Template.h"
#include "rules/goods/RewardManager.h"
#include "rules/stages/IngameState.h"
#include "rules/stages/StageMap.h"
#include "scenes/stage/StageScene.h"
#include "scenes/stage/StageSceneUI.h"
#include "tables/FX.h"
#include "tables/IngameStage.h"
#include "tables/TableManager.h"
#include "tools/bot/Players.h"
#include "userdata/UserData.h"
#include <filesystem>
#include <fmt/format.h>
#include <set>
#include <unistd.h>

namespace {
constexpr int framesUntilRest = 30 * 60; // more is a fault
constexpr int framesUntilEnd = 5 * framesUntilRest;

constexpr std::string_view folders[] = {"day", "night", "tower", "field"}; // by the millions of their ids

struct Options {
    std::vector<int> stages;
    std::set<int> folders; // with all their stages
    std::vector<PlayerKind> players{PlayerKind::Beginner, PlayerKind::Steady, PlayerKind::Expert};
    int plays = 100, turns = 60;
    std::string film; // the folder of its pictures
    int every = 4;
    bool isToTheEnd = false;
};

// Draws frames into pictures, when they are wanted.
struct Film {
    std::string folder;
    int every = 0, frame = 0;

    void Step() {
        if (folder.empty()) return Frame::Run(false);
        const bool isShown = ++frame % every == 0;
        if (isShown) Application::DrawNextFrame();
        Application::Turn();
        if (isShown) WritePng(Graphics::ReadFrame(), fmt::format("{}/{:05}.png", folder, frame));
    }
} film;

struct Result {
    int turns = 0; // until all goals were reached; 0: they weren't
    int score = 0, shuffles = 0, frames = 0;
    std::string fault;
};

IngameType TypeOf(int stage) {
    switch (stage / 1'000'000) {
    case 1: return IngameType::Night;
    case 2: return IngameType::Tower;
    case 3: return IngameType::Occupy;
    default: return IngameType::Normal;
    }
}

// Nobody looks or listens: the board alone is half as much work.
void LeaveOutViews(const Template& screen) {
    DestroyNow(screen.Root()->GetBelow<StageSceneUI>(true)->GetObject());
    Table::FX.Load("NameID,ResourceName\nTube_Fly,Tube_Fly"); // a tube's paint only comes with its drop
    SoundManager::rollbackProcess = true;
}

class Play {
public:
    Play(const Template& screen, int stage, int turns, uint64_t seed) {
        Random::SetSeed(seed);
        SharedRandom::BoardSource = {}; // a stage's colours are drawn before it is seeded anew
        IngameState::EnterStage(TypeOf(stage), stage);
        Scenes::Make("play");
        stage_ = Instantiate(screen.Root())->GetBelow<StageScene>();
        const SequenceRef preload = stage_->StartSequence(stage_->Preload());
        while (preload) Step();
        stage_->StartScene();
        stage_->SetTurns(turns);
    }
    ~Play() {
        DestroyNow(stage_->GetObject());
        Scenes::Unload("play");
        for (int i = 0; i < 5; ++i) film.Step();
    }

    Result Run(PlayerKind player) {
        while (WaitForTurn() && stage_->remainTurns > 0) {
            if (Players::WantsToTurn(player, Board::GetMatchManager().FindMoves())) TurnTheBoard();
            const auto move = Players::Choose(player, Board::GetMatchManager().FindMoves());
            if (!move) { // the board is shuffled by itself
                Step();
                continue;
            }
            Players::Make(*move);
            ++result_.turns;
        }
        result_.score = Board::GetScoreManager().GetScore();
        if (StageMissionManager::AreAllMissionsComplete()) return result_;
        result_.turns = 0;
        if (!result_.fault.empty()) return result_;
        if (stage_->remainTurns > 0) result_.fault = "dead board: ";
        for (const MissionInfo& mission : StageMissionManager::GetMissions())
            if (!mission.IsComplete())
                result_.fault += fmt::format("{} {} left. ", mission.m_current, EnumText(mission.element));
        return result_;
    }

    // Until all turns that are left have gone off; then the score is the one that counts for the stars.
    Result RunToTheEnd(PlayerKind player) {
        Run(player);
        if (result_.turns == 0) return result_;
        for (int i = 0; !stage_->board->isStageEnding; ++i) {
            if (i > framesUntilEnd) {
                result_.fault = "never ends: what the turns left bring";
                break;
            }
            Step();
        }
        result_.score = Board::GetScoreManager().GetScore();
        return result_;
    }

private:
    void Step() {
        film.Step();
        ++result_.frames;
        if (stage_->board->shuffleCount > shuffles_) ++result_.shuffles;
        shuffles_ = stage_->board->shuffleCount;
    }
    bool IsAtRest() const {
        return stage_->canSwipe && stage_->CanShowHint() && !stage_->board->isSwapping &&
               stage_->board->swapPair.IsEmpty() && stage_->board->IsDamageDispatchDone() && !GimmickManager::IsBusy();
    }
    // False: the play is over.
    bool WaitForTurn() {
        for (int i = 0, quiet = 0; i < framesUntilRest; ++i) {
            if (StageMissionManager::AreAllMissionsComplete() || stage_->board->isStageFinished) return false;
            quiet = IsAtRest() ? quiet + 1 : 0;
            if (quiet > 3) return true;
            Step();
        }
        result_.fault = fmt::format(
            "never rests: {}{}{}{}", stage_->board->DescribeHolds(), stage_->canSwipe ? "" : " no input",
            Board::IsBoardLoopRunning() ? " the loop runs" : "", stage_->board->isSwapping ? " a swap runs" : "");
        return false;
    }
    void TurnTheBoard() {
        const auto ways = Text::Split(IngameState::GetGravityKind(), ",");
        if (ways.size() < 2) return;
        const std::string way = ways[size_t(Random::Range(0, int(ways.size())))];
        stage_->RequestGravityDirection(way == "L"   ? Direction::Left
                                        : way == "R" ? Direction::Right
                                        : way == "T" ? Direction::Top
                                                     : Direction::Bottom);
        WaitForTurn();
    }

    StageScene* stage_ = nullptr;
    Result result_;
    int shuffles_ = 0;
};

Options Read(int count, char** words) {
    Options options;
    for (int i = 1; i < count; ++i) {
        const std::string word = words[i];
        if (word == "plays")
            options.plays = std::stoi(words[++i]);
        else if (word == "turns")
            options.turns = std::stoi(words[++i]);
        else if (word == "toTheEnd")
            options.isToTheEnd = true;
        else if (word == "film")
            options.film = words[++i], options.plays = 1, options.players = {PlayerKind::Steady};
        else if (word == "every")
            options.every = std::stoi(words[++i]);
        else if (word == "player")
            options.players = {ParseEnum<PlayerKind>(words[++i]).value()};
        else if (const auto folder = std::ranges::find(folders, word); folder != std::end(folders))
            options.folders.insert(int(folder - folders));
        else
            options.stages.push_back(std::stoi(word));
    }
    return options;
}

std::vector<int> StagesOf(const Options& options) {
    std::vector<int> stages = options.stages;
    for (const auto& [id, row] : Table::IngameStage.GetRows())
        if (options.folders.contains(id / 1'000'000)) stages.push_back(id);
    return stages;
}

// False: a play never came to rest.
bool Report(int stage, PlayerKind player, const std::vector<Result>& results) {
    double frames = 0, shuffles = 0;
    std::string plays;
    bool isSound = true;
    for (size_t i = 0; i < results.size(); ++i) {
        const Result& result = results[i];
        frames += result.frames, shuffles += result.shuffles;
        plays += fmt::format(" {}:{}", result.turns, result.score);
        isSound = isSound && !result.fault.starts_with("never");
        if (!result.fault.empty()) fmt::print(stderr, "stage {}, seed {}: {}\n", stage, i + 1, result.fault);
    }
    const double count = double(results.size());
    fmt::print("{} {} {:.3f} {:.0f}{}\n", stage, EnumText(player), shuffles / count, frames / count, plays);
    std::fflush(stdout);
    return isSound;
}
}

int main(int count, char** words) try {
    const Options options = Read(count, words);
    const auto folder = std::filesystem::temp_directory_path() / fmt::format("petalkin-bot-{}", getpid());
    std::filesystem::remove_all(folder);
    if (!options.film.empty()) {
        Application::Start({.width = 1280, .height = 720, .dataFolder = folder, .seed = 1, .isHeadless = true});
        Graphics::Start();
        film = {options.film, options.every};
        std::filesystem::create_directories(options.film);
    }
    TableManager::LoadAllTables();
    while (TableManager::BundleLoadCount > 0) Frame::Run(false);
    UserData::OpenDatabase(folder);
    UserData::LoadSavedData();
    RewardManager::Initialize();
    const auto screen = Content::Load<Template>("Scenes/Ingame");
    if (options.film.empty()) LeaveOutViews(*screen);
    bool isSound = true;
    for (const int stage : StagesOf(options))
        for (const PlayerKind player : options.players) {
            std::vector<Result> results;
            for (int i = 0; i < options.plays; ++i) {
                Play play(*screen, stage, options.turns, uint64_t(i + 1));
                results.push_back(options.isToTheEnd ? play.RunToTheEnd(player) : play.Run(player));
            }
            isSound = Report(stage, player, results) && isSound;
        }
    UserData::Database().Close();
    if (!options.film.empty()) Graphics::Stop(), Application::Stop();
    std::filesystem::remove_all(folder);
    return isSound ? 0 : 1;
} catch (const std::exception& error) {
    fmt::print(stderr, "{}\n", error.what());
    return 1;
}
