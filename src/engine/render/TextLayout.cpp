/*
 * Shapes a text into glyphs once, breaks them into lines as often as the fit asks, and writes the
 * lines as textured quads. The constructor does all the measuring: it strips the markup, shapes
 * each paragraph, then makes the lines and shrinks, clips or balances them. Glyph widths are parts
 * of the font size, so another size or width needs only another Break. Break replaces all lines,
 * so whatever cuts lines off has to come after the last one. Drawing and PlaceOf leave the layout
 * as it is and derive positions from the lines and the given box.
 */
#include "engine/render/TextLayout.h"
#include "engine/base/Text.h"
#include "engine/render/DistanceField.h"
#include "engine/render/OutlineFace.h"

using LineBreaks::Place;

namespace {
constexpr float LineHeight = 1.3f; // Parts of the font size.
// Sideways shift for each unit of height above the base line.
constexpr float Slant = 0.2f;

// One layer of a text: its shadow, its outline or its letters.
struct Layer {
    Color color;
    float grow = 0; // Beyond the edge of the letters.
    float blur = 0;
    Vector2 shift{};
    // Only this layer takes colours from markup and shows painted glyphs.
    bool isLetters = false;
};

// Lengths, in parts of the font size, as steps of the values in a texture of distances.
float ToDistance(float length) {
    using namespace LetterDistances;
    // Font sizes become texels, and texels a share of the 255 steps that span twice the Spread.
    return length * LetterSize / (2 * Spread) * 255;
}

void AddLetter(Geometry& geometry, const GlyphPicture& picture, Vector2 at, float size, bool isSlanted,
               const Layer& layer) {
    if (!picture.texture || (picture.isPainted && !layer.isLetters)) return; // Painted ones bring their own edge.
    constexpr float faintest = 4; // Beyond the last distance everything would count as covered.
    const float blur = ToDistance(layer.blur);
    // A lower edge makes the shape wider. With 100 steps of growth and 40 of blur, 128 - 100 = 28
    // would be less than the blur, so 44 is used.
    const float edge = picture.isPainted ? 0 : std::max(128 - ToDistance(layer.grow), blur + faintest);
    const Rect& box = picture.box;
    const Rect& uv = picture.uv;
    const uint32_t color = Vertex::Premultiplied(layer.color);
    std::vector<Vertex>& corners = geometry.With(picture.texture);
    const auto add = [&](float x, float y) { // 0 to 1, upwards.
        Vector2 place{box.x + box.width * x, box.y + box.height * y};
        // Sheared about the base line: a corner 0.7 above it moves 0.14 to the right, one below it
        // to the left. The layer's shift comes later, so a shadow keeps its distance.
        if (isSlanted) place.x += place.y * Slant;
        corners.push_back({at + (place + layer.shift) * size,
                           {uv.x + uv.width * x, uv.y + uv.height * (1 - y)},
                           color,
                           0,
                           uint8_t(edge),
                           uint8_t(blur)});
    };
    add(0, 0), add(1, 0), add(1, 1), add(0, 1);
}

bool EndsSentence(std::string_view line) {
    constexpr std::string_view ends[] = {".", "!", "?", "…", "。", "！", "？", "।"};
    // Spaces or a line feed after the mark would hide it from the comparison.
    line = Text::Trim(line);
    return std::ranges::any_of(ends, [line](std::string_view end) { return line.ends_with(end); });
}
}

