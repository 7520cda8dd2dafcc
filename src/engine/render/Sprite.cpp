/*
 * Turns a sprite and a box into corners for drawing, four for each quad. AddTo picks the way of
 * filling and describes each part by its edges in the sprite and in the box; Painter cuts these to
 * the filled area, mirrors them and adds texture coordinates. The box stands for the visible
 * shape, and padding may reach beyond it. Sprites count y downwards and boxes upwards, so vertical
 * edges run from the top of the box to its bottom.
 */
#include "engine/render/Sprite.h"
#include "engine/render/Texture.h"

DESCRIBED(Sprite)

namespace {
// Parts of a sprite, in its own units with y down, put into boxes with y up.
class Painter {
public:
    Painter(std::vector<Vertex>& corners, const Sprite& sprite, const SpriteShape& shape, Rect box, uint32_t color)
        : corners_(corners), sprite_(sprite), shape_(shape), box_(box), color_(color) {}

    // The edges of a part are at `from` in the sprite and at `to` in the box.
    struct Edges {
        float from0, from1, to0, to1;
    };
    void Put(Edges x, Edges y) {
        // An empty part has to go before Cut, which divides by its length. The second test drops
        // parts that lie wholly outside the filled area.
        if (x.from0 >= x.from1 || y.from0 >= y.from1) return;
        const Rect& filled = sprite_.filled;
        Cut(x, filled.x, filled.Right());
        Cut(y, filled.y, filled.Top());
        if (x.from0 >= x.from1 || y.from0 >= y.from1) return;
        Add(x.to0, y.to0, x.from0, y.from0);
        Add(x.to1, y.to0, x.from1, y.from0);
        Add(x.to1, y.to1, x.from1, y.from1);
        Add(x.to0, y.to1, x.from0, y.from1);
    }

    // The part of a ring between two angles. The ring is in the outer half of the box.
    void PutArc(Edges x, Edges y, float from, float to) {
        constexpr float step = 6; // Degrees: few enough to look round.
        const Vector2 center{(x.to0 + x.to1) / 2, (y.to0 + y.to1) / 2};
        // The padding counts here, as the edges include it.
        const float radius = std::min(std::abs(x.to1 - x.to0), std::abs(y.to1 - y.to0)) / 2;
        const auto add = [&](float part, float degrees) {
            const float angle = degrees * Maths::DegreesToRadians;
            const Vector2 at = center + Vector2{std::cos(angle), std::sin(angle)} * (radius * part);
            const auto source = [](const Edges& e, float place) {
                return e.from0 + (place - e.to0) / (e.to1 - e.to0) * (e.from1 - e.from0);
            };
            Add(at.x, at.y, source(x, at.x), source(y, at.y));
        };
        // A half circle takes 180 / 6 = 30 quads. With equal angles there are none, so the
        // divisions below never see 0.
        const int parts = Maths::Ceil(std::abs(to - from) / step);
        for (int i = 0; i < parts; ++i) {
            const float a = from + (to - from) * float(i) / float(parts);
            const float b = from + (to - from) * float(i + 1) / float(parts);
            add(0.5f, a), add(1, a), add(1, b), add(0.5f, b);
        }
    }

private:
    void Add(float toX, float toY, float fromX, float fromY) {
        const Rect& filled = sprite_.filled;
        // Mirrors about the middle of the box: in a box from 10 to 50, 15 becomes 45.
        if (shape_.flipX) toX = 2 * box_.x + box_.width - toX;
        if (shape_.flipY) toY = 2 * box_.y + box_.height - toY;
        // Arcs do not go through Cut, so their places outside the filled area are held to its edge
        // here.
        const Vector2 part{Maths::Clamp01((fromX - filled.x) / filled.width),
                           Maths::Clamp01((fromY - filled.y) / filled.height)};
        corners_.push_back({{toX, toY},
                            {sprite_.uv.x + part.x * sprite_.uv.width, sprite_.uv.y + part.y * sprite_.uv.height},
                            color_});
    }

    // Cuts off everything outside of low to high in the sprite.
    static void Cut(Edges& edges, float low, float high) {
        // Negative for vertical edges, which keeps both corrections right. With 0 to 100 shown at
        // 0 to 50 and a low of 10, the part begins at 5.
        const float scale = (edges.to1 - edges.to0) / (edges.from1 - edges.from0);
        if (edges.from0 < low) edges.to0 += (low - edges.from0) * scale, edges.from0 = low;
        if (edges.from1 > high) edges.to1 -= (edges.from1 - high) * scale, edges.from1 = high;
    }

    std::vector<Vertex>& corners_;
    const Sprite& sprite_;
    const SpriteShape& shape_;
    Rect box_;
    uint32_t color_;
};

using Line = std::array<float, 4>;

// Where the three parts of a nine-slice begin and end along one axis. A box that is smaller than both borders shrinks
// them.
std::pair<Line, Line> Slices(float size, float border0, float border1, float pad0, float pad1, float at, float length) {
    // A negative length runs downwards: from 100 with length -50 and pads of 5, the line goes from
    // 105 to 45.
    const float outer = std::abs(length) + pad0 + pad1, direction = length < 0 ? -1.0f : 1.0f;
    // Borders of 20 and 20 in an outer length of 30 shrink by 0.75 to 15 each, leaving nothing for
    // the middle. The small minimum prevents a division by 0 when there are no borders.
    const float shrink = std::min(1.0f, outer / std::max(border0 + border1, 1e-5f));
    const Line from = {0, border0, size - border1, size};
    const float start = at - direction * pad0, end = at + length + direction * pad1;
    const Line to = {start, start + direction * border0 * shrink, end - direction * border1 * shrink, end};
    return {from, to};
}

// Cuts off all but a part of the visible shape, at its beginning or its end.
void KeepPart(Painter::Edges& edges, float pad, float visible, float part, bool keepsEnd) {
    const float scale = (edges.to1 - edges.to0) / (edges.from1 - edges.from0);
    // Measured in the visible shape, so padding does not count as progress. With pad 10, visible
    // 80 and part 0.25 the cut is at 30, or at 70 when the end is kept.
    const float cut = keepsEnd ? pad + visible * (1 - part) : pad + visible * part;
    const float to = edges.to0 + (cut - edges.from0) * scale;
    if (keepsEnd)
        edges.from0 = cut, edges.to0 = to;
    else
        edges.from1 = cut, edges.to1 = to;
}
}

