// The lines of the credits, and countries.
#pragma once
#include "tables/Table.h"

namespace Table {
struct tb_Credit {
    std::string Id; // Its place in the list, or the name of a label.
    int FontSize = 0;
    // Two columns. A row without KO2 has one alone; "blank" keeps both, with an empty cell.
    std::string KO1, KO2, EN1, EN2;

    std::pair<std::string, std::string> GetTexts(bool isKorean) const;

    COLUMNS(tb_Credit, Id, FontSize, KO1, KO2, EN1, EN2)
};

struct CreditTable : TableOf<&tb_Credit::Id> {
    const tb_Credit* TryGetCreditById(std::string_view id) const { return Find(id); }
    const RowList& GetCreditLines() const { return lines_; }
    void PostLoad() override;

private:
    RowList lines_;
};
extern CreditTable Credit;

struct tb_Country {
    std::string Id, Desc, Locale;
    COLUMNS(tb_Country, Id, Desc, Locale)
};

struct CountryTable : TableOf<&tb_Country::Id> {
    const tb_Country* TryGetCountryById(std::string_view id) const { return Find(id); }
};
extern CountryTable Country;
}
