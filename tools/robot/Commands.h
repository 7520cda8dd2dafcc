// Commands of the robot that run inside the game's process. Each theme has a source of its own for them:
//
//     const Command give("give", [](std::string_view words) { … });     // a Fault ends the script
#pragma once
#include <functional>
#include <map>
#include <stdexcept>
#include <string_view>

struct Fault : std::runtime_error {
    using std::runtime_error::runtime_error;
};

void Run(int frames);                  // Less when the game quits.
void KnowLessons();                    // Once there is a player, unless the script asks for them.
std::string Do(std::string_view line); // Another command, as a script would write it.
// As a player does it: through the title, which brings the player's file in line with the tables and leads to the
// lobby. Does nothing once all data is loaded.
void EnterGame();
void ComeHome();        // To the lobby, past all gifts and news.
void ChooseFriends();   // The first one comes along in all modes.
void WaitForNewSteps(); // On the trail of a pass, each lights up with the view on it.
// A Fault after a minute of the game's time.
void RunUntil(const std::function<bool()>& isReached, const char* expected);
void StopClock(bool stops); // Only `clock` moves it then.
bool IsLessonAsking();      // For a tap or a swipe.
bool DoWhatIsAsked();       // By the lesson that runs; false: nothing.
bool IsDeadly(); // It may die at any moment: then time must not jump, since the next start would not know of it.

struct Command {
    using Action = std::function<void(std::string_view words)>;
    Command(std::string_view name, Action run) { All()[name] = std::move(run); }
    static std::map<std::string_view, Action>& All() {
        static std::map<std::string_view, Action> commands;
        return commands;
    }
};
