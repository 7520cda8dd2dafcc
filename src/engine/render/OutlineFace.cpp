/*
 * Shapes text with HarfBuzz and turns glyphs from FreeType into distance fields on texture pages
 * that all faces share. Shape gives glyph numbers with advances and offsets as parts of the font
 * size. PictureOf takes such a number, reserves a place on a page and returns at once, while a job
 * finds the distances. FinishLetters copies the finished ones into their places, so it has to run
 * between PictureOf and the drawing.
 */
#include "engine/render/OutlineFace.h"
#include "engine/base/Log.h"
#include "engine/base/Workers.h"
#include "engine/render/DistanceField.h"
#include "engine/render/Gl.h"
#include "engine/render/Texture.h"
#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_GLYPH_H
#include FT_TRUETYPE_TABLES_H
#include <hb-ft.h>

namespace {
using namespace LetterDistances;

FT_Library TheLibrary() {
    static const FT_Library library = [] {
        FT_Library opened = nullptr;
        FT_Init_FreeType(&opened);
        return opened;
    }();
    return library;
}

using Glyph = std::shared_ptr<FT_GlyphRec>;

// By a worker: a page of Chinese would take 30 ms on the game's thread.
DistanceField FindDistances(const Glyph& outline) {
    FT_Glyph image = outline.get();
    // The last argument keeps the source glyph alive, which `outline` still owns. On success
    // `image` is a new glyph, freed by `owned`; on failure it is still the source and must not get
    // a second owner.
    if (FT_Glyph_To_Bitmap(&image, FT_RENDER_MODE_NORMAL, nullptr, false)) return {nullptr, 0, 0, 0, Spread};
    const Glyph owned(image, &FT_Done_Glyph);
    const FT_Bitmap& bitmap = reinterpret_cast<FT_BitmapGlyph>(image)->bitmap;
    return {bitmap.buffer, int(bitmap.width), int(bitmap.rows), bitmap.pitch, Spread};
}

// Rows of letters on textures that are never thrown away: a language fills one or two.
class Pages {
public:
    struct Place {
        Texture* texture;
        int x, y;
    };
    Place Add(const Glyph& outline, Vector2 size) {
        const int width = int(size.x) + Gap, height = int(size.y) + Gap;
        // A row is as high as its highest letter. After letters of 20 by 30 and 10 by 12 texels,
        // the second is at x 21 and the next row begins 31 lower. A letter that finds no height
        // left opens a new page.
        if (x_ + width > PageSide) x_ = 0, y_ += row_, row_ = 0;
        if (pages_.empty() || y_ + height > PageSide) {
            pages_.push_back(std::make_unique<Texture>(Texture::Distances{PageSide, PageSide}));
            x_ = y_ = row_ = 0;
        }
        const Place place{pages_.back().get(), x_, y_};
        x_ += width, row_ = std::max(row_, height);
        // The job holds its own share of the outline, which outlives the caller's.
        unfinished_.push_back({place, Job<DistanceField>([outline] { return FindDistances(outline); })});
        return place;
    }

    void Finish() {
        std::erase_if(unfinished_, [](Letter& letter) {
            // Letters that are not done stay in the list for the next call.
            if (!letter.distances.IsDoneBy(Texture::LatestTime())) return false;
            const DistanceField& found = letter.distances.Get();
            letter.place.texture->Update(letter.place.x, letter.place.y, found.width, found.height,
                                         found.values.data());
            return true;
        });
        Texture::CountMissing(unfinished_.size());
    }

private:
    struct Letter {
        Place place;
        Job<DistanceField> distances;
    };
    static constexpr int Gap = 1;
    std::vector<std::unique_ptr<Texture>> pages_;
    std::vector<Letter> unfinished_;
    int x_ = 0, y_ = 0, row_ = 0;
};
Pages& ThePages() {
    static Pages& pages = *new Pages;
    return pages;
}
}

struct OutlineFace::Handles {
    FT_Face face = nullptr;
    hb_font_t* shaper = nullptr;
    float unitsPerSize = 1;
};

OutlineFace::~OutlineFace() {
    if (!handles_ || !*handles_) return;
    // The shaper uses the face without owning it, so it has to go first.
    hb_font_destroy((*handles_)->shaper);
    FT_Done_Face((*handles_)->face);
    delete *handles_;
}

const OutlineFace::Handles* OutlineFace::Open() {
    if (handles_) return *handles_;
    // An empty optional means not tried yet, a null inside it means failed. A damaged file is
    // therefore opened and logged only once.
    handles_ = nullptr;
    FT_Face face = nullptr;
    if (const FT_Error error = FT_New_Face(TheLibrary(), file_.c_str(), 0, &face)) {
        Log::Error("{}: expected a font, found error {}", file_.string(), error);
        return nullptr;
    }
    FT_Set_Pixel_Sizes(face, 0, LetterSize);
    hb_face_t* tables = hb_ft_face_create(face, nullptr);
    // The shaper keeps its default scale, the font's own units. The pixel size set above matters
    // only to the outlines that PictureOf loads.
    hb_font_t* shaper = hb_font_create(tables);
    hb_face_destroy(tables);
    handles_ = new Handles{face, shaper, float(face->units_per_EM)};
    return *handles_;
}

