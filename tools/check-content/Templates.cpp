/*
 * Loads the templates and walks down their objects, looking for components whose text fields name
 * a sprite that doesn't exist. Fields are found through the type descriptions, so a new component
 * is covered without a change here.
 */
#include "engine/base/Log.h"
#include "engine/content/Content.h"
#include "engine/render/Atlas.h"
#include "engine/scene/Component.h"
#include "engine/scene/Template.h"
#include "tools/check-content/Checks.h"

namespace {
void CheckSprites(const SceneObject& object, std::string_view address) {
    for (const Component* component : object.Components())
        for (const FieldInfo& field : component->GetType().AllFields()) {
            // "prite" matches both "sprite" and "Sprite" in a field's name. The kind must be
            // tested before the cast below, which takes the field for a std::string.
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
        if (found && found->Root()) CheckSprites(*found->Root(), address);
    }
}
