// Rewards that come once, with playing, or with wins in a row.
#pragma once
#include "protocol/Enums.h"
#include "tables/Table.h"

// Describes three kinds of reward rows and the tables that find them. One-time rewards are found
// by event and required value through a map that PostLoad builds, play rewards by their group, and
// rewards for winning streaks by group and step. The streak table has no such map and walks its
// rows on each call.
enum class PlayRewardDesignType : int { Normal, Emergency, GetSkin, Max };
// Repeats each value of the enum, so a new one has to be added in both places.
DESCRIBE_ENUM(PlayRewardDesignType, Normal, Emergency, GetSkin, Max)

namespace Table {
struct tb_OnetimeReward {
    int Id = 0;
    std::string Title, Desc;
    ::EventType EventType = ::EventType::None;
    int ReqValue = 0, Level = 0;
    ::DataGroupType DataGroupType = ::DataGroupType::None;
    int RewardId = 0, RewardCount = 0;
    COLUMNS(tb_OnetimeReward, Id, Title, Desc, EventType, ReqValue, Level, DataGroupType, RewardId, RewardCount)
};

struct OnetimeRewardTable : TableOf<&tb_OnetimeReward::Id> {
    const tb_OnetimeReward* TryGetOnetimeRewardById(int id) const { return Find(id); }
    // The value must match exactly; a reward for 10 is not found with 11. Null if no row has this
    // pair.
    const tb_OnetimeReward* TryGetOnetimeRewardByEventTypeAndReqValue(EventType event, int value) const {
        const auto found = byEventAndValue_.find({event, value});
        return found == byEventAndValue_.end() ? nullptr : found->second;
    }
    void PostLoad() override {
        // The map points into the rows, so entries from an earlier load must go before the new
        // ones are added.
        byEventAndValue_.clear();
        // If two rows share event and value, emplace keeps the first and ignores the other.
        for (const auto& [id, row] : GetRows()) byEventAndValue_.emplace(std::pair(row.EventType, row.ReqValue), &row);
    }

private:
    // An ordered map, as the standard library has no hash for pairs.
    std::map<std::pair<EventType, int>, const tb_OnetimeReward*> byEventAndValue_;
};
extern OnetimeRewardTable OnetimeReward;

struct tb_PlayReward {
    int Group = 0;
    ::DataGroupType DataGroupType = ::DataGroupType::None;
    int RewardId = 0, RewardCount = 0;
    std::string Title, TitleColor, TitleEffectColor, Subtitle, SubTitleColor, SubTitleEffectColor, RewardTitle, Img;
    std::vector<std::string> ArrayRewardLocale;
    bool IsSpawnPrefab = false;
    ::PlayRewardDesignType PlayRewardDesignType = ::PlayRewardDesignType::Normal;
    COLUMNS(tb_PlayReward, Group, DataGroupType, RewardId, RewardCount, Title, TitleColor, TitleEffectColor, Subtitle,
            SubTitleColor, SubTitleEffectColor, RewardTitle, Img, ArrayRewardLocale, IsSpawnPrefab,
            PlayRewardDesignType)
};

// The group itself is the key here, unlike in the streak table below, where several rows can share
// a group.
struct PlayRewardTable : TableOf<&tb_PlayReward::Group> {
    const tb_PlayReward* TryGetPlayRewardByGroup(int group) const { return Find(group); }
};
extern PlayRewardTable PlayReward;

struct tb_PrivateWinningEvent {
    int Id = 0, GroupId = 0, Step = 0;
    int WinningStreakGoal = 0;
    ::DataGroupType DataGroupType = ::DataGroupType::None;
    int RewardId = 0, RewardCount = 0;
    COLUMNS(tb_PrivateWinningEvent, Id, GroupId, Step, WinningStreakGoal, DataGroupType, RewardId, RewardCount)
};

struct PrivateWinningEventTable : TableOf<&tb_PrivateWinningEvent::Id> {
    const tb_PrivateWinningEvent* TryGetPrivateWinningEventById(int id) const { return Find(id); }
    // Takes the first row with this group and step, or null if there is none.
    const tb_PrivateWinningEvent* TryGetPrivateWinningEventByGroupIdAndStep(int groupId, int step) const {
        for (const auto& [id, row] : GetRows())
            if (row.GroupId == groupId && row.Step == step) return &row;
        return nullptr;
    }
    // Counts rows, not different steps: a group with steps 1, 2 and 3 gives 3, a group without
    // rows 0.
    int GetStepCountByGroupId(int groupId) const {
        return int(
            std::ranges::count_if(GetRows(), [&](const auto& entry) { return entry.second.GroupId == groupId; }));
    }
};
extern PrivateWinningEventTable PrivateWinningEvent;
}
