/*
 * Draws characters as sprites, scaled by the one font size at which they were painted. Shape, Has
 * and PictureOf all go through Find, which looks a sprite up once and remembers it, or its
 * absence. The glyph number is the character itself, so PictureOf can find what Shape gave out.
 */
#include "engine/render/PaintedFace.h"
#include "engine/base/Text.h"
#include "engine/render/Atlas.h"
#include "engine/render/Texture.h"

namespace {
std::string NameOf(char32_t character) {
    switch (character) {
    case '+': return "Plus";
    case '-':
    case U'–':
    case U'−': return "Minus";
    case 'x':
    case U'×': return "Times";
    case '%': return "Percent";
    case ':': return "Colon";
    case '/': return "Slash";
    case ',': return "Comma";
    case '.': return "Dot";
    }
    std::string name;
    Text::AppendCharacter(name, character);
    return name;
}
}

const PaintedFace::Letter& PaintedFace::Find(char32_t character) {
    const auto [found, isNew] = letters_.try_emplace(character);
    Letter& letter = found->second;
    if (isNew && !Text::IsSpace(character)) letter.sprite = FindSprite(sprites_ + NameOf(character));
    if (!isNew || !letter.sprite) return letter;

    // The middle of a sprite is that of capitals.
    const Sprite& sprite = *letter.sprite;
    // Sprites count y downwards, pictures upwards from the baseline. With size 50, a sprite 60
    // high, filled from 10 for 40, has its top 20 above the middle and its bottom 20 below: -20 /
    // 50 + 0.35 = -0.05.
    const float left = sprite.filled.x - pad_, top = sprite.size.y / 2 - sprite.filled.y;
    const Vector2 corner{left / size_, (top - sprite.filled.height) / size_ + CapitalHeight() / 2};
    letter.picture = {sprite.texture.Get(),
                      sprite.uv,
                      {corner.x, corner.y, sprite.filled.width / size_, sprite.filled.height / size_},
                      true};
    return letter;
}

bool PaintedFace::Has(char32_t character) {
    return Find(character).sprite != nullptr;
}

float PaintedFace::CapitalHeight() {
    return 0.7f;
}

void PaintedFace::Shape(std::string_view text, size_t start, size_t length, std::vector<ShapedGlyph>& glyphs) {
    for (std::string_view rest = text.substr(start, length); !rest.empty();) {
        // Taken before TakeCharacter shortens `rest`: the byte offset in the whole text.
        const size_t at = start + length - rest.size();
        const char32_t character = Text::TakeCharacter(rest);
        const Letter& letter = Find(character);
        const float width = letter.sprite ? (letter.sprite->size.x - 2 * pad_) / size_ : 0;
        glyphs.push_back({character, at, width, {}});
    }
}

const GlyphPicture& PaintedFace::PictureOf(uint32_t glyph) {
    return Find(glyph).picture;
}
