// How people write long numbers differs from language to language.
#pragma once
#include <string_view>

namespace Text {
// The mark between groups of three digits in formatted numbers: a comma by default. With any other mark, the comma
// separates the decimals.
void SetGroupMark(std::string_view mark);
}
