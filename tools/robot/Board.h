// The board of a running stage, for the robot.
#pragma once
#include "engine/base/Math.h"
#include <functional>
#include <memory>
#include <string>

struct StageMapData;

namespace RobotBoard {
using Drag = std::function<void(Vector2 from, Vector2 to)>; // In pixels from the upper left corner.
using Tap = std::function<void(Vector2 place)>;

// "5 Night", with its own map or another one.
void Enter(std::string_view stageAndMode, std::shared_ptr<const StageMapData> map = nullptr);
bool IsAtRest();      // Nothing falls, bursts or waits, and the next move may be made.
bool IsHintShown();   // At this moment: it comes and goes.
std::string AsText(); // A line for each row, then what keeps it from resting.
std::string Moves();  // The legal ones, a line each, as Swipe takes them.
// "X Y left": by a drag between the middles of two cells.
void Swipe(std::string_view cellAndDirection, const Drag& drag);
bool MakeMove(const Drag& drag, const Tap& tap); // Any legal one; false: there is none, or the stage is over.
}
