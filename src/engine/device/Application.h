// The running program: it opens the window, runs the game's frames and speaks with the device.
#pragma once
#include <cstdint>
#include <filesystem>
#include <functional>
#include <optional>
#include <string>

namespace Application {
struct Options {
    std::string name = "Petalkin"; // Names the window and the data folder.
    // The picture's size where nothing is shown. A window takes its shape alone, and fits the desktop.
    int width = 1280, height = 720;
    std::filesystem::path dataFolder = {}; // Empty: where this device keeps the data of programs.
    std::optional<uint64_t> seed = {};     // One seed gives one game: nothing else is left to chance.

    // No window, no sound, and a virtual clock: as fast as the processor allows.
    bool isHeadless = false;
    bool canDraw = true;   // Offers OpenGL without a window, for the frames that DrawNextFrame asks for.
    int64_t startTime = 0; // Unix seconds on the device's clock; 0: now, or with a seed always the same day.
    std::string locale = "en-US";
};

// Throws std::runtime_error when the machine lacks something, like a display.
void Start(const Options& options);
void Run();           // Frames until the game quits; the quit hooks have run when it returns.
bool Turn();          // One round of Run: waits for the frames that are due, and runs them. False once the game quits.
void Stop();          // Closes window and sound.
void DrawNextFrame(); // Headless, where the others are not drawn.
void KeepPicture(bool keeps); // The window keeps showing it, whatever the next frames draw.

void Quit(); // Takes effect after the present frame.
// The player closes the window: the game quits, unless asksBeforeClosing returns true.
void CloseWindow();
inline std::function<bool()> asksBeforeClosing;
// The device is closing all programs: there is no time for questions, and only some seconds to store things.
void EndSession();
bool IsSessionOver();
void Fail(const std::string& message); // Quits because the game can't continue, and tells the player why.
// As the device reports it. A paused application runs no frames, and doesn't catch up afterwards.
void SetPaused(bool isPaused);
void SetFocus(bool hasFocus);

const std::filesystem::path& DataFolder(); // Stays over runs and updates.
bool HoldDataFolder();                     // Keeps other runs out of it; false: another one was first.
const std::string& DeviceId();             // The same at every start.
std::string Locale();         // "de-AT", or "de" where the device names no region; empty when it names no language.
std::string SystemLanguage(); // "de"

std::string Clipboard();
void SetClipboard(const std::string& text);
void OpenAddress(const std::string& url); // Opens the device's browser.
}
