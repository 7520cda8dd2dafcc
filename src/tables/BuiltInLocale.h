// The texts that are needed before the tables are loaded, in all languages.
#pragma once
#include "util/Language.h"
#include <map>

namespace Table {
class BuiltInLocaleTable {
public:
    void Load(std::string_view csv); // As in content/Texts: a column a language.
    bool IsEmpty() const { return texts_.empty(); }
    // The key itself where there is no text.
    std::string GetText(std::string_view key) const;
    std::string GetTextByLanguage(std::string_view key, LanguageType language) const;

private:
    std::map<std::string, std::string, std::less<>> texts_; // By language and key: "de COMMON_OK".
};
const BuiltInLocaleTable& GetBuiltInLocale(); // Loaded on first use.
}
