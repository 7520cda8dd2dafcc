/*
 * Lays out short texts with the game's own fonts and checks their size, their line breaks and the
 * places of their characters. Most tests build a format, construct a layout from it and ask that
 * layout for its results, so a change to a font file can move the widths these numbers rest on.
 * One test goes further and draws the letters, then reads single pixels of the picture. Line
 * breaks are compared as text, with a newline at each break and the space before it kept.
 */
#include "engine/render/TextLayout.h"
#include "engine/content/Content.h"
#include "engine/render/LineBreaks.h"
#include "tests/engine/render/Screen.h"

namespace {
// The defaults give one free line per paragraph at size 20; the box only matters for the fits that
// use it.
TextFormat Format(float size = 20, TextFit fit = TextFit::Free, Vector2 box = {}) {
    return {.font = Content::Load<Font>("Font/Text"), .size = size, .fit = fit, .box = box};
}
}

TEST(TextLayout, MeasuresWhatItPrints) {
    const TextLayout one("Petals", Format());
    EXPECT_GT(one.Size().x, 40);
    EXPECT_EQ(one.Size().y, 20);
    EXPECT_NEAR(TextLayout("Petals", Format(40)).Size().x, one.Size().x * 2, 0.01f);
    EXPECT_EQ(TextLayout("Petals  ", Format()).Size(), one.Size()) << "spaces at the end of a line have no width";

    const TextLayout three("Petals\n\nfall", Format());
    EXPECT_EQ(three.LineCount(), 3);
    // The first line counts with its font size, and each further one adds 1.3 times that size,
    // here 26. The empty line in the middle counts like any other, which gives 72.
    EXPECT_EQ(three.Size().y, 20 + 2 * 26);

    const TextLayout none("", Format());
    EXPECT_EQ(none.Size().x, 0);
    EXPECT_EQ(TextLayout("Petals", TextFormat()).Size(), Vector2()) << "without a font";
}

TEST(TextLayout, BreaksLinesByTheHabitsOfEachScript) {
    // The widths are chosen close to where a break has to fall, so each case tells one habit from
    // a plain break at the last word that fits.
    const struct {
        const char* text;
        const char* wrapped;
        float width;
    } cases[] = {
        {"a garden party by the lake", "a garden \nparty by \nthe lake", 90},
        {"a party in the garden", "a party in \nthe garden", 185},                 // No word stands alone,
        {"Welcome to the garden. Hello!", "Welcome to the garden. \nHello!", 225}, // but for a sentence.
        {"unbreakable", "unbrea\nkable", 67},
        {"고양이가 꽃을 심어요", "고양이가 \n꽃을 심어요", 105},
        {"花びらを、三つ。並べる", "花びら\nを、\n三つ。\n並べる", 65}, // No line begins with a comma or a stop.
        {"プレゼントを集めてお花を植えよう", "プレゼントを\n集めてお花を\n植えよう", 125},
        {"プレゼントを集めて", "プレゼ\nントを\n集めて", 65}, // A phrase that is longer than the line.
        {"他说（你好）。", "他说\n（你\n好）。", 62},
        {"收集30颗", "收集\n30颗", 75},                   // A number stays with what it counts.
        {"花园真美！", "花园\n真美！", 62},               // No letter stands alone.
        {"带着护身符去花园", "带着\n护身符\n去花园", 85}, // Words stay whole.
        {"एक पंक्ति में", "एक \nपंक्ति \nमें", 55},
    };
    for (const auto& [text, wrapped, width] : cases) {
        SCOPED_TRACE(text);
        const TextLayout layout(text, Format(20, TextFit::Wrap, {width, 0}));
        EXPECT_EQ(layout.WrappedText(), wrapped);
        // Holds although the wrapped text keeps its spaces, because those at the end of a line are
        // not measured. The small surplus allows for rounding.
        EXPECT_LE(layout.Size().x, width + 0.01f);
    }
    // The digit must stay with the minus sign or the no-break space before it, so the last place
    // offers no break.
    for (const auto text : {"at -5", "at\u00a05"})
        EXPECT_EQ(LineBreaks::In(text).back(), LineBreaks::Place::Nowhere) << text;
}

