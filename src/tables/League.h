// The league: its grades, the rewards of its rankings, and how many turns a stage loses on the way up.
#pragma once
#include "protocol/Enums.h"
#include "tables/Table.h"

namespace Table {
struct tb_LeagueGrade {
    int Grade = 0; // A ::LeagueGrade.
    std::string Desc;
    int NextGrade = 0, PreGrade = 0, HeadCount = 0, GradeUp = 0, Keep = 0, GradeDown = 0;
    std::string Atlas, Sprite; // The badge.
    COLUMNS(tb_LeagueGrade, Grade, Desc, NextGrade, PreGrade, HeadCount, GradeUp, Keep, GradeDown, Atlas, Sprite)
};

// The key is the grade as a plain int, not the enum.
struct LeagueGradeTable : TableOf<&tb_LeagueGrade::Grade> {
    const tb_LeagueGrade* TryGetLeagueGradeByGrade(int grade) const { return Find(grade); }
};
// From here on the plain name means this table within the namespace, so the enum has to be written
// ::LeagueGrade.
extern LeagueGradeTable LeagueGrade;

// One reward for a rank, or a span of ranks, in one event and grade. Members named like their enum
// types are why those types carry a leading ::.
struct tb_LeagueReward {
    int Id = 0;
    ::EventType EventType = ::EventType::None;
    int EventTypeValue = 0;
    ::LeagueGrade Grade = ::LeagueGrade::None;
    int StartRank = 0, LastRank = 0; // Both included.
    int OldRank = 0;                 // The grade's number in the first leagues.
    ::DataGroupType DataGroupType = ::DataGroupType::None;
    int RewardId = 0, RewardCount = 0;
    std::string ItemAtlas, ItemIcon;
    ::DataGroupType DataGroupType2 = ::DataGroupType::None;
    int RewardId2 = 0, RewardCount2 = 0;
    std::string ItemAtlas2, ItemIcon2;
    int UIPosIndex = 0;

    // Grades below NewBronze compare OldRank alone and ignore the span. From NewBronze on the span
    // decides: 4 to 10 takes in both 4 and 10.
    bool MatchesRank(int rank) const {
        return Grade < ::LeagueGrade::NewBronze ? rank == OldRank : StartRank <= rank && rank <= LastRank;
    }

    COLUMNS(tb_LeagueReward, Id, EventType, EventTypeValue, Grade, StartRank, LastRank, OldRank, DataGroupType,
            RewardId, RewardCount, ItemAtlas, ItemIcon, DataGroupType2, RewardId2, RewardCount2, ItemAtlas2, ItemIcon2,
            UIPosIndex)
};

struct LeagueRewardTable : TableOf<&tb_LeagueReward::Id> {
    const tb_LeagueReward* TryGetLeagueRewardById(int id) const { return Find(id); }
    // The first row that fits, or null. EventTypeValue plays no part in the choice.
    const tb_LeagueReward* TryGetLeagueRewardByRank(EventType event, ::LeagueGrade grade, int rank) const;
};
extern LeagueRewardTable LeagueReward;

struct tb_LeagueTurnInfo {
    int LeagueLevel = 0; // The lowest level of the row; rising.
    int MinusTurn = 0;   // Percent.
    COLUMNS(tb_LeagueTurnInfo, LeagueLevel, MinusTurn)
};

struct LeagueTurnInfoTable : TableOf<&tb_LeagueTurnInfo::LeagueLevel> {
    // Takes the level that a row starts with; for levels in between use GetMinusTurnPercent.
    const tb_LeagueTurnInfo* TryGetLeagueTurnInfoByLevel(int level) const { return Find(level); }
    int GetMinusTurnPercent(int level) const;
    // Multiplies before it divides, as percent / 100 alone would be 0 below 100. The rest is
    // dropped: 25 moves at 10 percent lose 2.
    int GetMinusTurnCount(int moves, int level) const { return moves * GetMinusTurnPercent(level) / 100; }
};
extern LeagueTurnInfoTable LeagueTurnInfo;
}
