// Finds what would fail silently in the game: damaged or unreadable assets, templates with unknown names, and sprites,
// effects and sounds that nobody drew or made. Every line that loading logs is a fault.
#include "engine/base/Json.h"
#include "engine/base/Log.h"
#include "engine/content/AssetKind.h"
#include "engine/content/AtlasFile.h"
#include "engine/content/Content.h"
#include "engine/render/Atlas.h"
#include <set>

using std::filesystem::path;

namespace {
std::vector<path> PackFiles(std::string_view folder, std::string_view extension) {
    std::vector<path> files;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(Content::Folder() / folder))
        if (entry.path().extension() == extension) files.push_back(entry.path());
    std::sort(files.begin(), files.end());
    return files;
}
std::string AddressOf(const path& file) {
    return path(file).replace_extension().lexically_relative(Content::Folder()).string();
}
Json ReadJson(const path& file) {
    return Json::TryParse(Files::Read(file).Text(), file.string());
}

void LoadEverything() {
    for (const AssetKind* kind : AssetKind::All())
        if (!kind->extension.empty())
            for (const path& file : PackFiles("", kind->extension)) Content::Load(*kind->type, AddressOf(file));
    for (const path& file : PackFiles("", ".pixels")) ReadPixels(file);
}

void ExpectSprite(std::string_view name, const path& user) {
    if (!FindSprite(name)) Log::Error("{}: expected a sprite {}, found none", AddressOf(user), name);
}

void CheckEffects() {
    for (const path& file : PackFiles("Fx", ".effect"))
        for (const Json& part : ReadJson(file)["parts"].Items()) {
            std::vector<Json> sprites = part["sprite"].Items();
            if (part["sprite"].IsText()) sprites = {part["sprite"]};
            for (const Json& sprite : sprites) {
                const std::string name(sprite.AsText());
                if (name.starts_with('$')) continue; // handed over by the game
                ExpectSprite(name.find('/') == std::string::npos ? "Effects/" + name : name, file);
            }
            const std::string other(part["use"].AsText());
            if (!other.empty() && !std::filesystem::exists(file.parent_path() / (other + ".effect")))
                Log::Error("{}: expected an effect {}, found none", AddressOf(file), other);
        }
}

void CheckSpritesBelow(const Json& json, const path& user) {
    if (json.IsObject() && json["sprite"].IsText()) ExpectSprite(json["sprite"].AsText(), user);
    for (const Json& item : json.Items()) CheckSpritesBelow(item, user);
    for (const auto& member : json.Members()) CheckSpritesBelow(member.value, user);
}
void CheckPlaces() {
    for (const path& file : PackFiles("Zone", ".json")) CheckSpritesBelow(ReadJson(file), file);
}
}

int main() {
    std::set<std::string> faults;
    const auto before = Log::Redirect([&](Log::Level level, std::string_view line) {
        if (level != Log::Level::Info) faults.emplace(line);
    });
    for (const auto check : {LoadEverything, CheckEffects, CheckPlaces}) try {
            check();
        } catch (const std::exception& error) {
            faults.emplace(error.what());
        }
    Log::Redirect(before);
    for (const std::string& fault : faults) fmt::print("{}\n", fault);
    fmt::print("{} faults in the content of {}\n", faults.size(), Content::Folder().string());
    return faults.empty() ? 0 : 1;
}
