// The game that the robot plays: a process of its own, so that it can be killed.
#pragma once
#include <cstdint>
#include <filesystem>
#include <string>
#include <sys/types.h>

struct GameOptions {
    std::filesystem::path dataFolder;
    std::string scene = "Scenes/Launcher", locale = "en-US";
    uint64_t seed = 1;
    int width = 1280, height = 720;
    std::filesystem::path pages; // The folder for those of the book. Without one, time and all that moves go on.
    int64_t clock = 0;           // Unix seconds; runs on across restarts. 0: the day on which every seeded run begins.
};

struct Answer {
    bool isGood = true;
    std::string text;  // The answer, or the fault.
    std::string heard; // The game's warnings and errors since the last answer, a line each.
};

class GameProcess {
public:
    ~GameProcess() { Kill(); }
    bool IsRunning() const { return pid_ > 0; }
    void Start(const GameOptions& options);
    Answer Ask(const std::string& command); // Throws std::runtime_error when the game has died.
    Answer End();                           // As a player does it: its hooks run.
    std::string Log() const;                // All that the game has written since its start.
    void Kill();                            // Without any hook.
    int64_t Clock() const { return clock_; }

private:
    std::string Read(size_t size);
    std::string ReadLine();
    [[noreturn]] void ReportDeath();
    void Forget();

    pid_t pid_ = 0;
    int line_ = -1; // To the game and back.
    int64_t clock_ = 0;
    std::filesystem::path errors_;
};

// The other end: plays the game as it is told, until the line closes.
void PlayAsTold(int line, const GameOptions& options);
