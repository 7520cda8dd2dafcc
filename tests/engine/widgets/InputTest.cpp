/*
 * Tests how input reaches widgets: which one a press finds, whether it ends as a click or a drag,
 * and what buttons, sliders, toggles and text inputs make of it. The tests build targets with
 * MakeTarget, act through Down, Move, Up and Tap or post raw events that a Turn then handles, and
 * compare what Listener has gathered since the last Take. Places for the helpers count from the
 * middle of the screen, whereas raw events and HitAt have the middle at {640, 360}.
 */
#include "engine/widgets/Controls.h"
#include "tests/engine/widgets/Stage.h"

using testing::ElementsAre;
using WidgetInputTest = WidgetTest;

TEST_F(WidgetInputTest, TellsTapsFromDrags) {
    MakeTarget("a", {});
    Down({0, 0});
    // 6 and 8 across and up make a distance of exactly 10, which is still within the limit; the 11
    // further down is not.
    Move({6, 8}); // Ten units are still a tap.
    Up({6, 8});
    EXPECT_THAT(Listener::Take(), ElementsAre("a press", "a release", "a click"));
    Down({0, 0});
    Move({0, 11});
    Move({0, 0}); // Coming back makes it no tap.
    Up({0, 0});
    EXPECT_THAT(Listener::Take(),
                ElementsAre("a press", "a drag start", "a drag", "a drag", "a release", "a drag end"));
    // The target reaches 50 units from its middle. The finger moves only 6, so it is leaving the
    // target that costs the click, not the distance.
    Down({45, 0});
    Up({51, 0}); // Has left it.
    EXPECT_THAT(Listener::Take(), ElementsAre("a press", "a release"));
    Down({0, 0});
    Finger(InputEvent::TouchCancel, {0, 0}); // The player has gone to another window.
    EXPECT_THAT(Listener::Take(), ElementsAre("a press", "a release"));
}

TEST_F(WidgetInputTest, HitsWhatIsDrawnOnTop) {
    MakeTarget("low", {}, R"(, "depth": 2)");
    SceneObject* high = MakeTarget("high", {}, R"(, "depth": 3)");
    MakeTarget("late", {20, 0}, R"(, "depth": 2)");
    Turn();
    const auto hit = [] { return WidgetInput::HitAt({640, 360}) ? WidgetInput::HitAt({640, 360})->Name : ""; };
    EXPECT_EQ(hit(), "high");
    // Now "low" and "late" share depth 2, and of those the one made later is on top.
    high->Get<Widget>()->SetDepth(0);
    Turn();
    EXPECT_EQ(hit(), "late");

    // Another panel lies over all of it, and another camera over that.
    auto* above = SceneObject::Create("above", root)->Add<Panel>();
    // The panel's depth counts before the widget's own: "high" still has depth 0 and yet wins.
    above->SetDepth(5);
    high->SetParent(above->GetObject());
    Turn();
    EXPECT_EQ(hit(), "high");
    auto* top = SceneObject::Create("top", root)->Add<Camera>();
    top->depth = 10;
    top->layers = 1u << 7;
    auto* dispatcher = top->GetObject()->Add<InputDispatcher>();
    SceneObject* button = MakeTarget("button", {}, R"(, "layer": 7)");
    Turn();
    EXPECT_EQ(hit(), "button");
    dispatcher->SetEnabled(false); // Still drawn, but nothing for it here.
    // Without this the first camera would take the button on layer 7 for its own, though the other
    // camera's dispatcher is off.
    camera->layers = ~(1u << 7);
    EXPECT_EQ(hit(), "high");
    above->SetEnabled(false);
    EXPECT_EQ(hit(), "late");
    button->SetActive(false);
}

TEST_F(WidgetInputTest, LeavesOutWhatIsClipped) {
    panel->clipping = Clipping::Hard;
    // The region begins at -100 and is 120 wide, so it ends at 20, or 660 on the screen: 655 is
    // inside and 665 outside. The offset of 30 below moves the edge to 690.
    panel->SetBaseRegion({-100, -100, 120, 200}); // Ends 20 units to the right.
    MakeTarget("a", {});
    Turn();
    EXPECT_NE(WidgetInput::HitAt({655, 360}), nullptr);
    EXPECT_EQ(WidgetInput::HitAt({665, 360}), nullptr);
    panel->SetClipOffset({30, 0});
    EXPECT_NE(WidgetInput::HitAt({665, 360}), nullptr);
}

