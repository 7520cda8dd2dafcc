// A picture cut from a texture. Its lengths are in its own units, of which the atlas says how large they are.
#pragma once
#include "engine/base/Math.h"
#include "engine/base/Reflect.h"
#include "engine/render/Geometry.h"

class Texture;

class Sprite : public Asset {
public:
    // The whole of a texture or a part of it, counted in texels from the lower left corner. The pivot runs from (0, 0),
    // the lower left, to (1, 1).
    static std::shared_ptr<Sprite> Cut(AssetRef<Texture> texture, Rect texels, Vector2 pivot,
                                       float texelsPerUnit = 100);

    struct Sides {
        float left = 0, top = 0, right = 0, bottom = 0;
    };
    AssetRef<Texture> texture;
    Vector2 size;  // Includes the transparent margins, which the texture leaves out.
    Rect filled;   // The part that the texture holds, measured from the upper left, y down.
    Rect uv;       // Texture coordinates.
    Vector2 pivot; // Distance from the middle, y up, to the place of the object that shows it.
    Sides border;  // Nine-slice; all 0: stretched as a whole.
    Sides pad;     // Room for outline and shadow around the visible shape.

    bool IsNineSlice() const { return border.left + border.top + border.right + border.bottom > 0; }
    Rect PlainBox() const; // The visible shape relative to the pivot, y up.
    Rect WithPad(Rect visible) const;
    Vector2 VisibleSize() const { return {size.x - pad.left - pad.right, size.y - pad.top - pad.bottom}; }

    DESCRIBE(Sprite, Asset)
};

enum class SpriteFill { Plain, Sliced, Tiled, Filled }; // Sliced: stretched as a whole when it is no nine-slice.
DESCRIBE_ENUM(SpriteFill, Plain, Sliced, Tiled, Filled)
enum class FillDirection { Horizontal, Vertical, Arc }; // They grow to the right, upwards, and clockwise from the left.
DESCRIBE_ENUM(FillDirection, Horizontal, Vertical, Arc)

// How a sprite fills a box with its visible shape; the pad reaches beyond it.
struct SpriteShape {
    SpriteFill fill = SpriteFill::Plain;
    bool flipX = false, flipY = false;
    float amount = 1; // The visible share of SpriteFill::Filled, 0 to 1.
    FillDirection direction = FillDirection::Horizontal;
    bool isInverted = false; // Grows to the left or downwards instead.

    void AddTo(std::vector<Vertex>& corners, const Sprite& sprite, Rect box, uint32_t color) const;
};
