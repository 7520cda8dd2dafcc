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
extern LocaleTable Locale;         // the current language
extern LocaleTable FallbackLocale; // fills in what the current language lacks
}
