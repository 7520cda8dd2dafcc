/*
 * Brings the program up in the order its parts need: a check of the content, the application,
 * graphics, then the first scene. Stop takes graphics down before the application, the reverse of
 * the start.
 */
#include "core/Game.h"
#include "core/LabelLanguage.h"
#include "core/SceneLoadingManager.h"
#include "core/SceneSingleton.h"
#include "engine/content/Content.h"
#include "engine/device/Input.h"
#include "engine/render/Graphics.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Template.h"
#include "util/GameEvents.h"

void Game::Start(const Application::Options& options, std::string firstScene) {
    const auto fail = [](const char* found) {
        throw std::runtime_error(
            fmt::format("expected the game's content in {}, found {}", Content::Folder().string(), found));
    };
    // Checked before the application starts, so a missing folder is reported first. Content that
    // exists but can't be loaded is told apart further down.
    if (!Content::Exists<Template>(firstScene)) fail("none");
    Application::Start(options);
    if (!options.isHeadless || options.canDraw) Graphics::Start();
    Content::CompletesAtOnce = options.isHeadless;
    if (!Content::Load<Template>(firstScene)) fail("it damaged");
    LabelLanguage::Apply();
    // The main screen is looked up at each request, as it changes during the game. Without one the
    // answer is false.
    Application::asksBeforeClosing = [] {
        auto* screen = SceneLoadingManager::GetController(SceneLoadingManager::GetMainSceneType());
        return screen && screen->AskBeforeClosing();
    };
    Input::onPress.Set([] { EventBus::GetEvent<TouchEvent>().Raise(); });
    Scenes::Load(std::move(firstScene));
}

void Game::Stop() {
    Graphics::Stop();
    Application::Stop();
}
