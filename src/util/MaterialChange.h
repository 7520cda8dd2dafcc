// Marks a light effect: its material, which all light effects of its kind share, is toned down when the player wants
// fewer flashes.
#pragma once
#include "engine/render/SpriteRenderer.h"

class MaterialChange : public Component {
public:
    Ref<SpriteRenderer> Renderer;
    std::string colorValue; // of the material
    float DefaultR = 1, DefaultG = 1, DefaultB = 1, DefaultA = 1;

    void ApplyLightEffect() const;
    static float GetStrength(); // of all that shines
    DESCRIBE(MaterialChange, Component, Renderer, colorValue, DefaultR, DefaultG, DefaultB, DefaultA)
};
