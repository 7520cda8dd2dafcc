// Events that reward cleared stages, step by step.
#pragma once
#include "protocol/Enums.h"
#include "tables/EventFormType.h"
#include "tables/Table.h"

namespace Table {
struct tb_LevelClearEvent {
    int Id = 0, GroupId = 0;
    std::string AtlasName, IconName;
    ::EventFormType EventFormType = ::EventFormType::Default;
    int Step = 0, ClearCount = 0;
    ::DataGroupType DataGroupType = ::DataGroupType::None;
    int RewardID = 0, RewardCount = 0;
    std::vector<std::string> TitleColor, DescColor, CautionColor;
    COLUMNS(tb_LevelClearEvent, Id, GroupId, AtlasName, IconName, EventFormType, Step, ClearCount, DataGroupType,
            RewardID, RewardCount, TitleColor, DescColor, CautionColor)
};

struct LevelClearEventTable : TableOf<&tb_LevelClearEvent::Id> {
    const tb_LevelClearEvent* TryGetLevelClearEventById(int id) const { return Find(id); }
    // Null for a group without rows; otherwise its rows in rising Id order, as PostLoad leaves
    // them.
    const RowList* TryGetLevelClearEventsByGroupId(int groupId) const { return byGroup_.Find(groupId); }
    // Read from the row with the lowest Id alone, so a different value in a later row of the group
    // has no effect.
    EventFormType GetEventFormTypeByGroupId(int groupId) const;
    // Takes the ClearCount of the row with the highest Id, which need not be the largest count; 0
    // for an unknown group.
    int GetLastClearCountByGroupId(int groupId) const;
    void PostLoad() override;

private:
    OrderedMap<int, RowList> byGroup_;
};
extern LevelClearEventTable LevelClearEvent;
}
