// The board of a running stage, for the robot.
#pragma once
#include "engine/base/Math.h"
#include <functional>
#include <string>

namespace Board {
bool IsAtRest();      // nothing falls, bursts or waits
std::string AsText(); // a line for each row
// "X Y left": by a drag between the middles of two cells, in pixels from the upper left corner.
void Swipe(std::string_view cellAndDirection, const std::function<void(Vector2 from, Vector2 to)>& drag);
}