TEST_F(WidgetInputTest, FingersReachSmallButtonsBesideThem) {
    // The buttons are 20 wide and so reach 10 from their middle, which leaves gaps where a tap
    // hits only the sheet.
    const auto addButton = [&](const char* name, Vector2 place, int depth) {
        MakeTarget(name, place, fmt::format(R"(, "Button": {{}}, "size": [20, 20], "depth": {})", depth));
    };
    MakeTarget("sheet", {}, R"(, "size": [400, 400], "depth": 2)");
    addButton("near", {0, 0}, 3);
    addButton("far", {70, 0}, 3);
    addButton("covered", {0, 100}, 1);
    Turn();
    const auto tapped = [&](Vector2 place) {
        Tap(place);
        return Listener::Take().back();
    };
    // 20 units from the edge of "near" and 30 from that of "far"; at 40 it is the other way round.
    // The tap at 45 is 35 from the nearest edge, which is too much.
    EXPECT_EQ(tapped({30, 0}), "near click");
    EXPECT_EQ(tapped({40, 0}), "far click") << "the nearer of two";
    EXPECT_EQ(tapped({0, 45}), "sheet click") << "too far away";
    EXPECT_EQ(tapped({20, 100}), "sheet click") << "what lies below the sheet takes nothing";
    EXPECT_EQ(WidgetInput::HitAt({640 + 30, 360})->Name, "sheet") << "the board's input asks for the true areas";

    // The widget under the finger takes the drag, so that lists scroll from beside their buttons.
    Down({0, 30});
    Move({0, 60});
    Up({0, 60});
    // "near" has the press at first, from 20 units away. When the finger begins to drag, it gets a
    // release without a click, and the sheet gets a press of its own before the drag.
    EXPECT_THAT(Listener::Take(), ElementsAre("near press", "near release", "sheet press", "sheet drag start",
                                              "sheet drag", "sheet release", "sheet drag end"));
}

TEST_F(WidgetInputTest, FindsCollidersByPoint) {
    const auto add = [&](const char* name, float z, int layer) {
        SceneObject* cell = SceneObject::Create(name, root);
        cell->SetLocalPosition({0, 0, z});
        cell->SetLayer(layer);
        cell->Add<FlatCollider>()->size = {100, 100};
        return cell;
    };
    add("back", 5, 0);
    SceneObject* front = add("front", -5, 3);
    // Its z would put it before the other two, so the search must pass over a collider with no
    // area and not stop at it.
    add("flat", -9, 0)->SetLocalScale({0, 1, 1}); // Without a width.
    EXPECT_EQ(WidgetInput::FlatColliderAt({0, 0}).collider->GetObject(), front);
    // The mask leaves out layer 3, and with it the front one.
    EXPECT_EQ(WidgetInput::FlatColliderAt({0, 0}, ~(1u << 3)).collider->GetObject()->Name, "back");
    // The point is not in the units of size: half a unit is already beside colliders 100 wide.
    EXPECT_FALSE(WidgetInput::FlatColliderAt({0.5f, 0}));
}

TEST_F(WidgetInputTest, ForgetsWhatHidesUnderTheFinger) {
    SceneObject* target = MakeTarget("a", {});
    Down({0, 0});
    target->SetActive(false);
    target->SetActive(true); // Shown again: the press is over all the same.
    Up({0, 0});
    EXPECT_THAT(Listener::Take(), ElementsAre("a press"));

    Down({0, 0});
    DestroyNow(target);
    // Far enough for a drag, yet neither this nor the release may reach the destroyed target.
    Move({50, 0});
    Up({50, 0});
    EXPECT_THAT(Listener::Take(), ElementsAre("a press"));
}

