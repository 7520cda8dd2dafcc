// How labels write the player's language.
#pragma once
#include "engine/base/Asset.h"
#include <string_view>

class Font;
class Label;

namespace LabelLanguage {
void Apply();                                                          // Needed after each change of the language.
AssetRef<Font> FontFor(const Label& label, std::string_view language); // Null if the label keeps its own font.
}
