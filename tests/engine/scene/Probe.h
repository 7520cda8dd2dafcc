// A component that writes down its hooks, and can do something in each.
#pragma once
#include "engine/base/Log.h"
#include "engine/scene/Component.h"
#include "engine/scene/Frame.h"
#include "engine/scene/Scene.h"
#include <gmock/gmock.h>
#include <gtest/gtest.h>
#include <map>

// Being inline, the function shares one list among all test files of a program.
inline std::vector<std::string>& Events() {
    static std::vector<std::string> events;
    return events;
}
inline std::vector<std::string> TakeEvents() {
    return std::exchange(Events(), {});
}

class Probe : public Component {
public:
    // The key is the word given to Tell, such as "each" for OnEachFrame.
    std::map<std::string, std::function<void()>> Do; // By the name of the hook.
    int number = 0;
    std::vector<Ref<Probe>> friends;

    void OnCreated() override { Tell("created"); }
    void OnShown() override { Tell("shown"); }
    void OnFirstFrame() override { Tell("first"); }
    void OnFixedStep() override { Tell("fixed"); }
    void OnEachFrame() override { Tell("each"); }
    void OnLateFrame() override { Tell("late"); }
    void OnParentChanged() override { Tell("parent"); }
    void OnHidden() override { Tell("hidden"); }
    void OnDestroyed() override { Tell("destroyed"); }
    void OnQuit() override { Tell("quit"); }
    void Ring() { Tell("ring"); }

    void Tell(const std::string& what) {
        // Written before the action runs, so events that the action causes stand after the hook
        // they came from.
        Events().push_back(GetObject()->Name + " " + what);
        if (const auto found = Do.find(what); found != Do.end()) std::exchange(found->second, nullptr)();
    }

    // Copies carry the fields listed here, and a broadcast finds Ring by its name.
    DESCRIBE_HERE(Probe, Component, number, friends, Ring)
};

// Catches the log, and leaves no object behind.
class SceneTest : public testing::Test {
protected:
    SceneTest() {
        before_ = Log::Redirect([this](Log::Level, std::string_view line) { log.emplace_back(line); });
        scene = Scenes::Make("test");
        // Lets the new scene settle, then drops what was written so far, so that each test starts
        // with an empty list.
        Frame::Run();
        TakeEvents();
    }
    ~SceneTest() override {
        // Time and scenes outlive the test, so both are put back, and a few frames let the delayed
        // destruction finish.
        Time::SetScale(1);
        Scenes::Unload("test");
        for (int i = 0; i < 3; ++i) Frame::Run();
        // Comes last, so that lines from the clean-up are caught too, but before the log that the
        // sink writes to is gone.
        Log::Redirect(before_);
    }
    static Probe* MakeProbe(const std::string& name, SceneObject* parent = nullptr) {
        return SceneObject::Create(name, parent)->Add<Probe>();
    }
    static void RunFrames(int count) {
        for (int i = 0; i < count; ++i) Frame::Run();
    }

    Scene* scene;
    std::vector<std::string> log;

private:
    Log::Sink before_;
};