TEST_F(WidgetInputTest, FollowsOneFinger) {
    MakeTarget("a", {});
    MakeTarget("b", {200, 0});
    Down({0, 0});
    // The first finger is still down, so the second one's whole tap on "b" is ignored.
    Finger(InputEvent::TouchDown, {200, 0}, 2);
    Finger(InputEvent::TouchUp, {200, 0}, 2);
    EXPECT_THAT(Listener::Take(), ElementsAre("a press"));
    WidgetInput::ReleasePress(); // By code: no click follows.
    Up({0, 0});
    EXPECT_THAT(Listener::Take(), ElementsAre("a release"));

    for (const int finger : {1, 2, 3}) // Quick taps during a long frame: each has an id of its own.
        for (const auto kind : {InputEvent::TouchDown, InputEvent::TouchUp})
            Input::Post({.kind = kind, .id = finger, .position = {640, 360}});
    // Six events were posted at once; this gives a turn for each, so that no press and release
    // fall together.
    Turn(6);
    EXPECT_EQ(std::ranges::count(Listener::Take(), "a click"), 3);

    Input::Post({.kind = InputEvent::MouseMove, .position = {640, 360}});
    Turn();
    Input::Post({.kind = InputEvent::MouseMove, .position = {840, 360}});
    Turn();
    // The old target is told that the pointer has left before the new one hears that it has come.
    EXPECT_THAT(Listener::Take(), ElementsAre("a over", "a out", "b over"));
    Input::Post({.kind = InputEvent::MouseMove, .position = {100, 100}});
    Turn();
}

TEST_F(WidgetInputTest, QuickTapsReachNothingThatHasJustComeUnderThem) {
    MakeTarget("below", {});
    MakeTarget("beside", {200, 0});
    auto* popup = SceneObject::Create("popup", root)->Add<Camera>();
    popup->depth = 10;
    popup->layers = 1u << 7;
    popup->GetObject()->Add<InputDispatcher>();
    camera->layers = ~popup->layers;
    MakeTarget("ok", {}, R"(, "layer": 7)");
    // Gives the last event if it is a click, and otherwise an empty text. It relies on each tap
    // causing at least one event, as back() needs one.
    const auto clicked = [](Vector2 place) {
        Tap(place);
        const std::string last = Listener::Take().back();
        return last.ends_with("click") ? last : "";
    };
    Turn(30);
    EXPECT_EQ(clicked({}), "ok click");
    // Uncovers "below" right where the last tap was. Quick taps at that place are taken as meant
    // for the popup and click nothing, until a tap on another button ends the run.
    popup->GetObject()->SetActive(false);
    EXPECT_EQ(clicked({10, 0}), "");
    EXPECT_EQ(clicked({}), "") << "the third tap of three";
    EXPECT_EQ(clicked({200, 0}), "beside click") << "another button is meant as it is";
    EXPECT_EQ(clicked({}), "below click") << "and so is what follows it";

    popup->GetObject()->SetActive(true);
    EXPECT_EQ(clicked({}), "");
    Turn(30);
    EXPECT_EQ(clicked({}), "ok click");
    popup->GetObject()->SetActive(false); // The next popup, before the same camera.
    popup->GetObject()->SetActive(true);
    EXPECT_EQ(clicked({}), "");
    // Half the time given to "ok" before is enough here, because the button that came back is the
    // one that was there.
    Turn(15);
    EXPECT_EQ(clicked({}), "ok click") << "the same button is soon known";

    SceneObject* cell = SceneObject::Create("cell", root); // Of the board, which finds its touches itself.
    // A collider and no widget, so the press on it is not one that a dispatcher hands to a target,
    // but it still counts as a recent touch.
    cell->SetLocalPosition({-200, 0, 0});
    cell->Add<FlatCollider>()->size = {100, 100};
    popup->GetObject()->SetActive(false);
    Turn(60);
    Down({-200, 0});
    popup->GetObject()->SetActive(true); // Between press and release.
    Up({-200, 0});
    EXPECT_EQ(clicked({}), "") << "meant for the board, though not for the same cell";
    Turn(50);
    EXPECT_EQ(clicked({}), "ok click");

    popup->GetObject()->SetActive(false);
    Turn(60);
    Tap({-200, 0});
    // A key press between the tap and the popup makes the difference: the popup now follows from
    // the key, so the first tap on it counts at once.
    for (const auto kind : {InputEvent::KeyDown, InputEvent::KeyUp}) {
        Input::Post({.kind = kind, .id = int64_t(Key::Escape)});
        Turn();
    }
    popup->GetObject()->SetActive(true);
    EXPECT_EQ(clicked({}), "ok click") << "the player has opened it himself";
}

