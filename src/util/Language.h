// The languages of the game and their codes.
#pragma once
#include "engine/base/Reflect.h"

enum class LanguageType {
    Korean,
    English,
    German,
    Spanish,
    Spanish_Al, // Latin America.
    French,
    Italian,
    Portuguese,
    Turkish,
    Chinese,
    Japanese,
    Hindi,
    Max
};
DESCRIBE_ENUM(LanguageType, Korean, English, German, Spanish, Spanish_Al, French, Italian, Portuguese, Turkish, Chinese,
              Japanese, Hindi, Max)

namespace Language {
constexpr std::string_view English = "en", Korean = "ko";

std::string GetDeviceLocaleText(); // Such as "es-MX"; empty if the device has none.
std::string GetDeviceLanguageCode();
std::string NormalizeLanguageCode(std::string_view code); // English for an unknown one.
std::string GetLanguageCode(LanguageType type);
LanguageType GetLanguageType(std::string_view code); // Max: unknown.
}
