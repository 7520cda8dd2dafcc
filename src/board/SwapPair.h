// The two cells of the player's swap, and how many of its chips still move.
#pragma once
#include "board/AreaInfo.h"
#include "board/ChipAbstract.h"

struct SwapPair {
    std::array<Ref<AreaInfo>, 2> cells; // none: no swap is under way
    int count = 0;
    bool Interrupted = false; // one of its chips went while it moved

    void Set(AreaInfo* lhs, AreaInfo* rhs) {
        cells = {lhs, rhs};
        RecountChips();
    }
    bool Contains(const AreaInfo* cell) const { return cell && (cells[0] == cell || cells[1] == cell); }
    bool IsEmpty() const { return !cells[0] && !cells[1]; }
    void RecountChips() {
        count = int(std::count_if(cells.begin(), cells.end(), [](AreaInfo* cell) { return cell && cell->chip; }));
    }
    void DecrementCount() { --count; }
    void Clear() { *this = {}; }
};
