// Tables as text: fields between commas, one row a line. A field in quotes may hold commas, line breaks and, doubled,
// quotes.
#pragma once
#include <string>
#include <string_view>
#include <vector>

std::vector<std::string> TakeCsvRow(std::string_view& rest); // Takes the first row off a text that is not empty.
