// Goals: the list of friends opens within 15 ms, and within 2 ms once it was seen; another order or a friend seen
// before takes 1 ms, a new one 10 ms.
#include "core/GameManager.h"
#include "core/SceneLoadingManager.h"
#include "core/TitleScene.h"
#include "engine/device/Application.h"
#include "engine/render/Camera.h"
#include "engine/scene/Scene.h"
#include "rules/goods/RewardGrants.h"
#include "scenes/characters/CharacterScene.h"
#include "tables/Character.h"
#include <benchmark/benchmark.h>

namespace {
void TurnUntil(const auto& isReached) {
    while (!isReached()) Application::Turn();
}

// A player with all friends, at the title.
struct Game {
    Game() {
        std::filesystem::remove_all(folder);
        Application::Start({.dataFolder = folder, .isHeadless = true, .canDraw = false});
        Scenes::Load("Scenes/Launcher");
        TurnUntil([] { return TitleScene::GetInstance() && SceneLoadingManager::GetInstance().IsLoadingDone(); });
        bool isLoaded = false;
        GameManager::OpenPlayerData();
        GameManager::StartDataLoading([&] { isLoaded = true; }, {});
        TurnUntil([&] { return isLoaded; });
        for (const int id : Table::Character.BaseCharacterIds) RewardManager::GiveCharacter(id, morvLogType::Cheat);
    }
    ~Game() {
        Application::Stop();
        std::filesystem::remove_all(folder);
    }
    const std::filesystem::path folder = std::filesystem::temp_directory_path() / "petalkin-bench-friends";
};
Game& TheGame() {
    static Game game;
    return game;
}
CharacterScene& Friends() {
    return *CharacterScene::GetInstance();
}

void OpenList() {
    if (!CharacterScene::GetInstance()) SceneLoadingManager::LoadSceneTemplate(SceneType::Character);
    Friends().StartWith(nullptr);
    Application::Turn();
}

void List_First(benchmark::State& state) {
    TheGame();
    for (auto _ : state) OpenList();
}
BENCHMARK(List_First)
    ->Name("open the list of friends for the first time")
    ->Iterations(1)
    ->Unit(benchmark::kMillisecond);

void List_Again(benchmark::State& state) {
    TheGame();
    for (auto _ : state) {
        Friends().SetSceneActive(false);
        OpenList();
    }
}
BENCHMARK(List_Again)->Name("open it again")->Unit(benchmark::kMillisecond);

void List_Sort(benchmark::State& state) {
    OpenList();
    SceneObject* list = Friends().GetObject()->FindBelow("list");
    for (auto _ : state) {
        list->CallMethod("OnClicked_Sort");
        Application::Turn();
    }
}
BENCHMARK(List_Sort)->Name("another order")->Unit(benchmark::kMillisecond);

void Friend_First(benchmark::State& state) {
    OpenList();
    size_t next = 0;
    for (auto _ : state) {
        Friends().ShowCharacterDetail(Table::Character.BaseCharacterIds[next++]);
        Application::Turn();
    }
}
BENCHMARK(Friend_First)->Name("a friend for the first time")->Iterations(20)->Unit(benchmark::kMillisecond);

void Friend_Again(benchmark::State& state) {
    size_t next = 0;
    for (auto _ : state) {
        Friends().ShowCharacterDetail(Table::Character.BaseCharacterIds[next++ % 20]);
        Application::Turn();
    }
}
BENCHMARK(Friend_Again)->Name("a friend seen before")->Unit(benchmark::kMillisecond);
}
