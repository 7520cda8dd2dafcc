/*
 * Posts raw events and compares what each following frame reports, written as one line of text.
 * Input keeps the events in a queue, and NextFrame takes from it as much as one frame can show
 * without losing anything. Where two events would hide each other, such as a press and its
 * release, the later one and those behind it wait for another frame. The state is shared by the
 * tests, so each has to leave the queue empty.
 */
#include "engine/device/Input.h"
#include <gtest/gtest.h>

namespace {
using enum InputEvent::Kind;

std::string Describe(const Touch& touch) {
    // Indexed by the value of the phase, so the order must be that of TouchPhase.
    constexpr const char* phases[] = {"began", "moved", "still", "ended", "cancelled"};
    return fmt::format("{} {} {},{}", touch.fingerId, phases[int(touch.phase)], touch.position.x, touch.movement.x);
}

// The next frame's report of fingers, mouse and keys, as one text.
std::string NextFrame() {
    Input::Sample();
    std::vector<std::string> found;
    for (const Touch& touch : Input::Touches()) found.push_back(Describe(touch));
    for (int button = 0; button < 3; ++button) {
        // Down is named before held, as a button may count as both in the frame of its press.
        const bool down = Input::IsButtonDown(button), up = Input::IsButtonUp(button);
        if (down || up || Input::IsButtonHeld(button))
            found.push_back(fmt::format("button {} {} {}", button,
                                        down ? "down"
                                        : up ? "up"
                                             : "held",
                                        Input::PointerPosition().x));
    }
    if (Input::IsKeyUp(Key::Escape)) found.push_back("back");
    if (Input::IsKeyTyped(Key::Backspace)) found.push_back("backspace");
    if (!Input::TypedText().empty()) found.push_back("'" + Input::TypedText() + "'");
    return fmt::format("{}", fmt::join(found, "; "));
}
}

TEST(Input, SpreadsATapOverTwoFramesAndKeepsTheOrderOfFingers) {
    Input::Reset();
    Input::Post({TouchDown, 77, {10, 5}});
    Input::Post({TouchUp, 77, {12, 5}});
    Input::Post({TouchDown, 78, {20, 5}});
    Input::Post({TouchMove, 78, {25, 5}});
    Input::Post({TouchMove, 78, {30, 5}});
    EXPECT_EQ(NextFrame(), "0 began 10,0");
    // The end had to wait a frame, and finger 78 waited behind it. Fingers get small numbers of
    // their own here: 77 is 0 and 78 is 1.
    EXPECT_EQ(NextFrame(), "0 ended 12,2; 1 began 20,0");
    // Both moves fall into one frame and add up: from 20 to 30 is 10.
    EXPECT_EQ(NextFrame(), "1 moved 30,10");
    EXPECT_EQ(NextFrame(), "1 still 30,0");
    Input::Post({TouchDown, 77, {10, 5}});
    Input::CancelTouches();
    // Finger 77 gets the free number 0 again, yet stands behind 1, because the order is that of
    // arrival. Its touch was still waiting when all were cancelled, so it begins first and is
    // cancelled one frame later.
    EXPECT_EQ(NextFrame(), "1 cancelled 30,0; 0 began 10,0");
    EXPECT_EQ(NextFrame(), "0 cancelled 10,0");
    EXPECT_EQ(NextFrame(), "");
}

TEST(Input, TheMouseIsPressedAndReleasedWhereThatHappened) {
    int presses = 0;
    Input::onPress.Set([&] { ++presses; });
    Input::Post({MouseMove, 0, {1, 0}});
    Input::Post({MouseDown, 0, {2, 0}});
    Input::Post({MouseMove, 0, {3, 0}});
    Input::Post({MouseMove, 0, {4, 0}});
    Input::Post({MouseUp, 0, {5, 0}});
    Input::Post({MouseDown, 0, {6, 0}});
    // The move to 1 joins the press, but those to 3 and 4 wait, so that the pointer is still at 2
    // when the press is seen.
    EXPECT_EQ(NextFrame(), "button 0 down 2");
    EXPECT_EQ(NextFrame(), "button 0 up 5");
    EXPECT_EQ(NextFrame(), "button 0 down 6");
    EXPECT_EQ(NextFrame(), "button 0 held 6");
    Input::Post({MouseUp, 0, {6, 0}});
    NextFrame();
    EXPECT_EQ(presses, 2);
    // The handler refers to a local variable and must not outlive it.
    Input::onPress.Clear();
}

TEST(Input, KeysAndTextStayInOrder) {
    Input::Post({.kind = Text, .text = "a"});
    Input::Post({KeyDown, int64_t(Key::Backspace)});
    Input::Post({KeyRepeat, int64_t(Key::Backspace)});
    Input::Post({KeyUp, int64_t(Key::Backspace)});
    Input::Post({.kind = Text, .text = "é"});
    Input::Post({KeyDown, int64_t(Key::Escape)});
    Input::Post({KeyUp, int64_t(Key::Escape)});
    EXPECT_EQ(NextFrame(), "'a'");
    // The key waits a frame, as text and key in one frame would not tell which came first.
    EXPECT_EQ(NextFrame(), "backspace");
    // The repeat types the key once more, and the text after it fits into the same frame.
    EXPECT_EQ(NextFrame(), "backspace; 'é'");
    // Escape goes down in this frame, but NextFrame tells only of its release.
    EXPECT_EQ(NextFrame(), "");
    EXPECT_EQ(NextFrame(), "back");
    EXPECT_EQ(NextFrame(), "");
}

TEST(Input, WheelTurnsAddUpWithinAFrame) {
    for (int i = 0; i < 3; ++i) Input::Post({.kind = Wheel, .amount = -1});
    Input::Sample();
    // Each turn of the wheel counts as 0.1, so three make 0.3. The next Sample starts from 0
    // again.
    EXPECT_FLOAT_EQ(Input::Wheel(), -0.3f);
    Input::Sample();
    EXPECT_EQ(Input::Wheel(), 0);
}
