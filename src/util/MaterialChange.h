// Marks a light effect: its material, which all light effects of its kind share, is toned down when the player wants
// fewer flashes.
#pragma once
#include "engine/render/SpriteRenderer.h"

class MaterialChange : public Component {
public:
    Ref<SpriteRenderer> renderer;
    std::string colorValue; // The material's colour.
    float defaultR = 1, defaultG = 1, defaultB = 1, defaultA = 1;

    void ApplyLightEffect() const;
    static float GetStrength(); // The strength of everything that shines.
    DESCRIBE(MaterialChange, Component, renderer, colorValue, defaultR, defaultG, defaultB, defaultA)
};