TEST_F(WidgetInputTest, ButtonsRunTheirListAndShowTheirState) {
    SceneObject* object =
        MakeTarget("a", {}, R"(, "SpriteWidget": {}, "Button": { "onClick": "Ring", "normalSprite": "Ui/Key",
        "pressedSprite": "Ui/Key_Pressed", "disabledSprite": "Ui/Key_Disabled" })");
    auto* button = object->Get<Button>();
    const auto* sprite = object->Get<SpriteWidget>();
    Down({0, 0});
    // SpriteName gives the name without the "Ui/" that stands before it in the template.
    EXPECT_EQ(sprite->SpriteName(), "Key_Pressed");
    Up({0, 0});
    EXPECT_EQ(sprite->SpriteName(), "Key");
    EXPECT_THAT(Listener::Take(), testing::Contains("a ring"));
    button->SetEnabled(false); // Takes the touch but runs nothing.
    EXPECT_EQ(sprite->SpriteName(), "Key_Disabled");
    Tap({0, 0});
    EXPECT_THAT(Listener::Take(), testing::Not(testing::Contains("a ring")));
}

TEST_F(WidgetInputTest, ButtonsGiveWayAndSwingBack) {
    SceneObject* object = MakeTarget("a", {}, R"(, "Button": { "face": "icon", "drop": 5, "give": 0.04 },
        "children": [ { "name": "icon", "position": [0, 7] } ])");
    const auto scale = [&] { return object->LocalScale().x; };
    Down({0, 0});
    Turn(5);
    // A give of 0.04 shrinks the button to 1 - 0.04 = 0.96, and a drop of 5 lowers the face from 7
    // to 2.
    EXPECT_FLOAT_EQ(scale(), 0.96f);
    EXPECT_FLOAT_EQ(object->Child(0)->LocalPosition().y, 2);
    Up({0, 0});
    float largest = 0;
    for (int i = 0; i < 10; ++i) Turn(), largest = std::max(largest, scale());
    // On the way back it swings over by as much as it gave, to about 1.04, and then has to end at
    // exactly 1.
    EXPECT_NEAR(largest, 1.04f, 0.01f);
    EXPECT_EQ(scale(), 1);
    EXPECT_EQ(object->Child(0)->LocalPosition().y, 7);

    Listener::Take();
    // At 0.96 the half width of 50 becomes 48, so the finger at 49 is off the shrunken button, but
    // the click must still count.
    Down({49, 0});
    Turn(5);
    Up({49, 0});
    EXPECT_THAT(Listener::Take(), ElementsAre("a press", "a release", "a click")) << "its rim has given way";
    Turn(12);

    Down({0, 0});
    Turn(5);
    object->SetLocalScale({2, 2, 2}); // By someone else, while it is pressed.
    Up({0, 0});
    Turn(12);
    // The swing back must not write the remembered scale of 1 over the value set meanwhile.
    EXPECT_EQ(scale(), 2);
    object->SetLocalScale({1, 1, 1});

    Down({0, 0});
    Turn(5);
    object->SetActive(false); // Hidden while pressed: at rest when it returns.
    EXPECT_EQ(scale(), 1);
    object->SetActive(true);
    Turn(5);
    EXPECT_EQ(scale(), 1);
}

