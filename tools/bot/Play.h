// One play of a stage by one of the players, frame by frame.
#pragma once
#include "engine/scene/Template.h"
#include "tools/bot/Players.h"
#include <string>

class StageScene;

// Draws frames into pictures, when they are wanted.
struct Film {
    std::string folder;
    int every = 0, frame = 0;
    void Step();
};
inline Film film;

struct Result {
    int turns = 0; // Turns until all goals were reached, or 0.
    int score = 0, shuffles = 0, frames = 0;
    double moves = 0; // The mean number of moves in the first turns.
    std::string fault;
};

class Play {
public:
    // Without a number of turns it has those of the map.
    Play(const Template& screen, int stage, std::optional<int> turns, uint64_t seed);
    ~Play();

    Result Run(PlayerKind player);
    Result RunToTheEnd(PlayerKind player); // Until the turns that are left have gone off: this score counts for stars.
    std::string Tell() const;              // How it went, in a line.

    // Nobody looks or listens: the board alone is half as much work.
    static void LeaveOutViews(const Template& screen);

private:
    void Step();
    bool IsAtRest() const;
    bool WaitForTurn(); // False once the play is over.

    StageScene* stage_ = nullptr;
    Result result_;
};
