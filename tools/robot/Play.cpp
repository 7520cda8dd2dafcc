// Inside the game's process: does with it what a player would do, by input events.
#include "core/Game.h"
#include "core/SceneLoadingManager.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/base/Text.h"
#include "engine/device/AudioSource.h"
#include "engine/device/Input.h"
#include "engine/device/Screen.h"
#include "engine/render/Graphics.h"
#include "engine/scene/Frame.h"
#include "engine/widgets/WidgetInput.h"
#include "tools/robot/Board.h"
#include "tools/robot/Commands.h"
#include "tools/robot/GameProcess.h"
#include "tools/robot/Sight.h"
#include "ui/PopupScene.h"
#include "util/LocalPrefs.h"
#include "util/PopupId.h"
#include <fstream>
#include <mutex>
#include <sys/socket.h>
#include <unistd.h>

namespace {
// The game is reckoned at 60 frames a second here: a tap lasts a tenth of a second, a drag a
// quarter, and a target gets up to one second to come to rest.
constexpr int FramesOfATap = 6, FramesOfADrag = 15, LongestMotion = 60;
constexpr float LongestWait = 30; // Seconds, for conditions.

// ---- Time ----

int64_t skippedSeconds = 0;
// While it is set, the clock uses this frame in place of the current one; only skippedSeconds
// still moves the time.
std::optional<int> stoppedAt; // The frame in which the clock was stopped.

// Game time is a fixed start, plus the skipped seconds, plus a sixtieth of a second for each
// frame, so it does not depend on how fast the frames run. A start of 0 means the clock's present
// time, which is read before the clock is replaced. The function reads skippedSeconds and
// stoppedAt at each call, so changing them takes effect at once.
void FollowFramesFrom(int64_t start) {
    const Clock::Moment moment = start ? Clock::Moment(std::chrono::seconds(start)) : Clock::Now();
    Clock::Follow([moment] {
        return moment + std::chrono::seconds(skippedSeconds) +
               Clock::Moment::duration(int64_t(stoppedAt.value_or(Time::FrameNumber())) *
                                       Clock::Moment::duration::period::den / 60);
    });
}

// Whole seconds of the game's clock, not of the machine's once frames are followed; Reply sends
// them with each answer.
int64_t UnixNow() {
    return std::chrono::duration_cast<std::chrono::seconds>(Clock::Now().time_since_epoch()).count();
}

bool hasQuit = false; // The game has ended by itself, as when its player leaves.
int robotLine = -1;   // On which the game answers.

// ---- The game's log ----

// Warnings and errors since the last answer; what loads may write from threads of its own.
std::mutex heardMutex;
// To be touched only under heardMutex; Reply empties it.
std::string heard;

void Hear(Log::Level level, std::string_view text) {
    // Indexed by the level's number, so the order must match that of Log::Level.
    const char* const names[] = {"", "warning: ", "error: "};
    const std::string line = fmt::format("{}{}\n", names[int(level)], text);
    const std::lock_guard lock(heardMutex);
    std::fputs(line.c_str(), stderr); // The robot keeps it for its command `log`.
    if (level != Log::Level::Info) heard += line;
}

// ---- Fingers and keys: points are counted from the upper left corner, as in pictures ----

void Touch(InputEvent::Kind kind, Vector2 point) {
    constexpr int finger = 1;
    // Input counts from the lower edge, so y is turned over: 100 on a screen 720 high becomes 620.
    Input::Post({.kind = kind, .id = finger, .position = {point.x, float(Screen::Height()) - point.y}});
}

// Posting an event alone does not run the game, so frames follow both the press and the release.
void TapAt(Vector2 point) {
    Touch(InputEvent::TouchDown, point);
    Run(FramesOfATap);
    Touch(InputEvent::TouchUp, point);
    Run(2);
}

void Drag(Vector2 from, Vector2 to) {
    Touch(InputEvent::TouchDown, from);
    Run(2);
    // One move a frame in equal steps; the last has the fraction 15 / 15 and lands on the end
    // point itself.
    for (int i = 1; i <= FramesOfADrag; ++i) {
        Touch(InputEvent::TouchMove, Maths::Lerp(from, to, float(i) / FramesOfADrag));
        Run(1);
    }
    Touch(InputEvent::TouchUp, to);
    Run(2);
}

std::optional<Vector2> ReadPoint(std::string_view text) {
    Vector2 point;
    char rest = 0;
    // The extra %c catches trailing text. "12,30" reads exactly two values and is a point; "12,30
    // x" reads three and is not, so Tap takes it for a target.
    return std::sscanf(std::string(text).c_str(), "%f,%f%c", &point.x, &point.y, &rest) == 2 ? std::optional(point)
                                                                                             : std::nullopt;
}

// As players do, waits until it is there and stands still; but not for long, since some things always move.
std::optional<Seen> FindAtRest(std::string_view target) {
    // Compares the place in two successive frames and stops when they are equal. After
    // LongestMotion frames it returns what was seen last, which may still be moving, or nothing if
    // the target is absent.
    auto seen = Sight::Find(target);
    for (int left = LongestMotion; left > 0 && !hasQuit; --left) {
        const auto before = seen;
        Run(1);
        seen = Sight::Find(target);
        if (before && seen && seen->place == before->place) break;
    }
    return seen;
}

void Tap(std::string_view target) {
    // Bare coordinates are tapped as they are, without waiting or looking for what lies there.
    if (const auto point = ReadPoint(target)) return TapAt(*point);
    const auto seen = FindAtRest(target);
    if (!seen) throw Fault("it is not to be seen");
    const Vector2 point = seen->place.Center();
    const SceneObject* hit = WidgetInput::HitAt({point.x, float(Screen::Height()) - point.y});
    if (!hit) throw Fault("nothing there takes touches");
    // The object hit must be related to the target, as a button is to its label, whichever of them
    // is the parent. Anything else, such as a popup in front, would take the tap instead, so this
    // fails and names it.
    if (!hit->IsBelow(*seen->object) && !seen->object->IsBelow(*hit))
        throw Fault(fmt::format("{} lies over it", hit->Path()));
    TapAt(point);
}

void PressKey(std::string_view name) {
    const std::map<std::string_view, Key> keys{{"back", Key::Escape},
                                               {"return", Key::Return},
                                               {"backspace", Key::Backspace},
                                               {"page up", Key::PageUp},
                                               {"page down", Key::PageDown},
                                               {"home", Key::Home},
                                               {"end", Key::End},
                                               {"f12", Key::F12}};
    const auto key = keys.find(name);
    if (key == keys.end()) throw Fault("expected back, return, backspace, page up, page down, home, end or f12");
    // Two frames lie between press and release, so that the game sees the key held.
    Input::Post({.kind = InputEvent::KeyDown, .id = int64_t(key->second)});
    Run(2);
    Input::Post({.kind = InputEvent::KeyUp, .id = int64_t(key->second)});
    Run(2);
}

// Numbers that are missing or unreadable stay 0: "3 5" gives 3, 5, 0, 0. Callers therefore cannot
// tell a missing number from a zero.
std::array<float, 4> Numbers(std::string_view text) {
    std::array<float, 4> read{};
    std::sscanf(std::string(text).c_str(), "%f %f %f %f", &read[0], &read[1], &read[2], &read[3]);
    return read;
}

void TurnWheel(std::string_view words) { // "NOTCHES", in the middle of the screen, or "NOTCHES X,Y"
    const auto [amount, at] = Text::Cut(words, " ");
    // Without a second word there is no point, and the middle is used.
    const auto point = ReadPoint(at);
    const Vector2 middle{float(Screen::Width()) / 2, float(Screen::Height()) / 2};
    const Vector2 place = point ? Vector2(point->x, float(Screen::Height()) - point->y) : middle;
    // The pointer is moved there and given frames first, so that it is already in place when the
    // wheel turns.
    Input::Post({.kind = InputEvent::MouseMove, .position = place});
    Run(2);
    // An amount that is no number counts as one notch.
    const float notches = Text::ParseFloat(amount).value_or(1);
    Input::Post({.kind = InputEvent::Wheel, .position = place, .amount = notches});
    Run(2);
}

void Pinch(std::string_view ends) { // From one distance of two fingers to another, in pixels.
    float from = 0, to = 0;
    if (std::sscanf(std::string(ends).c_str(), "%f %f", &from, &to) != 2) throw Fault("expected two distances");
    const Vector2 middle{float(Screen::Width()) / 2, float(Screen::Height()) / 2};
    const auto touch = [&](InputEvent::Kind kind, float distance) {
        // The ids 9 and 11 stay clear of the 1 that Touch uses. The fingers lie evenly about the
        // middle: a distance of 200 puts them 100 to the left and right. Both are posted before
        // the frame runs, so they move together.
        for (const int side : {-1, 1})
            Input::Post({.kind = kind, .id = 10 + side, .position = middle + Vector2(side * distance / 2, 0)});
        Run(1);
    };
    touch(InputEvent::TouchDown, from);
    for (int i = 1; i <= FramesOfADrag; ++i)
        touch(InputEvent::TouchMove, Maths::Lerp(from, to, float(i) / FramesOfADrag));
    touch(InputEvent::TouchUp, to);
    Run(2);
}

// ---- Conditions ----

bool IsOnScene(std::string_view name) {
    const auto scene = ParseEnum<SceneType>(name);
    // A wrong name is a fault rather than false; otherwise "not scene" with a misspelt name would
    // hold at once.
    if (!scene) throw Fault(fmt::format("there is no scene {}", name));
    // The scene may be shown while loading still goes on, so both are required.
    return SceneLoadingManager::IsSceneShown(*scene) && SceneLoadingManager::GetInstance().IsLoadingDone();
}

bool IsPopupOpen(std::string_view name) {
    const auto popup = ParseEnum<PopupId>(name);
    if (!popup) throw Fault(fmt::format("there is no popup {}", name));
    return PopupScene::IsActive(*popup);
}

// Names of the clips that can be heard at this moment; a clip played by two sources appears twice.
std::vector<std::string> Heard() {
    std::vector<std::string> names;
    for (Component* component : FindComponents(AudioSource::StaticType())) {
        const auto& source = static_cast<const AudioSource&>(*component);
        if (source.IsPlaying() && source.Volume() > 0 && !source.IsMuted()) names.push_back(source.Clip()->Name);
    }
    return names;
}

// The first words choose the kind of condition, and whatever matches none of them is looked for on
// the screen. "not " hands the remainder back to this function, so it works before all kinds.
bool Holds(std::string_view condition) {
    const auto after = [&](std::string_view word) { return condition.substr(word.size()); };
    if (condition.starts_with("not ")) return !Holds(after("not "));
    if (condition.starts_with("scene ")) return IsOnScene(after("scene "));
    if (condition.starts_with("popup ")) return IsPopupOpen(after("popup "));
    if (condition.starts_with("sound ")) return std::ranges::count(Heard(), after("sound ")) > 0;
    if (condition == "rest") return RobotBoard::IsAtRest();
    if (condition == "hint") return RobotBoard::IsHintShown();
    return Sight::Find(condition).has_value();
}

void Until(std::string_view condition) {
    float seconds = LongestWait;
    // A last word that reads as a number is taken as the limit in seconds: "scene Ingame 60" waits
    // up to 3600 frames for "scene Ingame". To wait for something whose own name ends in a number,
    // add a limit after it.
    const size_t space = condition.rfind(' ');
    if (space != std::string_view::npos)
        if (const auto number = Text::ParseFloat(condition.substr(space + 1))) {
            seconds = *number;
            condition = condition.substr(0, space);
        }
    // The condition is tested before any frame runs and once more after the last one, so a limit
    // of 0 still passes if it holds already.
    for (int left = Maths::Round(seconds * 60); !Holds(condition); --left) {
        if (hasQuit) throw Fault("the game has quit");
        if (left <= 0) throw Fault(fmt::format("not within {} s", seconds));
        Run(1);
    }
}

// ---- Stages ----

void EnterStage(std::string_view idAndMode) {
    RobotBoard::Enter(idAndMode);
    // The scene must be loaded before the board's rest means anything, so the waits stand in this
    // order, each with its own minute.
    Until("scene Ingame 60");
    Until("rest 60");
}

void PlayMoves(std::string_view count) {
    // Ends early when MakeMove returns false. Each move is followed by a wait for rest, which the
    // command `move` leaves to the script.
    for (int left = int(Numbers(count)[0]); left > 0 && RobotBoard::MakeMove(Drag, TapAt); --left) Until("rest 60");
}

// ---- Pictures ----

void Shoot(const std::filesystem::path& file) {
    // The drawing must be asked for before the frame runs; only then is there a picture to read.
    Application::DrawNextFrame();
    Run(1);
    if (file.has_parent_path()) std::filesystem::create_directories(file.parent_path());
    WritePng(Graphics::ReadFrame(), file);
}

// Set by PlayAsTold; empty unless the game was started to make pages.
std::filesystem::path pages;

// Chance begins anew after each page, so that none depends on those before it.
void AddPage(std::string_view name) {
    if (pages.empty()) throw Fault("expected the command book before it");
    Shoot(pages / fmt::format("{}.png", name));
    Random::SetSeed(1);
}

// ---- Sound ----

std::optional<std::vector<float>> recording; // Pairs of left and right.

// Called by Run once a frame, only while recording has a value. A frame takes 1600 numbers, or 800
// pairs, which are mixed straight into the newly added end.
void RecordFrame() {
    constexpr size_t samplesOfAFrame = 2 * 48000 / 60;
    recording->resize(recording->size() + samplesOfAFrame);
    Audio::Mix(std::span(*recording).last(samplesOfAFrame));
}

void Record(const std::filesystem::path& file) { // Without a file, recording begins now.
    if (file.empty()) {
        // Sound is now mixed only when the caller asks, so its length follows the frames and not
        // real time. Starting again discards what was recorded before.
        Audio::Start(Audio::Output::Caller);
        recording.emplace();
        return;
    }
    if (!recording) throw Fault("nothing was recorded");
    // Written to the file as it lies in memory. The members fall on their natural alignment
    // without gaps, 44 bytes in all, so a change of their order or types would break the format.
    struct {
        char riff[4] = {'R', 'I', 'F', 'F'};
        uint32_t size = 0;
        char wave[8] = {'W', 'A', 'V', 'E', 'f', 'm', 't', ' '};
        uint32_t formatSize = 16;
        uint16_t format = 3, channels = 2; // Floating point numbers.
        uint32_t rate = 48000, bytesASecond = 8 * 48000;
        uint16_t bytesOfAPair = 8, bits = 32;
        char data[4] = {'d', 'a', 't', 'a'};
        uint32_t dataSize = 0;
    } head;
    head.dataSize = uint32_t(recording->size() * sizeof(float));
    // This size leaves out the first 8 bytes. One second of sound has 384000 bytes of data, which
    // gives 384036.
    head.size = head.dataSize + sizeof(head) - 8;
    std::ofstream out(file, std::ios::binary);
    out.write(reinterpret_cast<const char*>(&head), sizeof(head));
    out.write(reinterpret_cast<const char*>(recording->data()), head.dataSize);
    // Without a recording, Run no longer calls for mixing, and a second `record` with a file is a
    // fault.
    recording.reset();
    Audio::Stop();
}

// ---- Commands ----

void Resize(std::string_view size) {
    const auto [width, height, none, nothing] = Numbers(size);
    Screen::Resize(int(width), int(height));
    Run(2);
}

void Type(std::string_view text) {
    Input::Post({.kind = InputEvent::Text, .text = std::string(text)});
    Run(2);
}

void Expect(std::string_view condition) {
    // Tests once, without running a frame; Until is the one that waits.
    if (!Holds(condition)) throw Fault("it does not hold");
}

void GoAway(std::string_view seconds) {
    // The clock leaps between losing and regaining focus, with no frame between, so the game finds
    // the time gone when it returns.
    Frame::NotifyFocus(false);
    skippedSeconds += int64_t(Numbers(seconds)[0]);
    Frame::NotifyFocus(true);
}

// Creating a Command enters it among those that Do looks up by the first word, as `gather` does
// from its own file. The rest of the line is passed as a single text, which each function reads in
// its own way.
const Command commands[] = {
    {"wait", [](auto seconds) { Run(Maths::Round(Numbers(seconds)[0] * 60)); }},
    {"until", Until},
    {"expect", Expect},
    {"tap", Tap},
    {"drag",
     [](auto ends) {
         // Four numbers parted by spaces, unlike the "X,Y" of a tap.
         Drag({Numbers(ends)[0], Numbers(ends)[1]}, {Numbers(ends)[2], Numbers(ends)[3]});
     }},
    {"swipe", [](auto cell) { RobotBoard::Swipe(cell, Drag); }},
    {"stage", EnterStage},
    {"play", PlayMoves},
    {"move", [](auto) { RobotBoard::MakeMove(Drag, TapAt); }},
    {"wheel", TurnWheel},
    {"pinch", Pinch},
    {"key", PressKey},
    {"close", [](auto) { Application::CloseWindow(), Run(2); }},
    {"logout", [](auto) { Application::EndSession(), RunUntil([] { return hasQuit; }, "the game's end"); }},
    {"type", Type},
    {"clock", [](auto seconds) { skippedSeconds += int64_t(Numbers(seconds)[0]); }},
    {"away", GoAway},
    {"language", LocalPrefs::SetLanguageCode},
    {"size", Resize},
    {"shot", Shoot},
    {"page", AddPage},
    {"record", Record},
};

void Reply(int line, bool isGood, const std::string& text) {
    std::unique_lock lock(heardMutex);
    const std::string log = std::exchange(heard, {});
    // Released before writing, so that threads that log do not wait for the robot to read.
    lock.unlock();
    // The first line holds success, time and the lengths of text and log, so the robot can split
    // what follows, whatever line breaks it contains. A text of 3 bytes without a log starts with
    // "1", the time, "3 0".
    const std::string whole =
        fmt::format("{} {} {} {}\n{}{}", int(isGood), UnixNow(), text.size(), log.size(), text, log);
    // One write may take only a part, so it goes on from there; an error ends the answer.
    for (size_t sent = 0; sent < whole.size();) {
        const ssize_t part = write(line, whole.data() + sent, whole.size() - sent);
        if (part <= 0) return;
        sent += size_t(part);
    }
}

std::optional<std::string> ReadCommand(int line) {
    std::string command;
    // Reads byte by byte, so nothing after the line break is taken from the next command. A last
    // line without a break is dropped.
    for (char next = 0; read(line, &next, 1) == 1; command += next)
        if (next == '\n') return command;
    return std::nullopt; // The robot is gone.
}
}

