// The cost of a lively board: many effects at once, and figures. The driver does nothing, so that only our own time
// counts.
#include "engine/animation/Figure.h"
#include "engine/animation/ParticleSystem.h"
#include "engine/content/Content.h"
#include "engine/device/Application.h"
#include "engine/render/Camera.h"
#include "engine/render/Graphics.h"
#include "engine/scene/Template.h"
#include <benchmark/benchmark.h>
#include <cstdlib>

namespace {
// Holds a whole headless program for as long as one benchmark function runs.
class Stage {
public:
    Stage() {
        // Mesa reads this when the driver loads, so it must be set before Graphics starts.
        setenv("GALLIUM_NOOP", "true", 1);
        Application::Start(
            {.dataFolder = std::filesystem::temp_directory_path() / "petalkin-bench", .isHeadless = true});
        Graphics::Start();
        SceneObject::Create("camera", root)->Add<Camera>();
    }
    ~Stage() {
        // The objects go first, while the graphics they may still use are running; then the rest
        // stops in the reverse order of its start.
        DestroyNow(root);
        Graphics::Stop();
        Application::Stop();
    }
    static void Draw() {
        Application::DrawNextFrame();
        Application::Turn();
    }
    // A member's initializer runs before the constructor's body, so the root exists before
    // Application::Start and is ready for the camera.
    SceneObject* root = SceneObject::Create("root");
};

void Effects(benchmark::State& state) {
    Stage stage;
    SceneObject* source = Content::Load<Template>("Fx/Match_5")->Root();
    std::vector<ParticleSystem*> systems;
    for (int i = 0; i < 99; ++i) {
        SceneObject* effect = Instantiate(source, stage.root);
        // Eleven columns and nine rows, 0.2 apart and centred on the origin: from (-1, -0.8) for i
        // = 0 to (1, 0.8) for i = 98.
        effect->SetLocalPosition({float(i % 11 - 5) * 0.2f, float(i / 11 - 4) * 0.2f});
        systems.push_back(effect->Get<ParticleSystem>());
    }
    for (auto _ : state) {
        for (ParticleSystem* system : systems) system->Play(); // Again, once it is over.
        Stage::Draw();
    }
}
BENCHMARK(Effects)->Name("a match effect on each of 99 cells")->Unit(benchmark::kMillisecond);

void Figures(benchmark::State& state) {
    Stage stage;
    for (int i = 0; i < 10; ++i) {
        auto* figure = SceneObject::Create("figure", stage.root)->Add<Figure>();
        figure->SetSkin("Maple");
        // The walk repeats, so the timed loop need only draw.
        figure->SetAnimation(0, "Side_Walk", true);
        figure->GetObject()->SetLocalScale({0.002f, 0.002f, 1});
    }
    for (auto _ : state) Stage::Draw();
}
BENCHMARK(Figures)->Name("10 walking figures")->Unit(benchmark::kMillisecond);
}
