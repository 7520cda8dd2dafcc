/*
 * Compares the texts of each language with the English ones, then looks for keys that nothing uses
 * and for keys in templates that have no text. CheckTexts reads the English table once and hands
 * it, or its keys, to the three checks, which log what they find. IsTextKey decides by spelling
 * alone what counts as a key, also for the checks of tables and labels.
 */
#include "engine/base/Csv.h"
#include "engine/base/Json.h"
#include "engine/base/Log.h"
#include "engine/content/Content.h"
#include "engine/content/TextAsset.h"
#include "engine/render/SortingLayer.h"
#include "tools/check-content/Checks.h"
#include "util/Language.h"

using std::filesystem::path;

namespace {
// A row with a single field keeps its key with an empty text, so it still counts as present.
std::map<std::string, std::string> TextsIn(std::string_view address) { // By their keys, and that of "AliasID".
    std::map<std::string, std::string> texts;
    const auto table = Content::Load<TextAsset>(address);
    for (std::string_view rest = table->Text(); !rest.empty();) {
        const auto row = TakeCsvRow(rest);
        texts[row[0]] = row.size() > 1 ? row[1] : "";
    }
    return texts;
}

// Takes each brace with the character after it: "{0} of {1}" gives "{0" and "{1". Being a set, it
// ignores order and repetition, so a translation may move its blanks about.
std::set<std::string> BlanksIn(std::string_view text) { // What the game fills in: {0}, {1} …
    std::set<std::string> blanks;
    for (size_t at = 0; (at = text.find('{', at)) != text.npos; ++at) blanks.emplace(text.substr(at, 2));
    return blanks;
}

void CheckLanguages(const std::map<std::string, std::string>& texts) {
    for (int type = 0; type < int(LanguageType::Max); ++type) {
        const std::string language = Language::GetLanguageCode(LanguageType(type));
        const auto translated = TextsIn("Locale/" + language);
        for (const auto& [key, english] : texts)
            if (const auto text = translated.find(key); text == translated.end())
                Log::Error("content/Texts: the row {} has no text in {}", key, language);
            else if (BlanksIn(text->second) != BlanksIn(english))
                Log::Error("content/Texts: the row {} has other blanks like {{0}} in {} than in English", key,
                           language);
        // The other direction: keys that were dropped from English or misspelt in a translation.
        for (const auto& [key, text] : translated)
            if (!texts.contains(key)) Log::Error("{} has a text in {} and none in English", key, language);
    }
}

// The keys in templates, tables, lessons and the code. The code also puts keys together: "INVITE_QUEST_{}".
void CheckUse(const std::set<std::string>& keys) {
    // The files are joined and searched as one text, whatever their format. The Locale folder
    // stays out, since its tables hold the keys themselves and would make each of them look used.
    std::string all;
    for (const auto extension : {".template", ".csv"})
        for (const path& file : PackFiles("", extension))
            if (file.parent_path().filename() != "Locale") all += Files::Read(file).Text();
    const path code = canonical(Content::Folder()) / "../../src"; // All build folders share the packs in build/content.
    for (const auto& entry : std::filesystem::recursive_directory_iterator(code))
        if (entry.is_regular_file()) all += Files::Read(entry.path()).Text();

    std::set<std::string> words, beginnings;
    constexpr std::string_view letters = "ABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789_";
    for (size_t end, start = 0; (start = all.find_first_of(letters, start)) != all.npos; start = end) {
        end = std::min(all.find_first_not_of(letters, start), all.size());
        // The longest run of key letters. In "INVITE_QUEST_{}" it is INVITE_QUEST_, which ends
        // with _ and follows a quotation mark, so it is a beginning, and INVITE_QUEST_3 counts as
        // used.
        const std::string word = all.substr(start, end - start);
        (word.ends_with('_') && start > 0 && all[start - 1] == '"' ? beginnings : words).insert(word);
    }
    for (const std::string& key : keys)
        if (IsTextKey(key) && !words.contains(key) &&
            std::ranges::none_of(beginnings, [&](const std::string& begin) { return key.starts_with(begin); }))
            Log::Error("content/Texts: nothing uses the row {}", key);
}

void CheckKeysBelow(const Json& json, const std::set<std::string>& keys, std::string_view address) {
    for (const Json& item : json.Items()) CheckKeysBelow(item, keys, address);
    for (const auto& member : json.Members())
        if (member.name != "sortingLayer") CheckKeysBelow(member.value, keys, address); // UI_2 is no text.
    // Names of sorting layers are spelt like keys and can also stand in other members, so they are
    // ruled out before the lookup.
    const std::string text(json.AsText());
    if (ParseEnumStrictly<SortingLayer>(text)) return;
    if (IsTextKey(text) && !keys.contains(text)) Log::Error("{}: expected a text for {}, found none", address, text);
}
}

// Needs at least one underscore and nothing but capitals, digits and underscores: LEARN_1 is a
// key, OK and Guide_Message are not.
bool IsTextKey(std::string_view text) {
    return text.find('_') != text.npos && text.find_first_not_of("ABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789_") == text.npos;
}

void CheckTexts() {
    const auto texts = TextsIn("Locale/en");
    CheckLanguages(texts);
    std::set<std::string> keys;
    for (const auto& [key, text] : texts) keys.insert(key);
    // The built-in keys join only after CheckLanguages, so the translations need not have them;
    // templates may use them like the others.
    for (const auto& [key, text] : TextsIn("Locale/BuiltInLocale")) keys.insert(key);
    CheckUse(keys);
    for (const auto& file : PackFiles("", ".template")) CheckKeysBelow(ReadJson(file), keys, AddressOf(file));
}
