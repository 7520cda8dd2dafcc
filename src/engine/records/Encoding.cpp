#include "engine/records/Encoding.h"
#include <array>
#include <cstdint>
#include <fmt/format.h>

namespace {
constexpr std::string_view digits = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";

constexpr std::array<int8_t, 256> MakeValues() {
    std::array<int8_t, 256> values{};
    values.fill(-1);
    for (size_t i = 0; i < digits.size(); ++i) values[uint8_t(digits[i])] = int8_t(i);
    return values;
}
constexpr auto values = MakeValues();
}

std::string EncodeBase64(std::string_view bytes) {
    std::string text;
    text.reserve((bytes.size() + 2) / 3 * 4);
    for (size_t at = 0; at < bytes.size(); at += 3) {
        const auto group = bytes.substr(at, 3);
        uint32_t bits = 0;
        for (size_t i = 0; i < 3; ++i) bits = bits << 8 | (i < group.size() ? uint8_t(group[i]) : 0);
        for (size_t i = 0; i < 4; ++i) text += i <= group.size() ? digits[bits >> (18 - 6 * i) & 63] : '=';
    }
    return text;
}

std::optional<std::string> DecodeBase64(std::string_view text) {
    std::string bytes;
    bytes.reserve(text.size() / 4 * 3);
    uint32_t bits = 0;
    int count = 0, padding = 0;
    for (const char letter : text) {
        if (letter == ' ' || letter == '\t' || letter == '\r' || letter == '\n') continue;
        const int value = letter == '=' ? 0 : values[uint8_t(letter)];
        padding += letter == '=';
        if (value < 0 || (padding > 0 && letter != '=') || padding > 2) return {};
        bits = bits << 6 | uint32_t(value);
        if (++count % 4 != 0) continue;
        for (const int shift : {16, 8, 0}) bytes += char(bits >> shift);
    }
    if (count % 4 != 0) return {};
    bytes.erase(bytes.size() - padding);
    return bytes;
}
