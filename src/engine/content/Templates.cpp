// Makes templates content like any other: `<address>.template` holds the text of one.
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/content/AssetKind.h"
#include "engine/content/Content.h"
#include "engine/content/TextAsset.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Template.h"

namespace {
const AssetKind templates(Template::StaticType(), ".template",
                          [](const AssetFile& file) { return Template::Read(file.bytes.Text(), file.path.string()); });

// A class name that reflection does not know gives null without a line in the log here.
std::shared_ptr<Asset> FindAsset(std::string_view className, std::string_view address) {
    const TypeInfo* type = Reflection::Find(className);
    return type ? Content::Load(*type, address).Any() : nullptr;
}

using Colors = std::map<std::string, Color, std::less<>>;

Colors ReadColors() { // "Name,#RRGGBB" in each line.
    Colors colors;
    const AssetRef<TextAsset> text = Content::Load<TextAsset>("kit/Colors");
    // A missing text counts as empty and gives no colours. Empty lines are skipped quietly, and of
    // two lines with one name the later wins.
    for (const std::string& line : Text::Split(text ? text->Text() : "", "\n")) {
        const auto [name, value] = Text::Cut(line, ",");
        if (const auto color = Color::Parse(value))
            colors[std::string(name)] = *color;
        else if (!line.empty())
            Log::Error("kit/Colors: expected #RRGGBB, found \"{}\"", line);
    }
    return colors;
}

// The colours are read at the first call and kept for the whole run, even if the content folder
// changes.
std::optional<Color> FindColor(std::string_view text) { // "Ink", or "Ink 60%"
    static const auto& colors = *new Colors(ReadColors());
    const auto [name, percent] = Text::Cut(text, " ");
    const auto found = colors.find(name);
    if (found == colors.end()) return std::nullopt;
    // For "Ink 60%", atoi stops at the percent sign and gives 60, so alpha is 0.6.
    return percent.empty() ? found->second
                           : found->second.WithAlpha(float(std::atoi(std::string(percent).c_str())) / 100);
}

// The scene's name is the address of its template; if that can't be loaded, the scene has no
// objects.
std::vector<SceneObject*> MakeScene(std::string_view name) {
    const AssetRef<Template> found = Content::Load<Template>(name);
    return found ? std::vector{Instantiate(found->Root())} : std::vector<SceneObject*>();
}

// Runs before main and only hands over the functions; content is first read when one is called.
[[maybe_unused]] const bool isSet = [] {
    Templates::SetAssetFinder(FindAsset);
    Templates::SetColorFinder(FindColor);
    Scenes::SetMaker(MakeScene);
    return true;
}();
}
