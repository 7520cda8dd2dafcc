// Games of their own for measurements.
#pragma once
#include "engine/device/Application.h"

void TurnUntil(const std::function<bool()>& isReached);

// A player at the title, with all data loaded. All that the game keeps goes with it, so that another one can begin.
class BenchGame {
public:
    explicit BenchGame(bool canDraw = false);
    ~BenchGame();
    BenchGame(const BenchGame&) = delete;

private:
    const std::filesystem::path folder_;
};

void ReachStage(int stage); // The player has cleared all stages before it and knows all lessons.

// By a process of its own.
int MeasureScreen(std::string_view what);
int MeasureGoal(std::string_view what); // Prints lines like "ms=3.5".
