// A goal: things to clear, collect or paint in a stage.
#pragma once
#include "util/Elements.h"

namespace Table {
struct tb_IngameObject;
}

struct MissionInfo {
    MissionInfo(int index, ChipElement element, int count);

    int index;                                      // The place in the stage's list and on the HUD.
    ChipElement element;                            // The target.
    const Table::tb_IngameObject* record;           // Null if the target has no row: then nothing counts.
    MissionType missionType = MissionType::Invalid; // The event that counts.
    int total = 0, remaining = 0;                   // The count at the start, and what is left of it.
    const MissionInfo* prerequisite = nullptr;      // This goal waits for that one.

    bool IsComplete() const;
    bool Counts(MissionType kind, ChipElement counted) const;
    bool Names(ChipElement wanted) const; // The target itself counts, and what the target's row names beside it.
    void SetRemaining(int count);
    void Reduce(int count);
};
