#include "engine/device/Application.h"
#include "engine/base/Clock.h"
#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/base/Regex.h"
#include "engine/device/Audio.h"
#include "engine/device/Input.h"
#include "engine/device/Pace.h"
#include "engine/device/Screen.h"
#include "engine/device/Settings.h"
#include "engine/device/Window.h"
#include "engine/scene/Frame.h"
#include <csignal>
#include <malloc.h>
#include <SDL.h>
#include <thread>

namespace {
Application::Options options;
std::string deviceId, ownClipboard;
Pace pace;
bool isRunning = false, isPaused = false, hasFocus = true, wantsToQuit = false, drawsNextFrame = false,
     keepsPicture = false;
double sessionEnd = 0; // The latest time at which the game quits, or 0 if the session continues.

double Now() {
    return double(SDL_GetPerformanceCounter()) / double(SDL_GetPerformanceFrequency());
}

std::filesystem::path DefaultDataFolder() {
    char* path = SDL_GetPrefPath("", options.name.c_str());
    if (!path)
        throw std::runtime_error(fmt::format("expected a folder for the game's data, found: {}", SDL_GetError()));
    const std::filesystem::path folder = path;
    SDL_free(path);
    return folder;
}

std::string ReadOrMakeDeviceId() {
    const std::filesystem::path file = options.dataFolder / "device-id";
    constexpr size_t length = 32;
    std::string id;
    try {
        if (std::filesystem::exists(file)) id = Files::Read(file).Text();
        if (id.size() == length) return id;
        if (!id.empty())
            Log::Error("{}: expected {} characters, found {}; the device gets a new id", file.string(), length,
                       id.size());
        id = Random::NewId().ToText();
        Files::Replace(file, id, true);
    } catch (const std::exception& error) {
        Log::Error("the device's id lasts only for this run: {}", error.what());
    }
    return id;
}

// Another run of the game keeps its log.
void OpenLog() try {
    if (Application::HoldDataFolder()) Log::CopyTo(options.dataFolder / "log.txt");
} catch (const std::exception& error) {
    Log::Warning("no log is kept: {}", error.what());
}

void AddFrameSteps() {
    static bool areAdded = false;
    if (std::exchange(areAdded, true)) return;
    Frame::AddStep(FramePhase::Input, Input::Sample);
    Frame::AddStep(
        FramePhase::Release, [] { Settings::Save(); }, 1000);
}

// The device's clock runs with the frames.
void FollowFrames() {
    constexpr int64_t sameDay = 1767268800; // Noon of 2026-01-01.
    const int64_t wanted = options.startTime || !options.seed ? options.startTime : sameDay;
    const Clock::Moment start = wanted ? Clock::Moment(std::chrono::seconds(wanted)) : Clock::Now();
    const int firstFrame = Time::FrameNumber();
    Clock::Follow([=] {
        return start +
               Clock::Moment::duration((Time::FrameNumber() - firstFrame) * Clock::Moment::duration::period::den / 60);
    });
}

void RunFrame(bool draw) {
    Frame::Run(draw);
    if (draw && !options.isHeadless && !keepsPicture) Window::Present();
}

void EndRun() {
    if (!isRunning) return;
    Frame::NotifyQuit();
    Settings::Save(true);
    isRunning = false;
}
}

void Application::Start(const Options& wanted) {
    // Blocks of this size go back to the system at once. By itself the limit rises with the first large picture, and
    // the heap then keeps up to 200 MB.
    mallopt(M_MMAP_THRESHOLD, 1 << 18);
    // What smaller ones leave free stays: by itself the heap would shrink and grow with each frame.
    mallopt(M_TRIM_THRESHOLD, 1 << 21);
    // By itself nearly every thread gets a heap of its own, which takes 64 MB of the addresses that a system may limit.
    mallopt(M_ARENA_MAX, 4);
    options = wanted;
    isPaused = wantsToQuit = drawsNextFrame = keepsPicture = false;
    hasFocus = true;
    sessionEnd = 0;
    SDL_InitSubSystem(SDL_INIT_EVENTS); // A signal to end becomes a request to quit.
    if (options.dataFolder.empty()) options.dataFolder = DefaultDataFolder();
    std::filesystem::create_directories(options.dataFolder);
    OpenLog();
    if (options.seed) Random::SetSeed(*options.seed);
    if (options.isHeadless) FollowFrames();
    Settings::Load(options.dataFolder / "settings.json");
    deviceId = ReadOrMakeDeviceId();
    Input::Reset();

    if (!options.isHeadless || options.canDraw)
        Window::Open({options.name, options.width, options.height, !options.isHeadless});
    else
        Screen::Resize(options.width, options.height);
    Audio::Start(options.isHeadless ? Audio::Output::None : Audio::Output::Device);
    AddFrameSteps();
    isRunning = true;
    pace.Restart(Now());
}

