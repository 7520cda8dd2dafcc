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
    bool isSolid = false; // The sprite is opaque all over, and never turned: what lies within it is drawn faster.

    void OnShown() override;
    void OnHidden() override;
    void Draw(DrawList& list) override;

    DESCRIBE(SpriteMask, Component, sprite, renderingLayers, isSolid)
};
