// Friends who are invited: what they ask for first, and the price.
#pragma once
#include "tables/SummonQuest.h"
#include <vector>

namespace Characters {
std::vector<Table::SummonQuest> GetSummonQuests(int group);
bool CanSummon(int group);
void Summon(int group);
bool CanBeSummoned(int id); // Whether this friend is still missing, and would come.
bool HasSummonable();       // Whether anybody would come.
}
