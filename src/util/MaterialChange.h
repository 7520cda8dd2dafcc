// Marks a light effect: its material, which all light effects of its kind share, is toned down when the player wants
// fewer flashes.
#pragma once
#include "engine/render/SpriteRenderer.h"

class MaterialChange : public Component {
public:
    Ref<SpriteRenderer> Renderer;
    std::string colorValue; // of the material
    float DefalutR = 1, DefalutG = 1, DefalutB = 1, DefalutA = 1;

    void ApplyLightEffect() const;
    static float GetStrength(); // of all that shines
    DESCRIBE(MaterialChange, Component, Renderer, colorValue, DefalutR, DefalutG, DefalutB, DefalutA)
};
