// A busy frame: 2,000 moving sprites of four atlases in all 13 sorting layers, and 500 texts and pictures as panels
// draw them. The driver does nothing, so that only our own time counts.
#include "engine/content/Content.h"
#include "engine/device/Application.h"
#include "engine/render/Camera.h"
#include "engine/render/Graphics.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/render/Texture.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/Pictures.h"
#include "engine/widgets/WidgetRoot.h"
#include <benchmark/benchmark.h>
#include <cstdlib>

namespace {
constexpr int SpriteCount = 2000, WidgetCount = 500;
// Scales the root so that 720 units span a height of 2: a child at y 360 ends up at 1.
constexpr float Pixel = 2.0f / 720;

// Each call makes a texture of its own, so sprites from two calls can't share one.
AssetRef<Sprite> MakeSprite() {
    return Sprite::Cut(std::make_shared<Texture>(Image(64, 64)), {0, 0, 64, 64}, {0.5f, 0.5f}, 1);
}

// Starts the application, then the graphics, and takes them down in reverse order, with the
// objects first. A frame is MoveSprites, then ChangeWidgets if there are widgets, then Draw.
class BusyScene {
public:
    BusyScene() {
        // Mesa reads this variable when it creates the driver, so it has to be set before the
        // graphics start.
        setenv("GALLIUM_NOOP", "true", 1);
        Application::Start(
            {.dataFolder = std::filesystem::temp_directory_path() / "petalkin-bench", .isHeadless = true});
        Graphics::Start();
        root_->SetLocalScale({Pixel, Pixel, Pixel});
        SceneObject::Create("camera", root_)->Add<Camera>();
        const AssetRef<Sprite> atlases[] = {MakeSprite(), MakeSprite(), MakeSprite(), MakeSprite()};
        for (int i = 0; i < SpriteCount; ++i) {
            auto* renderer = SceneObject::Create("sprite", root_)->Add<SpriteRenderer>();
            // Neighbours differ in atlas: 0, 3, 2, 1 and again. Within a layer they do too, as 13
            // and 4 share no divisor: layer 0 gets the sprites 0, 13, 26 and 39 with the atlases
            // 0, 3, 2 and 1.
            renderer->sprite = atlases[i * 7 % 4];
            renderer->sortingLayer = SortingLayer(i % 13);
            sprites_.push_back(renderer->GetObject());
        }
    }
    ~BusyScene() {
        DestroyNow(root_);
        Graphics::Stop();
        Application::Stop();
    }
    // Looking elsewhere, as those of other screens do.
    void AddCameras(int count) {
        // Counts from 1, so that none stands where the first camera does: nine of them get y from
        // -10 to -90.
        for (int i = 1; i <= count; ++i) {
            SceneObject* camera = SceneObject::Create("camera", root_);
            camera->Add<Camera>();
            camera->SetPosition({0, float(-10 * i)});
        }
    }
    void AddWidgets() {
        root_->Add<WidgetRoot>();
        SceneObject* panel = SceneObject::Create("panel", root_);
        panel->Add<Panel>();
        for (int i = 0; i < WidgetCount / 2; ++i) {
            // A grid of 20 columns, x from -600 to 540 and y from -300 on. The last pair, 249,
            // falls in column 9 of row 12, at (-60, 300).
            const Vector3 place{float(i % 20 * 60 - 600), float(i / 20 * 50 - 300)};
            auto* button = SceneObject::Create("button", panel)->Add<SpriteWidget>();
            button->SetSpriteName("Ui/ButtonS_Leaf");
            button->SetSize(56, 40);
            button->GetObject()->SetLocalPosition(place);
            auto* label = SceneObject::Create("label", panel)->Add<Label>();
            // Button and label share one place, so their depths decide which is drawn over the
            // other.
            label->SetDepth(1);
            label->SetOutline(Color::Black);
            label->GetObject()->SetLocalPosition(place);
            labels_.push_back(label);
        }
    }
    void ChangeWidgets() {
        // The number depends on the frame that MoveSprites counts. Without that call in between,
        // the labels would get the same texts again and nothing would change.
        for (size_t i = 0; i < labels_.size(); ++i) labels_[i]->SetText(fmt::format("{}", frame_ + int(i)));
    }
    void MoveSprites() {
        ++frame_;
        // Each frame shifts a sprite by one unit to the right, and from 599 it starts again at
        // -600; its height stays. In frame 1 sprite 100 is at x 3701 % 1200 - 600 = -499 and y
        // 5300 % 700 - 350 = 50.
        for (int i = 0; i < SpriteCount; ++i)
            sprites_[size_t(i)]->SetLocalPosition({float((i * 37 + frame_) % 1200 - 600), float(i * 53 % 700 - 350)});
    }
    void Draw() {
        Application::DrawNextFrame();
        Application::Turn();
    }

private:
    // Created by its initializer, so it exists before the constructor's body starts the
    // application.
    SceneObject* root_ = SceneObject::Create("root");
    std::vector<SceneObject*> sprites_;
    std::vector<Label*> labels_;
    int frame_ = 0;
};

void MovingSprites(benchmark::State& state) {
    BusyScene scene;
    for (auto _ : state) {
        scene.MoveSprites();
        scene.Draw();
    }
    // Read once after the loop, so it isn't a mean over the iterations.
    state.counters["draw calls"] = Graphics::DrawCalls();
}
BENCHMARK(MovingSprites)->Name("2,000 moving sprites in 13 layers")->Unit(benchmark::kMillisecond);

void SpritesAndWidgets(benchmark::State& state) {
    BusyScene scene;
    scene.AddWidgets();
    for (auto _ : state) {
        scene.MoveSprites();
        scene.ChangeWidgets();
        scene.Draw();
    }
    state.counters["draw calls"] = Graphics::DrawCalls();
}
BENCHMARK(SpritesAndWidgets)->Name("and 500 widgets, half of them changing")->Unit(benchmark::kMillisecond);

void ManyCameras(benchmark::State& state) {
    BusyScene scene;
    scene.AddWidgets();
    scene.AddCameras(9);
    for (auto _ : state) {
        scene.MoveSprites();
        scene.ChangeWidgets();
        scene.Draw();
    }
}
BENCHMARK(ManyCameras)->Name("the same with nine cameras elsewhere")->Unit(benchmark::kMillisecond);

void LayOutText(benchmark::State& state) {
    // Built once outside the loop: loading the font isn't timed, only the layout, which is made
    // anew each round.
    const TextFormat format{
        .font = Content::Load<Font>("Font/Text"), .size = 17, .fit = TextFit::Shrink, .box = {300, 60}};
    for (auto _ : state)
        benchmark::DoNotOptimize(
            TextLayout("Match three petals in a row and the garden wakes up for a party.", format));
}
BENCHMARK(LayOutText)->Name("lay out a text of 64 letters in its box")->Unit(benchmark::kMicrosecond);
}
