// The running program: it opens the window, runs the game's frames and speaks with the device.
#pragma once
#include <cstdint>
#include <filesystem>
#include <functional>
#include <optional>
#include <string>

namespace Application {
struct Options {
    std::string name = "Petalkin"; // names the window and the data folder
    // The picture's size where nothing is shown. A window takes its shape alone, and fits the desktop.
    int width = 1280, height = 720;
    std::filesystem::path dataFolder = {}; // empty: where this device keeps the data of programs
    std::optional<uint64_t> seed = {};     // one seed gives one game: nothing else is left to chance

    // No window, no sound, and a virtual clock: as fast as the processor allows.
    bool isHeadless = false;
    bool canDraw = true;   // offers OpenGL without a window, for the frames that DrawNextFrame asks for
    int64_t startTime = 0; // unix seconds on the device's clock; 0: now, or with a seed always the same day
    std::string locale = "en-US";
};

// Throws std::runtime_error when the machine lacks something, like a display.
void Start(const Options& options);
void Run();           // frames until the game quits; the quit hooks have run when it returns
bool Turn();          // one round of Run: waits for the frames that are due and runs them. False: the game has quit
void Stop();          // closes window and sound
void DrawNextFrame(); // headless, where the others are not drawn
void KeepPicture(bool keeps); // the window goes on showing it, whatever the next frames draw

void Quit(); // takes effect after the present frame
// The player closes the window: the game quits, unless it asks first and answers true.
void CloseWindow();
inline std::function<bool()> asksBeforeClosing;
// The device ends all programs: nobody answers a question, and what must be stored first has some seconds for it.
void EndSession();
bool IsSessionOver();
void Fail(const std::string& message); // quits, since nothing can go on, and tells the player why
// As the device tells: a paused application runs no frames and does not catch up.
void SetPaused(bool isPaused);
void SetFocus(bool hasFocus);

const std::filesystem::path& DataFolder(); // stays over runs and updates
bool HoldDataFolder();                     // keeps other runs out of it; false: another one was first
const std::string& DeviceId();             // the same at every start
std::string Locale();         // "de-AT", or "de" where the device names no region; empty when it names no language
std::string SystemLanguage(); // "de"

std::string Clipboard();
void SetClipboard(const std::string& text);
void OpenAddress(const std::string& url); // opens the device's browser
}