TEST(TextLayout, FitsItsBox) {
    const std::string text = "The fox prepares a party by the lake";
    const TextLayout shrunk(text, Format(30, TextFit::Shrink, {150, 40}));
    EXPECT_LT(shrunk.FontSize(), 30);
    EXPECT_GE(shrunk.FontSize(), 12);
    EXPECT_LE(shrunk.Size().x, 150.01f);
    // The height may pass the box by a little, here 42 for a box of 40, while the width may not.
    EXPECT_LE(shrunk.Size().y, 42);
    // Shrinking only happens when it is needed: a short word keeps the full 30.
    EXPECT_EQ(TextLayout("fox", Format(30, TextFit::Shrink, {150, 40})).FontSize(), 30);
    EXPECT_GT(TextLayout("uncharacteristically", Format(30, TextFit::Shrink, {120, 90})).Size().x, 100)
        << "a long word gets smaller instead of being broken";

    TextFormat centred = Format(20, TextFit::Wrap, {330, 0});
    centred.align = TextAlign::Center;
    EXPECT_EQ(TextLayout("Choose a friend first. It is nicer together.", centred).WrappedText(),
              "Choose a friend first. \nIt is nicer together.")
        << "no word stands alone";
    // Both sentences fit into 330 together. At 210 they no longer do, and the break goes between
    // them.
    EXPECT_EQ(TextLayout("All of them are here. Off you go!", centred).LineCount(), 1);
    centred.box.x = 210;
    EXPECT_EQ(TextLayout("All of them are here. Off you go!", centred).WrappedText(),
              "All of them are here. \nOff you go!")
        << "sentences stay whole";

    // The same width as above but with the default alignment, where the rules for the last line
    // show.
    const auto wrap = [](const char* words) {
        return TextLayout(words, Format(20, TextFit::Wrap, {330, 0})).WrappedText();
    };
    EXPECT_EQ(wrap("Our new friend would love to come along.\nHello!"),
              "Our new friend would love to \ncome along.\nHello!")
        << "the last word has company";
    // Moving a second word down would make the last line longer than the first, so here the last
    // word does stand alone.
    EXPECT_EQ(wrap("Everybody congratulates enthusiastically."), "Everybody congratulates \nenthusiastically.")
        << "the line above stays the longer one";

    TextFormat oneLine = Format(30, TextFit::Shrink, {150, 90});
    oneLine.maxLines = 1;
    const TextLayout line(text, oneLine);
    EXPECT_EQ(line.LineCount(), 1);
    EXPECT_LE(line.Size().x, 150.01f);
    // Laying the text out again without a limit, at the size that was found, gives the same width
    // only if no word was dropped.
    EXPECT_NEAR(line.Size().x, TextLayout(text, Format(line.FontSize())).Size().x, 0.01f) << "with all its words";

    // Two lines need 20 + 26 = 46 of the 50, and a third would need 72. Clipping drops lines and
    // leaves the font size as it is.
    const TextLayout clipped(text, Format(20, TextFit::Clip, {100, 50}));
    EXPECT_EQ(clipped.LineCount(), 2);
    EXPECT_EQ(clipped.FontSize(), 20);
    // No character fits into a width of 0, so there are no lines at all.
    EXPECT_EQ(TextLayout(text, Format(20, TextFit::Clip, {0, 50})).LineCount(), 0);
}

TEST(TextLayout, ReadsMarkupOnlyWhenToldTo) {
    TextFormat format = Format();
    const std::string text = "<c=#FF0000>Red</c> <b>x</b> <c=pink> 1 < 2 </c>";
    EXPECT_EQ(TextLayout(text, format).PlainText(), text);
    format.usesMarkup = true;
    // Only a tag with a readable color is taken out. Unknown tags and a color that can't be read
    // stay as text, and so does the closing tag that belongs to the latter.
    EXPECT_EQ(TextLayout(text, format).PlainText(), "Red <b>x</b> <c=pink> 1 < 2 </c>");
    // A tag that is never closed still counts, but one that breaks off before its bracket is plain
    // text.
    EXPECT_EQ(TextLayout("<c=#FF0000>open", format).PlainText(), "open");
    EXPECT_EQ(TextLayout("<c=#FF00", format).PlainText(), "<c=#FF00");
}

