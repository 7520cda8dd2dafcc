#include "engine/render/Font.h"
#include "engine/base/JsonRecord.h"
#include "engine/base/Text.h"
#include "engine/content/AssetKind.h"
#include "engine/render/OutlineFace.h"
#include "engine/render/PaintedFace.h"

DESCRIBED(Font)

namespace {
// Fonts share their files: all of them fall back on the same few.
std::shared_ptr<FontFace> OpenFile(const std::filesystem::path& file, int index) {
    static auto& open = *new std::map<std::pair<std::filesystem::path, int>, std::weak_ptr<FontFace>>;
    std::weak_ptr<FontFace>& known = open[{file, index}];
    std::shared_ptr<FontFace> face = known.lock();
    if (!face) known = face = std::make_shared<OutlineFace>(file, index);
    return face;
}

std::vector<std::shared_ptr<FontFace>> OpenFaces(const std::vector<FontFaceFile>& files,
                                                 const std::filesystem::path& folder) {
    std::vector<std::shared_ptr<FontFace>> faces;
    for (const FontFaceFile& file : files)
        faces.push_back(file.sprites.empty() ? OpenFile(folder / file.file, file.index)
                                             : std::make_shared<PaintedFace>(file.sprites, file.size, file.pad));
    return faces;
}

const AssetKind fonts(Font::StaticType(), ".font", [](const AssetFile& file) {
    return std::make_shared<Font>(FromJson<FontFile>(file.bytes.Text()), file.path.parent_path());
});
}

Font::Font(const FontFile& file, const std::filesystem::path& folder)
    : normal_(OpenFaces(file.normal, folder)), bold_(OpenFaces(file.bold, folder)) {}

Font::~Font() = default;

const std::vector<std::shared_ptr<FontFace>>& Font::FacesFor(TextStyle style) const {
    const bool isBold = style == TextStyle::Bold || style == TextStyle::BoldItalic;
    return isBold && !bold_.empty() ? bold_ : normal_;
}

FontFace* Font::FaceFor(char32_t character, TextStyle style) const {
    const auto& faces = FacesFor(style);
    for (const auto& face : faces)
        if (face->Has(character)) return face.get();
    return faces.empty() ? nullptr : faces.front().get();
}

float Font::CapitalHeight(TextStyle style) const {
    const auto& faces = FacesFor(style);
    return faces.empty() ? 0 : faces.front()->CapitalHeight();
}

void Font::Prepare(std::string_view text, TextStyle style) const {
    std::vector<ShapedGlyph> glyphs;
    for (const std::string_view character : Text::Characters(text)) {
        std::string_view rest = character;
        FontFace* face = FaceFor(Text::TakeCharacter(rest), style);
        if (!face) return;
        glyphs.clear();
        face->Shape(character, 0, character.size(), glyphs);
        for (const ShapedGlyph& glyph : glyphs) face->PictureOf(glyph.glyph);
    }
}
