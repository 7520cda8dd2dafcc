/*
 * Drives the application one Turn at a time and checks what that does to the clock, the frames,
 * the input and the files in the data folder. The fixture starts a headless application on an
 * empty folder with a fixed seed and adds one Listener. Its hooks append words to the shared text
 * told, so that one comparison shows both which hooks ran and in what order. Several tests stop
 * and start the application again to see what outlasts a run. Pace is tested apart from it, on
 * made-up times.
 */
#include "engine/device/Application.h"
#include "engine/base/Clock.h"
#include "engine/base/Files.h"
#include "engine/device/Input.h"
#include "engine/device/Pace.h"
#include "engine/device/Screen.h"
#include "engine/device/Settings.h"
#include "engine/scene/Component.h"
#include "engine/scene/Frame.h"
#include "engine/scene/Scene.h"
#include <csignal>
#include <fcntl.h>
#include <gtest/gtest.h>
#include <SDL.h>
#include <sys/file.h>
#include <unistd.h>

TEST(Pace, RunsSixtyFramesASecondWhateverTheDisplayDoes) {
    const auto framesAt = [](double displayRate, double seconds) {
        Pace pace;
        pace.Restart(0);
        int frames = 0;
        // Each picture asks how many frames have become due, on average 2.4 at 25 pictures a
        // second. The last picture comes before the time is over, at 13 a second after 9.92 of the
        // 10 seconds, so slower displays get more tolerance.
        for (int picture = 0; picture < displayRate * seconds; ++picture) frames += pace.Take(picture / displayRate);
        return frames;
    };
    EXPECT_NEAR(framesAt(60, 10), 600, 1);
    EXPECT_NEAR(framesAt(144, 10), 600, 1);
    EXPECT_NEAR(framesAt(25, 10), 600, 3);
    EXPECT_NEAR(framesAt(13, 10), 600, 5);
    // The first picture brings one frame and the 99 after it bring five each, though six would be
    // due: 1 + 99 * 5 = 496.
    EXPECT_EQ(framesAt(10, 10), 496); // Slower than five frames a picture: the rest of the time is dropped.
}

namespace {
std::string told; // In order.

class Listener : public Component {
public:
    void OnFocusChanged(bool hasFocus) override { told += hasFocus ? "focus " : "no-focus "; }
    void OnPaused(bool isPaused) override {
        told += isPaused ? "pause " : "resume ";
        // Adds 1 for a pause and 0 for a resume, so the stored number counts pauses alone.
        Settings::SetInt("pauses", Settings::GetInt("pauses") + isPaused);
    }
    void OnQuit() override {
        told += "quit ";
        Settings::SetInt("ended", 1);
    }
    DESCRIBE_HERE(Listener, Component)
};

class ApplicationTest : public testing::Test {
protected:
    void SetUp() override {
        std::filesystem::remove_all(folder);
        Application::Start(Options());
        Scenes::Make("listening");
        listener = SceneObject::Create("listener");
        listener->Add<Listener>();
        // The text outlives the fixture, so words from an earlier test have to go.
        told.clear();
    }
    void TearDown() override {
        Application::Stop();
        DestroyNow(listener);
        std::filesystem::remove_all(folder);
    }
    Application::Options Options(bool canDraw = false) const {
        return {.dataFolder = folder, .seed = 5, .isHeadless = true, .canDraw = canDraw};
    }
    const std::filesystem::path folder = std::filesystem::path(testing::TempDir()) / "application-test";
    SceneObject* listener = nullptr;
};
}

TEST_F(ApplicationTest, TheClockRunsWithTheFrames) {
    const Clock::Moment start = Clock::Now();
    for (int i = 0; i < 90; ++i) Application::Turn();
    // 90 frames at 60 a second make 1500 ms, however fast the loop really runs.
    EXPECT_EQ(Clock::Now() - start, std::chrono::milliseconds(1500));
    Application::Start(Options());
    EXPECT_EQ(Clock::Now(), start);
}

TEST_F(ApplicationTest, APausedGameRunsNoFramesAndIsOnDisk) {
    const int before = Time::FrameNumber();
    Input::Post({.kind = InputEvent::TouchDown});
    EXPECT_TRUE(Application::Turn());
    // The focus is lost first, yet its hook runs only after the one for the pause. The pause is
    // told within the call, because no frame may follow it.
    Application::SetFocus(false);
    Application::SetPaused(true);
    EXPECT_EQ(told, "pause ");
    // Read from the disk while still paused: what the pause hook writes must be stored by the time
    // SetPaused returns.
    EXPECT_EQ(Files::Read(folder / "settings.json").Text(), R"({"pauses":1})");
    // Turn still returns true while paused, as the application goes on, but the frame number
    // stands still.
    for (int i = 0; i < 5; ++i) EXPECT_TRUE(Application::Turn());
    EXPECT_EQ(Time::FrameNumber(), before + 1);
    Application::SetPaused(false);
    Application::SetFocus(true);
    Application::Turn();
    EXPECT_EQ(told, "pause no-focus resume focus ");
    EXPECT_EQ(Time::FrameNumber(), before + 2);
    EXPECT_EQ(Input::Touches().front().phase, TouchPhase::Cancelled) << "its end may never be told";
}

