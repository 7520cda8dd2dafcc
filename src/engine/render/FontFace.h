// One font file, for the sources of this folder. It is opened when a character is first looked for in it.
#pragma once
#include "engine/base/Math.h"
#include <filesystem>
#include <optional>
#include <string_view>
#include <unordered_map>
#include <vector>

class Texture;

// Where a letter lies on a texture of distances, and which box it fills: in parts of the font size, round its origin.
struct GlyphPicture {
    const Texture* texture = nullptr; // none: the letter is empty
    Rect uv, box;
};

struct ShapedGlyph {
    uint32_t glyph;
    size_t start; // of its characters in the text
    float advance;
    Vector2 offset;
};

class FontFace {
public:
    FontFace(std::filesystem::path file, int index) : file_(std::move(file)), index_(index) {}
    ~FontFace();

    bool Has(char32_t character);
    static bool BelongsToPrevious(char32_t character); // marks and joiners, which must share its font
    float CapitalHeight();                             // in parts of the font size, like all lengths here
    // Letters for a piece of `text` of one script, with its ligatures, marks and kerning.
    void Shape(std::string_view text, size_t start, size_t length, std::vector<ShapedGlyph>& glyphs);
    const GlyphPicture& PictureOf(uint32_t glyph);

private:
    struct Handles;
    const Handles* Open(); // none: the file is missing or damaged, which has been logged

    std::filesystem::path file_;
    int index_;
    std::optional<Handles*> handles_;
    std::unordered_map<uint32_t, GlyphPicture> pictures_;
    int context_ = 0; // in which they were made
};
