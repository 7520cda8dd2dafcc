#include "engine/base/Log.h"
#include "engine/content/Content.h"
#include "engine/device/Application.h"
#include "engine/render/Graphics.h"
#include "engine/scene/Scene.h"

int main() try {
    Application::Start({});
    Graphics::Start();
    Content::CompletesAtOnce = false;
    Scenes::Load("Scenes/Launcher");
    Application::Run();
    Graphics::Stop();
    Application::Stop();
} catch (const std::runtime_error& error) {
    Log::Error("Petalkin can't start: {}", error.what());
    return 1;
}
