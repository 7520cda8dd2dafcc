// Characters that are sprites: the numbers of combos, scores and prices.
#pragma once
#include "engine/render/FontFace.h"
#include "engine/render/Sprite.h"
#include <map>
#include <string>

class PaintedFace : public FontFace {
public:
    // `sprites` is how their names begin, as in "Digits/Combo_". They were painted at one font size, and are placed so
    // that their pads overlap.
    PaintedFace(std::string sprites, float size, float pad) : sprites_(std::move(sprites)), size_(size), pad_(pad) {}

    bool Has(char32_t character) override;
    float CapitalHeight() override;
    void Shape(std::string_view text, size_t start, size_t length, std::vector<ShapedGlyph>& glyphs) override;
    const GlyphPicture& PictureOf(uint32_t glyph) override;

private:
    struct Letter {
        AssetRef<Sprite> sprite;
        GlyphPicture picture;
    };
    const Letter& Find(char32_t character); // Loads it when it is first asked for.

    std::string sprites_;
    float size_, pad_;
    std::map<char32_t, Letter> letters_;
};
