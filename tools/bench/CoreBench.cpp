// The managers' work of many times a second.
#include "engine/animation/Tween.h"
#include "engine/render/SpriteRenderer.h"
#include "util/GameEvents.h"
#include "util/PoolManager.h"
#include <benchmark/benchmark.h>

namespace {
// A chip with its parts: 12 components on 4 objects.
SceneObject* MakeChip() {
    SceneObject* chip = SceneObject::Create("chip");
    // Three components on each of four objects make the 12 that the benchmark's name promises, so
    // both must change together.
    for (SceneObject* object : {chip, SceneObject::Create("body", chip), SceneObject::Create("cover", chip),
                                SceneObject::Create("light", chip)}) {
        object->Add<SpriteRenderer>();
        object->Add<TweenScale>()->SetEnabled(false);
        object->Add<TweenPosition>()->SetEnabled(false);
    }
    return chip;
}

void SpawnAndDespawn(benchmark::State& state) {
    SceneObject* chip = MakeChip();
    SceneObject* board = SceneObject::Create("board");
    // Each round gives back what it took, so spawned objects don't pile up. The chip is the model
    // for them all and has to outlive the loop.
    for (auto _ : state) PoolManager::Despawn(PoolManager::Spawn(chip, board));
    DestroyNow(chip);
    DestroyNow(board);
}
BENCHMARK(SpawnAndDespawn)->Unit(benchmark::kMicrosecond)->Name("spawn and give back an object of 12 components");

void RaiseToTenListeners(benchmark::State& state) {
    int calls = 0;
    for (int i = 0; i < 10; ++i) EventBus::AddListener<TouchEvent>([&calls] { ++calls; });
    for (auto _ : state) EventBus::GetEvent<TouchEvent>().Raise();
    benchmark::DoNotOptimize(calls);
    // The listeners hold a reference to the local counter, so they must be gone before this
    // function returns.
    EventBus::ClearAllEvents();
}
BENCHMARK(RaiseToTenListeners)->Unit(benchmark::kMicrosecond)->Name("raise an event to 10 listeners");
}
