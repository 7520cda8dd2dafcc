/*
 * Skips a sprite whose padded box is out of sight, and otherwise hands it to the draw list as
 * coloured quads.
 */
#include "engine/render/SpriteRenderer.h"
#include "engine/render/Texture.h"

DESCRIBED(SpriteRenderer)

Rect SpriteRenderer::Box() const {
    // A plain sprite keeps its own size and pivot; other fills centre `size` on the object.
    if (fill == SpriteFill::Plain) return sprite->PlainBox();
    return {-size.x / 2, -size.y / 2, size.x, size.y};
}

void SpriteRenderer::Draw(DrawList& list) {
    if (!sprite || color.a <= 0) return;
    const Rect box = Box();
    const Matrix& toWorld = GetObject()->ToWorld();
    if (!list.CanSee(toWorld, sprite->WithPad(box))) return;

    static std::vector<Vertex> corners;
    corners.clear();
    const SpriteShape shape{.fill = fill, .flipX = flipX, .flipY = flipY};
    shape.AddTo(corners, *sprite, box, Vertex::Premultiplied(color));
    list.AddQuads(Order(), State(sprite->texture.Get()), toWorld, corners);
}
