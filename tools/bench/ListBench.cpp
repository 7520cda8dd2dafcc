// Goal: scrolling a list of 10,000 rich cells costs under 0.5 ms a frame, drawing included. The driver does nothing, so
// that only our own time counts.
#include "engine/device/Application.h"
#include "engine/render/Camera.h"
#include "engine/render/Graphics.h"
#include "engine/scene/Template.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/WidgetRoot.h"
#include "ui/ReuseScrollListGrid.h"
#include <benchmark/benchmark.h>
#include <cstdlib>

namespace {
constexpr auto view = R"({ "Panel": { "clipping": "Soft" }, "size": [420, 600], "ReuseScrollList": {}, "children": [
    { "name": "list", "ReuseScrollListGrid": { "prefab": { "use": "Gallery/ListRow" },
        "cellGrid": { "cellWidth": 396, "cellHeight": 98 } } } ] })";

// Argument: units that the list moves in a frame; 0 is a list at rest.
void List_Scrolling(benchmark::State& state) {
    setenv("GALLIUM_NOOP", "true", 1);
    Application::Start({.dataFolder = std::filesystem::temp_directory_path() / "petalkin-bench", .isHeadless = true});
    Graphics::Start();
    SceneObject* root = SceneObject::Create("root");
    root->Add<WidgetRoot>();
    SceneObject::Create("camera", root)->Add<Camera>();
    auto* scroll = Instantiate(Template::Read(view, "bench")->Root(), root)->Get<ReuseScrollList>();
    auto* list = scroll->GetObject()->Child(0)->Get<ReuseScrollListGrid>();
    list->Init(10'000, 0,
               {list, [](ReuseScrollItem* row, int index) {
                    row->GetObject()->FindBelow("title")->Get<Label>()->SetText(fmt::format("Clear stage {}", index));
                }});
    for (int i = 0; i < 10; ++i) Application::Turn();
    for (auto _ : state) {
        scroll->MoveRelative({0, float(state.range(0)), 0});
        Application::DrawNextFrame();
        Application::Turn();
    }
    DestroyNow(root);
    Graphics::Stop();
    Application::Stop();
}
BENCHMARK(List_Scrolling)
    ->Name("scroll a list of 10,000 cells")
    ->Arg(0)
    ->Arg(8)
    ->Arg(60)
    ->Iterations(6000)
    ->Unit(benchmark::kMicrosecond);
}
