/*
 * Tests UTF-8 handling, case mapping, splitting, number parsing and writing, formatting and
 * regular expressions. Broken input is the common thread: damaged bytes, malformed formats and
 * invalid patterns must give a defined answer instead of an exception. The mark that groups digits
 * and the log sink are shared by the whole program, so the tests that change them set them back at
 * the end.
 */
#include "engine/base/Text.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/base/NumberMarks.h"
#include "engine/base/Regex.h"
#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::Pair;

TEST(Text, WalksByCharacterAndOutlivesBrokenBytes) {
    EXPECT_THAT(Text::Characters("a\u00e9\uc790\U0001F33C!"), ElementsAre("a", "\u00e9", "\uc790", "\U0001F33C", "!"));
    // The flower lies above U+FFFF and takes two UTF-16 units, so five characters give 6.
    EXPECT_EQ(Text::Utf16Length("a\u00e9\uc790\U0001F33C!"), 6);
    // In order: an invalid byte, two cut sequences, an overlong zero, a surrogate, a value above
    // U+10FFFF and a stray continuation byte. Each gives U+FFFD and uses up exactly one byte, so a
    // walk always moves on and resumes at the next byte.
    for (const char* broken : {"\xff", "\xc3", "\xe2\x82", "\xc0\x80", "\xed\xa0\x80", "\xf4\x90\x80\x80", "\x80z"}) {
        std::string_view rest = broken;
        EXPECT_EQ(Text::TakeCharacter(rest), 0xFFFDu) << Text::Hash(broken);
        EXPECT_EQ(rest.size(), std::string_view(broken).size() - 1);
    }
    // Apart from 0x41, these lie at the limits of the encoded lengths: 0x7FF is the last with two
    // bytes, 0x800 the first with three, 0xFFFF the last with three and 0x10FFFF the highest of
    // all.
    for (char32_t c : {0x41u, 0x7FFu, 0x800u, 0xFFFFu, 0x10FFFFu}) {
        std::string text;
        Text::AppendCharacter(text, c);
        std::string_view rest = text;
        EXPECT_EQ(Text::TakeCharacter(rest), c);
    }
}

TEST(Text, ChangesCaseInAllScripts) {
    EXPECT_EQ(Text::ToLower("ROSE ÄÖ ДОМ ΑΒΓ 자"), "rose äö дом αβγ 자");
    // Line breaks and invalid bytes pass through unchanged.
    EXPECT_EQ(Text::ToUpper("rose äö дом\n\xff"), "ROSE ÄÖ ДОМ\n\xff");
    EXPECT_EQ(Text::Capitalize("WEEKLY"), "Weekly");
    // Leading digits are skipped, so the first letter is the one raised.
    EXPECT_EQ(Text::Capitalize("3STAR"), "3Star");
    EXPECT_EQ(Text::Capitalize("éTÉ"), "Été");
    EXPECT_EQ(Text::Capitalize("12"), "12");
}

TEST(Text, SplitsTrimsAndReplaces) {
    EXPECT_THAT(Text::Split("a,,b,", ","), ElementsAre("a", "", "b", ""));
    // An empty text still has one part, just as a text with n separators has n + 1.
    EXPECT_THAT(Text::Split("", ","), ElementsAre(""));
    // Only the first separator cuts; later ones stay in the second part.
    EXPECT_THAT(Text::Cut("gold: 5: red", ": "), Pair("gold", "5: red"));
    for (const char* whole : {"gold", "gold: "}) EXPECT_THAT(Text::Cut(whole, ": "), Pair("gold", "")) << whole;
    EXPECT_EQ(Text::Trim("\t\u3000 a b\u00a0\n"), "a b");
    EXPECT_TRUE(Text::IsBlank("\u3000 "));
    EXPECT_EQ(Text::Replace("a-b-c", "-", "+ "), "a+ b+ c");
    // The replacement is taken literally, so "$1" is not a reference to a group.
    EXPECT_EQ(Text::ReplaceIgnoringCase("Weed (weED) ЖУК", "weed", "$1"), "$1 ($1) ЖУК");
    EXPECT_EQ(Text::ReplaceIgnoringCase("Жук жук", "ЖУК", "***"), "*** ***");
    const std::string mask(100, '*');
    // The dot in the searched text is literal too, so "ab" stays. The mask is far longer than what
    // it replaces.
    EXPECT_EQ(Text::ReplaceIgnoringCase("a.b ab", "A.B", mask), mask + " ab");
}

TEST(Text, ReadsNumbersWhateverTheLanguage) {
    EXPECT_EQ(Text::ParseInt(" \t+12 "), 12);
    // Written as a difference because 2147483648 alone does not fit an int.
    EXPECT_EQ(Text::ParseInt("-2147483648"), -2147483647 - 1);
    for (const char* wrong : {"", " ", "1.5", "abc", "12a", "1 2", "+-3", "2147483648", "0x10"})
        EXPECT_EQ(Text::ParseInt(wrong), std::nullopt) << wrong;
    EXPECT_EQ(Text::ParseLong("9223372036854775807"), INT64_MAX);

    // Commas may group the digits before the point but not after it, which is why "1.5,0" is
    // refused below. "1e99" is refused because it exceeds the range of a float.
    EXPECT_EQ(Text::ParseFloat(" -1,234.5 "), -1234.5f);
    EXPECT_EQ(Text::ParseFloat("+1.5E-3"), 0.0015f);
    EXPECT_EQ(Text::ParseFloat(".5"), 0.5f);
    for (const char* wrong : {"", "nan", "inf", "1.2.3", "1,5x", "1.5,0", "--1", "1e99"})
        EXPECT_EQ(Text::ParseFloat(wrong), std::nullopt) << wrong;

    EXPECT_EQ(Text::ParseBool(" TRUE "), true);
    EXPECT_EQ(Text::ParseBool("false"), false);
    EXPECT_EQ(Text::ParseBool("1"), std::nullopt);
}

