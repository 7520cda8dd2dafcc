#include "engine/base/Csv.h"
#include "engine/base/Json.h"
#include "engine/base/Log.h"
#include "engine/content/Content.h"
#include "engine/content/TextAsset.h"
#include "engine/render/SortingLayer.h"
#include "tools/check-content/Checks.h"

namespace {
void AddKeys(std::string_view address, std::set<std::string>& keys) {
    if (!Content::Exists<TextAsset>(address)) return;
    const auto table = Content::Load<TextAsset>(address);
    for (std::string_view rest = table->Text(); !rest.empty();) keys.insert(TakeCsvRow(rest)[0]);
}

void CheckKeysBelow(const Json& json, const std::set<std::string>& keys, std::string_view address) {
    for (const Json& item : json.Items()) CheckKeysBelow(item, keys, address);
    for (const auto& member : json.Members())
        if (member.name != "sortingLayer") CheckKeysBelow(member.value, keys, address); // UI_2 is no text
    const std::string text(json.AsText());
    if (ParseEnumStrictly<SortingLayer>(text)) return;
    if (IsTextKey(text) && !keys.contains(text)) Log::Error("{}: expected a text for {}, found none", address, text);
}
}

bool IsTextKey(std::string_view text) {
    return text.find('_') != text.npos && text.find_first_not_of("ABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789_") == text.npos;
}

void CheckTexts() {
    std::set<std::string> keys;
    AddKeys("Locale/en", keys);
    AddKeys("Locale/BuildInLocale", keys);
    for (const auto& file : PackFiles("", ".template")) CheckKeysBelow(ReadJson(file), keys, AddressOf(file));
}
