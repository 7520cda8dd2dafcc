// The lobby, to which every play returns. Goals: a zone is made within 8 ms, under its cover; what moves on its map
// takes 0.1 ms a frame; all of it is drawn in 25 calls; an arrival, with its change of screen, takes 25 ms without a
// picture.
#include "core/SceneLoadingManager.h"
#include "engine/render/DrawList.h"
#include "engine/render/Graphics.h"
#include "rules/events/ServerMessages.h"
#include "scenes/lobby/LobbyScene.h"
#include "scenes/lobby/LobbySceneUI.h"
#include "scenes/lobby/ZoneInfo.h"
#include "scenes/lobby/ZoneScenery.h"
#include "scenes/title/TitleScene.h"
#include "tools/bench/Game.h"
#include "util/PoolManager.h"
#include <benchmark/benchmark.h>

namespace {
// Of a player who has come to the second zone, and knows all lessons.
class Lobby {
public:
    explicit Lobby(bool canDraw = false) : game_(canDraw) {
        ServerMessages::NoticeShownTime = std::numeric_limits<int>::max(); // No news.
        ReachStage(reached_);
        TitleScene::GetInstance()->SetState(TitleState::Success);
        TurnUntil(IsReady);
    }
    static bool IsReady() { return LobbySceneUI::isLobbyReady && LobbyScene::GetInstance() && LobbyScene::IsFree(); }

private:
    static constexpr int reached_ = 30;
    const BenchGame game_;
};

void Arrival(benchmark::State& state) {
    const Lobby lobby;
    for (auto _ : state) {
        LobbySceneUI::isLobbyReady = false;
        SceneLoadingManager::ChangeSceneKeepingPicture(SceneType::Lobby);
        TurnUntil(Lobby::IsReady);
    }
}
BENCHMARK(Arrival)->Name("arrive in the lobby")->Unit(benchmark::kMillisecond);

void ZoneIsMade(benchmark::State& state) { // In the longest frame of a move.
    const Lobby lobby;
    for (auto _ : state) {
        LobbyScene& scene = *LobbyScene::GetInstance();
        PoolManager::DestroyPooled(); // Among them the zone that was left.
        scene.MoveToZone(scene.currentZoneInfo->zoneId == 10'001 ? 10'002 : 10'001);
        double longest = 0;
        while (!Lobby::IsReady()) {
            const auto start = std::chrono::steady_clock::now();
            Application::Turn();
            longest =
                std::max(longest, std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count());
        }
        state.SetIterationTime(longest);
    }
}
BENCHMARK(ZoneIsMade)->Name("make a zone under its cover")->Unit(benchmark::kMillisecond)->UseManualTime();

void MovingPieces(benchmark::State& state) {
    const Lobby lobby;
    const auto scenery = LobbyScene::GetInstance()->currentZoneInfo->GetObject()->GetAllBelow<ZoneScenery>();
    DrawList list;
    for (auto _ : state) {
        list.Begin({}, Matrix::From({}, {}, {})); // All are in view.
        for (ZoneScenery* pieces : scenery) pieces->Draw(list);
    }
}
BENCHMARK(MovingPieces)->Name("all that moves on the map, a frame")->Unit(benchmark::kMillisecond);

void WholeLobby(benchmark::State& state) {
    const Lobby lobby(true);
    const auto draw = [] {
        Application::DrawNextFrame();
        Application::Turn();
    };
    draw(); // Which reads the pictures.
    for (auto _ : state) draw();
    state.counters["draw calls"] = Graphics::DrawCalls();
}
BENCHMARK(WholeLobby)->Name("draw the whole lobby")->Unit(benchmark::kMillisecond);
}
