// What the player is to clear, collect or paint in a stage.
#pragma once
#include "util/Elements.h"

namespace Table {
struct tb_IngameObject;
}

struct MissionInfo {
    MissionInfo(int index, ChipElement element, int count);

    int index;                                      // in the stage's list, and on the HUD
    ChipElement element;                            // the target
    const Table::tb_IngameObject* record;           // its row; none: nothing is ever counted
    MissionType missionType = MissionType::Invalid; // the event that counts
    int m_max = 0, m_current = 0;                   // at the start, and left now
    const MissionInfo* prerequisite = nullptr;      // complete only once that is

    bool IsComplete() const;
    bool Counts(MissionType kind, ChipElement counted) const;
    bool Names(ChipElement wanted) const; // as its target, or among the elements that count for it
    void SetRemaining(int count);
    void Reduce(int count);
};
