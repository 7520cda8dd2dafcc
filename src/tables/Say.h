// A text in the player's language, with values in its places.
#pragma once
#include "engine/base/Format.h"
#include "tables/TableManager.h"

template <class... Values> std::string Say(std::string_view key, const Values&... values) {
    const std::string text = TableManager::GetLocaleText(key);
    if constexpr (sizeof...(values) == 0)
        return text;
    else
        return Text::Format(text, values...);
}

// Costumes have their names in two lines.
inline std::string SayInOneLine(std::string_view key) {
    std::string text = Say(key);
    std::ranges::replace(text, '\n', ' ');
    return text;
}