void Application::Run() {
    while (Turn()) {}
}

bool Application::Turn() {
    if (!isRunning) return false;
    if (!options.isHeadless && !isPaused) std::this_thread::sleep_for(std::chrono::duration<double>(pace.Wait(Now())));
    Window::TakeEvents(isPaused && !options.isHeadless ? 0.25 : 0);
    if (IsSessionOver() && Now() >= sessionEnd) Quit();
    if (!isPaused) Audio::LookForDevice();
    const int frames = isPaused ? 0 : options.isHeadless ? 1 : pace.Take(Now());
    for (int left = frames; left > 0 && !wantsToQuit; --left)
        RunFrame(options.isHeadless ? std::exchange(drawsNextFrame, false) : left == 1);
    if (wantsToQuit) EndRun();
    return isRunning;
}

void Application::Stop() {
    EndRun();
    Audio::Stop();
    Window::Close();
    SDL_QuitSubSystem(SDL_INIT_EVENTS);
}

void Application::DrawNextFrame() {
    drawsNextFrame = options.canDraw;
}

void Application::KeepPicture(bool keeps) {
    keepsPicture = keeps;
}

void Application::Quit() {
    wantsToQuit = true;
}

void Application::CloseWindow() {
    if (asksBeforeClosing && asksBeforeClosing())
        Window::Show(); // Otherwise the question would stay hidden.
    else
        Quit();
}

void Application::EndSession() {
    constexpr double patience = 3; // Session managers kill programs that take much longer.
    if (!IsSessionOver()) sessionEnd = Now() + patience;
    if (!asksBeforeClosing || !asksBeforeClosing()) return Quit();
    SetPaused(false); // It stores in its frames.
}

bool Application::IsSessionOver() {
    return sessionEnd > 0;
}

void Application::Fail(const std::string& message) {
    Log::Error("{}", message);
    if (!options.isHeadless) {
        // The box hears of no signal, which SDL only notes.
        for (const int signal : {SIGINT, SIGTERM}) std::signal(signal, SIG_DFL);
        // Nor does it break lines on its own. They end after the last word that fits.
        const std::string lines = Regex("(?>.{1,72}(?= |$))\\K ").ReplaceAll(message, "\n");
        SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_ERROR, options.name.c_str(), lines.c_str(), nullptr);
    }
    Quit();
}

void Application::SetPaused(bool pause) {
    if (std::exchange(isPaused, pause) == pause) return;
    Audio::SetPaused(pause);
    if (!pause) {
        pace.Restart(Now());
        return Frame::Post([] { Frame::NotifyPaused(false); });
    }
    // No frame follows, so all is told and stored now.
    Input::CancelTouches();
    Frame::NotifyPaused(true);
    Settings::Save(true);
}

void Application::SetFocus(bool focus) {
    if (std::exchange(hasFocus, focus) == focus) return;
    Frame::Post([focus] { Frame::NotifyFocus(focus); });
}

const std::filesystem::path& Application::DataFolder() {
    return options.dataFolder;
}

bool Application::HoldDataFolder() {
    return Files::HoldAlone(options.dataFolder / "in-use");
}

const std::string& Application::DeviceId() {
    return deviceId;
}

std::string Application::Locale() {
    if (options.isHeadless) return options.locale;
    SDL_Locale* locales = SDL_GetPreferredLocales();
    if (!locales) return {};
    std::string text = locales->language ? locales->language : "";
    if (!text.empty() && locales->country) text += std::string("-") + locales->country;
    SDL_free(locales);
    return text;
}

std::string Application::SystemLanguage() {
    const std::string locale = Locale();
    return locale.substr(0, locale.find('-'));
}

std::string Application::Clipboard() {
    if (!Window::IsOpen()) return ownClipboard;
    char* text = SDL_GetClipboardText();
    const std::string copy = text ? text : "";
    SDL_free(text);
    return copy;
}

void Application::SetClipboard(const std::string& text) {
    ownClipboard = text;
    if (Window::IsOpen() && SDL_SetClipboardText(text.c_str()) != 0)
        Log::Warning("expected a clipboard, found: {}", SDL_GetError());
}

void Application::OpenAddress(const std::string& url) {
    Log::Info("opening {}", url);
    if (!options.isHeadless && SDL_OpenURL(url.c_str()) != 0)
        Log::Warning("{}: expected a browser that opens it, found: {}", url, SDL_GetError());
}
