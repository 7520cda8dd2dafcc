// Blocks that cover several cells with one chip: biscuits and rocks.
#pragma once
#include "board/gimmicks/GimmickHandlerBase.h"
#include "engine/base/Ref.h"
#include <unordered_map>
#include <vector>

class AreaInfo;
class Chip;

struct MultiCellBlockUnit {
    std::vector<Ref<AreaInfo>> cells; // its top left one first
};

class MultiCellBlockHandler : public GimmickHandlerBase {
public:
    void Register(Chip* chip);
    const MultiCellBlockUnit* GetUnit(const Chip* chip) const; // none: an ordinary chip
    void Clear() override { units_.clear(); }

    // Puts the chip on all cells of its size, centred. Nothing changes, and none is answered, where one is missing.
    static std::vector<Ref<AreaInfo>> CoverCells(Chip* chip, int width, int height);

private:
    void OnBroken(Chip* chip);
    std::unordered_map<Ref<Chip>, MultiCellBlockUnit> units_;
};