TextLayout::TextLayout(std::string_view text, const TextFormat& format) : format_(format), size_(format.size) {
    if (format.usesMarkup)
        ReadMarkup(text);
    else
        text_ = text;
    // Without lines the layout measures zero and draws nothing, but PlainText still works.
    if (!format.font || size_ <= 0) return;

    // `<=` gives an empty text one paragraph, and "a\n" a second, empty one, so both get their
    // line.
    for (size_t start = 0; start <= text_.size();) {
        const size_t end = std::min(text_.find('\n', start), text_.size());
        ShapeParagraph(start, end);
        start = end + 1;
    }
    const bool isBoxed = format.fit == TextFit::Clip || format.fit == TextFit::Shrink;
    // A box without area holds no line at all.
    if (isBoxed && (format.box.x <= 0 || format.box.y <= 0)) return;
    if (format.fit == TextFit::Shrink)
        Shrink();
    else
        Break(format.fit == TextFit::Free ? INFINITY : format.box.x);
    if (format.fit == TextFit::Clip) Clip();
    // Cut lines must not be balanced: BalanceLines calls Break, which would bring them back.
    // TextFit::Clip is left out below for the same reason.
    if (format.maxLines > 0 && LineCount() > format.maxLines) {
        lines_.resize(size_t(format.maxLines));
        return;
    }

    if (format.align == TextAlign::Center && (format.fit == TextFit::Wrap || format.fit == TextFit::Shrink))
        BalanceLines();
}

void TextLayout::ReadMarkup(std::string_view text) {
    constexpr std::string_view opening = "<c=", closing = "</c>";
    // Stack of the colours in force, as indices into colors_. The -1 at the bottom is the paint's
    // own colour and is never popped.
    std::vector<int> open{-1};
    while (!text.empty()) {
        const size_t end = text.find('>');
        if (text.starts_with(opening) && end != text.npos) {
            if (const auto color = Color::Parse(text.substr(opening.size(), end - opening.size()))) {
                open.push_back(int(colors_.size()));
                colors_.push_back(*color);
                // Positions count bytes of the plain text: "a<c=#FF0000>b</c>c" becomes "abc" with
                // the changes (1, 0) and (2, -1).
                colorChanges_.emplace_back(text_.size(), open.back());
                text.remove_prefix(end + 1);
                continue;
            }
        }
        // A closing tag that closes nothing stays in the text, as does an opening one whose colour
        // can't be parsed.
        if (text.starts_with(closing) && open.size() > 1) {
            open.pop_back();
            colorChanges_.emplace_back(text_.size(), open.back());
            text.remove_prefix(closing.size());
            continue;
        }
        // Searching from 1 takes along a '<' that began no tag; from 0 the loop would stand still.
        const size_t next = std::min(text.find('<', 1), text.size());
        text_ += text.substr(0, next);
        text.remove_prefix(next);
    }
}

int TextLayout::ColorAt(size_t byte) const {
    int color = -1;
    // Changes are in the order of the text, so the last one that applies wins, also among several
    // at the same byte.
    for (const auto& [start, next] : colorChanges_)
        if (start <= byte) color = next;
    return color;
}

// Splits a paragraph into runs of one face, because a face shapes its run as a whole. Glyph starts
// are bytes of the whole text, whereas `breaks` counts from the start of the paragraph.
void TextLayout::ShapeParagraph(size_t start, size_t end) {
    const std::vector<Place> breaks = LineBreaks::In(std::string_view(text_).substr(start, end - start));
    std::vector<ShapedGlyph> shaped;
    const size_t firstGlyph = glyphs_.size();
    FontFace* face = nullptr;
    size_t runStart = start;
    const auto endRun = [&](size_t runEnd) {
        if (runEnd == runStart || !face) return;
        shaped.clear();
        face->Shape(text_, runStart, runEnd - runStart, shaped);
        for (size_t i = 0; i < shaped.size(); ++i) {
            const ShapedGlyph& glyph = shaped[i];
            // Further glyphs from the same place in the text must not be parted from the first, so
            // no line may break before them.
            const bool continues = i > 0 && shaped[i - 1].start == glyph.start;
            std::string_view rest = std::string_view(text_).substr(glyph.start);
            glyphs_.push_back({face, glyph.glyph, glyph.start, glyph.advance, glyph.offset,
                               Text::IsSpace(Text::TakeCharacter(rest)),
                               continues ? Place::Nowhere : breaks[glyph.start - start], ColorAt(glyph.start)});
        }
        runStart = runEnd;
    };

    for (size_t at = start; at < end;) {
        std::string_view rest = std::string_view(text_).substr(at, end - at);
        const char32_t character = Text::TakeCharacter(rest);
        // A character that belongs to the previous one stays in its run, even if the font would
        // choose another face for it.
        FontFace* const next =
            OutlineFace::BelongsToPrevious(character) && face ? face : format_.font->FaceFor(character, format_.style);
        // Has to come before `face` changes, as endRun shapes with the face of the run that ends.
        if (next != face) endRun(at);
        face = next;
        at = end - rest.size();
    }
    endRun(end);
    paragraphs_.push_back({start, firstGlyph, glyphs_.size()});
}

