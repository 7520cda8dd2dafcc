// Fingers, mouse and keys as they stand in this frame. Positions are in pixels from the lower left corner of the
// screen.
#pragma once
#include "engine/base/Delegate.h"
#include "engine/base/Math.h"
#include <cstdint>
#include <span>
#include <string>

enum class TouchPhase { Began, Moved, Stationary, Ended, Cancelled };

struct Touch {
    int fingerId = 0; // the smallest that is free, from 0
    Vector2 position;
    Vector2 movement; // distance since the last frame
    TouchPhase phase = TouchPhase::Began;
    int64_t deviceId = 0; // under which the device reports it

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

// What the device reports. Tests and the robot post the same events.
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
        Text,       // typed
        Composition // text that an input method is still working on
    };
    Kind kind;
    int64_t id = 0;   // the device's own for a finger; the mouse button; the Key
    Vector2 position; // the finger's or the mouse's
    float amount = 0; // notches of the wheel, up is positive
    std::string text = {};
};

namespace Input {
std::span<const Touch> Touches(); // the oldest touch first

// Buttons: 0 left, 1 right, 2 middle. Touches never appear here, nor the mouse among the touches.
bool IsButtonDown(int button); // pressed in this frame
bool IsButtonHeld(int button);
bool IsButtonUp(int button); // released in this frame
Vector2 PointerPosition();
float Wheel(); // 0.1 a notch, up is positive

bool IsKeyDown(Key key);
bool IsKeyHeld(Key key);
bool IsKeyUp(Key key);
bool IsKeyTyped(Key key); // pressed in this frame, or repeated by being held

const std::string& TypedText(); // typed in this frame, after its keys
const std::string& Composition();
void StartTyping(Rect place); // shows the device's keyboard, if it has one, and keeps this part of the screen in sight
void StopTyping();

extern CallbackList<> onPress; // runs for each finger or mouse button that goes down, whatever lies below it

// Events reach the game in their order. What one frame could not tell apart, like press and release, is spread over the
// next ones.
void Post(InputEvent event);
void Sample(); // makes the state of a new frame
void CancelTouches();
void Reset(); // nothing touched, nothing pressed
}