std::string Do(std::string_view line) {
    if (hasQuit) throw Fault("the game has quit");
    const auto [word, rest] = Text::Cut(line, " ");
    // These four words are answered with text before the table is searched, so a Command of the
    // same name would not be reached. Commands from the table give an empty answer.
    if (word == "tree") return Sight::Describe(Sight::All());
    if (word == "board") return RobotBoard::AsText();
    if (word == "moves") return RobotBoard::Moves();
    if (word == "sounds") return fmt::format("{}\n", fmt::join(Heard(), " "));
    const auto command = Command::All().find(word);
    if (command == Command::All().end()) throw Fault("there is no such command: tools/robot/Main.cpp lists them");
    command->second(rest);
    return {};
}

// All waiting comes down to this. Once the game has quit it returns without running anything, so
// loops that call it must check hasQuit or have a limit of their own.
void Run(int frames) {
    constexpr int framesOfBreath = 600;
    for (int i = 0; i < frames && !hasQuit; ++i) {
        hasQuit = !Application::Turn();
        // A blank before the answer tells that a long command still goes on.
        if (Time::FrameNumber() % framesOfBreath == 0 && robotLine >= 0) send(robotLine, " ", 1, MSG_NOSIGNAL);
        if (recording) RecordFrame();
        KnowLessons();
    }
}

