#include "engine/base/Json.h"
#include "engine/base/Log.h"
#include "engine/content/Content.h"
#include "engine/render/Atlas.h"
#include "engine/scene/Component.h"
#include "engine/scene/Template.h"
#include "tools/check-content/Checks.h"

namespace {
// Names that a screen gives to the parts it needs. What else refers to objects may well refer to none.
bool IsPartOfTheView(std::string_view field) {
    for (const std::string_view kind :
         {"label_", "obj_", "spr", "grid_", "trans_", "anchor_", "button_", "toggle_", "slider_", "panel_"})
        if (field.starts_with(kind)) return true;
    return false;
}

void GatherNames(const Json& json, std::set<std::string>& names);

void GatherNamesOfUsed(std::string_view address, std::set<std::string>& names) {
    const auto file = Content::Folder() / fmt::format("{}.template", address);
    if (std::filesystem::exists(file)) GatherNames(ReadJson(file), names); // those of effects have none
}

void GatherNames(const Json& json, std::set<std::string>& names) {
    for (const Json& item : json.Items()) GatherNames(item, names);
    for (const auto& member : json.Members()) {
        names.insert(member.name);
        if (member.name == "use" && member.value.IsText()) GatherNamesOfUsed(member.value.AsText(), names);
        GatherNames(member.value, names);
    }
}

void CheckParts(const SceneObject& object, const std::set<std::string>& written, std::string_view address) {
    for (const Component* component : object.Components())
        for (const FieldInfo& field : component->GetType().AllFields()) {
            if (field.value->kind != ValueKind::Object || !IsPartOfTheView(field.name)) continue;
            const bool isBound = static_cast<const Ref<Object>*>(field.In(component))->Get();
            if (!isBound && !written.contains(std::string(field.name)))
                Log::Error("{}: {}: {}.{}: expected an object of this name below it, or null where none is meant",
                           address, object.Path(), component->GetType().name, field.name);
        }
    for (const SceneObject* child : object.Children()) CheckParts(*child, written, address);
}

void CheckSprites(const SceneObject& object, std::string_view address) {
    for (const Component* component : object.Components())
        for (const FieldInfo& field : component->GetType().AllFields()) {
            if (field.value->kind != ValueKind::Text || field.name.find("prite") == std::string_view::npos) continue;
            const auto& name = *static_cast<const std::string*>(field.In(component));
            if (name.find('/') != std::string::npos && !FindSprite(name))
                Log::Error("{}: {}: expected a sprite {}, found none", address, object.Path(), name);
        }
    for (const SceneObject* child : object.Children()) CheckSprites(*child, address);
}
}

void CheckTemplates() {
    for (const auto& file : PackFiles("", ".template")) {
        const std::string address = AddressOf(file);
        const auto found = Content::Load<Template>(address);
        if (!found || !found->Root()) continue;
        std::set<std::string> written;
        GatherNames(ReadJson(file), written);
        CheckParts(*found->Root(), written, address);
        CheckSprites(*found->Root(), address);
    }
}
