/*
 * Adds the shape of a sprite to the draw list as a mask, from when it is shown until it is hidden.
 */
#include "engine/render/SpriteMask.h"
#include "engine/render/DrawList.h"
#include "engine/render/Texture.h"

DESCRIBED(SpriteMask)

void SpriteMask::OnShown() {
    StartDrawing(*GetObject());
}

void SpriteMask::OnHidden() {
    StopDrawing();
}

void SpriteMask::Draw(DrawList& list) {
    if (!sprite || !renderingLayers) return;
    const Rect box = sprite->PlainBox();
    const Matrix& toWorld = GetObject()->ToWorld();
    if (!list.CanSee(toWorld, sprite->WithPad(box))) return;

    // Kept between calls to save allocations, so it has to be emptied first.
    static std::vector<Vertex> corners;
    corners.clear();
    SpriteShape().AddTo(corners, *sprite, box, Vertex::Premultiplied(Color::White));
    list.AddMask(sprite->texture.Get(), toWorld, corners, isSolid);
}
