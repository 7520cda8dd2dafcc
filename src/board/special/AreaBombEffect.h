// Bombs: all cells of an area are hit at one moment, once the chips around have been pushed.
#pragma once
#include "board/special/DamageTarget.h"
#include "engine/base/Delegate.h"
#include "engine/scene/Sequence.h"

class AreaInfo;
namespace Table {
struct tb_IngameSpecialChipMatch;
}

namespace AreaBombEffect {
// A square without its corners, column by column. With a range of 0 it is empty.
bool IsInArea(Point2 center, Point2 point, int range);
std::vector<Point2> GetAreaPoints(Point2 center, int range);
std::vector<AreaInfo*> GetAreaCells(Point2 center, int range);   // Only cells of the board.
std::vector<AreaInfo*> GetSquareCells(Point2 center, int range); // With the corners.

DamageTargets BuildDamageTargets(const Chip& chip, const Table::tb_IngameSpecialChipMatch& row, int hitId);
Sequence PlaySequence(UseRef<Chip> chip, const Table::tb_IngameSpecialChipMatch* row, Action onFinished);
}
