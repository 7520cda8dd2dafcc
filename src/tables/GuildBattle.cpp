/*
 * Answers questions about the tower, the grounds, their grades and the conquest from the loaded
 * rows. The tower keeps an index by group, which PostLoad builds with the highest floor in front;
 * the other lookups walk the rows at each call, or check one row found by its key.
 */
#include "tables/GuildBattle.h"

Table::GuildTowerTable Table::GuildTower;
Table::GuildOccupyTable Table::GuildOccupy;
Table::OccupyGradeTable Table::OccupyGrade;
Table::ConquestBossTable Table::ConquestBoss;
Table::ConquestPointConditionTable Table::ConquestPointCondition;

namespace Table {
int GuildTowerTable::GetTopFloorByGroup(int group) const {
    const RowList* floors = floors_.Find(group);
    // Relies on the order that PostLoad gives the floors, and on a group being there only if it
    // has a row.
    return floors ? floors->front()->Floor : -1;
}

void GuildTowerTable::PostLoad() {
    floors_ = GroupBy(&tb_GuildTower::Group);
    for (auto& [group, floors] : floors_) std::ranges::stable_sort(floors, std::greater(), &tb_GuildTower::Floor);
}

std::vector<Vector2> GuildOccupyTable::GetPositions() const {
    std::vector<Vector2> positions;
    // Takes the rows of all groups, so entry i belongs to the i-th row of the table.
    for (const auto& [id, row] : GetRows()) positions.push_back({float(row.X), float(row.Y)});
    return positions;
}

const tb_OccupyGrade* OccupyGradeTable::TryGetOccupyGradeByScore(int score) const {
    // If ranges overlap, the first row in table order wins; a score in a gap gives null. With 0 to
    // 99 and 100 to 199, 99 falls into the first and 100 into the second.
    for (const auto& [id, row] : GetRows())
        if (row.MinScore <= score && score <= row.MaxScore) return &row;
    return nullptr;
}

int OccupyGradeTable::GetHighestMinScore() const {
    int highest = 0;
    // Starts from 0, so an empty table gives 0, and so does one with negative minimums alone.
    for (const auto& [id, row] : GetRows()) highest = std::max(highest, row.MinScore);
    return highest;
}

const tb_ConquestBoss* ConquestBossTable::TryGetConquestBossByIdAndGroup(int id, int group) const {
    const tb_ConquestBoss* boss = Find(id);
    // The id alone finds the boss; the group can only turn it down.
    return boss && boss->Group == group ? boss : nullptr;
}

ConquestBossTable::RowList ConquestBossTable::GetBossesByGroup(int group) const {
    RowList bosses;
    for (const auto& [id, row] : GetRows())
        if (row.Group == group) bosses.push_back(&row);
    return bosses;
}
}