TEST_F(ApplicationTest, QuittingRunsTheHooksOnceAndStoresWhatTheyWrite) {
    // Quits from within a frame. That same Turn already returns false, and neither another Turn
    // nor Stop runs the hooks again.
    Frame::Post([] { Application::Quit(); });
    EXPECT_FALSE(Application::Turn());
    EXPECT_FALSE(Application::Turn());
    Application::Stop();
    EXPECT_EQ(told, "quit ");
    Application::Start(Options());
    EXPECT_EQ(Settings::GetInt("ended"), 1);
}

TEST_F(ApplicationTest, ADeviceKeepsItsIdAndSharesItWithNoOther) {
    const std::string id = Application::DeviceId();
    EXPECT_EQ(id.size(), 32u);
    // Both starts use seed 6 instead of 5. The id stays the same in the first folder, so it comes
    // from what is stored there, and a new folder gets another one.
    for (const auto& [device, isSame] : {std::pair(folder, true), {folder / "other", false}}) {
        Application::Stop(); // The next start draws other random numbers.
        Application::Start({.dataFolder = device, .seed = 6, .isHeadless = true, .canDraw = false});
        EXPECT_EQ(Application::DeviceId() == id, isSame) << device;
    }
}

TEST_F(ApplicationTest, TheEndOfTheSessionWaitsForWhatIsStoredThoughTheWindowIsHidden) {
    Application::asksBeforeClosing = [] {
        // The quit is only posted here and needs a frame to run. A hidden window runs none, so the
        // application has to resume first, which is why "resume" is told before "quit".
        Frame::Post([] { Application::Quit(); });
        return Application::IsSessionOver();
    };
    Application::SetPaused(true);
    raise(SIGTERM);
    EXPECT_FALSE(Application::Turn());
    EXPECT_EQ(told, "pause resume quit ");
    // The hook is shared by all tests and would otherwise still be asked in the next one.
    Application::asksBeforeClosing = {};
}

TEST_F(ApplicationTest, LeavesTheLogOfAnotherRunAlone) {
    Application::Stop();
    const auto shared = folder / "shared";
    Files::Replace(shared / "log.txt", "of the other");
    const int lock = open((shared / "in-use").c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600);
    // A flock belongs to the opened file, not to the process, so this second opening keeps the
    // application out just as another process would.
    ASSERT_EQ(flock(lock, LOCK_EX), 0);
    Application::Start({.dataFolder = shared, .isHeadless = true, .canDraw = false});
    EXPECT_FALSE(Application::HoldDataFolder());
    EXPECT_EQ(Files::Read(shared / "log.txt").Text(), "of the other");
    close(lock);
    EXPECT_TRUE(Application::HoldDataFolder()) << "the other has ended";
}

TEST_F(ApplicationTest, StartsWhateverLiesInThePlaceOfItsFiles) {
    Application::Stop();
    const auto odd = folder / "odd";
    std::filesystem::create_directories(odd);
    // Opening a pipe for writing waits until someone reads from it, which would hang the start.
    // The link below points to itself, so opening it fails. Both must give way to regular files.
    ASSERT_EQ(mkfifo((odd / "log.txt").c_str(), 0600), 0);
    std::filesystem::create_symlink("settings.json", odd / "settings.json");
    Application::Start({.dataFolder = odd, .isHeadless = true, .canDraw = false});
    Settings::SetInt("kept", 1);
    Application::Stop();
    EXPECT_TRUE(std::filesystem::is_regular_file(odd / "log.txt"));
    EXPECT_TRUE(std::filesystem::is_regular_file(odd / "settings.json"));
}

TEST_F(ApplicationTest, TakesTheEventsOfItsWindow) {
    Application::Stop();
    Application::Start(Options(true));
    ASSERT_EQ(Screen::Width(), 1280);
    const auto push = [](SDL_Event event) { SDL_PushEvent(&event); };
    SDL_Event event{};
    event.type = SDL_FINGERDOWN;
    // SDL gives fingers as parts of the window with y going down, the engine in pixels with y
    // going up: 0.25 * 1280 = 320 and (1 - 0.25) * 720 = 540. The mouse comes in pixels, so only
    // its y is turned over: 720 - 20 = 700.
    event.tfinger.x = 0.25f, event.tfinger.y = 0.25f;
    push(event);
    event = {};
    event.type = SDL_MOUSEBUTTONDOWN;
    event.button.button = SDL_BUTTON_LEFT, event.button.x = 100, event.button.y = 20;
    push(event);
    event = {};
    event.type = SDL_KEYDOWN;
    // The back key of a phone arrives as Escape.
    event.key.keysym.sym = SDLK_AC_BACK;
    push(event);
    Application::Turn();
    ASSERT_EQ(Input::Touches().size(), 1u);
    EXPECT_EQ(Input::Touches()[0].position, Vector2(320, 540));
    EXPECT_TRUE(Input::IsButtonDown(0));
    EXPECT_EQ(Input::PointerPosition(), Vector2(100, 700));
    EXPECT_TRUE(Input::IsKeyDown(Key::Escape));

    Screen::Resize(720, 1280);
    Application::Turn();
    EXPECT_EQ(Screen::Height(), 1280);
    EXPECT_EQ(Screen::Orientation(), ScreenOrientation::Portrait);
    Screen::SetUnsafeMargins(0, 30, 0, 50);
    // The second margin is at the bottom and the fourth at the top, which leaves 1280 - 30 - 50 =
    // 1200 of the height.
    EXPECT_EQ(Screen::SafeArea(), (Rect{0, 30, 720, 1200}));
    Screen::SetUnsafeMargins(0, 0, 0, 0);
    event = {};
    event.type = SDL_QUIT;
    push(event);
    EXPECT_FALSE(Application::Turn());
}