std::shared_ptr<Sprite> Sprite::Cut(AssetRef<Texture> texture, Rect texels, Vector2 pivot, float texelsPerUnit) {
    auto sprite = std::make_shared<Sprite>();
    const Vector2 whole{float(texture->Width()), float(texture->Height())};
    // Texels count from the bottom, texture coordinates from the top. In a texture 100 high,
    // texels from 20 to 50 begin at 0.5 and are 0.3 high.
    sprite->uv = {texels.x / whole.x, 1 - texels.Top() / whole.y, texels.width / whole.x, texels.height / whole.y};
    sprite->size = texels.Size() / texelsPerUnit;
    sprite->filled = {0, 0, sprite->size.x, sprite->size.y};
    // Kept as a distance from the middle: 0 of a height of 40 becomes -20, and PlainBox then puts
    // the bottom edge at 0 if there is no pad.
    sprite->pivot = (pivot - Vector2{0.5f, 0.5f}) * sprite->size;
    sprite->texture = std::move(texture);
    return sprite;
}

Rect Sprite::PlainBox() const {
    const Vector2 visible = VisibleSize();
    return {pad.left - size.x / 2 - pivot.x, pad.bottom - size.y / 2 - pivot.y, visible.x, visible.y};
}

Rect Sprite::WithPad(Rect visible) const {
    return {visible.x - pad.left, visible.y - pad.bottom, visible.width + pad.left + pad.right,
            visible.height + pad.top + pad.bottom};
}

void SpriteShape::AddTo(std::vector<Vertex>& corners, const Sprite& sprite, Rect box, uint32_t color) const {
    const Vector2 visible = sprite.VisibleSize();
    // The tiles step by the visible size and the scale divides by it, so neither may be 0.
    if (visible.x <= 0 || visible.y <= 0 || sprite.filled.width <= 0 || sprite.filled.height <= 0) return;
    Painter painter(corners, sprite, *this, box, color);
    const Sprite::Sides &border = sprite.border, &pad = sprite.pad;
    const float top = box.y + box.height;

    // A sliced shape whose sprite is no nine-slice falls through and is stretched whole.
    if (fill == SpriteFill::Sliced && sprite.IsNineSlice()) {
        const auto [fromX, toX] =
            Slices(sprite.size.x, border.left, border.right, pad.left, pad.right, box.x, box.width);
        const auto [fromY, toY] =
            Slices(sprite.size.y, border.top, border.bottom, pad.top, pad.bottom, top, -box.height);
        for (size_t i = 0; i < 3; ++i)
            for (size_t j = 0; j < 3; ++j)
                painter.Put({fromX[i], fromX[i + 1], toX[i], toX[i + 1]}, {fromY[j], fromY[j + 1], toY[j], toY[j + 1]});
        return;
    }
    if (fill == SpriteFill::Tiled) {
        for (float y = 0; y < box.height; y += visible.y)
            for (float x = 0; x < box.width; x += visible.x) {
                // Tiles begin at the upper left and leave out the padding; the last ones are cut,
                // not squeezed. A width of 70 with tiles of 30 gives 30, 30 and 10.
                const float width = std::min(visible.x, box.width - x), height = std::min(visible.y, box.height - y);
                painter.Put({pad.left, pad.left + width, box.x + x, box.x + x + width},
                            {pad.top, pad.top + height, top - y, top - y - height});
            }
        return;
    }

    // The visible shape fills the box and the padding grows with it: at a scale of 2, a pad of 10
    // reaches 20 beyond the box.
    const Vector2 scale{box.width / visible.x, box.height / visible.y};
    Painter::Edges x{0, sprite.size.x, box.x - pad.left * scale.x, box.Right() + pad.right * scale.x};
    Painter::Edges y{0, sprite.size.y, top + pad.top * scale.y, box.y - pad.bottom * scale.y};
    const float part = Maths::Clamp01(amount);
    // Angles go from the left over the top to the right, so a half amount shows the left quarter.
    if (fill == SpriteFill::Filled && direction == FillDirection::Arc)
        return painter.PutArc(x, y, 180, 180 - 180 * part);
    if (fill == SpriteFill::Filled && part < 1) { // Only a full sprite shows all of its padding.
        // Without this, the padding before the cut would still be drawn.
        if (part == 0) return;
        const bool isVertical = direction == FillDirection::Vertical;
        // Sprites count downwards, so what grows upwards keeps the end of its range.
        KeepPart(isVertical ? y : x, isVertical ? pad.top : pad.left, isVertical ? visible.y : visible.x, part,
                 isVertical != isInverted);
    }
    painter.Put(x, y);
}
