/*
 * Looks up a text by key and language in a table that loads itself on first use. A missing row or
 * an empty text gives back the key.
 */
#include "tables/BuildInLocale.h"
#include "util/AssetManager.h"
#include "util/LocalPrefs.h"

namespace Table {
std::string BuildInLocaleTable::GetText(std::string_view key) const {
    return GetTextByLanguage(key, Language::GetLanguageType(LocalPrefs::GetLanguageCode()));
}

std::string BuildInLocaleTable::GetTextByLanguage(std::string_view key, LanguageType language) const {
    using Row = tb_BuildInLocale;
    // Indexed by LanguageType, so it must follow that enum's order and not the order of the fields
    // in the row. A value from Max upwards falls back to English.
    constexpr std::string Row::*Columns[] = {&Row::Ko, &Row::En, &Row::De, &Row::Es_ES, &Row::Es_419, &Row::Fr,
                                             &Row::It, &Row::Pt, &Row::Tr, &Row::Tw,    &Row::Jp,     &Row::In};
    const Row* row = TryGetBuildInLocaleByKey(key);
    if (!row) return std::string(key);
    const std::string& text = row->*(language < LanguageType::Max ? Columns[int(language)] : &Row::En);
    return text.empty() ? std::string(key) : text;
}

const BuildInLocaleTable& GetBuildInLocale() {
    static BuildInLocaleTable table;
    // If the asset wasn't found the table stays empty, and the next call tries again.
    if (table.GetRows().IsEmpty())
        if (const auto texts = AssetManager::LoadAsset<TextAsset>(AssetCategory::Locale, "BuildInLocale"))
            table.Load(texts->Text());
    return table;
}
}
