// The star adventure: steps that are reached with stars, and the missions on the way to each.
#pragma once
#include "protocol/Enums.h"
#include "tables/Table.h"

namespace Table {
struct tb_StarAdventure {
    int Id = 0;             // Steps have the ids 100, 200, 300 …
    int ReferenceId = 0;    // The step it belongs to; a step's own id.
    int MissionGroupId = 0; // Missions of one group are shown together.
    std::string Desc;
    int Point = 0; // Used stars that reach a step; unspent stars that a mission needs.
    ::DataGroupType DataGroupType = ::DataGroupType::None;
    int RewardId = 0, RewardCount = 0;
    bool Active = false;

    bool IsStepRow() const { return ReferenceId == Id; }
    bool IsActive() const { return Active; }

    COLUMNS(tb_StarAdventure, Id, ReferenceId, MissionGroupId, Desc, Point, DataGroupType, RewardId, RewardCount,
            Active)
};

struct StarAdventureTable : TableOf<&tb_StarAdventure::Id> {
    // Active rows by rising id.
    RowList ActiveRows, Steps;
    std::map<int, RowList> MissionsByStepId;

    const tb_StarAdventure* TryGetStarAdventureById(int id) const { return Find(id); }
    const tb_StarAdventure* TryGetActiveStarAdventureById(int id) const;
    const tb_StarAdventure* GetStepForStarCount(int stars) const; // The next to reach; at the end the last.
    int GetFirstStepId() const { return Steps.empty() ? 0 : Steps.front()->Id; }
    int GetLastStepId() const { return Steps.empty() ? 0 : Steps.back()->Id; }
    void PostLoad() override;
};
extern StarAdventureTable StarAdventure;
}
