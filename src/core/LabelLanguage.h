// How labels write the player's language.
#pragma once
#include "engine/base/Asset.h"
#include <string_view>

class Font;
class Label;

namespace LabelLanguage {
void Apply();                                                          // at the start, and whenever it has changed
AssetRef<Font> FontFor(const Label& label, std::string_view language); // none: it keeps its own
}
