// How labels write the player's language.
#pragma once

namespace LabelLanguage {
void Apply(); // at the start, and whenever the language has changed
}
