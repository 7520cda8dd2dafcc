/*
 * Checks the game's tables twice over: as the game loads them, and as plain CSV rows whose columns
 * are known by name. CheckTables first runs frames until the tables are loaded, since the other
 * checks look things up in them. It then takes each row of each file through CheckRow, which finds
 * names of sprites, texts, sounds and effects by their columns, and gathers the characters that
 * rewards give. The checks of single tables come last. Findings go to the log, and no check stops
 * at its first one.
 */
#include "engine/base/Csv.h"
#include "engine/base/Files.h"
#include "engine/base/Json.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/content/Content.h"
#include "engine/content/TextAsset.h"
#include "engine/render/Atlas.h"
#include "engine/render/Texture.h"
#include "engine/scene/Frame.h"
#include "rules/shop/ShopPackageDisplay.h"
#include "tables/AllTables.h"
#include "tables/Character.h"
#include "tables/CharacterAbility.h"
#include "tables/FX.h"
#include "tables/IngameStage.h"
#include "tables/Locale.h"
#include "tables/Shop.h"
#include "tables/ShopPopupGroup.h"
#include "tables/Sound.h"
#include "tables/TableManager.h"
#include "tables/Words.h"
#include "tables/Zone.h"
#include "tools/check-content/Checks.h"
#include "util/AssetPaths.h"
#include <map>

using std::filesystem::path;

namespace {
using Row = std::map<std::string, std::string>; // By column.

// The first row names the columns. A row with fewer fields simply lacks the last columns, which is
// why callers ask contains() first; fields beyond the last column are dropped. The bytes stay in a
// variable of their own because rest is only a view of them.
std::vector<Row> ReadTable(const path& file) {
    const Bytes bytes = Files::Read(file);
    std::string_view rest = bytes.Text();
    const auto columns = TakeCsvRow(rest);
    std::vector<Row> rows;
    while (!rest.empty()) {
        const auto fields = TakeCsvRow(rest);
        Row& row = rows.emplace_back();
        for (size_t i = 0; i < std::min(columns.size(), fields.size()); ++i) row[columns[i]] = fields[i];
    }
    return rows;
}

// Columns of sprites, each with the column of their atlas.
const std::map<std::string, std::string> SpriteColumns = {{"Icon", "Atlas"},
                                                          {"Sprite", "Atlas"},
                                                          {"Image", "ImageAtlas"},
                                                          {"DecoIcon", "DecoAtlas"},
                                                          {"ItemIcon", "ItemAtlas"},
                                                          {"ItemIcon2", "ItemAtlas2"},
                                                          {"IconName", "AtlasName"},
                                                          {"TitleName", "TitleAtlas"},
                                                          {"BodName", "BodAtlas"},
                                                          {"DecoName", "DecoAtlas"},
                                                          {"Thumbnail", "ThumbnailAtlas"},
                                                          {"ConfirmImg", "ConfirmImgAtlas"},
                                                          {"SingleInBodName", "SingleInBodAtlas"}};

// Columns of rewards: what kind, and which of them.
constexpr std::pair<const char*, const char*> RewardColumns[] = {{"DataGroupType", "RewardId"},
                                                                 {"DataGroupType", "TargetId"},
                                                                 {"DataGroupType", "ItemId"},
                                                                 {"RewardDataGroupType", "RewardID"},
                                                                 {"FreeRewardDataGroupType", "FreeRewardId"},
                                                                 {"PayRewardDataGroupType", "PayRewardId"}};

// A character can be had in three ways: from the start by its AcquireType, through a row of
// CharacterGet, or as a reward in some table. The given ids are texts as they stand in the CSV
// files, hence to_string.
void CheckWaysToCharacters(const std::set<std::string>& given) {
    for (const auto* row : Table::Character.ActiveCharacters) {
        const bool isThere =
            row->AcquireType == GetType::Default || Table::CharacterGet.TryGetCharacterGetByGroupId(row->Id);
        if (!isThere && !given.contains(std::to_string(row->Id)))
            Log::Error("Character {}: no reward brings it", row->Id);
    }
}

void CheckAbilities() {
    for (const auto& [id, row] : Table::CharacterAbility.GetRows())
        if (!FindSprite("Icons/" + row.Icon)) Log::Error("CharacterAbility {}: there is no icon {}", id, row.Icon);
}

// A card of the shop shows two goods large and three small, a chest all that it may hold.
void CheckCards() {
    // Compares what ShopPackageDisplay makes of a row with the row itself, so goods that it leaves
    // out are noticed. Inactive rows and other tabs are skipped.
    for (const auto& [id, row] : Table::Shop.GetRows()) {
        if (!row.IsActive || row.GetTab() != 1) continue;
        const ShopPackageDisplay card(row);
        // Four bonus goods therefore pass on a Daily card and are logged on another one.
        const size_t room = card.type == ShopPackageDisplay::PackageType::Daily ? 5 : 3;
        if (card.mainRewards.size() != row.MainProducts.size())
            Log::Error("Shop {}: its package holds {} of {} main products", id, card.mainRewards.size(),
                       row.MainProducts.size());
        if (card.mainRewards.size() > 2 || card.bonusRewards.size() > room)
            Log::Error("Shop {}: {} and {} goods are more than its card can show", id, card.mainRewards.size(),
                       card.bonusRewards.size());
    }
}

// A new zone opens with all of its stages, by day and by night.
void CheckStages() {
    // The loaded row does not matter here, as the path of the map follows from the id alone.
    for (const auto& [id, row] : Table::IngameStage.GetRows())
        if (const std::string map = AssetPathUtil::GetStageMapPath(id); !Content::Exists<TextAsset>(map))
            Log::Error("IngameStage {}: there is no map {}", id, map);
}

void CheckZones() {
    for (const auto& [id, row] : Table::Zone.GetRows()) {
        const path map = Content::Folder() / "Zone" / ("zone_" + row.PrefabName + ".json");
        // The numbers must be equal: a map with 9 places for 10 stages is logged, and so is one
        // with 11.
        if (const size_t places = ReadJson(map)["stages"].Items().size(); int(places) != row.GetStageCount())
            Log::Error("Zone {}: its map has places for {} of {} stages", id, places, row.GetStageCount());
        // A PrevZoneId of 0 means that no zone comes before this one, and its background is not
        // asked for.
        if (row.PrevZoneId && !Content::Exists<Texture>("Tex_IngameBg/Stage_" + row.Image))
            Log::Error("Zone {}: LANDS of art/sprites/Scenes.mjs has no {}", id, row.Image);
    }
}

// Their buttons stand beside each other.
void CheckOffers() {
    // Holds the icons of the rows so far. Of two rows with the same icon the later one is logged.
    std::set<std::string> icons;
    for (const auto& [id, row] : Table::ShopPopupGroup.GetRows()) {
        if (!FindSprite("Icons/" + row.HudIcon)) Log::Error("ShopPopupGroup {}: there is no icon {}", id, row.HudIcon);
        if (!icons.insert(row.HudIcon).second)
            Log::Error("ShopPopupGroup {}: another one has the icon {} too", id, row.HudIcon);
    }
}

// Long ones, and such with capital letters, are found in no name.
void CheckForbiddenParts() {
    // Each part is tried as if it were a name itself. If the search does not even find it there,
    // the row has no effect.
    for (const auto& [key, row] : Table::ForbiddenWordPart.GetRows())
        if (!Table::ForbiddenWordPart.HoldsForbiddenWord(row.Chat))
            Log::Error("ForbiddenWordPart {}: names may hold {} all the same", key, row.Chat);
}

// Needs a row with at least one column. Reading row[column] adds a missing column as an empty one;
// that does no harm, since empty names are passed over below and a map keeps references such as id
// valid when it grows.
void CheckRow(const std::string& table, Row& row) {
    // Without an Id column the row is named by its first column in alphabetical order, as the map
    // sorts them, not by the first in the file.
    const std::string& id = row.contains("Id") ? row["Id"] : row.begin()->second;
    const auto expect = [&](bool isThere, const std::string& column, std::string_view what) {
        if (!isThere) Log::Error("{} {}: {}: there is no {} {}", table, id, column, what, row[column]);
    };
    // A sprite counts only if the table also has its atlas column: Atlas "Icons" with Icon "Coin"
    // looks for "Icons/Coin". An empty sprite name means that the row shows none.
    for (const auto& [column, atlas] : SpriteColumns)
        if (row.contains(atlas) && !row[column].empty())
            expect(FindSprite(row[atlas] + "/" + row[column]) != nullptr, column, "sprite");
    for (const auto& [column, name] : Row(row)) {
        // A field can list several keys, parted by commas, and each is looked up by itself. Id is
        // left out, because an id may be written like a text key without having a text.
        for (const std::string& entry : Text::Split(name, ","))
            if (column != "Id" && IsTextKey(entry)) expect(Table::Locale.TryGetLocaleByAliasId(entry), column, "text");
        if (name.empty()) continue;
        // The sounds must be tried first: a column ending in "SFx" also ends in "Fx" and would
        // otherwise be looked up among the effects. For those, "Spark#FFAA00" is cut at 5 to
        // "Spark"; without a # the whole name is taken.
        if (column.ends_with("Sfx") || column.ends_with("SFx") || column == "Bgm")
            expect(Table::Sound.TryGetSoundById(name), column, "sound");
        else if (column.ends_with("Fx") || column.ends_with("Fx_33") || column == "FxName" || column == "FxFly")
            expect(Table::FX.TryGetFxByNameId(name.substr(0, name.find('#'))), column, "effect"); // Without its tint.
    }
}
}

