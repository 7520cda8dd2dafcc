// A font: faces that are asked for each character one after the other, so that one font can write all languages.
#pragma once
#include "engine/base/Reflect.h"
#include <filesystem>
#include <memory>
#include <string_view>
#include <vector>

class FontFace;

enum class TextStyle { Normal, Bold, Italic, BoldItalic };
DESCRIBE_ENUM(TextStyle, Normal, Bold, Italic, BoldItalic)

// Font/<name>.font: the first face that has a character draws it.
struct FontFaceFile {
    std::string file;    // Lies in the same folder.
    std::string without; // Characters that it has, but that the next one draws better.

    // Instead of a file: how the names of its sprites begin, at which font size they were painted, and the room round
    // each.
    std::string sprites;
    float size = 1, pad = 0;

    DESCRIBE_RECORD(FontFaceFile, void, file, without, sprites, size, pad)
};
struct FontFile {
    std::vector<FontFaceFile> normal, bold; // bold may be empty.
    DESCRIBE_RECORD(FontFile, void, normal, bold)
};

class Font : public Asset {
public:
    Font(const FontFile& file, const std::filesystem::path& folder);
    ~Font() override;

    // Makes the pictures of characters ready before they are shown.
    void Prepare(std::string_view text, TextStyle style = TextStyle::Normal) const;

    // For the layout of texts.
    float CapitalHeight(TextStyle style) const; // Parts of the font size.
    // The first one if no face has it; null without faces.
    FontFace* FaceFor(char32_t character, TextStyle style) const;

private:
    struct Face {
        std::shared_ptr<FontFace> face;
        std::u32string without;
    };
    static std::vector<Face> Open(const std::vector<FontFaceFile>& files, const std::filesystem::path& folder);
    const std::vector<Face>& FacesFor(TextStyle style) const;
    std::vector<Face> normal_, bold_;

    DESCRIBE(Font, Asset)
};
