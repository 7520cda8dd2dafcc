// A font file. It is opened when a character is first looked for in it.
#pragma once
#include "engine/render/FontFace.h"
#include <filesystem>
#include <optional>
#include <unordered_map>

class OutlineFace : public FontFace {
public:
    explicit OutlineFace(std::filesystem::path file) : file_(std::move(file)) {}
    ~OutlineFace() override;

    bool Has(char32_t character) override;
    float CapitalHeight() override;
    void Shape(std::string_view text, size_t start, size_t length, std::vector<ShapedGlyph>& glyphs) override;
    const GlyphPicture& PictureOf(uint32_t glyph) override;

    static void FinishLetters(); // Must run before the letters are drawn.

    static bool BelongsToPrevious(char32_t character); // Marks and joiners, which must share its font.

private:
    struct Handles;
    const Handles* Open(); // Null, after a line in the log, if the file is missing or damaged.

    std::filesystem::path file_;
    std::optional<Handles*> handles_;
    std::unordered_map<uint32_t, GlyphPicture> pictures_;
    int context_ = 0; // The graphics context that holds the letters.
};
