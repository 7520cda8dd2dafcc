// Shows the new lawn on all cells that were painted since the last pass.
#pragma once
#include "board/gimmicks/GimmickHandlerBase.h"
#include "engine/base/Ref.h"
#include <vector>

class Slot;

class PaintSlotHandler : public GimmickHandlerBase {
public:
    void AddPaintedSlot(Slot* slot);
    void FlushPaintedSlots();
    void ShowPaintedSlotsAtOnce(); // Those of the map are there from the start.

private:
    std::vector<Ref<Slot>> paintedSlots_;
};
