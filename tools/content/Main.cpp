// build_content PROJECT PACKS: turns the project's content/ into packs, which the game loads by address. The art must
// be drawn and the sounds made before.
#include "engine/base/Files.h"
#include "engine/base/Json.h"
#include "engine/base/JsonRecord.h"
#include "tools/content/Atlases.h"
#include "tools/content/Credits.h"
#include "tools/content/Fonts.h"
#include "tools/content/Texts.h"
#include "tools/content/Workshop.h"
#include <fmt/format.h>
#include <map>

using std::filesystem::path;

namespace {
// Looks only at the folder itself, not at those below. A missing folder gives an empty list, as
// its error goes into the variable instead of being thrown.
Workshop::Paths FilesIn(const path& folder, std::string_view extension = "") {
    Workshop::Paths files;
    std::error_code missing; // A folder may be.
    for (const auto& entry : std::filesystem::directory_iterator(folder, missing))
        if (entry.is_regular_file() && (extension.empty() || entry.path().extension() == extension))
            files.push_back(entry.path());
    // Directories are listed in no certain order, and Workshop hashes sources in the order given.
    // Unsorted, the same files could look changed and be packed again.
    std::ranges::sort(files);
    return files;
}
// Unlike FilesIn, this throws if the folder is missing.
Workshop::Paths FoldersIn(const path& folder) {
    Workshop::Paths folders;
    for (const auto& entry : std::filesystem::directory_iterator(folder))
        if (entry.is_directory()) folders.push_back(entry.path());
    std::ranges::sort(folders);
    return folders;
}
Json ReadJson(const path& file) {
    return Json::Parse(Files::Read(file).Text());
}

// "Scenes/Scene_Shop", or all whose names begin alike: "Scenes/Stage_*".
Workshop::Paths FindDrawings(const path& drawings, const path& name) {
    const std::string beginning = name.filename();
    // Whether this one file exists isn't checked here: if it is missing, its job fails in Finish
    // when the file's size is asked for, and the other jobs go on.
    if (!beginning.ends_with('*')) return {drawings / path(name).concat(".png")};
    Workshop::Paths found = FilesIn(drawings / name.parent_path(), ".png");
    // For "Scenes/Stage_*" the beginning is "Stage_*". Without its star, "Stage_" keeps
    // Stage_01.png and drops Scene_Shop.png.
    std::erase_if(found, [&](const path& png) {
        return !png.filename().string().starts_with(beginning.substr(0, beginning.size() - 1));
    });
    return found;
}

// Large pictures that are shown alone have a texture of their own, and no place in an atlas.
std::map<std::string, std::set<std::string>> AddPictures(Workshop& workshop, const path& content) {
    // Folder of drawings → names of those that the folder's atlas leaves out.
    // Scenes/Scene_Shop.png puts "Scene_Shop" under "Scenes".
    std::map<std::string, std::set<std::string>> apart;
    for (const auto& category : ReadJson(content / "pictures.json").Members())
        for (const Json& name : category.value.Items())
            for (const path& png : FindDrawings(content / "art/out", name.AsText())) {
                // The work runs only in Finish, long after this loop, so it holds its own copy of
                // the path.
                workshop.Add(fmt::format("{}/{}.texture", category.name, png.stem().string()), {png},
                             [png](const path& pack) { WritePicture(png, pack); });
                if (category.name != "Tex_Album") // The photographs are also the cards of the zones.
                    apart[png.parent_path().filename()].insert(png.stem());
            }
    return apart;
}

void AddArt(Workshop& workshop, const path& content) {
    // Has to come before the atlases, which need to know what to leave out.
    auto apart = AddPictures(workshop, content);
    for (const path& drawings : FoldersIn(content / "art/out")) {
        const std::string atlas = drawings.filename();
        if (!std::filesystem::exists(drawings / "atlas.json")) continue;
        // The sources include atlas.json itself, so a change of the settings makes the atlas
        // again, too. A folder without pictures of their own gets an empty set from apart.
        workshop.Add(fmt::format("Atlas/{}.atlas", atlas), FilesIn(drawings),
                     [drawings, without = apart[atlas]](const path& pack) { WriteAtlas(drawings, without, pack); });
    }
    for (const path& effect : FilesIn(content / "art/effects", ".json"))
        workshop.AddCopy(fmt::format("Fx/{}.effect", effect.stem().string()), effect);
    for (const path& figures : FilesIn(content / "art/figures", ".json")) {
        const std::string name = figures.stem();
        // Decides the address: zone_3.json becomes Zone/zone_3.json, while a figure with another
        // beginning goes to Character/.
        const bool isPlace = name.starts_with("zone_") || name == "title";
        workshop.AddCopy(fmt::format("{}/{}.json", isPlace ? "Zone" : "Character", name), figures);
    }
    workshop.AddCopy("icon.png", content / "art/out/icon.png");
}

void AddSounds(Workshop& workshop, const path& content) {
    for (const auto& sound : ReadJson(content / "sound/out/sounds.json").Members()) {
        const Json loop = sound.value["loop"];
        // Both are needed: music whose loop is absent or null goes to SoundSfx, and so does a
        // looping sound of another kind.
        const bool isMusic = sound.value["kind"].AsText() == "music" && loop && !loop.IsNull(); // Jingles are effects.
        workshop.AddCopy(fmt::format("{}/{}.ogg", isMusic ? "SoundBgm" : "SoundSfx", sound.name),
                         content / "sound/out" / sound.value["file"].AsText());
    }
}

// First come the fonts listed in fonts.json, which are cut down, then those that only the files in
// Font/ name, which are copied whole. An address made in the first step is skipped in the second,
// so that no two jobs write the same file.
void AddFontFiles(Workshop& workshop, const path& content) {
    auto texts = FilesIn(content / "Texts", ".csv");
    texts.push_back(content / "Locale/BuiltInLocale.csv");
    std::set<std::string> names, made;
    for (const auto& member : ReadJson(content / "fonts.json").Members()) {
        FontPart part;
        ReadRecord(member.value, FontPart::StaticType(), &part);
        const path font = FindFont(content, part.from);
        auto sources = texts;
        // A new font file or other settings must make the pack again, so both count as sources.
        // The work still gets only texts, since letters are to be gathered from the tables alone.
        sources.insert(sources.end(), {font, content / "fonts.json"});
        workshop.Add("Font/" + std::string(member.name), sources,
                     [part, font, texts](const path& pack) { WriteFontPart(part, font, texts, pack); });
        made.emplace(member.name);
    }
    for (const path& font : FilesIn(content / "Font", ".json"))
        for (const auto& style : ReadJson(font).Members())
            for (const Json& face : style.value.Items())
                if (const Json file = face["file"]) names.emplace(file.AsText()); // Others are made of sprites.
    // A set, as several faces may name one file, which needs one copy.
    for (const std::string& name : names)
        if (!made.contains(name)) workshop.AddCopy("Font/" + name, FindFont(content, name));
}

void AddTexts(Workshop& workshop, const path& content) {
    const auto sources = FilesIn(content / "Texts", ".csv");
    // Each language depends on all the tables, so an edit in one of them makes every language
    // again. A table with a wrong first line throws here, before any pack is made.
    for (const std::string& language : FindLanguages(sources))
        workshop.Add(fmt::format("Locale/{}.csv", language), sources,
                     [sources, language](const path& pack) { WriteTexts(sources, language, pack); });
}

// The extension tells the game what a file is.
std::string KindOf(const std::string& category, const path& source) {
    // The category is the top folder's name, however deep the file lies: Popup/PopupGift.json
    // becomes Popup/PopupGift.template, but a .json below Table or a folder beginning with Level
    // keeps its extension.
    if (source.extension() != ".json") return source.extension();
    if (category == "Font") return ".font";
    if (category == "Material") return ".material";
    if (category.starts_with("Level") || category == "Table") return ".json";
    return ".template";
}

// Addresses are relative to the given folder, so rules/out/Table/A.json becomes Table/A.json, as
// if it lay in content/. Files directly in the given folder, such as fonts.json, aren't copied.
void AddFolders(Workshop& workshop, const path& content) {
    const std::set<std::string> sources{"art", "sound", "rules", "Stages", "Texts"}; // Of what is made elsewhere.
    for (const path& folder : FoldersIn(content)) {
        const std::string category = folder.filename();
        if (sources.contains(category)) continue;
        for (const auto& entry : std::filesystem::recursive_directory_iterator(folder))
            if (const path& source = entry.path(); entry.is_regular_file() && source.extension() != ".md")
                workshop.AddCopy(source.lexically_relative(content).replace_extension(KindOf(category, source)),
                                 source);
    }
}
}

