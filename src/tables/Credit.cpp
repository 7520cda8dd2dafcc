/*
 * Picks both texts of a credit line by language, and lists the rows whose id is a number in the
 * order of that number. Rows with other ids are left out of the list.
 */
#include "tables/Credit.h"
#include "engine/base/Text.h"

Table::CreditTable Table::Credit;
Table::CountryTable Table::Country;

std::pair<std::string, std::string> Table::tb_Credit::GetTexts(bool isKorean) const {
    // Case doesn't matter here. A "blank" cell and an empty one both come out as an empty string,
    // so the caller can't tell them apart by this result.
    const auto shown = [](const std::string& text) { return Text::ToLower(text) == "blank" ? std::string() : text; };
    return isKorean ? std::pair(shown(KO1), shown(KO2)) : std::pair(shown(EN1), shown(EN2));
}

void Table::CreditTable::PostLoad() {
    // Sorts by number, where 10 follows 9, and not by text. Ids that parse to the same number all
    // keep their lines.
    std::multimap<int, const tb_Credit*> byPlace;
    for (const auto& [id, row] : GetRows())
        if (const auto place = Text::ParseInt(id)) byPlace.emplace(*place, &row);
    lines_.clear();
    for (const auto& [place, row] : byPlace) lines_.push_back(row);
}
