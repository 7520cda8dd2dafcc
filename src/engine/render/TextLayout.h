// A text put into lines: measured at once, drawn as often as needed.
#pragma once
#include "engine/render/Font.h"
#include "engine/render/Geometry.h"
#include "engine/render/LineBreaks.h"
#include <string>

enum class TextFit {
    Free,   // The box takes the size of the text.
    Wrap,   // Fixed width, as many lines as it takes.
    Clip,   // Fixed box, what does not fit is left out.
    Shrink, // Fixed box, the text gets smaller until it fits.
};
DESCRIBE_ENUM(TextFit, Free, Wrap, Clip, Shrink)
enum class TextAlign { Automatic, Left, Center, Right, Justified }; // Automatic: left, unless a label knows better.
DESCRIBE_ENUM(TextAlign, Automatic, Left, Center, Right, Justified)

struct TextFormat {
    AssetRef<Font> font;
    TextStyle style = TextStyle::Normal;
    float size = 16;
    TextFit fit = TextFit::Free;
    TextAlign align = TextAlign::Left;
    Vector2 box;             // Unused by TextFit::Free.
    Vector2 spacing;         // Added between letters and between lines.
    int maxLines = 0;        // 0: any number.
    bool usesMarkup = false; // <c=#RRGGBB>…</c>.
};

// Lengths are parts of the font size. A colour without alpha leaves its part out.
struct TextPaint {
    Color color = Color::White;
    Color outline = Color::Clear;
    float outlineWidth = 0.16f; // Width of the line along the letters' edge; half of it shows.
    Color shadow = Color::Clear;
    Vector2 shadowDistance{0, -0.08f};
    float shadowBlur = 0.03f;
};

class TextLayout {
public:
    TextLayout() = default;
    TextLayout(std::string_view text, const TextFormat& format);

    Vector2 Size() const;                    // The size of the printed text.
    float FontSize() const { return size_; } // The size after shrinking.
    int LineCount() const { return int(lines_.size()); }
    const std::string& PlainText() const { return text_; } // Without markup.
    std::string WrappedText() const;                       // Has a line feed at the end of each line.

    // `pivotY` places the text in a higher box: 0 at the bottom, 1 at the top.
    void AddTo(Geometry& geometry, Rect box, float pivotY, const TextPaint& paint) const;
    // Where a character of the plain text begins, half way up its line; also the end of the text.
    Vector2 PlaceOf(size_t byte, Rect box, float pivotY) const;

private:
    struct Glyph { // Lengths are parts of the font size.
        FontFace* face;
        uint32_t glyph;
        size_t start;
        float advance;
        Vector2 offset;
        bool isSpace;
        LineBreaks::Place breakBefore;
        int color; // Index into colors_; -1: the paint's colour.
    };
    struct Line {
        size_t start; // Index into the text.
        size_t first, end;
        float width; // Without the spaces at its end.
        bool endsParagraph;
    };
    struct Paragraph {
        size_t start, first, end;
    };

    void ReadMarkup(std::string_view text);
    void ShapeParagraph(size_t start, size_t end);
    int ColorAt(size_t byte) const;
    LineBreaks::Place Break(float width); // The worst place at which a line ends.
    void BreakParagraph(const Paragraph& paragraph, float width, LineBreaks::Place& worst);
    void BalanceLines(); // All are about equally long, so that no word is left alone, unless each is a sentence.
    bool Fits(float size);
    void Shrink();
    void Clip();

    float Width(const Glyph& glyph) const { return glyph.advance * size_ + format_.spacing.x; }
    float LineDistance() const;
    Vector2 StartOf(size_t line, Rect box, float pivotY) const; // Half way up the line.
    float GapAt(const Line& line, Rect box) const;              // Added to spaces to fill the box.
    template <class Visit> void VisitLetters(Rect box, float pivotY, const Visit& visit) const;

    TextFormat format_;
    float size_ = 0;
    std::string text_;
    std::vector<Glyph> glyphs_;
    std::vector<Paragraph> paragraphs_;
    std::vector<Line> lines_;
    std::vector<Color> colors_;
    std::vector<std::pair<size_t, int>> colorChanges_; // Each colour with the byte at which it begins.
};
