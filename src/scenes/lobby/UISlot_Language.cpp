/*
 * Shows the name of a language in its slot and sets the slot's toggle, where these parts exist.
 */
#include "scenes/lobby/UISlot_Language.h"
#include "engine/base/Text.h"
#include "engine/widgets/Controls.h"
#include "engine/widgets/Label.h"
#include "tables/BuildInLocale.h"
#include "tables/Names.h"

DESCRIBED(UISlot_Language)

void UISlot_Language::SetLanguage(LanguageType language) {
    Language = language;
    if (!labelLanguage) return;
    // The enum's name is put in capitals: Ko would give the prefix followed by KO.
    const std::string key = std::string(BuildInKey::LanguageName) + Text::ToUpper(EnumText(language));
    labelLanguage->SetText(Table::GetBuildInLocale().GetText(key));
}

void UISlot_Language::SetToggle(bool isOn) {
    if (toggle) toggle->SetValue(isOn);
}
