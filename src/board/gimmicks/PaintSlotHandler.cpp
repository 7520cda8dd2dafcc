/*
 * Gathers painted slots without duplicates and shows them in one batch, with a single sound or, at
 * once, with none.
 */
#include "board/gimmicks/PaintSlotHandler.h"
#include "board/cells/AreaInfo.h"
#include "board/cells/Slot.h"
#include "core/SoundManager.h"

void PaintSlotHandler::AddPaintedSlot(Slot* slot) {
    if (std::find(paintedSlots_.begin(), paintedSlots_.end(), slot) == paintedSlots_.end())
        paintedSlots_.push_back(slot);
}

void PaintSlotHandler::FlushPaintedSlots() {
    if (paintedSlots_.empty()) return;
    // The list is emptied first, so slots added during the loop wait for the next pass.
    for (const Ref<Slot>& slot : std::exchange(paintedSlots_, {}))
        if (slot) slot->ShowPaint();
    SoundManager::PlaySound("carpet");
}

void PaintSlotHandler::ShowPaintedSlotsAtOnce() {
    for (const Ref<Slot>& slot : std::exchange(paintedSlots_, {}))
        if (slot) slot->ShowRug();
}
