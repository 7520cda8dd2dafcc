// Lets renderers show inside or outside of a sprite, by its alpha. See Renderer::mask.
#pragma once
#include "engine/render/Drawable.h"
#include "engine/render/Sprite.h"
#include "engine/scene/Component.h"

class SpriteMask : public Component, public Drawable {
public:
    AssetRef<Sprite> sprite;
    // Which rendering layers it counts for. Renderers are in all of them, so only 0 makes a difference.
    unsigned renderingLayers = ~0u;

    void OnShown() override;
    void OnHidden() override;
    void Draw(DrawList& list) override;

    DESCRIBE(SpriteMask, Component, sprite, renderingLayers)
};
