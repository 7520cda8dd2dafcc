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
    std::vector<Vertex> corners;
    SpriteShape().AddTo(corners, *sprite, sprite->PlainBox(), Vertex::Premultiplied(Color::White));
    list.AddMask(sprite->texture.Get(), GetObject()->ToWorld(), corners);
}