// Can be repeated at will: it starts from the shaped glyphs and the current size_. Places are
// ordered from good to bad, so the largest is the worst.
LineBreaks::Place TextLayout::Break(float width) {
    Place worst = Place::Good;
    lines_.clear();
    for (const Paragraph& paragraph : paragraphs_) BreakParagraph(paragraph, width, worst);
    return worst;
}

// Fills each line until a visible glyph sticks out, then goes back to the best place seen on that
// line. `x` counts everything, `visible` stops at the last glyph that is no space, so spaces may
// hang over the edge.
void TextLayout::BreakParagraph(const Paragraph& paragraph, float width, Place& worst) {
    constexpr float tolerance = 0.01f; // A box as wide as its text holds it.
    struct Chance {
        size_t end = 0;
        float visible = 0;
    };
    std::array<Chance, 3> chances; // The last ones on this line, by their place.
    Chance wordBefore;             // The last good one before that.
    size_t first = paragraph.first;
    float x = 0, visible = 0;
    const auto endLine = [&](const Chance& chance, bool endsParagraph) {
        // An empty paragraph has no glyph to ask for its start.
        const size_t start = first < paragraph.end ? glyphs_[first].start : paragraph.start;
        lines_.push_back({start, first, chance.end, chance.visible, endsParagraph});
        first = chance.end, x = visible = 0;
        chances = {};
    };
    for (size_t i = first; i < paragraph.end; ++i) {
        const Glyph& glyph = glyphs_[i];
        // No chance before the first glyph: an empty line would not get any further. It also keeps
        // `end` above 0 for every chance that is set.
        if (i > first) {
            Chance& chance = chances[size_t(glyph.breakBefore)];
            // Saved before it is overwritten. It outlives the line, for the last word below.
            if (glyph.breakBefore == Place::Good) wordBefore = chance;
            chance = {i, visible};
        }
        x += Width(glyph);
        if (glyph.isSpace) continue;
        // A glyph wider than the box stays when it is the first of its line, so each line holds at
        // least one.
        if (x > width + tolerance && i > first) {
            // The last resort, right before the glyph that sticks out, so that the search below
            // always finds something.
            chances[size_t(Place::Nowhere)] = {i, visible};
            const auto best = std::ranges::find_if(chances, [](const Chance& chance) { return chance.end > 0; });
            worst = std::max(worst, Place(best - chances.begin()));
            endLine(Chance(*best), false);
            // The loop adds 1, so what follows the break is measured again on the new line.
            i = first - 1;
            continue;
        }
        visible = x;
    }
    // A word that would be alone in the last line takes the one before it along, if that makes the lines more alike.
    if (first > paragraph.first && chances[size_t(Place::Good)].end == 0) {
        Line& line = lines_.back();
        float both = visible;
        for (size_t i = wordBefore.end; i < first; ++i) both += Width(glyphs_[i]);
        const auto text = std::string_view(text_).substr(line.start, glyphs_[first].start - line.start);
        // Take lines of 90 and 10, where the first is 60 without its last word, and that word with
        // its space is 30. Moving it makes 60 and 40: -20 is less than 80, so it moves.
        const bool isMoreAlike = both - wordBefore.visible < line.width - visible;
        // The upper line must keep a word of its own, and a sentence that ends with it stays
        // whole.
        if (wordBefore.end > line.first && both <= width && isMoreAlike && !EndsSentence(text)) {
            line.end = first = wordBefore.end;
            line.width = wordBefore.visible;
            visible = both;
        }
    }
    endLine({paragraph.end, visible}, true);
}

