// Finds what would fail silently in the game: damaged or unreadable assets, templates with unknown names, and sprites,
// effects and sounds that nobody drew or made. Every line that loading logs is a fault.
#include "engine/base/Json.h"
#include "engine/base/Log.h"
#include "engine/content/AssetKind.h"
#include "engine/content/AtlasFile.h"
#include "engine/content/Content.h"
#include "tools/check-content/Checks.h"

using std::filesystem::path;

// Searches the folder and all folders below it; an empty name means the whole content folder. The
// extension needs its dot, as path::extension() gives it. Sorting makes the order the same on each
// run, since a directory iterator promises none.
std::vector<path> PackFiles(std::string_view folder, std::string_view extension) {
    std::vector<path> files;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(Content::Folder() / folder))
        if (entry.path().extension() == extension) files.push_back(entry.path());
    std::ranges::sort(files);
    return files;
}

// Turns a file into the address that Content::Load takes: Guide/Message.template in the content
// folder becomes Guide/Message.
std::string AddressOf(const path& file) {
    return path(file).replace_extension().lexically_relative(Content::Folder()).string();
}

Json ReadJson(const path& file) {
    return Json::TryParse(Files::Read(file).Text(), file.string());
}

namespace {
// The loaded assets are not looked at: what counts is what gets logged meanwhile, which main
// collects. An empty extension would match files that have none, so such kinds are skipped.
void LoadEverything() {
    for (const AssetKind* kind : AssetKind::All())
        if (!kind->extension.empty())
            for (const path& file : PackFiles("", kind->extension)) Content::Load(*kind->type, AddressOf(file));
    for (const path& file : PackFiles("", ".pixels")) ReadPixels(file);
}
}

int main() {
    std::set<std::string> faults;
    const auto before = Log::Redirect([&](Log::Level level, std::string_view line) {
        if (level != Log::Level::Info) faults.emplace(line);
    });
    // Each check has its own try, so an exception ends that check alone and becomes a fault beside
    // the logged ones.
    for (const std::function<void()>& check :
         std::initializer_list<std::function<void()>>{LoadEverything, CheckEffects, CheckPlaces, CheckTemplates,
                                                      CheckTexts, CheckTables, CheckLessons, CheckRoom})
        try {
            check();
        } catch (const std::exception& error) {
            faults.emplace(error.what());
        }
    Log::Redirect(before);
    for (const std::string& fault : faults) fmt::print("{}\n", fault);
    fmt::print("{} faults in the content of {}\n", faults.size(), Content::Folder().string());
    return faults.empty() ? 0 : 1;
}
