// The shots of champagnes and direction rockets: everything on the way to the edge of the board is hit, and paint is
// carried along. Others of its kind are spared.
#pragma once
#include "board/Directions.h"

class PathShot {
public:
    // The walls begin to break at once, and the effect plays at the shooter.
    PathShot(Chip* shooter, Direction direction);

    const std::vector<Point2>& GetCells() const { return cells_; } // From the shooter's cell on.
    void Hit(Point2 cell);

private:
    UseRef<Chip> shooter_;
    ChipElement element_;
    int damageNo_;
    std::vector<Point2> cells_;
    bool paints_ = false, isFirst_ = true;
};