TEST(Text, WritesNumbersShortAndExact) {
    EXPECT_EQ(Text::Write(0.1f), "0.1");
    EXPECT_EQ(Text::Write(-3.0), "-3");
    // Large and small numbers are written out in full, without an exponent.
    EXPECT_EQ(Text::Write(1e15), "1000000000000000");
    EXPECT_EQ(Text::Write(0.00001), "0.00001");
    // A quotient of whole numbers reads like decimal arithmetic, as the odds of the shop need it.
    for (int count : {1, 3, 7, 8, 999})
        EXPECT_EQ(Text::Write(1'000'000 / count / 10'000.0),
                  (std::map<int, std::string>{
                      {1, "100"}, {3, "33.3333"}, {7, "14.2857"}, {8, "12.5"}, {999, "0.1001"}})[count]);
}

TEST(Format, FillsPlacesWithValuesOfAnyType) {
    // Doubled braces write single ones, and "#" leaves out a zero where "0" keeps it. Rounding
    // follows the decimal digits, with halves away from zero: 9.95 gives 10.0 although the nearest
    // double lies just below it, and 0.25 gives 0.3. A value rounded to zero loses its minus sign,
    // and a number format on a text has no effect.
    struct {
        std::string text, expected;
    } const cases[] = {
        {Text::Format("{1} of {0}", 5, "petals"), "petals of 5"},
        {Text::Format("{0}{0}{{1}}", 2.5f), "2.52.5{1}"},
        {Text::Format("{0:N0} {0:N}", 1234567.891), "1,234,568 1,234,567.89"},
        {Text::Format("{0:00}:{1:00}:{2:D2}", 7, 123, -5), "07:123:-05"},
        {Text::Format("{0:#,##0} {1:#,##0}", 1234, 0), "1,234 0"},
        {Text::Format("{0:0.##} {0:0.00} {0:#.##}%", 0.5), "0.5 0.50 .5%"},
        {Text::Format("{0:+0 P}", 12), "+12 P"},
        {Text::Format("{0:0.0} {1:0.0} {2:N0} {3:F1}", 9.95, -0.04, 999.5, 0.25), "10.0 0.0 1,000 0.3"},
        {Text::Format("{0:N0}|{1}", "text", true), "text|True"},
        {Text::Format("{0:N0}", INT64_MIN), "-9,223,372,036,854,775,808"},
    };
    for (const auto& [text, expected] : cases) EXPECT_EQ(text, expected);
}

TEST(Format, GroupsNumbersByTheMarkOfTheLanguage) {
    // The decimal mark follows from the group mark: a point with commas, a comma with points or
    // no-break spaces.
    for (const auto& [mark, expected] : std::map<std::string, std::string>{
             {",", "19,345 1,234.50"}, {".", "19.345 1.234,50"}, {"\u00A0", "19\u00A0345 1\u00A0234,50"}}) {
        Text::SetGroupMark(mark);
        EXPECT_EQ(Text::Format("{0:N0} {1:N2}", 19345, 1234.5), expected);
    }
    Text::SetGroupMark(",");
}

TEST(Format, AnswersAMalformedFormatAsItStands) {
    int errors = 0;
    const auto before = Log::Redirect([&](Log::Level, std::string_view) { ++errors; });
    for (const char* wrong : {"{0", "0}", "{1}", "{-1}", "{x}", "{}", "{0:Q}", "{0:abc}"})
        EXPECT_EQ(Text::Format(wrong, 1), wrong);
    Log::Redirect(before);
    EXPECT_EQ(errors, 8);
}

TEST(Regex, SearchesAnywhereByUnicodeClasses) {
    const Regex notAName("[^\\p{L}\\p{N}]");
    EXPECT_FALSE(notAName.IsFoundIn("Éva자7"));
    EXPECT_TRUE(notAName.IsFoundIn("Éva!"));
    EXPECT_TRUE(Regex("").IsFoundIn(""));
    EXPECT_TRUE(Regex("^\\w+$").IsFoundIn("дом"));
    // Here too "$0" is plain text and not the match.
    EXPECT_EQ(Regex("\\s+").ReplaceAll("a \t b  c", "$0"), "a$0b$0c");
    // A text that is not valid UTF-8 is answered with false.
    EXPECT_FALSE(Regex("a").IsFoundIn("\xff\xc3"));

    std::string seen;
    const auto before = Log::Redirect([&](Log::Level, std::string_view text) { seen = text; });
    const Regex broken("(a");
    Log::Redirect(before);
    // The faulty pattern is logged when it is built; from then on it finds nothing and replaces
    // nothing.
    EXPECT_FALSE(broken.IsFoundIn("(a"));
    EXPECT_EQ(broken.ReplaceAll("(a", "b"), "(a");
    EXPECT_THAT(seen, testing::HasSubstr("(a"));
}
