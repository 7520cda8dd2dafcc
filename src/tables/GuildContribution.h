// The deeds of members for their guild, the medals they get for it, and the emblems of guilds.
#pragma once
#include "protocol/Enums.h"
#include "tables/Table.h"

// Counts from 1, so a zero value is no deed. The other names follow on by themselves up to 12 for
// WishLamp, and a name put in between would shift the numbers of all after it.
enum class GuildDeed : int {
    GuildAttend = 1,
    GuildHeartRequest,
    GuildHeartHelp,
    StageClear,
    GuildTowerStageClear,
    GuildOccupationStageClear,
    KeepGoing,
    GuildTowerJoin,
    GuildOccupationJoin,
    GuildOccupationGetEmpty,
    GuildOccupationLoot,
    WishLamp
};
// Repeats the names of the enum, so a deed added above has to be added here as well.
DESCRIBE_ENUM(GuildDeed, GuildAttend, GuildHeartRequest, GuildHeartHelp, StageClear, GuildTowerStageClear,
              GuildOccupationStageClear, KeepGoing, GuildTowerJoin, GuildOccupationJoin, GuildOccupationGetEmpty,
              GuildOccupationLoot, WishLamp)

namespace Table {
struct tb_GuildContribution {
    // The key is text, so the lookup takes a string and not the enum value.
    std::string Id; // A GuildDeed.
    std::string Locale;
    int Point = 0;
    COLUMNS(tb_GuildContribution, Id, Locale, Point)
};

struct GuildContributionTable : TableOf<&tb_GuildContribution::Id> {
    const tb_GuildContribution* TryGetGuildContributionById(std::string_view id) const { return Find(id); }
    // Refers to the table's own list, which PostLoad clears and fills again; copy it if it has to
    // outlast a load.
    const RowList& GetSortedRows() const { return sorted_; } // The highest points come first.
    void PostLoad() override;

private:
    // Holds pointers to the rows and no copies, so it is only good for the rows that PostLoad last
    // saw.
    RowList sorted_;
};
extern GuildContributionTable GuildContribution;

// The reward for a range of points. As the first range that fits is taken, the ranges should not
// overlap.
struct tb_GuildContributionReward {
    int Id = 0;
    std::string Locale, Name;
    int MinPoint = 0, MaxPoint = 0; // Both included.
    std::string Icon;
    ::DataGroupType DataGroupType = ::DataGroupType::None;
    int RewardId = 0, RewardCount = 0;
    COLUMNS(tb_GuildContributionReward, Id, Locale, Name, MinPoint, MaxPoint, Icon, DataGroupType, RewardId,
            RewardCount)
};

struct GuildContributionRewardTable : TableOf<&tb_GuildContributionReward::Id> {
    const tb_GuildContributionReward* TryGetGuildContributionRewardById(int id) const { return Find(id); }
    // Null if the points lie in a gap, below the lowest range or above the highest one.
    const tb_GuildContributionReward* TryGetGuildContributionRewardByPoint(int points) const;
};
extern GuildContributionRewardTable GuildContributionReward;

struct tb_GuildEmblem {
    int Id = 0;
    std::string Locale, Desc, GetTypeLocale;
    ::GuildEmblemGetType GuildEmblemGetType = ::GuildEmblemGetType::None;
    std::string Icon;
    int Condition = 0;
    // Off by default, so a row that doesn't set it stays out of both id lists.
    bool Active = false;
    COLUMNS(tb_GuildEmblem, Id, Locale, Desc, GetTypeLocale, GuildEmblemGetType, Icon, Condition, Active)
};

struct GuildEmblemTable : TableOf<&tb_GuildEmblem::Id> {
    // Finds inactive emblems too, unlike the lists below.
    const tb_GuildEmblem* TryGetGuildEmblemById(int id) const { return Find(id); }
    // Of active emblems, rising.
    const std::vector<int>& GetBasicEmblemIds() const { return basicIds_; }
    // Includes the basic ones.
    const std::vector<int>& GetActiveEmblemIds() const { return activeIds_; }
    void PostLoad() override;

private:
    // Ids and no pointers. Each id in basicIds_ is also in activeIds_, since PostLoad adds it
    // there first.
    std::vector<int> basicIds_, activeIds_;
};
extern GuildEmblemTable GuildEmblem;
}
