// Collections of the friends' screen. Owning every member of a group earns its reward.
#pragma once
#include "protocol/Enums.h"
#include "tables/Table.h"

namespace Table {
struct tb_Collection {
    int Id = 0;
    int GroupId = 0; // The id of its first member, which names the group and has the reward.
    ::CollectionType CollectionType = ::CollectionType::None;
    std::string TitleLocale, Atlas, Icon;
    DataGroupType TargetDataGroupType = DataGroupType::None; // The kind of goods to own.
    int TargetId = 0;
    DataGroupType RewardDataGroupType = DataGroupType::None;
    int RewardID = 0, RewardCount = 0;
    std::string LockDescLocale;
    int OrderId = 0;
    bool Active = false;

    bool IsHead() const { return Id == GroupId; }

    COLUMNS(tb_Collection, Id, GroupId, CollectionType, TitleLocale, Atlas, Icon, TargetDataGroupType, TargetId,
            RewardDataGroupType, RewardID, RewardCount, LockDescLocale, OrderId, Active)
};

struct CollectionGroup {
    int GroupId = 0;
    std::string TitleLocale;
    ::DataGroupType RewardDataGroupType = ::DataGroupType::None;
    int RewardId = 0, RewardCount = 0;
    std::vector<const tb_Collection*> Members; // The head too.
};

struct CollectionTable : TableOf<&tb_Collection::Id> {
    const tb_Collection* TryGetCollectionById(int id) const { return Find(id); }
    const CollectionGroup* TryGetCollectionGroupById(int groupId) const { return groups_.Find(groupId); }
    const std::vector<int>& GetGroupIds() const { return groupIds_; } // The order of the screen.
    int GetGroupCount() const { return int(groupIds_.size()); }
    void PostLoad() override;

private:
    OrderedMap<int, CollectionGroup> groups_;
    std::vector<int> groupIds_;
};
extern CollectionTable Collection;
}
