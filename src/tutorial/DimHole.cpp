/*
 * Draws a sliced sprite as a mask, laid out at the size that the object's scale gives.
 */
#include "tutorial/DimHole.h"
#include "engine/render/DrawList.h"
#include "engine/render/Texture.h"

DESCRIBED(DimHole)

void DimHole::Draw(DrawList& list) {
    const Vector2 size = GetObject()->LocalScale().XY();
    // A size of zero must stop here, as the corners are divided by it below.
    if (!sprite || size.x <= 0 || size.y <= 0) return;
    std::vector<Vertex> corners;
    SpriteShape{.fill = SpriteFill::Sliced}.AddTo(corners, *sprite, {-size.x / 2, -size.y / 2, size.x, size.y},
                                                  Vertex::Premultiplied(Color::White));
    // ToWorld applies the scale again, so it is taken out first: at a width of 200, an x of 100
    // becomes 0.5.
    for (Vertex& corner : corners) corner.position = {corner.position.x / size.x, corner.position.y / size.y};
    list.AddMask(sprite->texture.Get(), GetObject()->ToWorld(), corners);
}
