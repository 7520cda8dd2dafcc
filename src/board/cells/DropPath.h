// An entry of the board: new chips line up outside it, one behind the other, and fall in.
#pragma once
#include "board/cells/AreaInfo.h"

class DropPath {
public:
    static constexpr float FeedInterval = 0.075f; // Seconds from chip to chip, inside a column.

    // A mid entry lies below a wall, inside a column.
    DropPath(Point2 entry, Direction gravity, bool isMid)
        : entry_(entry), position_(BoardSpace::CellToPosition(entry)), direction_(gravity), isMid_(isMid) {}

    Point2 Entry() const { return entry_; }
    bool IsMid() const { return isMid_; }
    // Places the chip that was made on the target outside the entry, behind those on their way. `below` is the next
    // cell with a chip.
    void Feed(const AreaInfo& target, const AreaInfo* below);
    void Clear() { fedChips_.clear(); }

private:
    bool HasLeft(Vector3 position) const;
    Vector3 Upstream(Vector3 position) const { // By one cell.
        return position - Directions::ToVector(direction_) * BoardSpace::CellSize;
    }
    Vector3 AlignBehind(Vector3 position) const;

    Point2 entry_;
    Vector3 position_;
    Direction direction_;
    bool isMid_;
    std::vector<UseRef<Chip>> fedChips_; // Still on their way in, the oldest first.
};
