// Directions, places and names as the whole board uses them.
#pragma once
#include "engine/base/Math.h"
#include "util/Elements.h"
#include "util/Points.h"
#include <string_view>
#include <utility>

class AreaInfo;
class Chip;

constexpr Direction operator|(Direction a, Direction b) {
    return Direction(int(a) | int(b));
}
constexpr Direction operator&(Direction a, Direction b) {
    return Direction(int(a) & int(b));
}
constexpr bool HasDirection(Direction all, Direction one) {
    return (all & one) != Direction::Invalid;
}
constexpr Direction FourSides[] = {Direction::Left, Direction::Right, Direction::Top, Direction::Bottom};

// The reason why a chip can't be swapped or matched.
enum class SwapBlockReason {
    None = 0,
    NoChip = 1,
    Covered = 2,
    NoLife = 3,
    NotMovable = 4,
    Bound = 5,
    Acting = 7,
};
SwapBlockReason GetSwapBlockReason(const AreaInfo* cell); // Null cells have none.

namespace BoardSpace {
constexpr float CellSize = 73, HalfCell = 36;

// The middle of a cell, in the board's own space.
constexpr Vector3 CellToPosition(int x, int y) {
    return {CellSize * float(x) + HalfCell, -CellSize * float(y) - HalfCell, 0};
}
constexpr Vector3 CellToPosition(Point2 p) {
    return CellToPosition(p.x, p.y);
}
Point2 PositionToCell(Vector3 position);
}

namespace Directions {
// The way from a to b. Invalid if one is null, or if both are in one place.
Direction FromTo(Point2 a, Point2 b);
Direction FromTo(const AreaInfo* a, const AreaInfo* b);
Direction FromTo(const Chip* a, const Chip* b);

// Invalid for combinations that name no neighbour.
Direction GetOpposite(Direction direction);
std::pair<Direction, Direction> GetClockwise(Direction side);      // Turned by 45° and by 90°.
std::pair<Direction, Direction> GetPerpendicular(Direction side);  // Left and Right, or Top and Bottom.
std::pair<Direction, Direction> SplitDiagonal(Direction diagonal); // Vertical, horizontal.

constexpr Point2 Offset(Point2 p, Direction direction, int steps = 1) {
    if (HasDirection(direction, Direction::Left)) p.x -= steps;
    if (HasDirection(direction, Direction::Right)) p.x += steps;
    if (HasDirection(direction, Direction::Top)) p.y -= steps;
    if (HasDirection(direction, Direction::Bottom)) p.y += steps;
    return p;
}
constexpr Vector3 ToVector(Direction side) { // In the board's space y grows upwards.
    switch (side) {
    case Direction::Left: return {-1, 0, 0};
    case Direction::Right: return {1, 0, 0};
    case Direction::Top: return {0, 1, 0};
    case Direction::Bottom: return {0, -1, 0};
    default: return {};
    }
}
float GetAngle(Direction side);          // Turns a picture that points to the right that way. In degrees.
float GetAngleFromBelow(Direction side); // Turns one that points down.
// How far a position has come along a side.
constexpr float GetDistanceAlong(Vector3 position, Direction side) {
    return Dot(position, ToVector(side));
}

// The idle clip of an object with a direction. The object is awake while gravity points the same way.
std::string_view GetClipName(Direction direction, Direction gravity);
}

namespace ChipNames {
int GetElementIkey(ChipElement element);           // The client log's number for it; 0 if it has none.
ChipElement ParseColorName(std::string_view name); // Knows "Red" to "Purple", written exactly so.
}
