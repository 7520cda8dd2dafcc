/*
 * Turns the device's reports into a state that holds still for a frame. Post only queues an event;
 * Sample clears what belonged to the last frame, applies events from the front of the queue while
 * Fits allows it, and then runs onPress. The first event that doesn't fit holds up all behind it,
 * which keeps their order. The other functions read the state that Sample left, so it must run
 * once a frame, before the game asks.
 */
#include "engine/device/Input.h"
#include <bitset>
#include <deque>
#include <SDL.h>

CallbackList<> Input::onPress;

namespace {
struct Buttons {
    using Set = std::bitset<size_t(Key::Count)>;
    Set held, down, up, typed; // The last three of this frame alone.

    void StartFrame() { down.reset(), up.reset(), typed.reset(); }
    bool HasChanged(size_t button) const { return down[button] || up[button]; }
    void Press(size_t button) { held[button] = down[button] = typed[button] = true; }
    // A release without a press, as after Reset, doesn't count as up.
    void Release(size_t button) {
        up[button] = held[button];
        held[button] = false;
    }
};

std::deque<InputEvent> waiting;

std::vector<Touch> touches;
Buttons mouse, keys;
Vector2 pointer;
float wheel = 0;
std::string typedText, composition;
int presses = 0; // In this frame.

// The pointer holds only until touches grows or shrinks.
Touch* FindTouch(int64_t deviceId) {
    const auto found = std::ranges::find(touches, deviceId, &Touch::deviceId);
    return found == touches.end() ? nullptr : &*found;
}

// With fingers 0 and 2 down, the next one gets 1.
int SmallestFreeFinger() {
    int finger = 0;
    const auto isTaken = [&](const Touch& touch) { return touch.fingerId == finger; };
    while (std::ranges::any_of(touches, isTaken)) ++finger;
    return finger;
}

void StartFrame() {
    // Ended touches go first: the next line would make them Stationary, and they would stay for
    // good. They have been visible for one frame by now.
    std::erase_if(touches, [](const Touch& touch) { return touch.IsOver(); });
    for (Touch& touch : touches) touch.phase = TouchPhase::Stationary, touch.movement = {};
    mouse.StartFrame(), keys.StartFrame();
    wheel = 0, presses = 0;
    typedText.clear();
}

// Whether the frame can still take this event without hiding an earlier one.
bool Fits(const InputEvent& event) {
    switch (event.kind) {
    case InputEvent::TouchDown:
    case InputEvent::TouchMove:
    case InputEvent::TouchUp:
    case InputEvent::TouchCancel: {
        const Touch* touch = FindTouch(event.id);
        // A touch that began or ended in this frame takes nothing more, so the game sees that
        // phase. Moves may add up, and an unknown finger hides nothing.
        return !touch || (touch->phase != TouchPhase::Began && !touch->IsOver());
    }
    case InputEvent::MouseDown:
    case InputEvent::MouseMove:
    case InputEvent::MouseUp: return mouse.down.none() && mouse.up.none(); // The pointer stays where that happened.
    case InputEvent::KeyDown:
    // The game takes a frame's text as typed after its keys. If A, its text and Backspace arrive
    // together, Backspace must wait for the next frame, or it would seem to come before the text.
    case InputEvent::KeyRepeat: return typedText.empty() && !keys.HasChanged(size_t(event.id));
    case InputEvent::KeyUp: return !keys.HasChanged(size_t(event.id));
    default: return true;
    }
}

void ApplyTouch(const InputEvent& event) {
    Touch* touch = FindTouch(event.id);
    if (event.kind == InputEvent::TouchDown && !touch) {
        touches.push_back({SmallestFreeFinger(), event.position, {}, TouchPhase::Began, event.id});
        ++presses;
        return;
    }
    // The finger is unknown after a Reset, or when it was cancelled before the device lifted it.
    if (!touch) return;
    touch->phase = event.kind == InputEvent::TouchUp       ? TouchPhase::Ended
                   : event.kind == InputEvent::TouchCancel ? TouchPhase::Cancelled
                                                           : TouchPhase::Moved;
    // Adds up before the position changes: from 10 to 14 and on to 20 in one frame gives 4 + 6 =
    // 10.
    touch->movement += event.position - touch->position;
    touch->position = event.position;
}

void Apply(InputEvent& event) {
    const auto button = size_t(std::clamp<int64_t>(event.id, 0, int64_t(Key::Count) - 1));
    switch (event.kind) {
    case InputEvent::TouchDown:
    case InputEvent::TouchMove:
    case InputEvent::TouchUp:
    case InputEvent::TouchCancel: return ApplyTouch(event);
    case InputEvent::MouseDown: mouse.Press(button), pointer = event.position, ++presses; return;
    case InputEvent::MouseMove: pointer = event.position; return;
    case InputEvent::MouseUp: mouse.Release(button), pointer = event.position; return;
    case InputEvent::Wheel: wheel += event.amount / 10; return;
    case InputEvent::KeyDown: keys.Press(button); return;
    // down stays unset, so a held key repeats for IsKeyTyped but not for IsKeyDown.
    case InputEvent::KeyRepeat: keys.typed[button] = true; return;
    case InputEvent::KeyUp: keys.Release(button); return;
    case InputEvent::Text: typedText += event.text, composition.clear(); return;
    case InputEvent::Composition: composition = std::move(event.text); return;
    }
}
}

std::span<const Touch> Input::Touches() {
    return touches;
}

bool Input::IsButtonDown(int button) {
    return mouse.down[size_t(button)];
}
bool Input::IsButtonHeld(int button) {
    return mouse.held[size_t(button)];
}
bool Input::IsButtonUp(int button) {
    return mouse.up[size_t(button)];
}
Vector2 Input::PointerPosition() {
    return pointer;
}
float Input::Wheel() {
    return wheel;
}

bool Input::IsKeyDown(Key key) {
    return keys.down[size_t(key)];
}
bool Input::IsKeyHeld(Key key) {
    return keys.held[size_t(key)];
}
bool Input::IsKeyUp(Key key) {
    return keys.up[size_t(key)];
}
bool Input::IsKeyTyped(Key key) {
    return keys.typed[size_t(key)];
}

const std::string& Input::TypedText() {
    return typedText;
}
const std::string& Input::Composition() {
    return composition;
}

void Input::Post(InputEvent event) {
    waiting.push_back(std::move(event));
}

void Input::Sample() {
    StartFrame();
    while (!waiting.empty() && Fits(waiting.front())) {
        Apply(waiting.front());
        waiting.pop_front();
    }
    // Runs after all events are applied, so that callbacks see the finished frame. The count is
    // copied first, since a callback that calls Reset would set presses to 0.
    for (int i = presses; i > 0; --i) onPress();
}

void Input::Reset() {
    waiting.clear(), touches.clear();
    mouse = keys = {};
    pointer = {};
    composition.clear();
    StartFrame();
}

void Input::CancelTouches() {
    std::vector<Touch> current = touches;
    // Presses that still wait will become touches, so they need a cancel as well. They are
    // collected first, because Post changes the queue that this loop walks through. A cancel for a
    // finger that has gone by then does nothing.
    for (const InputEvent& event : waiting) {
        if (event.kind == InputEvent::TouchDown) current.push_back({.position = event.position, .deviceId = event.id});
    }
    for (const Touch& touch : current) Post({InputEvent::TouchCancel, touch.deviceId, touch.position});
}
