#include "engine/render/LineBreaks.h"
#include "engine/base/Text.h"
#include <unicode/ubrk.h>

using LineBreaks::Place;

namespace {
using std::u32string_view;

// Chinese and Japanese are written without spaces and may break at each character. Korean breaks at its spaces.
bool IsIdeographic(char32_t c) {
    return (c >= 0x2e80 && c < 0xa4d0 && !(c >= 0x3130 && c < 0x3190)) || (c >= 0xf900 && c < 0xfb00) ||
           (c >= 0xff00 && c < 0xffa0) || (c >= 0x20000 && c < 0x40000);
}

bool IsHiragana(char32_t c) {
    return c >= 0x3041 && c <= 0x309f;
}
bool IsKatakana(char32_t c) {
    return c >= 0x30a0 && c <= 0x30ff;
}
bool IsDigit(char32_t c) {
    return (c >= '0' && c <= '9') || (c >= U'０' && c <= U'９');
}

bool StartsNoLine(char32_t c) {
    constexpr u32string_view marks =
        U"!%),.:;?]}¢°’”†‡℃…‥—、。々〉》」』】〕〗〙〛〜゛゜ゝゞ・ーヽヾ！％），．：；？］｝～｡｣､･"
        U"ぁぃぅぇぉっゃゅょゎゕゖァィゥェォッャュョヮヵヶ";
    return marks.find(c) != u32string_view::npos;
}

bool EndsNoLine(char32_t c) {
    constexpr u32string_view marks = U"$([{£¥‘“〈《「『【〔〖〘〚＄（［｛｢￡￥";
    return marks.find(c) != u32string_view::npos;
}

bool IsGlue(char32_t c) {
    constexpr char32_t noBreakSpace = 0xa0, narrowNoBreakSpace = 0x202f, wordJoiner = 0x2060;
    return c == noBreakSpace || c == narrowNoBreakSpace || c == wordJoiner;
}

bool IsAllowedBetween(char32_t before, char32_t after) {
    if (IsGlue(before) || IsGlue(after) || Text::IsSpace(after)) return false;
    if (Text::IsSpace(before)) return true;
    if (StartsNoLine(after) || EndsNoLine(before)) return false;
    if (before == '-' || before == U'–' || before == U'—') return !IsDigit(after); // "-5" and "2024-05" stay whole.
    return IsIdeographic(before) || IsIdeographic(after);
}

// Japanese phrases begin with a Han character, a katakana or a digit, and end in hiragana: 花びらを|集めて.
bool StartsPhrase(char32_t before, char32_t after) {
    if (before == U'を') return true;
    const bool isPolite = before == U'お' || before == U'ご'; // Polite prefixes belong to the word that follows.
    return IsHiragana(before) ? !IsHiragana(after) && !isPolite : StartsNoLine(before) && !IsKatakana(before);
}

bool Counts(char32_t before, char32_t after) { // 30个, 第3关, 三颗.
    constexpr u32string_view numbers = U"一二三四五六七八九十百千万两几第";
    return IsDigit(before) || IsDigit(after) ? IsDigit(before) || before == U'第'
                                             : numbers.find(before) != numbers.npos;
}

bool IsJapanese(std::string_view text) {
    while (!text.empty())
        if (const char32_t character = Text::TakeCharacter(text); IsHiragana(character) || IsKatakana(character))
            return true;
    return false;
}

// Chinese words are known by a dictionary alone.
void KeepWordsWhole(std::string_view text, std::vector<Place>& places) {
    UErrorCode error = U_ZERO_ERROR;
    static UBreakIterator* const words = ubrk_open(UBRK_WORD, "zh", nullptr, 0, &error);
    if (!words) return; // The library's data are missing.
    UText* const source = utext_openUTF8(nullptr, text.data(), int64_t(text.size()), &error);
    ubrk_setUText(words, source, &error);
    for (size_t i = 0; U_SUCCESS(error) && i < places.size(); ++i)
        if (places[i] == Place::Good && !ubrk_isBoundary(words, int32_t(i))) places[i] = Place::WithinPhrase;
    utext_close(source);
}
}

std::vector<Place> LineBreaks::In(std::string_view paragraph) {
    std::vector<Place> places(paragraph.size(), Place::Nowhere);
    const bool isJapanese = IsJapanese(paragraph);
    bool isChinese = false;
    size_t last = 0; // Where the last letter begins that stands without spaces.
    char32_t before = 0;
    for (size_t at = 0; at < paragraph.size();) {
        std::string_view rest = paragraph.substr(at);
        const char32_t after = Text::TakeCharacter(rest);
        if (before && IsAllowedBetween(before, after)) {
            const bool hasSpaces = Text::IsSpace(before) || !(IsIdeographic(before) || IsIdeographic(after));
            const bool belongTogether =
                !hasSpaces && (isJapanese ? !StartsPhrase(before, after) : Counts(before, after));
            places[at] = belongTogether ? Place::WithinPhrase : Place::Good;
        }
        if (IsIdeographic(after) && !StartsNoLine(after)) last = at, isChinese = !isJapanese;
        before = after;
        at = paragraph.size() - rest.size();
    }
    if (isChinese) KeepWordsWhole(paragraph, places);
    // It would be alone in the last line, and takes others with it.
    if (last > 0 && places[last] == Place::Good) places[last] = Place::WithinPhrase;
    return places;
}
