// Draws one template, to see a piece while it is being written:
//
//     build/preview content/kit/Card.json card.png [WIDTH HEIGHT [BACKDROP.png]]
//
// What it uses must have been packed: ninja -C build content
#include "engine/base/Files.h"
#include "engine/device/Application.h"
#include "engine/device/Screen.h"
#include "engine/render/Camera.h"
#include "engine/render/Graphics.h"
#include "engine/render/Texture.h"
#include "engine/scene/Template.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/Pictures.h"
#include "engine/widgets/WidgetRoot.h"

namespace {
constexpr int framesUntilAllRests = 60;

SceneObject* MakeView() {
    SceneObject* root = SceneObject::Create("root");
    root->Add<WidgetRoot>();
    root->Add<Panel>();
    SceneObject::Create("camera")->Add<Camera>()->isMain = true;
    return root;
}

void ShowBackdrop(SceneObject* view, const char* file) {
    auto* backdrop = SceneObject::Create("backdrop", view)->Add<TextureWidget>();
    backdrop->SetTexture(std::make_shared<Texture>(ReadPng(file).value()));
    const int height = WidgetRoot::ActiveHeight();
    backdrop->SetSize(height * Screen::Width() / Screen::Height(), height);
}

void Draw(const char* source, const char* picture) {
    for (int i = 0; i < framesUntilAllRests; ++i) Application::Turn();
    Application::DrawNextFrame();
    Application::Turn();
    WritePng(Graphics::ReadFrame(), picture);
    fmt::print("{}: {} draw calls\n", source, Graphics::DrawCalls());
}
}

int main(int count, char** arguments) try {
    if (count < 3)
        throw std::runtime_error("expected: preview TEMPLATE.json PICTURE.png [WIDTH HEIGHT [BACKDROP.png]]");
    const auto folder = std::filesystem::temp_directory_path() / "petalkin-preview";
    Application::Start({.width = count > 4 ? std::atoi(arguments[3]) : 1280,
                        .height = count > 4 ? std::atoi(arguments[4]) : 720,
                        .dataFolder = folder,
                        .isHeadless = true});
    Graphics::Start();
    SceneObject* view = MakeView();
    if (count > 5) ShowBackdrop(view, arguments[5]);
    const auto read = Template::Read(Files::Read(arguments[1]).Text(), arguments[1]);
    Instantiate(read->Root(), view);
    Draw(arguments[1], arguments[2]);
    Graphics::Stop();
    Application::Stop();
} catch (const std::exception& error) {
    fmt::print(stderr, "{}\n", error.what());
    return 1;
}
