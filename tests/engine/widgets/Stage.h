// A game without a window, with one camera over one panel, and a finger.
#pragma once
#include "engine/device/Application.h"
#include "engine/device/Input.h"
#include "engine/device/Screen.h"
#include "engine/render/Camera.h"
#include "engine/scene/Template.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Layouts.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/Pictures.h"
#include "engine/widgets/Scrolling.h"
#include "engine/widgets/WidgetInput.h"
#include "engine/widgets/WidgetRoot.h"
#include "tests/OwnFolder.h"
#include <gmock/gmock.h>
#include <gtest/gtest.h>

// Writes down what reaches its object.
class Listener : public Component {
public:
    // One list for all listeners, so it keeps the order of events across objects.
    inline static std::vector<std::string> heard;
    // Empties the list as it hands it over, so a check sees just what came since the last one.
    static std::vector<std::string> Take() { return std::exchange(heard, {}); }

    void OnHover(bool isOver) override { Hear(isOver ? "over" : "out"); }
    void OnPress(bool isDown) override { Hear(isDown ? "press" : "release"); }
    void OnDragStart() override { Hear("drag start"); }
    void OnDrag(Vector2) override { Hear("drag"); }
    void OnDragEnd() override { Hear("drag end"); }
    void OnClick() override { Hear("click"); }
    void Ring() { Hear("ring"); }

    DESCRIBE_HERE(Listener, Component, Ring)

private:
    // An entry is the name of the object and the event, such as "stage press".
    void Hear(const char* what) { heard.push_back(GetObject()->Name + " " + what); }
};

// One application runs for a whole suite, while root, panel and camera are made anew for each
// test. What Make builds hangs below the panel and goes away with root. Time passes only when a
// test runs frames, through Turn or a finger.
class WidgetTest : public testing::Test {
protected:
    static void SetUpTestSuite() {
        Application::Start(
            {.width = 1280, .height = 720, .dataFolder = OwnFolder("widgets"), .isHeadless = true, .canDraw = false});
    }
    static void TearDownTestSuite() { Application::Stop(); }
    void SetUp() override {
        root = SceneObject::Create("root");
        root->Add<WidgetRoot>();
        panel = SceneObject::Create("panel", root)->Add<Panel>();
        camera = SceneObject::Create("camera", root)->Add<Camera>();
        camera->isMain = true;
        camera->GetObject()->Add<InputDispatcher>();
        // The list outlives the objects, so what an earlier test left in it is dropped.
        Listener::Take();
        Turn(30); // Until then, taps where the test before had its last one would be meant for its screen.
    }
    void TearDown() override {
        // Input is shared as well, and a finger left down must not reach into the next test.
        Input::Reset();
        DestroyNow(root);
        Turn();
    }

    static void Turn(int frames = 1) {
        for (int i = 0; i < frames; ++i) Application::Turn();
    }
    SceneObject* Make(const std::string& json) {
        // No frame runs here, so whatever a frame places or sizes needs a Turn before it is
        // checked.
        return Instantiate(Template::Read(json, "test")->Root(), panel->GetObject());
    }
    // An object that listens to touches.
    SceneObject* MakeTarget(const std::string& name, Vector2 place, const std::string& more = "") {
        // The text in more lands behind the listener, inside the object, so it has to begin with a
        // comma. Doubled braces stand for single ones in the format.
        return Make(fmt::format(R"({{ "name": "{}", "PlainWidget": {{ "resizesCollider": true }}, "size": [100, 100],
                                     "position": [{}, {}], "BoxCollider": {{}}, "Listener": {{}} {} }})",
                                name, place.x, place.y, more));
    }

    // ---- A finger: points are in units from the middle of the screen ----
    static void Finger(InputEvent::Kind kind, Vector2 point, int id = 1) {
        // The middle of 1280 by 720 is (640, 360), so (0, -50) becomes (640, 310). On a screen of
        // another size the points would be off.
        Input::Post({.kind = kind, .id = id, .position = point + Vector2(640, 360)});
        // Each event gets a frame of its own, so a tap takes two.
        Turn();
    }
    static void Down(Vector2 point) { Finger(InputEvent::TouchDown, point); }
    static void Move(Vector2 point) { Finger(InputEvent::TouchMove, point); }
    static void Up(Vector2 point) { Finger(InputEvent::TouchUp, point); }
    static void Tap(Vector2 point) { Down(point), Up(point); }

    SceneObject* root = nullptr;
    Panel* panel = nullptr;
    Camera* camera = nullptr;
};
