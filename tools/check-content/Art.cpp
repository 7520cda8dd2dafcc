/*
 * Checks that the sprites and effects which the content names are there. CheckEffects looks up
 * what the parts of each effect name and then loads the effects and the skins of the animals as
 * templates; CheckPlaces looks for sprites at any depth of the place files. A missing one is
 * logged and the check goes on.
 */
#include "engine/animation/FigureData.h"
#include "engine/base/Json.h"
#include "engine/base/Log.h"
#include "engine/content/Content.h"
#include "engine/render/Atlas.h"
#include "engine/scene/Template.h"
#include "tools/check-content/Checks.h"

using std::filesystem::path;

namespace {
void ExpectSprite(std::string_view name, const path& user) {
    if (!FindSprite(name)) Log::Error("{}: expected a sprite {}, found none", AddressOf(user), name);
}

void CheckPart(const Json& part, const path& effect) {
    std::vector<Json> sprites = part["sprite"].Items();
    // A part names one sprite or a list of them; the single one becomes a list of one.
    if (part["sprite"].IsText()) sprites = {part["sprite"]};
    for (const Json& sprite : sprites) {
        const std::string name(sprite.AsText());
        if (name.starts_with('$')) continue; // Handed over by the game.
        // A bare name is looked for under Effects: spark becomes Effects/spark, while Common/spark
        // stays.
        ExpectSprite(name.find('/') == std::string::npos ? "Effects/" + name : name, effect);
    }
    const std::string other(part["use"].AsText());
    // The other effect must lie in the same folder.
    if (!other.empty() && !std::filesystem::exists(effect.parent_path() / (other + ".effect")))
        Log::Error("{}: expected an effect {}, found none", AddressOf(effect), other);
}

void CheckSpritesBelow(const Json& json, const path& user) {
    if (json.IsObject() && json["sprite"].IsText()) ExpectSprite(json["sprite"].AsText(), user);
    for (const Json& item : json.Items()) CheckSpritesBelow(item, user);
    for (const auto& member : json.Members()) CheckSpritesBelow(member.value, user);
}
}

void CheckEffects() {
    for (const path& effect : PackFiles("Fx", ".effect"))
        for (const Json& part : ReadJson(effect)["parts"].Items()) CheckPart(part, effect);
    // The results are dropped, as only the loading is being tried.
    for (const path& effect : PackFiles("Fx", ".effect")) Content::Load<Template>(AddressOf(effect));
    for (const std::string& skin : FigureData::Animals()->SkinNames()) Content::Load<Template>("Character/" + skin);
}

void CheckPlaces() {
    constexpr std::string_view map = "zone_";
    for (const path& place : PackFiles("Zone", ".json")) {
        CheckSpritesBelow(ReadJson(place), place);
        const std::string name = place.stem().string(); // The lobby makes a template of each map.
        // The file zone_3 is loaded as Zone/3.
        if (name.starts_with(map)) Content::Load<Template>("Zone/" + name.substr(map.size()));
    }
}