void CheckTables() {
    // Loading goes on over several frames, so frames are run until no bundle is outstanding.
    // Before that, lookups in the tables would miss rows that exist.
    TableManager::LoadAllTables();
    while (TableManager::BundleLoadCount > 0) Frame::Run(false);
    TableManager::VerifyTables();
    std::set<std::string> givenCharacters;
    for (const Table::TableFile& table : Table::AllTables()) {
        // Ids need to differ within one table only, so the set starts empty for each.
        std::set<std::string> ids;
        for (Row& row : ReadTable(Content::Folder() / "Table" / (std::string(table.name) + ".csv"))) {
            if (row.contains("Id") && !ids.insert(row["Id"]).second)
                Log::Error("{} {}: another row has this id, too", table.name, row["Id"]);
            CheckRow(std::string(table.name), row);
            // The kind decides what the id means: RewardId 1003 is a character only where
            // DataGroupType is "Character". Several pairs share a kind column, as tables name
            // their id column differently.
            for (const auto& [kind, id] : RewardColumns)
                if (row.contains(id) && row[kind] == "Character") givenCharacters.insert(row[id]);
        }
    }
    // Only now, after the last table, is it known which characters no reward gives.
    CheckWaysToCharacters(givenCharacters);
    CheckCards();
    CheckStages();
    CheckZones();
    CheckAbilities();
    CheckOffers();
    CheckForbiddenParts();
}
