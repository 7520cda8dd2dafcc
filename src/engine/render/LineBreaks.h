// Where a line may end, by the habits of each script.
#pragma once
#include <string_view>
#include <vector>

namespace LineBreaks {
// The later the worse. Chinese and Japanese have no spaces: within what belongs together a line ends only where that is
// longer than a line.
enum class Place { Good, WithinPhrase, Nowhere };

std::vector<Place> In(std::string_view paragraph); // Before each of its bytes.
}
