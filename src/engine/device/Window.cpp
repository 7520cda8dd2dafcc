/*
 * Owns the SDL window and its OpenGL ES context and stands between SDL and the engine. TakeEvents
 * drains SDL's queue and hands events on to Application and Input, with positions in pixels from
 * the lower left corner. The Screen functions share a struct, which MeasureScreen refreshes when
 * the size changes and which Resize fills directly while there is no window. Open has to succeed
 * before there is anything to draw on; Close may follow at any stage.
 */
#include "engine/device/Window.h"
#include "engine/base/Image.h"
#include "engine/base/Log.h"
#include "engine/base/Program.h"
#include "engine/device/Application.h"
#include "engine/device/Input.h"
#include "engine/device/Screen.h"
#include <SDL.h>

namespace {
SDL_Window* window = nullptr;
SDL_GLContext context = nullptr;
bool isVisible = true;

struct {
    // Pixels to draw on, which can be more than the units of the window's size.
    int width = 0, height = 0;
    int left = 0, bottom = 0, right = 0, top = 0; // Unsafe margins.
    // Remembered, because SDL needs a current context to apply it: Open does so for a wish from
    // before.
    bool hasVerticalSync = false;
} screen;

SDL_Window* MakeWindow(const char* title, int width, int height) {
    const uint32_t flags = SDL_WINDOW_OPENGL | SDL_WINDOW_ALLOW_HIGHDPI | SDL_WINDOW_RESIZABLE;
    return SDL_CreateWindow(title, SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, width, height, flags);
}

// The largest of the game's shape on four fifths of the desktop, whatever that is.
void FitDesktop(int& width, int& height) {
    SDL_Rect desktop;
    if (SDL_GetDisplayBounds(0, &desktop) != 0) return;
    // A game of 1920 × 1080 on a desktop of 2560 × 1440: 0.8 × 1.333 gives 2048 × 1152.
    const float scale = 0.8f * std::min(float(desktop.w) / float(width), float(desktop.h) / float(height));
    width = Maths::Round(float(width) * scale), height = Maths::Round(float(height) * scale);
}

void ShowIcon() {
    std::optional<Image> icon = ReadPng(FindData("content/icon.png"));
    if (!icon) return;
    // The surface borrows the pixels, so icon has to outlive it. SDL keeps its own copy for the
    // window, so both can go afterwards.
    SDL_Surface* surface = SDL_CreateRGBSurfaceWithFormatFrom(icon->pixels.data(), icon->width, icon->height, 32,
                                                              4 * icon->width, SDL_PIXELFORMAT_RGBA32);
    SDL_SetWindowIcon(window, surface);
    SDL_FreeSurface(surface);
}

// Without a display, a window keeps the size that it was made with.
void ReplaceWindow(int width, int height) {
    SDL_Window* other = MakeWindow(SDL_GetWindowTitle(window), width, height);
    // The context moves to the new window, with the textures and buffers it holds. The old window
    // goes only after that, so a failure to make the new one leaves it in place.
    if (!other || SDL_GL_MakeCurrent(other, context) != 0) {
        Log::Error("No picture of {} × {} can be drawn: {}", width, height, SDL_GetError());
        if (other) SDL_DestroyWindow(other);
        return;
    }
    SDL_DestroyWindow(std::exchange(window, other));
}

void MeasureScreen() {
    SDL_GL_GetDrawableSize(window, &screen.width, &screen.height);
}

[[noreturn]] void Fail(const char* expected) {
    // Read before Close, whose calls could replace the message.
    const std::string found = SDL_GetError();
    Window::Close();
    throw std::runtime_error(fmt::format("expected {}, found: {}", expected, found));
}

// Without a screen, SDL takes a driver without a picture, unless the environment chose one.
bool HasDisplay() {
    const std::string_view driver = SDL_GetCurrentVideoDriver();
    return SDL_getenv("SDL_VIDEODRIVER") || (driver != "offscreen" && driver != "dummy" && driver != "evdev");
}

// ---- Events ----

// SDL counts from the upper left corner, in units that may be several pixels wide.
Vector2 ToPixels(float x, float y) {
    int width = 1, height = 1;
    SDL_GetWindowSize(window, &width, &height);
    // In a window of 800 × 450 units with 1600 × 900 pixels, the point (100, 50) becomes (200,
    // 800).
    return {x * float(screen.width) / float(width), (float(height) - y) * float(screen.height) / float(height)};
}

Key ToKey(SDL_Keycode code) {
    // Works by distance: SDLK_c is 2 after SDLK_a, so it becomes the second key after Key::A. Key
    // has to list letters, digits and function keys in SDL's order without gaps.
    const auto fromRow = [code](SDL_Keycode first, Key key) { return Key(int(key) + code - first); };
    if (code >= SDLK_a && code <= SDLK_z) return fromRow(SDLK_a, Key::A);
    if (code >= SDLK_0 && code <= SDLK_9) return fromRow(SDLK_0, Key::Digit0);
    if (code >= SDLK_F1 && code <= SDLK_F12) return fromRow(SDLK_F1, Key::F1);
    switch (code) {
    case SDLK_ESCAPE:
    case SDLK_AC_BACK: return Key::Escape;
    case SDLK_RETURN:
    case SDLK_KP_ENTER: return Key::Return;
    case SDLK_TAB: return Key::Tab;
    case SDLK_SPACE: return Key::Space;
    case SDLK_BACKSPACE: return Key::Backspace;
    case SDLK_DELETE: return Key::Delete;
    case SDLK_LEFT: return Key::Left;
    case SDLK_RIGHT: return Key::Right;
    case SDLK_UP: return Key::Up;
    case SDLK_DOWN: return Key::Down;
    case SDLK_HOME: return Key::Home;
    case SDLK_END: return Key::End;
    case SDLK_PAGEUP: return Key::PageUp;
    case SDLK_PAGEDOWN: return Key::PageDown;
    case SDLK_LSHIFT:
    case SDLK_RSHIFT: return Key::Shift;
    case SDLK_LCTRL:
    case SDLK_RCTRL: return Key::Control;
    case SDLK_LALT:
    case SDLK_RALT: return Key::Alt;
    default: return Key::Other;
    }
}

void TakeWindowEvent(const SDL_WindowEvent& event) {
    switch (event.event) {
    case SDL_WINDOWEVENT_SIZE_CHANGED: return MeasureScreen();
    case SDL_WINDOWEVENT_FOCUS_GAINED: return Application::SetFocus(true);
    case SDL_WINDOWEVENT_FOCUS_LOST: return Application::SetFocus(false);
    case SDL_WINDOWEVENT_MINIMIZED: return Application::SetPaused(true);
    case SDL_WINDOWEVENT_RESTORED: return Application::SetPaused(false);
    case SDL_WINDOWEVENT_CLOSE: return Application::CloseWindow();
    }
}

void TakeTouch(InputEvent::Kind kind, const SDL_TouchFingerEvent& touch) {
    // Fingers come as fractions of the window from its upper left corner, so the window's units do
    // not matter: 0.25 on a height of 1080 is 810.
    const Vector2 position{touch.x * float(screen.width), (1 - touch.y) * float(screen.height)};
    Input::Post({kind, touch.fingerId, position});
}

void TakeMouseButton(InputEvent::Kind kind, const SDL_MouseButtonEvent& mouse) {
    // SDL counts left 1, middle 2, right 3; the engine gets left 0, right 1, middle 2. Buttons
    // beyond the right one are dropped.
    const int button = mouse.button == SDL_BUTTON_LEFT ? 0 : mouse.button == SDL_BUTTON_RIGHT ? 1 : 2;
    if (mouse.button <= SDL_BUTTON_RIGHT) Input::Post({kind, button, ToPixels(float(mouse.x), float(mouse.y))});
}

void TakeKey(const SDL_KeyboardEvent& key) {
    const auto kind = key.type == SDL_KEYUP ? InputEvent::KeyUp
                      : key.repeat          ? InputEvent::KeyRepeat
                                            : InputEvent::KeyDown;
    Input::Post({kind, int64_t(ToKey(key.keysym.sym))});
}

void TakeEvent(const SDL_Event& event) {
    switch (event.type) {
    case SDL_QUIT: return Application::EndSession();
    case SDL_APP_TERMINATING: return Application::Quit();
    // The first notice on the way out and the last on the way back, so the game is paused
    // throughout the change.
    case SDL_APP_WILLENTERBACKGROUND: return Application::SetPaused(true);
    case SDL_APP_DIDENTERFOREGROUND: return Application::SetPaused(false);
    case SDL_WINDOWEVENT: return TakeWindowEvent(event.window);
    case SDL_FINGERDOWN: return TakeTouch(InputEvent::TouchDown, event.tfinger);
    case SDL_FINGERMOTION: return TakeTouch(InputEvent::TouchMove, event.tfinger);
    case SDL_FINGERUP: return TakeTouch(InputEvent::TouchUp, event.tfinger);
    case SDL_MOUSEBUTTONDOWN: return TakeMouseButton(InputEvent::MouseDown, event.button);
    case SDL_MOUSEBUTTONUP: return TakeMouseButton(InputEvent::MouseUp, event.button);
    case SDL_MOUSEMOTION:
        return Input::Post({InputEvent::MouseMove, 0, ToPixels(float(event.motion.x), float(event.motion.y))});
    case SDL_MOUSEWHEEL: return Input::Post({.kind = InputEvent::Wheel, .amount = event.wheel.preciseY});
    case SDL_KEYDOWN:
    case SDL_KEYUP: return TakeKey(event.key);
    // Text comes apart from keys, since a character may take several of them or an input method,
    // whose unfinished text arrives as Composition.
    case SDL_TEXTINPUT: return Input::Post({.kind = InputEvent::Text, .text = event.text.text});
    case SDL_TEXTEDITING: return Input::Post({.kind = InputEvent::Composition, .text = event.edit.text});
    }
}
}

