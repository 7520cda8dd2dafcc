// Where a line may end, by the habits of each script.
#pragma once

namespace LineBreaks {
bool IsAllowedBetween(char32_t before, char32_t after);
}
