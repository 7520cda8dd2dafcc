// The drawing of a font's characters, for the sources of this folder. Lengths are parts of the font size.
#pragma once
#include "engine/base/Math.h"
#include <string_view>
#include <vector>

class Texture;

// Where a letter is on its texture, and which box it fills round its origin.
struct GlyphPicture {
    const Texture* texture = nullptr; // Null if the letter is empty.
    Rect uv, box;
    bool isPainted = false; // True: coloured pixels; false: distances to the letter's edge.
};

struct ShapedGlyph {
    uint32_t glyph;
    size_t start; // Index of its first character in the text.
    float advance;
    Vector2 offset;
};

class FontFace {
public:
    virtual ~FontFace() = default;
    virtual bool Has(char32_t character) = 0;
    virtual float CapitalHeight() = 0;
    // Letters for a piece of `text` of one script, with its ligatures, marks and kerning.
    virtual void Shape(std::string_view text, size_t start, size_t length, std::vector<ShapedGlyph>& glyphs) = 0;
    virtual const GlyphPicture& PictureOf(uint32_t glyph) = 0;
};
