// Where a line may end, by the habits of each script.
#pragma once
#include <string_view>

namespace LineBreaks {
// The later the worse. Chinese and Japanese have no spaces: within what belongs together a line ends only where that is
// longer than a line.
enum class Place { Good, WithinPhrase, Nowhere };

Place Between(char32_t before, char32_t after, bool isJapanese);
bool IsJapanese(std::string_view text);
bool IsLetterWithoutSpaces(char32_t character); // A Chinese or Japanese character that is no closing mark.
}
