/*
 * Reads a CSV with one column for each language into a single map, and looks texts up there by
 * language code and key. Both sides must build the map key in the same way.
 */
#include "tables/BuiltInLocale.h"
#include "engine/base/Csv.h"
#include "util/AssetManager.h"
#include "util/LocalPrefs.h"

namespace Table {
void BuiltInLocaleTable::Load(std::string_view csv) {
    texts_.clear();
    if (csv.empty()) return;
    // The first row names the languages; its first cell stands above the keys and isn't used.
    const auto languages = TakeCsvRow(csv);
    while (!csv.empty()) {
        const auto row = TakeCsvRow(csv);
        // A short row just lacks its last languages. If a key comes twice, emplace keeps the first
        // text.
        for (size_t i = 1; i < std::min(row.size(), languages.size()); ++i)
            texts_.emplace(fmt::format("{} {}", languages[i], row[0]), row[i]);
    }
}

std::string BuiltInLocaleTable::GetText(std::string_view key) const {
    return GetTextByLanguage(key, Language::GetLanguageType(LocalPrefs::GetLanguageCode()));
}

std::string BuiltInLocaleTable::GetTextByLanguage(std::string_view key, LanguageType language) const {
    const LanguageType shown = language < LanguageType::Max ? language : LanguageType::English;
    const auto text = texts_.find(fmt::format("{} {}", Language::GetLanguageCode(shown), key));
    // An unknown key and an empty text both show the key.
    return std::string(text == texts_.end() || text->second.empty() ? key : std::string_view(text->second));
}

const BuiltInLocaleTable& GetBuiltInLocale() {
    static BuiltInLocaleTable table;
    if (table.IsEmpty())
        if (const auto texts = AssetManager::LoadAsset<TextAsset>(AssetCategory::Locale, "BuiltInLocale"))
            table.Load(texts->Text());
    return table;
}
}
