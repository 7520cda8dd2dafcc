#include "engine/render/LineBreaks.h"
#include "engine/base/Text.h"
#include <string_view>

namespace {
using std::u32string_view;

// Chinese and Japanese are written without spaces and may break at each character. Korean breaks at its spaces.
bool IsIdeographic(char32_t c) {
    return (c >= 0x2e80 && c < 0xa4d0 && !(c >= 0x3130 && c < 0x3190)) || (c >= 0xf900 && c < 0xfb00) ||
           (c >= 0xff00 && c < 0xffa0) || (c >= 0x20000 && c < 0x40000);
}

bool StartsNoLine(char32_t c) {
    constexpr u32string_view marks =
        U"!%),.:;?]}¢°’”†‡℃…‥、。々〉》」』】〕〗〙〛〜゛゜ゝゞ・ーヽヾ！％），．：；？］｝～｡｣､･"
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
}

bool LineBreaks::IsAllowedBetween(char32_t before, char32_t after) {
    if (IsGlue(before) || IsGlue(after) || Text::IsSpace(after)) return false;
    if (Text::IsSpace(before)) return true;
    if (StartsNoLine(after) || EndsNoLine(before)) return false;
    const bool isDigit = after >= '0' && after <= '9'; // "-5" and "2024-05" stay whole
    if (before == '-' || before == U'–' || before == U'—') return !isDigit;
    return IsIdeographic(before) || IsIdeographic(after);
}
