// The texts of one language, by their key.
#pragma once
#include "tables/Table.h"

namespace Table {
struct tb_Locale {
    std::string AliasID, Value;
    COLUMNS(tb_Locale, AliasID, Value)
};

struct LocaleTable : TableOf<&tb_Locale::AliasID> {
    const tb_Locale* TryGetLocaleByAliasId(std::string_view key) const { return Find(key); }
};
extern LocaleTable Locale;         // The current language.
extern LocaleTable FallbackLocale; // Fills in what the current language lacks.
}