TEST(TextLayout, TellsWhereCharactersStand) {
    TextFormat format = Format();
    format.align = TextAlign::Right;
    const TextLayout layout("one\ntwo", format);
    const Rect box{0, 0, 200, 100};
    // Index 3 is the end of the first line and 7 the end of the second, both at the right edge.
    // With 1 as the last argument the text hangs from the top: the middle of the first line is at
    // 100 - 10 = 90 and that of the second 26 lower, at 64. With 0 it stands on the bottom, so the
    // last line is centred at 10.
    EXPECT_EQ(layout.PlaceOf(3, box, 1), Vector2(200, 90));
    EXPECT_EQ(layout.PlaceOf(7, box, 1), Vector2(200, 64));
    EXPECT_LT(layout.PlaceOf(4, box, 1).x, 170);
    EXPECT_EQ(layout.PlaceOf(7, box, 0).y, 10);
}

TEST_F(DrawnTest, TextHasOutlineShadowAndColors) {
    TextFormat format = Format(200);
    format.align = TextAlign::Center;
    format.usesMarkup = true;
    const TextLayout layout("I<c=#0000FF>I</c>", format);
    Geometry geometry;
    layout.AddTo(
        geometry, {-640, -360, 1280, 720}, 0.5f,
        {.color = Green, .outline = Red, .shadow = Color::White, .shadowDistance = {0, -0.3f}, .shadowBlur = 0});
    const Painted painted(*root, [&](DrawList& list) {
        for (const auto& [texture, corners] : geometry.pieces)
            list.AddQuads({}, {.texture = texture}, Matrix::From({}, {}, {Pixel, Pixel, 1}), corners);
    });
    const Image picture = Draw("letters");

    // Both letters are equally wide and the text is centred on 0, so each middle lies a quarter of
    // the width to one side.
    const int stem = int(layout.Size().x / 4); // The middle of each letter.
    const auto colorAt = [&](int x, int y) { return ColorAt(picture, x, y).ToBytes(); };
    EXPECT_EQ(colorAt(-stem, 0), Green.ToBytes());
    // The color in the markup wins over the one of the style.
    EXPECT_EQ(colorAt(stem, 0), Blue.ToBytes());
    EXPECT_EQ(colorAt(-stem, 76), Red.ToBytes()) << "capitals are 0.7 of 200 high, and the outline reaches 16 beyond";
    // The letter ends at 70 and its outline at 86, so 95 shows the background.
    EXPECT_EQ(colorAt(-stem, 95), Color::Black.ToBytes());
    // Below the outline, which ends at -86, white can only come from the shadow that is moved down
    // by 0.3 of the font size.
    EXPECT_EQ(colorAt(-stem, -110), Color::White.ToBytes());
}

TEST(TextLayout, AFaceMayLeaveCharactersToTheNext) {
    TextFormat title = Format(), text = Format();
    title.font = Content::Load<Font>("Font/Title"); // Whose first face has a 4 that looks like a 2.
    text.style = TextStyle::Bold;
    // Equal sizes show that the digits come from the face that the bold text uses, while the
    // letters below keep the face of the title.
    EXPECT_EQ(TextLayout("3400", title).Size(), TextLayout("3400", text).Size());
    EXPECT_NE(TextLayout("Level", title).Size(), TextLayout("Level", text).Size());
}

TEST(TextLayout, PaintedNumbersStandSideBySide) {
    TextFormat format = Format(56);
    format.font = Content::Load<Font>("Font/Combo");
    const float one = TextLayout("8", format).Size().x;
    EXPECT_GT(one, 25);
    // Three digits are exactly three times as wide as one, so nothing is added or taken away
    // between them.
    EXPECT_NEAR(TextLayout("888", format).Size().x, 3 * one, 0.01f);
    format.size = 28;
    EXPECT_NEAR(TextLayout("8", format).Size().x, one / 2, 0.01f);
    EXPECT_GT(TextLayout("8 left", format).Size().x, one) << "other characters come from the next face";
}
