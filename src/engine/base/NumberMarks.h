// How people write long numbers differs from language to language.
#pragma once
#include <string_view>

namespace Text {
// What stands between groups of three digits in formatted numbers: a comma at first. Who groups by another mark has
// the comma before the decimals.
void SetGroupMark(std::string_view mark);
}
