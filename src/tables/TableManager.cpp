/*
 * Loads the texts of all tables asynchronously, builds the look-ups when the last load ends, and
 * answers questions about texts, constants and scores. BundleLoadCount tells how many loads are
 * running, and areLookUpsStale whether the last of them has to build look-ups. AreTablesWhole
 * judges by the faults counted on the way and by empty tables, so its answer counts only once
 * loading has ended.
 */
#include "tables/TableManager.h"
#include "engine/base/NumberMarks.h"
#include "engine/base/Text.h"
#include "engine/scene/Guard.h"
#include "tables/AllTables.h"
#include "tables/BuiltInLocale.h"
#include "tables/Character.h"
#include "tables/Const.h"
#include "tables/IngameObject.h"
#include "tables/IngameScore.h"
#include "tables/IngameSpecialChipMatch.h"
#include "tables/IngameStage.h"
#include "tables/Item.h"
#include "tables/Locale.h"
#include "tables/PopupType.h"
#include "tables/Profile.h"
#include "tables/Quest.h"
#include "tables/Shop.h"
#include "tables/Zone.h"
#include "util/AssetManager.h"
#include "util/Language.h"
#include "util/LocalPrefs.h"
#include "util/Parsing.h"

namespace {
// Set by LoadAllTables only, so a later change of language doesn't rebuild the look-ups.
bool areLookUpsStale = false;

// Only now, since some tables read others.
void BuildLookUps() {
    for (const auto& [name, table, stays] : Table::AllTables()) Guarded(nullptr, name, [&] { table.PostLoad(); });
    areLookUpsStale = false;
}

// Hands over the text of the table; none: it is missing.
void LoadTableAsset(AssetCategory category, std::string_view name,
                    const std::function<void(const std::string_view* csv)>& onLoaded) {
    ++TableManager::BundleLoadCount;
    const std::string address = AssetPathUtil::GetAddress(category, name);
    // The callback may run after this function has returned, so it holds copies of the address and
    // of onLoaded.
    AssetManager::LoadAssetAsync(TextAsset::StaticType(), address, [address, onLoaded](const LoadHandle& load) {
        const AssetRef<TextAsset> asset = load.Result<TextAsset>();
        Guarded(nullptr, address, [&] {
            const std::string_view csv = asset ? asset->Text() : "";
            // The pointer is valid only during this call, and the asset is released below;
            // onLoaded must take what it needs at once.
            onLoaded(asset ? &csv : nullptr);
            // A whole text ends with a line break. One without it, even an empty one, counts as a
            // fault although its rows are already loaded. A missing asset is left to onLoaded to
            // count.
            if (!asset || csv.ends_with('\n')) return;
            ++Table::Faults;
            Log::Error("{}: expected whole lines, found a last one that is cut off", address);
        });
        if (asset) Content::Release(*asset);
        // The count still includes this load, so 1 means that it is the last. It is lowered only
        // after building, so that whoever waits for 0 finds the look-ups ready.
        if (TableManager::BundleLoadCount == 1 && areLookUpsStale) BuildLookUps();
        --TableManager::BundleLoadCount;
    });
}

// Returns null for a missing constant; otherwise is only the text for the log, and the caller
// applies the value itself.
const Table::tb_Const* FindConst(std::string_view name, std::string_view otherwise) {
    const auto* row = Table::Const.TryGetConstById(name);
    if (!row) Log::Debug("no constant {}: {} is used", name, otherwise);
    return row;
}

std::string_view GroupMark(std::string_view languageCode) {
    constexpr std::string_view withPoint[] = {"de", "es", "it", "pt", "tr"}, noBreakSpace = "\u00A0";
    // Only the language counts, not the region: "pt-BR" gives "pt" and thus a point.
    const std::string_view language = languageCode.substr(0, 2);
    return language == "fr" ? noBreakSpace : std::ranges::find(withPoint, language) != std::end(withPoint) ? "." : ",";
}
}

void TableManager::LoadAllTables() {
    areLookUpsStale = true;
    Table::Faults = 0;
    // Binds the table itself and not file, because the callback may run after the loop. A missing
    // text leaves the former rows in place and counts as a fault.
    for (const Table::TableFile& file : Table::AllTables())
        LoadTableAsset(AssetCategory::Table, file.name, [&table = file.table](const std::string_view* csv) {
            if (csv)
                table.Load(*csv);
            else
                ++Table::Faults;
        });
    // The empty code selects the language kept in LocalPrefs.
    LoadLocaleTable("");
    LoadTableAsset(AssetCategory::Locale, Language::English, [](const std::string_view* csv) {
        if (csv) Table::FallbackLocale.Load(*csv);
    });
}

