/*
 * Supplies labels with the fonts, line feeds and translations of the player's language. A changed
 * preference calls TakeLanguage, which loads the language's table; once that is answered, labels,
 * popups and the watched displays are brought up to date. Apply hands Label the functions it
 * needs, and FontFor picks the font by its address.
 */
#include "core/LabelLanguage.h"
#include "core/GameManager.h"
#include "core/PopupHost.h"
#include "core/StateWatch.h"
#include "engine/base/Text.h"
#include "engine/content/Content.h"
#include "engine/widgets/Label.h"
#include "tables/Locale.h"
#include "tables/TableManager.h"
#include "userdata/UserData.h"
#include "util/LocalPrefs.h"

namespace {
// Han characters look different in each of these languages.
std::string_view FontEnding(std::string_view language) {
    if (language == "ko") return "_Korean";
    if (language == "ja") return "_Japanese";
    return language.starts_with("zh") ? "_Chinese" : "";
}

// Tables write a line feed as two characters.
std::string WithLineFeeds(std::string_view text) {
    return Text::Replace(text, "\\n", "\n");
}

std::optional<std::string> Translate(std::string_view key) {
    // An unknown key gives an empty result instead of a text, so the caller can tell it from a
    // translation.
    const bool isKnown = Table::Locale.TryGetLocaleByAliasId(key) || Table::FallbackLocale.TryGetLocaleByAliasId(key);
    return isKnown ? std::optional(TableManager::GetLocaleText(key)) : std::nullopt;
}

void TakeLanguage() {
    const std::string code = LocalPrefs::GetLanguageCode();
    UserData::SetLocale(code);
    TableManager::LoadLocaleTable(code, [](bool isThere) {
        // If the table isn't there, the reset comes before the callbacks, so they don't meet the
        // table of the previous language.
        if (!isThere) TableManager::ResetLocaleTable();
        GameManager::RunLanguageChanged();
        if (PopupHost* popups = PopupHost::Get()) popups->Relocalize();
        StateWatch::ShowAgain();
    });
}
// Registers the listener while globals are initialised; the constant only serves to make that
// happen.
const bool isListening = (LocalPrefs::LanguageChanged.Add(&TakeLanguage), true);
}

AssetRef<Font> LabelLanguage::FontFor(const Label& label, std::string_view language) {
    const AssetRef<Font> present = label.GetFont();
    if (!present) return nullptr;
    // Cuts off the ending of an earlier language: \"Font/Text_Korean\" becomes \"Font/Text\" and
    // then, for Japanese, \"Font/Text_Japanese\". An address without an underscore stays whole.
    const std::string plain = present->Address.substr(0, present->Address.find('_'));
    if (plain != "Font/Text" && plain != "Font/Title") return nullptr; // Fonts of painted digits suit all languages.
    return Content::Load<Font>(plain + std::string(FontEnding(language)));
}

void LabelLanguage::Apply() {
    const auto fontFor = [](const Label& label) { return FontFor(label, LocalPrefs::GetLanguageCode()); };
    Label::SetLanguage({fontFor, WithLineFeeds, Translate});
}
