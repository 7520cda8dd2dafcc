// Goals: the list of friends opens within 15 ms, and within 2 ms once it was seen; another order or a friend seen
// before takes 1 ms, a new one 10 ms.
#include "core/SceneLoadingManager.h"
#include "engine/render/Camera.h"
#include "rules/characters/CharacterRewards.h"
#include "scenes/characters/CharacterScene.h"
#include "tables/Character.h"
#include "tools/bench/Game.h"
#include <benchmark/benchmark.h>

namespace {
// Of a player who has them all.
struct Game {
    // The member below is constructed before this body runs, so the player's data is already
    // loaded when the characters are given.
    Game() {
        for (const int id : Table::Character.BaseCharacterIds) RewardManager::GiveCharacter(id, MorvLogType::Cheat);
    }
    const BenchGame game;
};
// Needs the scene to exist, so OpenList has to come first.
CharacterScene& Friends() {
    return *CharacterScene::GetInstance();
}

// Loads the scene only if there is no instance yet. This is what makes the first opening differ
// from later ones. The turn at the end brings the work of the following frame into the measured
// time.
void OpenList() {
    if (!CharacterScene::GetInstance()) SceneLoadingManager::LoadSceneTemplate(SceneType::Character);
    Friends().StartWith(nullptr);
    Application::Turn();
}

void ShowFriend(size_t index) {
    Friends().ShowCharacterDetail(Table::Character.BaseCharacterIds[index]);
    Application::Turn();
}

void List_First(benchmark::State& state) {
    const Game game;
    for (auto _ : state) OpenList();
}
// A second round would find the scene already loaded and measure something else.
BENCHMARK(List_First)
    ->Name("open the list of friends for the first time")
    ->Iterations(1)
    ->Unit(benchmark::kMillisecond);

void List_Again(benchmark::State& state) {
    const Game game;
    OpenList();
    for (auto _ : state) {
        // Hiding the list is part of the measured time too.
        Friends().SetSceneActive(false);
        OpenList();
    }
}
BENCHMARK(List_Again)->Name("open the list of friends again")->Unit(benchmark::kMillisecond);

void List_Sort(benchmark::State& state) {
    const Game game;
    OpenList();
    // Looked up once, so that the search isn't measured with each sorting.
    SceneObject* list = Friends().GetObject()->FindBelow("list");
    for (auto _ : state) {
        // The method is found by its name as text, so the compiler won't notice if it is renamed.
        list->CallMethod("OnClicked_Sort");
        Application::Turn();
    }
}
BENCHMARK(List_Sort)->Name("another order of friends")->Unit(benchmark::kMillisecond);

void Friend_First(benchmark::State& state) {
    const Game game;
    OpenList();
    size_t next = 0;
    for (auto _ : state) ShowFriend(next++);
}
// Each round takes the next index, so 20 rounds need at least 20 characters in the table.
BENCHMARK(Friend_First)->Name("a friend for the first time")->Iterations(20)->Unit(benchmark::kMillisecond);

void Friend_Again(benchmark::State& state) {
    constexpr size_t known = 20;
    const Game game;
    OpenList();
    // Shown before the timing starts. The loop then goes through the same 20 in turn: after index
    // 19 comes 0 again.
    for (size_t i = 0; i < known; ++i) ShowFriend(i);
    size_t next = 0;
    for (auto _ : state) ShowFriend(next++ % known);
}
BENCHMARK(Friend_Again)->Name("a friend seen before")->Unit(benchmark::kMillisecond);
}
