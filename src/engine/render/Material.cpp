/*
 * Keeps a table of named looks and lets a material start from one of them and then differ from it
 * in single values. SetShader copies the table's look into the material, so later changes leave
 * the table as it was. Values are found by name through the reflected fields of Look, the same
 * description by which a material file is read.
 */
#include "engine/render/Material.h"
#include "engine/base/JsonRecord.h"
#include "engine/base/Log.h"
#include "engine/content/AssetKind.h"
#include <map>

DESCRIBED(Material)

namespace {
constexpr Color Plum = Color::FromRgb(0x43284f), Paper = Color::FromRgb(0xe2dcee), Dusk = Color::FromRgb(0x9a84d0);

const std::map<std::string_view, Look>& Shaders() {
    static const std::map<std::string_view, Look> shaders{
        {"Normal", {}},
        {"Glow", {.glow = 1}},
        {"Disabled", {.grey = 1, .cover = Paper.WithAlpha(0.35f)}},
        {"Grey", {.grey = 1, .cover = Dusk.WithAlpha(0.2f)}},
        {"Dim", {.grey = 0.6f, .cover = Plum.WithAlpha(0.5f)}},
        {"Locked", {.grey = 1, .cover = Plum.WithAlpha(0.65f)}},
        {"Silhouette", {.cover = Plum}},
        {"Outline", {.outlineWidth = 3}},
    };
    return shaders;
}

// The member of a look that has this name and kind.
void* Find(Look& look, std::string_view name, ValueKind kind) {
    // The kind has to match because the callers cast blindly: Float to float, Floats to Color. A
    // wrong kind gives null, just as an unknown name does.
    const FieldInfo* field = Look::StaticType().FindField(name);
    return field && field->value->kind == kind ? field->In(&look) : nullptr;
}

// Material/<name>.material: "shader" and any of the values that are to differ from it.
const AssetKind materials(Material::StaticType(), ".material", [](const AssetFile& file) {
    return std::make_shared<Material>(Json::Parse(file.bytes.Text()));
});
}

Material::Material(std::string_view shader) {
    SetShader(shader);
}

Material::Material(const Json& json) : Material(json["shader"].AsText("Normal")) {
    // The shader is already set at this point. SetShader replaces the whole look, so setting it
    // after these reads would wipe out the file's own values.
    ReadRecord(json, StaticType(), this);
    ReadRecord(json, Look::StaticType(), &look_);
}

std::shared_ptr<Material> Material::Copy() const {
    auto copy = std::make_shared<Material>();
    copy->Name = Name;
    copy->renderQueue = renderQueue;
    copy->shader_ = shader_, copy->look_ = look_;
    return copy;
}

void Material::SetShader(std::string_view name) {
    const auto found = Shaders().find(name);
    if (found == Shaders().end()) return Log::Warning("'{}' is no shader; kept {}", name, shader_);
    shader_ = name;
    look_ = found->second;
}

void Material::SetFloat(std::string_view name, float value) {
    if (void* member = Find(look_, name, ValueKind::Float)) *static_cast<float*>(member) = value;
}

void Material::SetColor(std::string_view name, Color value) {
    if (void* member = Find(look_, name, ValueKind::Floats)) *static_cast<Color*>(member) = value;
}

Color Material::GetColor(std::string_view name) const {
    // Find wants a look that it may change, so it searches a copy. The colour is returned by value
    // because the copy ends with this call.
    Look look = look_;
    const void* member = Find(look, name, ValueKind::Floats);
    return member ? *static_cast<const Color*>(member) : Color::White;
}
