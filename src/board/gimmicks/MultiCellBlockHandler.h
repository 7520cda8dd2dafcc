// Blocks that cover several cells with one chip: biscuits and rocks.
#pragma once
#include "board/gimmicks/GimmickHandlerBase.h"
#include "engine/base/Ref.h"
#include <unordered_map>
#include <vector>

class AreaInfo;
class Chip;

struct MultiCellBlockUnit {
    std::vector<Ref<AreaInfo>> cells; // The upper left cell comes first.
};

class MultiCellBlockHandler : public GimmickHandlerBase {
public:
    void Register(Chip* chip);
    const MultiCellBlockUnit* GetUnit(const Chip* chip) const; // Null for all other chips.

    // Puts the chip on all cells of its size, centred. If one is missing, nothing changes, and the list is empty.
    static std::vector<Ref<AreaInfo>> CoverCells(Chip* chip, int width, int height);

private:
    void OnBroken(Chip* chip);
    std::unordered_map<Ref<Chip>, MultiCellBlockUnit> units_;
};