// The order matters: the driver hint has to precede SDL_InitSubSystem, which picks the driver, and
// the attributes precede the window, which is made to suit them. A failure closes what is open and
// throws.
void Window::Open(const Options& options) {
    // Fingers and mouse stay apart; the back key of the device comes to us.
    SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
    SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0");
    SDL_SetHint(SDL_HINT_ANDROID_TRAP_BACK_BUTTON, "1");
    SDL_SetHint(SDL_HINT_VIDEO_HIGHDPI_DISABLED, "0");
    SDL_SetHint(SDL_HINT_VIDEO_ALLOW_SCREENSAVER, "1");
    SDL_SetHint(SDL_HINT_QUIT_ON_LAST_WINDOW_CLOSE, "0"); // Only signals may ask the program to quit.
    if (!options.isVisible) SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) Fail("a display");
    if (options.isVisible && !HasDisplay()) {
        // Fail reports SDL's last error, and the initialisation succeeded, so the reason has to be
        // put there.
        SDL_SetError("only drivers that show nothing");
        Fail("a display");
    }

    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
    SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 0);
    isVisible = options.isVisible;
    int width = options.width, height = options.height;
    if (isVisible) FitDesktop(width, height);
    window = MakeWindow(options.title.c_str(), width, height);
    // Also makes the context current, which the swap interval below needs.
    context = window ? SDL_GL_CreateContext(window) : nullptr;
    if (!context) Fail("a window with OpenGL ES 3");
    SDL_SetWindowMinimumSize(window, 320, 180);
    if (isVisible) ShowIcon();
    SDL_StopTextInput(); // SDL begins with it.
    SDL_GL_SetSwapInterval(screen.hasVerticalSync);
    MeasureScreen();
}

