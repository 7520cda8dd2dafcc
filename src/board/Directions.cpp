/*
 * Translates between positions, cells and directions, and finds the reason that keeps a chip from
 * being swapped. Directions are sets of bits, so a diagonal is a vertical side combined with a
 * horizontal one, and Invalid is the empty set. Rows count downwards while positions grow upwards,
 * which is why y changes its sign on the way between them.
 */
#include "board/Directions.h"
#include "board/cells/AreaInfo.h"
#include "board/chips/Chip.h"
#include "tables/IngameObject.h"
#include "util/Definitions.h"

using enum Direction;

// Undoes CellToPosition and rounds to the nearest cell: (182, -109) gives x = 146 / 73 = 2 and y =
// -(-73 / 73) = 1.
Point2 BoardSpace::PositionToCell(Vector3 position) {
    return {Maths::Round((position.x - HalfCell) / CellSize), -Maths::Round((position.y + HalfCell) / CellSize)};
}

// Only the signs of the differences count, not the distance: from (0, 0) to (3, 1) is Right |
// Bottom, although the cells don't lie on one diagonal.
Direction Directions::FromTo(Point2 a, Point2 b) {
    const Direction across = b.x < a.x ? Left : b.x > a.x ? Right : Invalid;
    return across | (b.y < a.y ? Top : b.y > a.y ? Bottom : Invalid);
}

Direction Directions::FromTo(const AreaInfo* a, const AreaInfo* b) {
    return a && b ? FromTo(a->point, b->point) : Invalid;
}

Direction Directions::FromTo(const Chip* a, const Chip* b) {
    return a && b ? FromTo(a->cellPoint, b->cellPoint) : Invalid;
}

Direction Directions::GetOpposite(Direction direction) {
    switch (direction) {
    case Left: return Right;
    case Right: return Left;
    case Top: return Bottom;
    case Bottom: return Top;
    case TopLeft: return BottomRight;
    case BottomRight: return TopLeft;
    case TopRight: return BottomLeft;
    case BottomLeft: return TopRight;
    case CornerTopRight: return CornerBottomLeft;
    case CornerBottomLeft: return CornerTopRight;
    case CornerBottomRight: return CornerTopLeft;
    case CornerTopLeft: return CornerBottomRight;
    default: return Invalid;
    }
}

std::pair<Direction, Direction> Directions::GetClockwise(Direction side) {
    switch (side) {
    case Left: return {TopLeft, Top};
    case Top: return {TopRight, Right};
    case Right: return {BottomRight, Bottom};
    case Bottom: return {BottomLeft, Left};
    default: return {Invalid, Invalid};
    }
}

std::pair<Direction, Direction> Directions::GetPerpendicular(Direction side) {
    if (side == Left || side == Right) return {Top, Bottom};
    if (side == Top || side == Bottom) return {Left, Right};
    return {Invalid, Invalid};
}

std::pair<Direction, Direction> Directions::SplitDiagonal(Direction diagonal) {
    const Direction vertical = diagonal & TopBottom, horizontal = diagonal & RightLeft;
    // Exactly one side of each axis must be set. A plain Left fails for want of a vertical side,
    // Top and Bottom together match neither, and the last comparison rejects any further bits.
    const bool isDiagonal = (vertical == Top || vertical == Bottom) && (horizontal == Left || horizontal == Right) &&
                            (vertical | horizontal) == diagonal;
    return isDiagonal ? std::pair(vertical, horizontal) : std::pair(Invalid, Invalid);
}

float Directions::GetAngle(Direction side) {
    switch (side) {
    case Left: return 180;
    case Top: return 90;
    case Bottom: return 270;
    default: return 0;
    }
}

float Directions::GetAngleFromBelow(Direction side) {
    switch (side) {
    case Left: return -90;
    case Right: return 90;
    case Top: return 180;
    default: return 0;
    }
}

std::string_view Directions::GetClipName(Direction direction, Direction gravity) {
    using namespace ObjectAnimDefine;
    const bool isOn = direction == gravity;
    switch (direction) {
    case Direction::Left: return isOn ? OB_on_left : OB_off_left;
    case Direction::Right: return isOn ? OB_on_right : OB_off_right;
    case Direction::Top: return isOn ? OB_on_up : OB_off_up;
    case Direction::Bottom: return isOn ? OB_on_down : OB_off_down;
    default: return {};
    }
}

SwapBlockReason GetSwapBlockReason(const AreaInfo* cell) {
    using enum SwapBlockReason;
    if (!cell) return None;
    const Chip* chip = cell->chip;
    if (!chip) return NoChip;
    // The first reason that applies is the answer, so a chip that is both covered and bound
    // reports Covered. The missing chip has to be ruled out before its life and record are read.
    if (cell->HasCoverLayer()) return Covered;
    if (chip->life < 1) return NoLife;
    if (!chip->record->IsMoveAble) return NotMovable;
    if (chip->IsBound()) return Bound;
    return chip->GetActionController().IsPlaying() ? Acting : None;
}

int ChipNames::GetElementIkey(ChipElement element) {
    const auto* row = Table::IngameObject.TryGetIngameObjectByElementAndGrade(element);
    return row ? row->Ikey : 0;
}

ChipElement ChipNames::ParseColorName(std::string_view name) {
    const auto element = ParseEnumStrictly<ChipElement>(name);
    // Compares by order, so Red to Purple must stay together in ChipElement: another value placed
    // between them would pass as a colour.
    return element && *element >= ChipElement::Red && *element <= ChipElement::Purple ? *element : ChipElement::Invalid;
}
