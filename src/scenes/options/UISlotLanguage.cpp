/*
 * Ties a row to one language, whose name it writes and whose choice it shows.
 */
#include "scenes/options/UISlotLanguage.h"
#include "engine/base/Text.h"
#include "engine/widgets/Controls.h"
#include "engine/widgets/Label.h"
#include "tables/BuiltInLocale.h"
#include "tables/Names.h"

DESCRIBED(UISlotLanguage)

void UISlotLanguage::SetLanguage(LanguageType language) {
    // Set even without a label, because the language popup compares it with its choice.
    Language = language;
    if (!labelLanguage) return;
    const std::string key = std::string(BuiltInKey::LanguageName) + Text::ToUpper(EnumText(language));
    labelLanguage->SetText(Table::GetBuiltInLocale().GetText(key));
}

void UISlotLanguage::SetToggle(bool isOn) {
    if (toggle) toggle->SetSilently(isOn);
}