// The context goes before its window. Each handle is checked and emptied, so this also serves an
// Open that failed half way.
void Window::Close() {
    if (context) SDL_GL_DeleteContext(std::exchange(context, nullptr));
    if (window) SDL_DestroyWindow(std::exchange(window, nullptr));
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

bool Window::IsOpen() {
    return window;
}

void Window::Show() {
    if (!window || !isVisible) return;
    if (SDL_GetWindowFlags(window) & SDL_WINDOW_MINIMIZED) SDL_RestoreWindow(window);
    SDL_RaiseWindow(window);
}

void Window::Present() {
    if (window) SDL_GL_SwapWindow(window);
}

void Window::TakeEvents(double waitSeconds) {
    SDL_Event event;
    // Only this call waits; the loop takes what else has queued up. Milliseconds are whole, so
    // 1/60 second waits 16, and an event ends the wait early: the caller has to look at the clock
    // again.
    bool found = SDL_WaitEventTimeout(&event, int(waitSeconds * 1000));
    for (; found; found = SDL_PollEvent(&event)) TakeEvent(event);
}

// ---- Screen ----

int Screen::Width() {
    return screen.width;
}
int Screen::Height() {
    return screen.height;
}

ScreenOrientation Screen::Orientation() {
    // The shape of the window decides, and a square counts as landscape. The display only tells
    // which way round it is; if it does not know, the result is LandscapeLeft or Portrait.
    const bool isLandscape = screen.width >= screen.height;
    const SDL_DisplayOrientation display =
        window ? SDL_GetDisplayOrientation(SDL_GetWindowDisplayIndex(window)) : SDL_ORIENTATION_UNKNOWN;
    if (isLandscape)
        return display == SDL_ORIENTATION_LANDSCAPE_FLIPPED ? ScreenOrientation::LandscapeRight
                                                            : ScreenOrientation::LandscapeLeft;
    return display == SDL_ORIENTATION_PORTRAIT_FLIPPED ? ScreenOrientation::PortraitUpsideDown
                                                       : ScreenOrientation::Portrait;
}

Rect Screen::SafeArea() {
    return {float(screen.left), float(screen.bottom), float(screen.width - screen.left - screen.right),
            float(screen.height - screen.bottom - screen.top)};
}

void Screen::AllowRotations(Rotations allowed) {
    std::string names;
    if (allowed.portrait) names += "Portrait ";
    if (allowed.portraitUpsideDown) names += "PortraitUpsideDown ";
    if (allowed.landscapeLeft) names += "LandscapeLeft ";
    if (allowed.landscapeRight) names += "LandscapeRight ";
    SDL_SetHint(SDL_HINT_ORIENTATIONS, names.c_str());
}

void Screen::SetVerticalSync(bool on) {
    screen.hasVerticalSync = on;
    if (window) SDL_GL_SetSwapInterval(on);
}

void Screen::Resize(int width, int height) {
    if (!window) {
        screen.width = width, screen.height = height;
        return;
    }
    if (isVisible)
        SDL_SetWindowSize(window, width, height);
    else
        ReplaceWindow(width, height);
    // The result may differ from the wish, for example through the minimum size set in Open.
    MeasureScreen();
}

void Screen::SetUnsafeMargins(int left, int bottom, int right, int top) {
    screen.left = left, screen.bottom = bottom, screen.right = right, screen.top = top;
}

// ---- Typing ----

void Input::StartTyping(Rect place) {
    if (!window) return;
    int width = 1, height = 1;
    SDL_GetWindowSize(window, &width, &height);
    // From pixels back to window units, the reverse of ToPixels. With 450 units for 900 pixels, a
    // top edge at 140 lies 380 units below the upper edge.
    const float scale = float(height) / float(screen.height);
    const SDL_Rect rect{Maths::Round(place.x * scale), height - Maths::Round(place.Top() * scale),
                        Maths::Round(place.width * scale), Maths::Round(place.height * scale)};
    // Set first, so that an on-screen keyboard or a list of candidates can know the place when it
    // appears.
    SDL_SetTextInputRect(&rect);
    SDL_StartTextInput();
}

void Input::StopTyping() {
    if (window) SDL_StopTextInput();
}
