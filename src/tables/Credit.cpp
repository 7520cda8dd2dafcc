#include "tables/Credit.h"
#include "engine/base/Text.h"

Table::CreditTable Table::Credit;
Table::CountryTable Table::Country;

void Table::CreditTable::PostLoad() {
    std::multimap<int, const tb_Credit*> byPlace;
    for (const auto& [id, row] : GetRows())
        if (const auto place = Text::ParseInt(id)) byPlace.emplace(*place, &row);
    lines_.clear();
    for (const auto& [place, row] : byPlace) lines_.push_back(row);
}
