// Turns the map of the chosen stage into the data that the board and the start popup use. If the map can't be built,
// the previous data stay.
#pragma once
#include "board/map/CellSetup.h"

struct MissionTarget {
    int slot; // The place of the goal in the map.
    ChipElement element;
    int count;
};

// One kind of chip that a supply point brings.
struct SupplyItem {
    ChipElement element;
    int level;
    int weight = 1;
    Direction direction = Direction::Invalid;
};

struct SupplyPoint {
    int x = 0, y = 0;
    Direction directions = Direction::Invalid; // It supplies while chips fall one of these ways.
    SupplyViewType view = SupplyViewType::None;
    std::vector<SupplyItem> sequence; // Each comes once, in this order.
    std::vector<SupplyItem> random;   // These follow, chosen at random by weight.
};

namespace StageBuilder {
bool Build(); // False without a map, or with a wrong one: then the log names the mistake.
const CellSetup* GetCellSetup(int x, int y);      // Null if the map doesn't name the cell.
const std::vector<StageModuleType>& GetModules(); // Those that the map names, each once.
const std::vector<MissionTarget>& GetMissionTargets();
void SetMissionTargets(std::vector<MissionTarget> targets); // Until the next build.
const std::map<int64_t, SupplyPoint>& GetSupplyPoints();    // By cell.
}
