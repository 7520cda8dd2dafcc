// Goals: a popup opens within 2 ms of processor time, its first time within 8 ms.
#include "core/SceneLoadingManager.h"
#include "engine/device/Application.h"
#include "engine/scene/Scene.h"
#include "tables/PopupType.h"
#include "ui/BasePopup.h"
#include "ui/PopupScene.h"
#include <benchmark/benchmark.h>

namespace {
// Authority is opened by the first case alone and Notify by the second, so neither uses up the
// other's first opening.
constexpr const char* Kinds =
    "Id,Prefab,PreCreate\nNotify,PopupNotify,0\nAuthority,PopupAuthority,0\nNotifyReward,PopupNotifyReward,0\n";

struct Game {
    Game() {
        Application::Start(
            {.dataFolder = std::filesystem::temp_directory_path() / "petalkin-bench", .isHeadless = true});
        Scenes::Make("under");
        // The kinds have to be in the table before the popup scene is loaded and asked for one.
        Table::PopupType.Load(Kinds);
        SceneLoadingManager::LoadSceneTemplate(SceneType::Popup);
    }
    ~Game() {
        DestroyNow(PopupScene::GetInstance()->GetObject());
        // The flag is static and outlives this Game. Left true, it would tell the next Game that
        // the destroyed scene is still loaded.
        SceneLoadingManager::isPopupSceneLoaded = false;
        Application::Stop();
    }
};

// With the frame that lays it out.
void OpenAndClose(PopupId kind) {
    BasePopup* popup = PopupScene::Open(kind);
    popup->PlayOpenTween();
    Application::Turn();
    popup->OnClose();
}

void Popup_FirstOpening(benchmark::State& state) {
    const Game game;
    for (auto _ : state) OpenAndClose(PopupId::Authority);
}
// Just one iteration, as from the second on the popup would no longer be new.
BENCHMARK(Popup_FirstOpening)->Name("open a popup for the first time")->Iterations(1)->Unit(benchmark::kMillisecond);

void Popup_Opening(benchmark::State& state) {
    const Game game;
    // The first round opens Notify for the first time and is timed too; over many rounds it hardly
    // weighs.
    for (auto _ : state) OpenAndClose(PopupId::Notify);
}
BENCHMARK(Popup_Opening)->Name("open it again")->Unit(benchmark::kMillisecond);
}
