// The delays that players feel, as docs/Speed.md tells them. Goals: no frame over 8 ms after the title, except where a
// screen changes behind its cover; a stage takes less than 400 MB without a graphics card, and 30 frames a second on
// four cores. A frame waits some milliseconds for pictures that are new to it, so its work is told apart: that is what
// grows on a slower processor.
#include "core/Game.h"
#include "core/SceneEscapeEventManager.h"
#include "core/SceneLoadingManager.h"
#include "engine/content/Content.h"
#include "engine/render/Gl.h"
#include "engine/render/Graphics.h"
#include "engine/scene/Frame.h"
#include "rules/events/ServerMessages.h"
#include "rules/stages/IngameState.h"
#include "scenes/lobby/LobbyScene.h"
#include "scenes/lobby/LobbySceneUI.h"
#include "scenes/shop/ShopScene.h"
#include "scenes/title/TitleScene.h"
#include "tools/bench/Game.h"
#include "tools/bench/ProcessorTime.h"
#include "ui/PopupScene.h"
#include "ui/UITab.h"
#include "util/LocalPrefs.h"
#include <fstream>
#include <sys/wait.h>
#include <thread>
#include <unistd.h>

namespace {
using Clock = std::chrono::steady_clock;
using Milliseconds = std::chrono::duration<double, std::milli>;

// For which this thread could have run, but other programs had the processor.
double MillisecondsWaited() {
    long long ran = 0, waited = 0;
    std::ifstream("/proc/thread-self/schedstat") >> ran >> waited;
    return double(waited) / 1e6;
}

struct Cost { // Of a frame, in milliseconds.
    double whole = 0, work = 0;
};

// A game that is drawn as in a window, at its pace, but into none.
class ShownGame {
public:
    explicit ShownGame(bool hasGraphicsCard, const char* locale = "en-US")
        : isDrawn(hasGraphicsCard), hasGraphicsCard_(hasGraphicsCard) {
        if (hasGraphicsCard) setenv("GALLIUM_NOOP", "true", 1); // As if it drew in no time.
        Game::Start({.dataFolder = folder_, .seed = 1, .isHeadless = true, .locale = locale});
        Content::CompletesAtOnce = false;
    }
    Cost RunFrame() {
        const auto start = Clock::now();
        const double waited = MillisecondsWaited(), worked = ProcessorMilliseconds();
        if (isDrawn) Application::DrawNextFrame();
        if (!Application::Turn()) throw std::runtime_error("the game has quit");
        if (isDrawn && !hasGraphicsCard_) TakeFrame();
        const double work = ProcessorMilliseconds() - worked;
        const double whole = Milliseconds(Clock::now() - start).count() - (MillisecondsWaited() - waited);
        if (isPaced) std::this_thread::sleep_until(start + std::chrono::microseconds(16'667));
        return {whole, work};
    }
    bool isDrawn;         // Which takes long without a graphics card.
    bool isPaced = false; // As on a display; on the way to what is measured there is no need.

    Cost WorstOf(int frames) {
        Cost worst;
        while (frames-- > 0) {
            const Cost frame = RunFrame();
            worst = {std::max(worst.whole, frame.whole), std::max(worst.work, frame.work)};
        }
        return worst;
    }
    void RunUntil(const std::function<bool()>& isReached) {
        while (!isReached()) RunFrame();
    }

    void EnterLobby() {
        RunUntil([] { return TitleScene::GetInstance() && !SceneLoadingManager::IsChangingScene(); });
        LocalPrefs::SetTermsAgreed(true);
        ServerMessages::NoticeShownTime = std::numeric_limits<int>::max(); // No news.
        TitleScene::GetInstance()->SetState(TitleState::LoadData);
        RunUntil([] { return SceneLoadingManager::GetMainSceneType() == SceneType::Lobby; });
        ReachStage(reached_);
        RunUntil(IsUncovered);
    }
    void EnterStage() {
        IngameState::EnterStage(IngameType::Normal, reached_);
        SceneLoadingManager::ChangeScene(SceneType::Ingame);
        RunFrame();
        RunUntil(IsUncovered);
    }
    static bool IsUncovered() { return SceneLoadingManager::GetInstance().IsLoadingDone(); }

private:
    // As a window does, or the driver would leave out what nobody sees.
    static void TakeFrame() {
        static std::vector<uint8_t> window;
        window.resize(size_t(Graphics::Width()) * size_t(Graphics::Height()) * 4);
        glReadPixels(0, 0, Graphics::Width(), Graphics::Height(), GL_RGBA, GL_UNSIGNED_BYTE, window.data());
    }

    static constexpr int reached_ = 30;
    const bool hasGraphicsCard_;
    // Made before any fork, so that a second game finds what the first one has stored.
    static inline const std::filesystem::path folder_ =
        std::filesystem::temp_directory_path() / fmt::format("petalkin-bench-goal-{}", getpid());
};

constexpr int Second = 60, untilAllIsShown = 3 * Second;

// Of a player who knows the game, since a new one sees a film first.
double SecondsToPlay() {
    if (const pid_t earlier = fork()) {
        waitpid(earlier, nullptr, 0);
    } else {
        ShownGame(true).EnterLobby();
        _exit(0);
    }
    const auto start = Clock::now();
    ShownGame game(true);
    game.isPaced = true;
    game.RunUntil([] { return TitleScene::GetInstance() && !SceneLoadingManager::IsChangingScene(); });
    return Milliseconds(Clock::now() - start).count() / 1000;
}

Cost WorstFrameOf(std::string_view opening, const char* locale) {
    ShownGame game(true, locale);
    game.EnterLobby();
    if (opening != "lobby") game.RunUntil([] { return LobbySceneUI::isLobbyReady && LobbyScene::IsFree(); });
    game.isPaced = true;
    if (opening == "lobby") return game.WorstOf(untilAllIsShown);
    game.WorstOf(Second);
    PopupScene::CloseAllPopups();
    if (opening == "stage") {
        game.EnterStage();
        return game.WorstOf(untilAllIsShown);
    }
    if (opening == "costumes") {
        SceneEscapeEventManager::Open(SceneType::Shop);
        game.WorstOf(Second);
    }
    Frame::Post([opening] { // Within a frame, as a tap does it.
        if (opening == "start")
            LobbyScene::OpenStageStart(IngameType::Normal, 5);
        else if (opening == "zone")
            LobbyScene::GetInstance()->MoveToZone(10'001);
        else if (opening == "shop")
            SceneEscapeEventManager::Open(SceneType::Shop);
        else if (opening == "costumes")
            ShopScene::GetInstance()->GetObject()->GetBelow<UITab>()->SelectTab(int(ShopTab::Skin));
        else
            SceneEscapeEventManager::Open(SceneType::Character);
    });
    return game.WorstOf(untilAllIsShown);
}

void Tell(const char* figure, double value) {
    fmt::print("{}={}\n", figure, value);
}

// Calculated from processor time, so that other programs don't count: what this thread doesn't do, the driver spreads
// over the cores.
void TellFrameWithoutCard(std::string_view shown) {
    ShownGame game(false);
    game.EnterLobby();
    game.RunUntil([] { return LobbySceneUI::isLobbyReady && LobbyScene::IsFree(); });
    if (shown == "stage") game.EnterStage();
    if (shown == "popup") LobbyScene::OpenStageStart(IngameType::Normal, 5);
    game.WorstOf(untilAllIsShown);
    game.isDrawn = true;
    constexpr int frames = 30;
    game.WorstOf(frames);
    const double own = ProcessorMilliseconds();
    const double all = ProcessorMilliseconds(CLOCK_PROCESS_CPUTIME_ID);
    game.WorstOf(frames);
    const double ownFrame = (ProcessorMilliseconds() - own) / frames;
    const double frame = (ProcessorMilliseconds(CLOCK_PROCESS_CPUTIME_ID) - all) / frames;
    Tell("ms of four cores", ownFrame + (frame - ownFrame) / 4);
    Tell("ms of one", frame);
}

double MemoryOfStage() {
    ShownGame game(false);
    game.EnterLobby();
    game.isDrawn = true;
    game.WorstOf(Second);
    game.EnterStage();
    game.WorstOf(Second);
    std::ifstream status("/proc/self/status");
    for (std::string word; status >> word;)
        if (word == "VmRSS:") return status >> word, std::stod(word) / 1000;
    return 0;
}
}

int MeasureGoal(std::string_view what) {
    const std::string_view part = what.substr(what.rfind('-') + 1);
    if (part == "play")
        Tell("s", SecondsToPlay());
    else if (part == "memory")
        Tell("MB", MemoryOfStage());
    else if (what.starts_with("goal-frame"))
        TellFrameWithoutCard(part);
    else {
        const Cost worst = WorstFrameOf(part, what.starts_with("goal-japanese") ? "ja-JP" : "en-US");
        Tell("worst frame ms", worst.whole);
        Tell("work ms", worst.work);
    }
    std::fflush(stdout);
    _exit(0);
}