TEST_F(WidgetInputTest, ControlsTellTheirChanges) {
    SceneObject* object = MakeTarget("a", {}, R"(, "Slider": { "stops": 5, "thumbInset": 10 }, "size": [220, 40])");
    auto* slider = object->Get<Slider>();
    std::vector<float> values;
    slider->onChange.Add([&] {
        values.push_back(slider->Value());
        // Five stops lie 0.25 apart, so 0.2 is stored as 0.25. Were it told, the callback would be
        // called from within itself.
        if (values.size() == 1) slider->SetValue(0.2f); // Stored, but not told again.
    });
    slider->SetValue(1);
    EXPECT_FLOAT_EQ(slider->Value(), 0.25f);
    slider->SetValue(0.4f);
    slider->SetValue(0.4f);
    slider->SetValue(0.8f);
    slider->SetStops(3);
    // SetValue tells even when the value stays the same, so 0.4 given twice yields 0.5 twice.
    // SetStops tells nothing.
    EXPECT_THAT(std::exchange(values, {}), ElementsAre(1, 0.5f, 0.5f, 0.75f));
    slider->SetStops(5);
    Down({0, 0});
    Move({10, 0}); // Nearest to the same stop.
    // The insets leave a track of 200 units, from -100 to 100. 10 lies at 0.55 and goes to 0.5; 60
    // lies at 0.8 and goes to 0.75.
    Move({60, 0});
    Up({60, 0});
    EXPECT_THAT(values, ElementsAre(0.5f, 0.75f));
}

TEST_F(WidgetInputTest, OneToggleOfAGroupIsOn) {
    Toggle* toggles[] = {MakeTarget("a", {}, R"(, "Toggle": { "group": 1 })")->Get<Toggle>(),
                         MakeTarget("b", {200, 0}, R"(, "Toggle": { "group": 1 })")->Get<Toggle>()};
    int changes = 0;
    toggles[0]->onChange.Add([&] { ++changes; });
    Tap({0, 0});
    Tap({0, 0}); // Stays on.
    EXPECT_TRUE(toggles[0]->Value());
    EXPECT_EQ(changes, 1);
    Tap({200, 0});
    EXPECT_FALSE(toggles[0]->Value());
    // The second change is the group switching "a" off, which its onChange tells like a change by
    // tap.
    EXPECT_EQ(changes, 2);
}

TEST_F(WidgetInputTest, TextInputsTakeWhatIsValid) {
    SceneObject* object =
        MakeTarget("a", {}, R"(, "TextInput": { "characterLimit": 5, "placeholder": "Your name", "onSubmit": "Ring" },
        "children": [ { "name": "label", "Label": {} } ])");
    auto* input = object->Get<TextInput>();
    // Runs for each typed character and returns what to insert; zero drops it. So every x is lost,
    // and an é becomes a capital only at the start of an empty text.
    input->onValidate = [](const std::string& text, int position, char32_t typed) {
        return typed == 'x' ? U'\0' : text.empty() && position == 0 && typed == U'é' ? U'É' : typed;
    };
    EXPECT_EQ(input->label->Text(), "Your name");
    const auto type = [](const char* text) {
        Input::Post({.kind = InputEvent::Text, .text = text});
        Turn();
    };
    type("lost"); // Without focus.
    Tap({0, 0});
    type("éxmi");
    Input::Post({.kind = InputEvent::KeyDown, .id = int64_t(Key::Left)});
    Turn();
    type("<лис>");
    // The first text became "Émi", and the Left key put the cursor before the i. With a limit of 5
    // there is room for "<л" only; the limit counts characters, as bytes would leave less room.
    EXPECT_EQ(input->Value(), "Ém<лi");
    EXPECT_EQ(input->label->Text(), "Ém<лi");
    input->SetValue("");
    Application::SetClipboard("ab\nxc");
    const auto send = [](InputEvent::Kind kind) {
        for (const Key key : {Key::Control, Key::V}) Input::Post({.kind = kind, .id = int64_t(key)});
    };
    send(InputEvent::KeyDown);
    Turn();
    // The line break and the x of the clipboard are dropped, the latter by onValidate, so pasting
    // goes through the same check as typing.
    EXPECT_EQ(input->Value(), "abc");
    send(InputEvent::KeyUp);
    Turn();
    input->SetValue("");
    send(InputEvent::KeyDown);
    send(InputEvent::KeyUp);
    Turn();
    EXPECT_EQ(input->Value(), "abc") << "both keys were let go within one frame";
    Listener::Take();
    Input::Post({.kind = InputEvent::KeyDown, .id = int64_t(Key::Return)});
    Turn();
    EXPECT_THAT(Listener::Take(), ElementsAre("a ring"));
    // Return runs the onSubmit list and also gives up the focus.
    EXPECT_FALSE(input->HasFocus());
}
