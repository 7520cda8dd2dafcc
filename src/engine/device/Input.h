// The state of fingers, mouse and keys in this frame. Positions are in pixels from the lower left corner of the screen.
#pragma once
#include "engine/base/Delegate.h"
#include "engine/base/Math.h"
#include <cstdint>
#include <span>
#include <string>

enum class TouchPhase { Began, Moved, Stationary, Ended, Cancelled };

struct Touch {
    int fingerId = 0; // The smallest that is free, from 0.
    Vector2 position;
    Vector2 movement; // Distance since the last frame.
    TouchPhase phase = TouchPhase::Began;
    int64_t deviceId = 0; // Under which the device reports it.

    bool IsOver() const { return phase == TouchPhase::Ended || phase == TouchPhase::Cancelled; }
};

// Escape is also the device's back key, which is asked on release.
enum class Key : uint8_t {
    Other,
    Escape,
    Return,
    Tab,
    Space,
    Backspace,
    Delete,
    Left,
    Right,
    Up,
    Down,
    Home,
    End,
    PageUp,
    PageDown,
    Shift,
    Control,
    Alt,
    A,
    B,
    C,
    D,
    E,
    F,
    G,
    H,
    I,
    J,
    K,
    L,
    M,
    N,
    O,
    P,
    Q,
    R,
    S,
    T,
    U,
    V,
    W,
    X,
    Y,
    Z,
    Digit0,
    Digit1,
    Digit2,
    Digit3,
    Digit4,
    Digit5,
    Digit6,
    Digit7,
    Digit8,
    Digit9,
    F1,
    F2,
    F3,
    F4,
    F5,
    F6,
    F7,
    F8,
    F9,
    F10,
    F11,
    F12,
    Count
};

// One report of the device. Tests and the robot post the same events.
struct InputEvent {
    enum Kind {
        TouchDown,
        TouchMove,
        TouchUp,
        TouchCancel,
        MouseDown,
        MouseMove,
        MouseUp,
        Wheel,
        KeyDown,
        KeyRepeat,
        KeyUp,
        Text,       // Typed.
        Composition // Text that an input method is still working on.
    };
    Kind kind;
    int64_t id = 0;   // The device's own for a finger; the mouse button; the Key.
    Vector2 position; // The finger's or the mouse's.
    float amount = 0; // Notches of the wheel, up is positive.
    std::string text = {};
};

namespace Input {
std::span<const Touch> Touches(); // The oldest touch first.

// Buttons: 0 left, 1 right, 2 middle. Touches never appear here, nor the mouse among the touches.
bool IsButtonDown(int button); // Pressed in this frame.
bool IsButtonHeld(int button);
bool IsButtonUp(int button); // Released in this frame.
Vector2 PointerPosition();
float Wheel(); // 0.1 a notch, up is positive.

bool IsKeyDown(Key key);
bool IsKeyHeld(Key key);
bool IsKeyUp(Key key);
bool IsKeyTyped(Key key); // Pressed in this frame, or repeated by being held.

const std::string& TypedText(); // Typed in this frame, after its keys.
const std::string& Composition();
void StartTyping(Rect place); // Shows the device's keyboard, if it has one, and keeps this part of the screen in sight.
void StopTyping();

extern CallbackList<> onPress; // Runs for each finger or mouse button that goes down, whatever it hits.

// Events reach the game in their order. Events that one frame couldn't tell apart, such as press and release, are
// spread over the next ones.
void Post(InputEvent event);
void Sample(); // Makes the state of a new frame.
void CancelTouches();
void Reset(); // Nothing touched, nothing pressed.
}
