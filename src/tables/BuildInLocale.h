// The texts that are needed before the tables are loaded, in all languages.
#pragma once
#include "tables/Table.h"
#include "util/Language.h"

namespace Table {
struct tb_BuildInLocale {
    std::string Key, Ko, En, Es_ES, Es_419, Fr, De, Pt, Tr, It, Tw, Jp, In;
    COLUMNS(tb_BuildInLocale, Key, Ko, En, Es_ES, Es_419, Fr, De, Pt, Tr, It, Tw, Jp, In)
};

struct BuildInLocaleTable : TableOf<&tb_BuildInLocale::Key> {
    const tb_BuildInLocale* TryGetBuildInLocaleByKey(std::string_view key) const { return Find(key); }
    // The key itself where there is no text.
    std::string GetText(std::string_view key) const; // in the current language
    std::string GetTextByLanguage(std::string_view key, LanguageType language) const;
};
const BuildInLocaleTable& GetBuildInLocale(); // loaded on first use
}