void TableManager::LoadLocaleTable(std::string_view languageCode, const Delegate<void(bool)>& onLoaded) {
    const std::string code = languageCode.empty() ? LocalPrefs::GetLanguageCode() : std::string(languageCode);
    Text::SetGroupMark(GroupMark(code));
    LoadTableAsset(AssetCategory::Locale, code, [onLoaded](const std::string_view* csv) {
        // If the text is missing, the former texts stay and onLoaded gets false. The group mark
        // has changed by then.
        if (csv) Table::Locale.Load(*csv);
        onLoaded(csv);
    });
}

void TableManager::ResetLocaleTable() {
    Table::Locale.Load("");
}

bool TableManager::AreTablesWhole() {
    const std::pair<std::string_view, const Table::AnyTable&> needed[] = {
        {"Character", Table::Character},
        {"Const", Table::Const},
        {"IngameObject", Table::IngameObject},
        {"IngameSpecialChipMatch", Table::IngameSpecialChipMatch},
        {"IngameStage", Table::IngameStage},
        {"Item", Table::Item},
        {"PopupType", Table::PopupType},
        {"Profile", Table::Profile},
        {"Quest", Table::Quest},
        {"Shop", Table::Shop},
        {"Zone", Table::Zone}};
    // A text with nothing but a header causes no fault, so emptiness is tested as well. The loop
    // logs each empty table before the result is formed.
    for (const auto& [name, table] : needed)
        if (table.IsEmpty()) Log::Error("table {}: expected rows, found none", name);
    return Table::Faults == 0 && std::ranges::none_of(needed, [](const auto& entry) { return entry.second.IsEmpty(); });
}

void TableManager::Clear() {
    for (const Table::TableFile& file : Table::AllTables())
        if (!file.staysWhenCleared) file.table.Load("");
    ResetLocaleTable();
    Table::FallbackLocale.Load("");
    // The look-ups hold pointers to rows and would go on naming those of the emptied tables.
    BuildLookUps();
}

std::string TableManager::GetBuiltInText(std::string_view key) {
    return Table::GetBuiltInLocale().GetText(key);
}

std::string TableManager::GetLocaleText(std::string_view key) {
    const auto* text = Table::Locale.TryGetLocaleByAliasId(key);
    // An entry with an empty value counts as untranslated and gives way to the fallback. A key
    // that neither table knows is returned as it is.
    if (text && !text->Value.empty()) return text->Value;
    const auto* fallback = Table::FallbackLocale.TryGetLocaleByAliasId(key);
    return fallback ? fallback->Value : std::string(key);
}

std::string TableManager::GetConstString(std::string_view name) {
    const auto* row = Table::Const.TryGetConstById(name);
    return row ? row->Value : std::string();
}

int TableManager::GetConstInt(std::string_view name, int otherwise) {
    const auto* row = FindConst(name, std::to_string(otherwise));
    // The default stands in only for a missing row; a value that is no number reads as 0.
    return row ? Parsing::ParseIntOrZero(row->Value) : otherwise;
}

float TableManager::GetConstFloat(std::string_view name, float otherwise) {
    const auto* row = FindConst(name, fmt::to_string(otherwise));
    if (!row) return otherwise;
    // Unlike GetConstInt, this gives the default for unreadable text too, but 0 for an empty
    // value.
    if (row->Value.empty()) return 0;
    const auto number = Text::ParseFloat(row->Value);
    if (!number) Log::Error("constant {}: expected a number, found \"{}\"", name, row->Value);
    return number.value_or(otherwise);
}

std::optional<std::vector<int>> TableManager::GetConstIntArray(std::string_view name, bool isLogged) {
    const auto* row = isLogged ? FindConst(name, "no list") : Table::Const.TryGetConstById(name);
    return row ? std::optional(Parsing::ParseIntArray(row->Value)) : std::nullopt;
}

int TableManager::CalculateScore(ScoreKind kind, int count, int combo) {
    const Table::IngameScoreTable& table = Table::IngameScore;
    const auto* row = table.TryGetScoreTypeByKind(kind);
    if (!row) return 0;
    const auto withBonus = [&](int64_t percent, int64_t comboPercent) {
        // Multiplies in 64 bits and divides last, so that only the end result is cut to a whole
        // number. A Score of 50 with 20 and 10 percent gives 50 * 120 * 110 / 10000 = 66.
        return int(row->Score * (percent + 100) * (comboPercent + 100) / 10'000);
    };
    switch (kind) {
    case ScoreKind::LastBonus: return withBonus(table.GetLastBonusConstant(count), 0);
    case ScoreKind::GimmickBlock: return withBonus(table.GetGimmickConstant(count), table.GetComboConstant(combo));
    case ScoreKind::NormalBlock:
    case ScoreKind::SpecialNormalBlock:
        return withBonus(table.GetNormalBlockConstant(count), table.GetComboConstant(combo));
    // A kind without a case scores 0 even if it has a row.
    default: return 0;
    }
}

void TableManager::AddTableVerificationResult(std::string message) {
    // Logged first, since the move below empties the message.
    Log::Warning("{}", message);
    listTableVerificationResult.push_back(std::move(message));
}
