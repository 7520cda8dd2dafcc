/*
 * Searches the league's rewards by rank and its turn reductions by level.
 */
#include "tables/League.h"

Table::LeagueGradeTable Table::LeagueGrade;
Table::LeagueRewardTable Table::LeagueReward;
Table::LeagueTurnInfoTable Table::LeagueTurnInfo;

namespace Table {
const tb_LeagueReward* LeagueRewardTable::TryGetLeagueRewardByRank(EventType event, ::LeagueGrade grade,
                                                                   int rank) const {
    for (const auto& [id, row] : GetRows())
        if (row.EventType == event && row.Grade == grade && row.MatchesRank(rank)) return &row;
    return nullptr;
}

// The last row that starts at or below the level counts: with rows from 5 and 10, level 9 takes
// the first, level 4 gets 0. This needs rising keys.
int LeagueTurnInfoTable::GetMinusTurnPercent(int level) const {
    int percent = 0;
    for (const auto& [from, row] : GetRows()) {
        if (from > level) break;
        percent = row.MinusTurn;
    }
    return percent;
}
}