void StopClock(bool stops) {
    // Frames are still counted while the clock stands. Stopped at frame 100 and released at 160,
    // it leaps ahead by one second.
    stoppedAt = stops ? std::optional(Time::FrameNumber()) : std::nullopt;
}

void RunUntil(const std::function<bool()>& isReached, const char* expected) {
    constexpr int longest = 60 * 60;
    // The goal is tested before hasQuit, which lets `logout` wait for the quitting itself. The
    // limit is 3600 frames.
    for (int frame = 0; !isReached(); ++frame) {
        if (hasQuit || frame == longest) throw Fault(fmt::format("expected {}", expected));
        Run(1);
    }
}

void PlayAsTold(int line, const GameOptions& options) {
    robotLine = line;
    // Done before the start, so that warnings from starting reach the first answer.
    Log::Redirect(Hear);
    Game::Start({.width = options.width,
                 .height = options.height,
                 .dataFolder = options.dataFolder,
                 .seed = options.seed,
                 .isHeadless = true,
                 .startTime = options.clock,
                 .locale = options.locale},
                options.scene);
    FollowFramesFrom(options.clock);
    pages = options.pages;
    // With the clock held at frame 0, what a page shows of the time does not depend on how many
    // frames its script took.
    if (!pages.empty()) stoppedAt = 0, Time::LoopsAreStill = true;
    for (auto command = ReadCommand(line); command && *command != "quit"; command = ReadCommand(line)) {
        try {
            // Do finishes before Reply begins, so a fault sends only the answer below and each
            // command gets one answer.
            Reply(line, true, Do(*command));
        } catch (const std::runtime_error& fault) {
            Reply(line, false, fmt::format("{}\nOn the screen: {}", fault.what(), Sight::Texts(Sight::All())));
        }
    }
    Game::Stop();
    // Answers the end of the loop after stopping, so it also carries warnings from Game::Stop.
    Reply(line, true, {});
}
