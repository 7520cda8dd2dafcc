// The game without a screen, as fast as it goes, with a data folder of its own.
#pragma once
#include "core/SceneLoadingManager.h"
#include "engine/content/Content.h"
#include "engine/device/Application.h"
#include "engine/device/Input.h"
#include "engine/scene/Scene.h"
#include "tables/TableManager.h"
#include <filesystem>
#include <gmock/gmock.h>
#include <gtest/gtest.h>
#include <unistd.h>

class GameTest : public testing::Test {
protected:
    GameTest() { std::filesystem::remove_all(folder); }
    ~GameTest() override {
        if (isRunning_) Stop();
        std::filesystem::remove_all(folder);
    }

    void Start(std::string locale = "en-US") {
        isRunning_ = true;
        Application::Start(
            {.dataFolder = folder, .seed = 1, .isHeadless = true, .canDraw = false, .locale = std::move(locale)});
    }
    // All that the game keeps goes too, as with its process.
    void Stop() {
        std::vector<Ref<SceneObject>> roots;
        for (Scene* scene : Scene::Loaded())
            for (SceneObject* root : scene->Roots()) roots.push_back(root);
        for (const auto& root : roots)
            if (root) DestroyNow(root);
        for (Scene* scene : Scene::Loaded()) Scenes::Unload(scene->Name); // The one for what is kept forever stays.
        Application::Turn();
        TableManager::Clear();
        Application::Stop();
        isRunning_ = false;
    }

    static void Play(double seconds) {
        for (int i = 0; i < seconds * 60; ++i) Application::Turn();
    }
    // The seconds that it took; a test that waits in vain fails.
    static double PlayUntil(const std::function<bool()>& isReached, double limit = 30) {
        for (int frames = 0; frames < limit * 60; ++frames) {
            if (isReached()) return frames / 60.0;
            Application::Turn();
        }
        ADD_FAILURE() << "not reached within " << limit << " s";
        return limit;
    }
    static void FinishChange() {
        Play(0.1);
        PlayUntil([] { return SceneLoadingManager::GetInstance().IsLoadingDone(); });
        Play(1);
    }
    static void Press(Key key) {
        Input::Post({.kind = InputEvent::KeyDown, .id = int(key)});
        Input::Post({.kind = InputEvent::KeyUp, .id = int(key)});
        Play(0.1);
    }

    const std::filesystem::path folder =
        std::filesystem::temp_directory_path() / fmt::format("petalkin-test-{}", getpid());

private:
    bool isRunning_ = false;
};