// Looks for the narrowest width that needs no more lines and breaks only at good places. The box
// stays as wide as it was; only the breaks move.
void TextLayout::BalanceLines() {
    const size_t count = lines_.size();
    bool cutsSentences = false;
    for (size_t i = 0; i + 1 < count; ++i) {
        const size_t start = lines_[i].start, length = lines_[i + 1].start - start;
        cutsSentences |= !lines_[i].endsParagraph && !EndsSentence(std::string_view(text_).substr(start, length));
    }
    if (!cutsSentences) return;
    float tooNarrow = 0, width = format_.box.x;
    // `width` always works or is the box's own, `tooNarrow` never worked. From 200 at size 16, six
    // halvings bring them within 4.
    while (width - tooNarrow > size_ / 4) {
        const float middle = (tooNarrow + width) / 2;
        (Break(middle) == Place::Good && lines_.size() == count ? width : tooNarrow) = middle;
    }
    // The last width tried may have been too narrow, so the lines are made once more.
    Break(width);
}

// Leaves size_ and the lines as tried, whether they fit or not. Spacing does not shrink along.
bool TextLayout::Fits(float size) {
    constexpr float overhang = 0.1f; // Lines are a little higher than what is seen of them.
    size_ = size;
    // Rather a smaller text than a break where none is allowed.
    if (Break(format_.box.x) == Place::Nowhere) return false;
    if (format_.maxLines > 0 && LineCount() > format_.maxLines) return false;
    // Two lines of size 20 without spacing are 20 + 26 = 46 high and still fit a box of 45, as 2
    // more are allowed.
    return Size().x <= format_.box.x + 0.01f && Size().y <= format_.box.y + size * overhang;
}

void TextLayout::Shrink() {
    if (Fits(format_.size)) return;
    // Only whole sizes are tried. Rounding up lets 16 have its turn when 16.5 is too large; 1 is
    // taken without a test.
    int fitting = 1, tooLarge = int(std::ceil(format_.size));
    while (tooLarge - fitting > 1) {
        const int middle = (fitting + tooLarge) / 2;
        (Fits(float(middle)) ? fitting : tooLarge) = middle;
    }
    // The last try may have failed, so size and lines are set again for the size that is kept.
    Fits(float(fitting));
}

// The first line stays even if it is higher than the box.
void TextLayout::Clip() {
    while (lines_.size() > 1 && Size().y > format_.box.y) lines_.pop_back();
}

float TextLayout::LineDistance() const {
    return size_ * LineHeight + format_.spacing.y;
}

Vector2 TextLayout::Size() const {
    if (lines_.empty()) return {};
    float width = 0;
    for (const Line& line : lines_) width = std::max(width, line.width);
    // Only the distances between lines count the extra height: three lines of 16 without spacing
    // are 16 + 2 * 20.8 = 57.6 high.
    return {width, size_ + float(lines_.size() - 1) * LineDistance()};
}

std::string TextLayout::WrappedText() const {
    std::string wrapped;
    for (size_t i = 0; i < lines_.size(); ++i) {
        const size_t end = i + 1 < lines_.size() ? lines_[i + 1].start : text_.size();
        std::string_view line = std::string_view(text_).substr(lines_[i].start, end - lines_[i].start);
        // The line feed of a paragraph is dropped, as the next line adds one anyway.
        if (line.ends_with('\n')) line.remove_suffix(1);
        if (i) wrapped += '\n';
        wrapped += line;
    }
    return wrapped;
}

