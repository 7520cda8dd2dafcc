// Makes templates content like any other: `<address>.template` holds the text of one.
#include "engine/content/AssetKind.h"
#include "engine/content/Content.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Template.h"

namespace {
const AssetKind templates(Template::StaticType(), ".template",
                          [](const AssetFile& file) { return Template::Read(file.bytes.Text(), file.path.string()); });

std::shared_ptr<Asset> FindAsset(std::string_view className, std::string_view address) {
    const TypeInfo* type = Reflection::Find(className);
    return type ? Content::Load(*type, address).Any() : nullptr;
}

std::vector<SceneObject*> MakeScene(std::string_view name) {
    const AssetRef<Template> found = Content::Load<Template>(name);
    return found ? std::vector{Instantiate(found->Root())} : std::vector<SceneObject*>();
}

[[maybe_unused]] const bool isSet = [] {
    Templates::SetAssetFinder(FindAsset);
    Scenes::SetMaker(MakeScene);
    return true;
}();
}
