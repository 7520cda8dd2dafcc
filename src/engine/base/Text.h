// Operations on texts, which are UTF-8 everywhere. Nothing here depends on the device's language. Texts compare and
// sort by their bytes, with the operators of std::string.
#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace Text {
// Characters. Bytes that are no UTF-8 count as U+FFFD, one each.
char32_t TakeCharacter(std::string_view& rest); // Takes the first one off a text that is not empty.
std::vector<std::string_view> Characters(std::string_view text);
void AppendCharacter(std::string& text, char32_t character);
int Utf16Length(std::string_view text);

// White space of any script.
bool IsSpace(char32_t character);
bool IsBlank(std::string_view text);
std::string_view Trim(std::string_view text);

// Letter case of all scripts.
std::string ToLower(std::string_view text);
std::string ToUpper(std::string_view text);
std::string Capitalize(std::string_view text); // "3STAR" → "3Star"

// Pieces, empty ones included. An empty text is one empty piece.
std::vector<std::string> Split(std::string_view text, std::string_view separator);
std::string Join(const std::vector<std::string>& pieces, std::string_view separator);
// What stands before the first separator, and what follows it: nothing without one.
std::pair<std::string_view, std::string_view> Cut(std::string_view text, std::string_view separator);
std::string Replace(std::string_view text, std::string_view wanted, std::string_view replacement);
std::string ReplaceIgnoringCase(std::string_view text, std::string_view wanted, std::string_view replacement);

// The same in every run and on every machine.
constexpr uint32_t Hash(std::string_view text) {
    uint32_t hash = 2166136261; // FNV-1a
    for (char byte : text) hash = (hash ^ uint8_t(byte)) * 16777619;
    return hash;
}

// Numbers with white space round them and a sign. Empty: the text is not wholly such a number, or it is too large.
std::optional<int> ParseInt(std::string_view text);
std::optional<int64_t> ParseLong(std::string_view text);
std::optional<float> ParseFloat(std::string_view text); // Takes "1,234.5" and "1.5e3", too.
std::optional<bool> ParseBool(std::string_view text);   // Takes "true" and "false" in any case.

// The shortest text that reads as the same number.
std::string Write(int64_t number);
std::string Write(float number);
std::string Write(double number);
}