void OutlineFace::FinishLetters() {
    ThePages().Finish();
}

bool OutlineFace::Has(char32_t character) {
    const Handles* open = Open();
    return open && FT_Get_Char_Index(open->face, character);
}

bool OutlineFace::BelongsToPrevious(char32_t character) {
    constexpr char32_t nonJoiner = 0x200c, joiner = 0x200d;
    // Joiners are format characters, so the mark categories below would miss them.
    if (character == nonJoiner || character == joiner) return true;
    const hb_unicode_general_category_t kind = hb_unicode_general_category(hb_unicode_funcs_get_default(), character);
    return kind == HB_UNICODE_GENERAL_CATEGORY_NON_SPACING_MARK || kind == HB_UNICODE_GENERAL_CATEGORY_SPACING_MARK ||
           kind == HB_UNICODE_GENERAL_CATEGORY_ENCLOSING_MARK;
}

float OutlineFace::CapitalHeight() {
    constexpr float usual = 0.7f;
    const Handles* open = Open();
    const auto* table = open ? static_cast<const TT_OS2*>(FT_Get_Sfnt_Table(open->face, FT_SFNT_OS2)) : nullptr;
    return table && table->sCapHeight > 0 ? float(table->sCapHeight) / open->unitsPerSize : usual;
}

void OutlineFace::Shape(std::string_view text, size_t start, size_t length, std::vector<ShapedGlyph>& glyphs) {
    const Handles* open = Open();
    if (!open) return;
    // One buffer serves all faces, so two threads must not shape at once.
    static hb_buffer_t* const buffer = hb_buffer_create();
    hb_buffer_clear_contents(buffer);
    hb_buffer_set_cluster_level(buffer, HB_BUFFER_CLUSTER_LEVEL_MONOTONE_GRAPHEMES);
    // HarfBuzz gets the whole text, so that letters at the ends of the range can take their form
    // from neighbours outside it. Clusters count bytes from the beginning of `text`, not from
    // `start`.
    hb_buffer_add_utf8(buffer, text.data(), int(text.size()), unsigned(start), int(length));
    hb_buffer_guess_segment_properties(buffer);
    hb_buffer_set_direction(buffer, HB_DIRECTION_LTR);
    hb_shape(open->shaper, buffer, nullptr, 0);

    unsigned count = 0;
    const hb_glyph_info_t* infos = hb_buffer_get_glyph_infos(buffer, &count);
    const hb_glyph_position_t* places = hb_buffer_get_glyph_positions(buffer, &count);
    // In a font of 1000 units an advance of 600 becomes 0.6 of the font size.
    const float scale = 1 / open->unitsPerSize;
    for (unsigned i = 0; i < count; ++i)
        glyphs.push_back({infos[i].codepoint, infos[i].cluster, float(places[i].x_advance) * scale,
                          Vector2{float(places[i].x_offset), float(places[i].y_offset)} * scale});
}

const GlyphPicture& OutlineFace::PictureOf(uint32_t glyph) {
    static const GlyphPicture none;
    if (!Gl::Context) return none;
    // Clearing also ends the references that were handed out before.
    if (std::exchange(context_, Gl::Context) != Gl::Context) pictures_.clear();
    // The entry is made before the work, so blank glyphs and failures stay as empty pictures and
    // are not tried again.
    const auto [found, isNew] = pictures_.try_emplace(glyph);
    const Handles* open = isNew ? Open() : nullptr;
    if (!open || FT_Load_Glyph(open->face, glyph, FT_LOAD_NO_HINTING | FT_LOAD_NO_BITMAP)) return found->second;
    FT_Glyph loaded = nullptr;
    if (FT_Get_Glyph(open->face->glyph, &loaded)) return found->second;
    const Glyph outline(loaded, &FT_Done_Glyph);
    FT_BBox box;
    FT_Glyph_Get_CBox(loaded, FT_GLYPH_BBOX_PIXELS, &box);
    if (box.xMin == box.xMax || box.yMin == box.yMax) return found->second;

    constexpr float page = PageSide, size = LetterSize;
    // The margin of Spread holds distances outside the letter. A box from 2 to 30 gives a picture
    // 28 + 2 * Spread wide that begins at 2 - Spread.
    const Vector2 texels{float(box.xMax - box.xMin + 2 * Spread), float(box.yMax - box.yMin + 2 * Spread)};
    const Pages::Place place = ThePages().Add(outline, texels);
    const Vector2 corner{float(box.xMin - Spread), float(box.yMin - Spread)};
    found->second = {place.texture,
                     {float(place.x) / page, float(place.y) / page, texels.x / page, texels.y / page},
                     {corner.x / size, corner.y / size, texels.x / size, texels.y / size}};
    return found->second;
}
