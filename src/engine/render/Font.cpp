/*
 * Builds fonts from .font files and picks the face that writes each character. Loading turns each
 * entry into a face, from a shared file or from sprites; later FaceFor asks the faces of the
 * wanted style in their order. Prepare chooses its faces through FaceFor too, so it readies
 * pictures in the same face that a layout is given.
 */
#include "engine/render/Font.h"
#include "engine/base/JsonRecord.h"
#include "engine/base/Text.h"
#include "engine/content/AssetKind.h"
#include "engine/render/OutlineFace.h"
#include "engine/render/PaintedFace.h"

DESCRIBED(Font)

namespace {
// Fonts share their files: all of them fall back on the same few.
std::shared_ptr<FontFace> OpenFile(const std::filesystem::path& file) {
    // Weak, so that a face goes with the last font that uses it and is opened anew when it is
    // wanted again.
    static auto& open = *new std::map<std::filesystem::path, std::weak_ptr<FontFace>>;
    std::weak_ptr<FontFace>& known = open[file];
    std::shared_ptr<FontFace> face = known.lock();
    if (!face) known = face = std::make_shared<OutlineFace>(file);
    return face;
}

const AssetKind fonts(Font::StaticType(), ".font", [](const AssetFile& file) {
    return std::make_shared<Font>(FromJson<FontFile>(file.bytes.Text()),
                                  std::filesystem::path(file.address).parent_path());
});
}

Font::Font(const FontFile& file, const std::filesystem::path& folder)
    : normal_(Open(file.normal, folder)), bold_(Open(file.bold, folder)) {}

Font::~Font() = default;

std::vector<Font::Face> Font::Open(const std::vector<FontFaceFile>& files, const std::filesystem::path& folder) {
    std::vector<Face> faces;
    for (const FontFaceFile& file : files) {
        Face& face = faces.emplace_back();
        if (file.sprites.empty())
            face.face = OpenFile(Content::FileOf(folder / file.file));
        else
            face.face = std::make_shared<PaintedFace>(file.sprites, file.size, file.pad);
        for (std::string_view rest = file.without; !rest.empty();) face.without += Text::TakeCharacter(rest);
    }
    return faces;
}

const std::vector<Font::Face>& Font::FacesFor(TextStyle style) const {
    const bool isBold = style == TextStyle::Bold || style == TextStyle::BoldItalic;
    // Italic has no faces of its own: it gets the normal ones, and BoldItalic the bold ones.
    return isBold && !bold_.empty() ? bold_ : normal_;
}

FontFace* Font::FaceFor(char32_t character, TextStyle style) const {
    const auto& faces = FacesFor(style);
    for (const auto& [face, without] : faces)
        if (without.find(character) == without.npos && face->Has(character)) return face.get();
    return faces.empty() ? nullptr : faces.front().face.get();
}

float Font::CapitalHeight(TextStyle style) const {
    const auto& faces = FacesFor(style);
    return faces.empty() ? 0 : faces.front().face->CapitalHeight();
}

void Font::Prepare(std::string_view text, TextStyle style) const {
    std::vector<ShapedGlyph> glyphs;
    for (const std::string_view character : Text::Characters(text)) {
        std::string_view rest = character;
        FontFace* face = FaceFor(Text::TakeCharacter(rest), style);
        // Only a style without faces gives null, so no later character would find one either.
        if (!face) return;
        glyphs.clear();
        // Each piece is shaped by itself, so glyphs that arise only between neighbours, such as
        // ligatures, aren't made ready here.
        face->Shape(character, 0, character.size(), glyphs);
        for (const ShapedGlyph& glyph : glyphs) face->PictureOf(glyph.glyph);
    }
}
