/*
 * Decodes, trims, splits, joins and parses texts without a locale. TakeCharacter is the decoder
 * under Characters, Utf16Length and Trim: it shortens the view it gets by at least one byte, which
 * is what ends their loops. The views that Characters, Trim and Cut return point into the caller's
 * text and must not outlive it. Number parsing trims first and reports failure as an empty
 * optional.
 */
#include "engine/base/Text.h"
#include <algorithm>
#include <charconv>
#include <cmath>

namespace Text {
namespace {
constexpr char32_t Unreadable = 0xFFFD;

template <class Number> std::optional<Number> ParseWhole(std::string_view text) {
    text = Trim(text);
    // from_chars knows no leading plus, so it is dropped. "+-5" keeps its plus and fails, where it
    // would otherwise read as -5.
    if (text.starts_with('+') && !text.starts_with("+-")) text.remove_prefix(1);
    Number number = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    if (error != std::errc() || end != text.data() + text.size()) return {};
    return number;
}

template <class Number> std::string WriteFixed(Number number) {
    char buffer[400]; // The largest double has 309 digits, the smallest 325.
    const auto [end, error] = std::to_chars(buffer, std::end(buffer), number, std::chars_format::fixed);
    return error == std::errc() ? std::string(buffer, end) : std::string();
}

bool IsLetter(char c) {
    return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || uint8_t(c) >= 0x80;
}
}

char32_t TakeCharacter(std::string_view& rest) {
    const auto first = uint8_t(rest.front());
    const size_t length = first < 0x80 ? 1 : first >= 0xC2 && first < 0xE0 ? 2 : first >= 0xE0 && first < 0xF0 ? 3 : 4;
    const auto take = [&](size_t bytes, char32_t character) {
        rest.remove_prefix(bytes);
        return character;
    };
    if (length == 1) return take(1, first);
    // Bytes from 0x80 to 0xC1 got length 4 above, but can't begin a character, nor can those over
    // 0xF4. Only one byte is taken, so decoding resumes at the very next.
    if (first < 0xC2 || first > 0xF4 || length > rest.size()) return take(1, Unreadable);

    // The shift leaves the data bits of the first byte. For E2 82 AC the length is 3 and the mask
    // 0x0F, which gives 2, then 0x82, then 0x20AC.
    char32_t character = first & (0x7F >> length);
    for (size_t i = 1; i < length; ++i) {
        if ((uint8_t(rest[i]) & 0xC0) != 0x80) return take(1, Unreadable);
        character = character << 6 | (uint8_t(rest[i]) & 0x3F);
    }
    // Indexed by length: the least value that needs so many bytes. E0 80 80 decodes to 0, below
    // 0x800, and is refused.
    constexpr char32_t smallest[] = {0, 0, 0x80, 0x800, 0x10000};
    const bool isHalfPair = character >= 0xD800 && character < 0xE000;
    if (character < smallest[length] || character > 0x10FFFF || isHalfPair) return take(1, Unreadable);
    return take(length, character);
}

std::vector<std::string_view> Characters(std::string_view text) {
    std::vector<std::string_view> characters;
    while (!text.empty()) {
        const char* start = text.data();
        TakeCharacter(text);
        characters.emplace_back(start, text.data() - start);
    }
    return characters;
}

void AppendCharacter(std::string& text, char32_t c) {
    if (c < 0x80) {
        text += char(c);
        return;
    }
    const int following = c < 0x800 ? 1 : c < 0x10000 ? 2 : 3;
    constexpr int marks[] = {0, 0xC0, 0xE0, 0xF0};
    // U+00E9 has one following byte: 0xC0 | 3 gives C3, then 0x80 | 0x29 gives A9.
    text += char(marks[following] | (c >> (6 * following)));
    for (int i = following - 1; i >= 0; --i) text += char(0x80 | ((c >> (6 * i)) & 0x3F));
}

int Utf16Length(std::string_view text) {
    int length = 0;
    while (!text.empty()) length += TakeCharacter(text) > 0xFFFF ? 2 : 1;
    return length;
}

bool IsSpace(char32_t c) {
    if (c < 0x80) return c == ' ' || (c >= 9 && c <= 13);
    return c == 0x85 || c == 0xA0 || c == 0x1680 || (c >= 0x2000 && c <= 0x200A) || c == 0x2028 || c == 0x2029 ||
           c == 0x202F || c == 0x205F || c == 0x3000;
}

bool IsBlank(std::string_view text) {
    return Trim(text).empty();
}

std::string_view Trim(std::string_view text) {
    const char *start = nullptr, *end = nullptr;
    for (std::string_view rest = text; !rest.empty();) {
        const char* place = rest.data();
        if (IsSpace(TakeCharacter(rest))) continue;
        if (!start) start = place;
        // Moves past each character that is not a space, so inner spaces stay: " a b " gives "a
        // b".
        end = rest.data();
    }
    return start ? std::string_view(start, end - start) : text.substr(0, 0);
}

std::string Capitalize(std::string_view text) {
    std::string result = ToLower(text);
    const auto first = std::ranges::find_if(result, IsLetter);
    if (first == result.end()) return result;
    // The letter may span several bytes and its upper case may take a different number, so the
    // whole character is replaced.
    const std::string_view letter = Characters({&*first, size_t(result.end() - first)}).front();
    const size_t place = first - result.begin();
    return result.replace(place, letter.size(), ToUpper(letter));
}

std::vector<std::string> Split(std::string_view text, std::string_view separator) {
    std::vector<std::string> pieces;
    while (true) {
        // For an empty separator find would return 0 each time and the loop would never end. The
        // text stays one piece instead, so Replace leaves it unchanged when wanted is empty.
        const size_t end = separator.empty() ? std::string_view::npos : text.find(separator);
        pieces.emplace_back(text.substr(0, end));
        if (end == std::string_view::npos) return pieces;
        text.remove_prefix(end + separator.size());
    }
}

std::pair<std::string_view, std::string_view> Cut(std::string_view text, std::string_view separator) {
    const size_t end = std::min(text.find(separator), text.size());
    // Without a separator, end is already the text's size, and adding to it would make substr
    // throw. "key=a=b" cut at "=" gives "key" and "a=b".
    return {text.substr(0, end), text.substr(std::min(end + separator.size(), text.size()))};
}

std::string Join(const std::vector<std::string>& pieces, std::string_view separator) {
    std::string text;
    for (const std::string& piece : pieces) {
        // Compares addresses, not texts, so a later piece equal to the first still gets its
        // separator.
        if (&piece != &pieces.front()) text += separator;
        text += piece;
    }
    return text;
}

std::string Replace(std::string_view text, std::string_view wanted, std::string_view replacement) {
    return Join(Split(text, wanted), replacement);
}

std::optional<int> ParseInt(std::string_view text) {
    return ParseWhole<int>(text);
}

std::optional<int64_t> ParseLong(std::string_view text) {
    return ParseWhole<int64_t>(text);
}

std::optional<float> ParseFloat(std::string_view text) {
    text = Trim(text);
    std::string digits(text);
    // Commas go only before the first point or exponent: "1,234.5" becomes "1234.5", while "1.5,0"
    // keeps its comma and fails below.
    const auto whole = digits.begin() + int(std::min(text.find_first_of(".eE"), text.size()));
    digits.erase(std::remove(digits.begin(), whole, ','), whole);

    const bool hasPlus = digits.starts_with('+') && !digits.starts_with("+-");
    const char* end = digits.data() + digits.size();
    float number = 0;
    const auto [stop, error] = std::from_chars(digits.data() + hasPlus, end, number);
    if (error != std::errc() || stop != end || !std::isfinite(number)) return {}; // "nan" isn't a number here.
    return number;
}

std::optional<bool> ParseBool(std::string_view text) {
    const std::string word = ToLower(Trim(text));
    if (word == "true") return true;
    if (word == "false") return false;
    return {};
}

std::string Write(int64_t number) {
    return std::to_string(number);
}

std::string Write(float number) {
    return WriteFixed(number);
}

std::string Write(double number) {
    return WriteFixed(number);
}
}