// The Add functions only list jobs, and Finish runs them. The exit code is 2 for wrong arguments,
// 1 if a job failed or something threw, else 0.
int main(int count, char** arguments) try {
    if (count != 3) {
        fmt::print(stderr, "expected: build_content PROJECT PACKS\n");
        return 2;
    }
    const path project = arguments[1], content = project / "content";
    // The names, sizes and times of these five files go into the state of every pack, so saving
    // one of them makes all packs again.
    Workshop workshop(arguments[2], {project / "tools/content/Atlases.cpp", project / "tools/content/Fonts.cpp",
                                     project / "tools/content/Packing.cpp", project / "tools/content/Texts.cpp",
                                     project / "src/engine/content/AtlasFile.cpp"});
    AddArt(workshop, content);
    AddSounds(workshop, content);
    AddFontFiles(workshop, content);
    AddTexts(workshop, content);
    AddFolders(workshop, content);
    AddFolders(workshop, content / "rules/out"); // Files that follow rules: tables, maps.
    workshop.Add("credits.txt", CreditSources(content), [content](const path& pack) { WriteCredits(content, pack); });
    // Must come after the last Add: Finish deletes files in the packs' folder that belong to no
    // job.
    return workshop.Finish() ? 0 : 1;
} catch (const std::exception& error) {
    fmt::print(stderr, "{}\n", error.what());
    return 1;
}
