/*
 * Finds an installed font by its file name and writes a copy of it that keeps only chosen
 * characters. WriteFontPart opens the font with FreeType, lets HarfBuzz read that face, fills the
 * set of wanted characters from the texts or from fixed ranges, and replaces the pack with the
 * bytes of the subset. The objects of both libraries are held by Owned pointers, so a throw on the
 * way frees what was opened before it.
 */
#include "tools/content/Fonts.h"
#include "engine/base/Files.h"
#include "engine/base/Text.h"
#include <fmt/format.h>
#include <ft2build.h>
#include <hb-ft.h>
#include <hb-subset.h>
#include <memory>
#include FT_FREETYPE_H

using std::filesystem::path;

namespace {
template <auto Destroy> struct Destroyer {
    template <class T> void operator()(T* object) const { Destroy(object); }
};
template <class T, auto Destroy> using Owned = std::unique_ptr<T, Destroyer<Destroy>>;

// The loop ends because TakeCharacter shortens rest. Letters that come again change nothing, as
// the target is a set.
void AddLettersOf(const std::vector<path>& texts, hb_set_t* letters) {
    for (const path& file : texts) {
        const Bytes bytes = Files::Read(file);
        for (std::string_view rest = bytes.Text(); !rest.empty();) hb_set_add(letters, Text::TakeCharacter(rest));
    }
}

void AddLettersOfNames(hb_set_t* letters) {
    hb_set_add_range(letters, 0x20, 0x33ff);   // Alphabets, marks, kana.
    hb_set_add_range(letters, 0x4e00, 0x9fff); // Han characters, without those that only dictionaries know.
    hb_set_add_range(letters, 0xac00, 0xd7a3); // Hangul.
    hb_set_add_range(letters, 0xff00, 0xffef); // Wide letters.
}
}

// Where installed packages keep fonts.
path FindFont(const path& content, const std::string& name) {
    // The project's own packages are searched first, so a file there wins over one of the same
    // name in the system's folder.
    for (const path& folder : {content / "art/node_modules/@fontsource", path("/usr/share/fonts")})
        for (const auto& entry : std::filesystem::recursive_directory_iterator(folder))
            if (entry.path().filename() == name) return entry.path();
    throw std::runtime_error(fmt::format("{}: expected it among the installed fonts", name));
}

void WriteFontPart(const FontPart& part, const path& font, const std::vector<path>& texts, const path& pack) {
    FT_Library opened = nullptr;
    FT_Init_FreeType(&opened);
    // Declared before the other owners and so released last: it also closes the FT_Face, which has
    // no owner here and which the HarfBuzz face reads from.
    const Owned<FT_LibraryRec_, FT_Done_FreeType> library(opened);
    FT_Face file = nullptr;
    if (FT_New_Face(opened, font.c_str(), part.index, &file))
        throw std::runtime_error(fmt::format("{}: expected a font", font.string()));
    const Owned<hb_face_t, hb_face_destroy> face(hb_ft_face_create(file, nullptr));
    const Owned<hb_subset_input_t, hb_subset_input_destroy> wanted(hb_subset_input_create_or_fail());
    hb_set_t* letters = hb_subset_input_unicode_set(wanted.get());
    part.letters == "texts" ? AddLettersOf(texts, letters) : AddLettersOfNames(letters);
    hb_subset_input_set_flags(wanted.get(), HB_SUBSET_FLAGS_NO_HINTING);
    // Else each letter brings its forms for other languages along.
    if (!part.joined) hb_set_clear(hb_subset_input_set(wanted.get(), HB_SUBSET_SETS_LAYOUT_FEATURE_TAG));
    const Owned<hb_face_t, hb_face_destroy> smaller(hb_subset_or_fail(face.get(), wanted.get()));
    if (!smaller) throw std::runtime_error(fmt::format("{}: expected a font that can be taken apart", font.string()));
    const Owned<hb_blob_t, hb_blob_destroy> blob(hb_face_reference_blob(smaller.get()));
    unsigned size = 0;
    const char* bytes = hb_blob_get_data(blob.get(), &size);
    // The bytes belong to the blob, so they are copied into a string while it still lives.
    Files::Replace(pack, std::string(bytes, size));
}
