// Makes of the chosen stage's map what the board is built from, and what the start popup shows. A map that can't be
// built leaves what was built before.
#pragma once
#include "board/CellSetup.h"

struct MissionTarget {
    int slot; // of the map
    ChipElement element;
    int count;
};

// A chip that a supply point brings.
struct SupplyItem {
    ChipElement element;
    int level;
    int weight = 1;
    Direction direction = Direction::Invalid;
};

struct SupplyPoint {
    int x = 0, y = 0;
    Direction directions = Direction::Invalid; // of the gravity, with which it supplies
    SupplyViewType view = SupplyViewType::None;
    std::vector<SupplyItem> sequence; // each once, in order
    std::vector<SupplyItem> random;   // then by weight
};

namespace StageBuilder {
bool Build();                                // false: there is no map, or a line in the log says what is wrong with it
const CellSetup* GetCellSetup(int x, int y); // none: the map doesn't name the cell
const std::vector<MissionTarget>& GetMissionTargets();
const std::map<int64_t, SupplyPoint>& GetSupplyPoints(); // by cell
}
