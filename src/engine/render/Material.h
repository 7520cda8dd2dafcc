// How pictures are changed when they are drawn. Shared: a change affects all its users.
#pragma once
#include "engine/base/Reflect.h"
#include "engine/render/Look.h"

class Json;

class Material : public Asset {
public:
    explicit Material(std::string_view shader = "Normal");
    explicit Material(const Json& json);
    std::shared_ptr<Material> Copy() const;

    // Normal, Glow, Disabled, Grey, Dim, Locked, Silhouette or Outline. Sets all values to those it begins with; an
    // unknown one is logged and changes nothing.
    void SetShader(std::string_view name);

    // Values by name, as the members of Look are called. Other names change nothing.
    void SetFloat(std::string_view name, float value);
    void SetColor(std::string_view name, Color value);
    Color GetColor(std::string_view name) const;

    int renderQueue = 3000;
    const Look* GetLook() const { return &look_; }

private:
    std::string shader_ = "Normal";
    Look look_;

    DESCRIBE(Material, Asset, renderQueue)
};
