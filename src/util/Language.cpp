/*
 * Translates between language codes, language types and what the device reports, by searching one
 * table from the top. Codes go to the settings, types to the program, and unknown input ends in
 * English, Max or an empty text, depending on the direction.
 */
#include "util/Language.h"
#include "engine/device/Application.h"

namespace {
struct Code {
    std::string_view text;
    LanguageType type;
};
// Order matters for Chinese: zh-CN stands first, so both the device language "zh" and
// LanguageType::Chinese give "zh-CN". The code "zh-TW" is still recognised when it comes in.
constexpr Code Codes[] = {
    {"ko", LanguageType::Korean},     {"en", LanguageType::English},        {"de", LanguageType::German},
    {"es-ES", LanguageType::Spanish}, {"es-419", LanguageType::Spanish_Al}, {"fr", LanguageType::French},
    {"it", LanguageType::Italian},    {"pt", LanguageType::Portuguese},     {"tr", LanguageType::Turkish},
    {"zh-CN", LanguageType::Chinese}, {"zh-TW", LanguageType::Chinese},     {"ja", LanguageType::Japanese},
    {"hi", LanguageType::Hindi}};
}

namespace Language {
std::string GetDeviceLocaleText() {
    return Application::Locale();
}

std::string GetDeviceLanguageCode() {
    const std::string locale = GetDeviceLocaleText(), language = Application::SystemLanguage();
    // Has to come before the loop, where "es" would match es-ES first, whatever the country.
    if (language == "es") return locale == "es-ES" ? locale : "es-419"; // Other countries get Latin America's.
    for (const Code& code : Codes)
        if (language == code.text.substr(0, 2)) return std::string(code.text);
    return std::string(English);
}

std::string NormalizeLanguageCode(std::string_view code) {
    return std::string(GetLanguageType(code) == LanguageType::Max ? English : code);
}

std::string GetLanguageCode(LanguageType type) {
    for (const Code& code : Codes)
        if (code.type == type) return std::string(code.text);
    // Reached for Max, which has no row.
    return {};
}

LanguageType GetLanguageType(std::string_view text) {
    // Compares the whole text, case included: "es-419" is found, while "es" and "es-MX" give Max.
    for (const Code& code : Codes)
        if (code.text == text) return code.type;
    return LanguageType::Max;
}
}
