// The two cells of the player's swap.
#pragma once
#include "board/cells/AreaInfo.h"

struct SwapPair {
    std::array<Ref<AreaInfo>, 2> cells; // Null while there is no swap.

    void Set(AreaInfo* lhs, AreaInfo* rhs) { cells = {lhs, rhs}; }
    bool Contains(const AreaInfo* cell) const { return cell && (cells[0] == cell || cells[1] == cell); }
    bool IsEmpty() const { return !cells[0] && !cells[1]; }
    void Clear() { *this = {}; }
};
