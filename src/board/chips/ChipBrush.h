// The sprinkler: wherever it goes, lawn grows on its cell and the eight around it. Hits reach only the ice on it or the
// cover below it.
#pragma once
#include "board/chips/Chip.h"

class ChipBrush : public Chip {
public:
    void PaintAround(AreaInfo* cell) override;
    void InitFromRecord(int x, int y, ObjectRow row, const LayerInfoRef& layer) override;
    bool TryDamage(PendingDamage hit) override;
    void OnDamageFinished(AreaInfo* cell) override;
    void OnBindRemoved() override { PaintAround(GetCell()); }
    void OnEnterCell() override;
    void OnVisibilityChanged(bool) override {}
    void ShiftSortingOrder(int offset) override;
    DESCRIBE(ChipBrush, Chip)
};
