// Where a line may end, by the habits of each script.
#pragma once
#include <string_view>
#include <vector>

namespace LineBreaks {
// From the best to the worst. Chinese and Japanese have no spaces: a line ends within a phrase only if that is longer
// than a line.
enum class Place { Good, WithinPhrase, Nowhere };

std::vector<Place> In(std::string_view paragraph); // Before each of its bytes.
}
