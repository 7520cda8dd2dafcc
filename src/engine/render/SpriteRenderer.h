// Shows a sprite in the world. One unit of the sprite is one unit of its object's space.
#pragma once
#include "engine/render/Renderer.h"
#include "engine/render/Sprite.h"

class SpriteRenderer : public Renderer {
public:
    AssetRef<Sprite> sprite; // Empty: nothing is drawn.
    Color color = Color::White;
    SpriteFill fill = SpriteFill::Plain;
    Vector2 size; // Unused by SpriteFill::Plain.
    bool flipX = false, flipY = false;

    void Draw(DrawList& list) override;

    DESCRIBE(SpriteRenderer, Renderer, sprite, color, fill, size, flipX, flipY)

private:
    Rect Box() const;
};
