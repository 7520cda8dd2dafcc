// The contests of guilds: the tower, the grounds to occupy, and the conquest.
#pragma once
#include "engine/base/Math.h"
#include "protocol/Enums.h"
#include "tables/Table.h"
#include "util/Parsing.h"

namespace Table {
// One floor of a tower. The rows that share a Group make up the tower, and Floor gives their
// order.
struct tb_GuildTower {
    int Id = 0, Group = 0, Floor = 0, StageId = 0;
    // This name differs from that of its enum, so the type needs no leading :: here.
    DataGroupType DataGroupType1 = DataGroupType::None;
    int RewardId1 = 0, RewardCount1 = 0;
    COLUMNS(tb_GuildTower, Id, Group, Floor, StageId, DataGroupType1, RewardId1, RewardCount1)
};

struct GuildTowerTable : TableOf<&tb_GuildTower::Id> {
    const tb_GuildTower* TryGetGuildTowerById(int id) const { return Find(id); }
    // Null for a group without floors. The list belongs to floors_, which PostLoad replaces, so
    // don't keep the pointer across a load.
    const RowList* TryGetFloorsByGroup(int group) const { return floors_.Find(group); } // The top floor comes first.
    // This is the number of the highest floor and not a count: floors 1, 2 and 5 give 5.
    int GetTopFloorByGroup(int group) const;                                            // -1: there is no such tower.
    void PostLoad() override;

private:
    // By Group. The lists hold pointers to rows of this table, so they have to be built anew
    // whenever the rows are loaded.
    OrderedMap<int, RowList> floors_;
};
extern GuildTowerTable GuildTower;

struct tb_GuildOccupy {
    int Id = 0, Group = 0;
    // Whole numbers in the table; GetPositions turns them into floats.
    int X = 0, Y = 0; // The place on the map.
    int Number = 0, StageId = 0;
    int ChangeTurn = 0; // Turns, in place of the stage's own.
    StageDifficulty Difficulty = StageDifficulty::None;
    ::FootholdType FootholdType = ::FootholdType::None;
    ::DataGroupType DataGroupType = ::DataGroupType::None;
    int RewardId = 0, RewardCount = 0;
    COLUMNS(tb_GuildOccupy, Id, Group, X, Y, Number, StageId, ChangeTurn, Difficulty, FootholdType, DataGroupType,
            RewardId, RewardCount)
};

struct GuildOccupyTable : TableOf<&tb_GuildOccupy::Id> {
    const tb_GuildOccupy* TryGetGuildOccupyById(int id) const { return Find(id); }
    // Doesn't filter by Group and carries no ids; a caller who needs those has to go through the
    // rows.
    std::vector<Vector2> GetPositions() const;
};
extern GuildOccupyTable GuildOccupy;

// A grade covers a range of scores. The lookup takes the first range that fits, so ranges that
// overlap make the result depend on the order of rows.
struct tb_OccupyGrade {
    int Id = 0;
    std::string Locale, Desc, ReferenceColor;
    int MinScore = 0, MaxScore = 0; // Both included.
    std::string Atlas, Icon;
    COLUMNS(tb_OccupyGrade, Id, Locale, Desc, ReferenceColor, MinScore, MaxScore, Atlas, Icon)
};

struct OccupyGradeTable : TableOf<&tb_OccupyGrade::Id> {
    const tb_OccupyGrade* TryGetOccupyGradeById(int id) const { return Find(id); }
    // Nothing is clamped: a score above the highest MaxScore gives null, as does one below the
    // lowest MinScore.
    const tb_OccupyGrade* TryGetOccupyGradeByScore(int score) const;
    // The score at which the topmost range begins, but at least 0.
    int GetHighestMinScore() const;
};
extern OccupyGradeTable OccupyGrade;

struct tb_ConquestBoss {
    int Id = 0;
    std::string ChrPrefabs;
    int Group = 0, Hp = 0;
    COLUMNS(tb_ConquestBoss, Id, ChrPrefabs, Group, Hp)
};

struct ConquestBossTable : TableOf<&tb_ConquestBoss::Id> {
    const tb_ConquestBoss* TryGetConquestBossById(int id) const { return Find(id); }
    // Null as well if the boss exists but belongs to another group.
    const tb_ConquestBoss* TryGetConquestBossByIdAndGroup(int id, int group) const;
    // The caller owns the list, which is built at each call, but the rows in it stay the table's.
    // Empty for an unknown group.
    RowList GetBossesByGroup(int group) const;
};
extern ConquestBossTable ConquestBoss;

// Condition is plain text and not the key; the lookup below goes by Id.
struct tb_ConquestPointCondition {
    int Id = 0;
    std::string Condition, Locale;
    int Point = 0;
    COLUMNS(tb_ConquestPointCondition, Id, Condition, Locale, Point)
};

struct ConquestPointConditionTable : TableOf<&tb_ConquestPointCondition::Id> {
    const tb_ConquestPointCondition* TryGetConquestPointConditionById(int id) const { return Find(id); }
};
extern ConquestPointConditionTable ConquestPointCondition;
}