Vector2 TextLayout::StartOf(size_t line, Rect box, float pivotY) const {
    const float height = Size().y, width = lines_[line].width;
    // In a box 100 high, a text of 40 with a pivot of 0.5 has its top at 70 and its bottom at 30.
    const float top = box.y + height + (box.height - height) * pivotY;
    const float room = format_.align == TextAlign::Center  ? (box.width - width) / 2
                       : format_.align == TextAlign::Right ? box.width - width
                                                           : 0;
    return {box.x + room, top - size_ / 2 - float(line) * LineDistance()};
}

float TextLayout::GapAt(const Line& line, Rect box) const {
    if (format_.align != TextAlign::Justified || line.endsParagraph) return 0;
    // Spaces at the end are not part of the line's width, so they get no share.
    size_t end = line.end;
    while (end > line.first && glyphs_[end - 1].isSpace) --end;
    const auto spaces = std::count_if(glyphs_.begin() + ptrdiff_t(line.first), glyphs_.begin() + ptrdiff_t(end),
                                      [](const Glyph& glyph) { return glyph.isSpace; });
    // A line of 180 with four spaces in a box of 200 gets 5 more at each; without spaces it stays
    // as it is.
    return spaces ? (box.width - line.width) / float(spaces) : 0;
}

template <class Visit> void TextLayout::VisitLetters(Rect box, float pivotY, const Visit& visit) const {
    for (size_t i = 0; i < lines_.size(); ++i) {
        Vector2 at = StartOf(i, box, pivotY);
        const float gap = GapAt(lines_[i], box);
        for (size_t g = lines_[i].first; g < lines_[i].end; ++g) {
            // Spaces are visited too, so the visitor has to skip them.
            visit(glyphs_[g], at);
            at.x += Width(glyphs_[g]) + (glyphs_[g].isSpace ? gap : 0);
        }
    }
}

void TextLayout::AddTo(Geometry& geometry, Rect box, float pivotY, const TextPaint& paint) const {
    // Also protects the next lines from a missing font, since without one there are no lines.
    if (lines_.empty()) return;
    // Capitals are centred in their line.
    const Vector2 toBaseLine{0, -size_ * format_.font->CapitalHeight(format_.style) / 2};
    const bool isSlanted = format_.style == TextStyle::Italic || format_.style == TextStyle::BoldItalic;
    // The line is centred on the edge, so half its width lies outside. The shadow grows equally,
    // to match the outlined letters.
    const float grow = paint.outline.a > 0 ? paint.outlineWidth / 2 : 0;
    const auto add = [&](const Layer& layer) {
        if (layer.color.a <= 0) return;
        VisitLetters(box, pivotY, [&](const Glyph& glyph, Vector2 at) {
            if (glyph.isSpace) return;
            Layer own = layer;
            if (layer.isLetters && glyph.color >= 0) {
                own.color = colors_[size_t(glyph.color)];
                // Text coloured by markup fades together with the rest.
                own.color.a *= layer.color.a;
            }
            AddLetter(geometry, glyph.face->PictureOf(glyph.glyph), at + toBaseLine + glyph.offset * size_, size_,
                      isSlanted, own);
        });
    };
    // Layer by layer, or the outline of a letter would cover the previous one.
    add({paint.shadow, grow, paint.shadowBlur, paint.shadowDistance});
    add({paint.outline, grow});
    add({.color = paint.color, .isLetters = true});
}

Vector2 TextLayout::PlaceOf(size_t byte, Rect box, float pivotY) const {
    if (lines_.empty()) return {box.x, box.y + box.height * pivotY};
    // A byte at which a line begins belongs to that line, not to the end of the one before.
    size_t line = lines_.size() - 1;
    while (line > 0 && lines_[line].start > byte) --line;
    Vector2 at = StartOf(line, box, pivotY);
    // A byte within a glyph gives the place after that glyph.
    for (size_t g = lines_[line].first; g < lines_[line].end && glyphs_[g].start < byte; ++g) at.x += Width(glyphs_[g]);
    return at;
}
