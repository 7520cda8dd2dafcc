/*
 * Turns bytes into base64 text and back, and unpacks gzip data held in memory. Both base64
 * directions work on groups of three bytes, or 24 bits, as four digits, and share one alphabet,
 * from which the reverse table is built at compile time. Malformed base64 gives an empty optional,
 * while bad gzip data throws.
 */
#include "engine/records/Encoding.h"
#include <array>
#include <cstdint>
#include <fmt/format.h>
#include <stdexcept>
#include <zlib.h>

namespace {
constexpr std::string_view Digits = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";

constexpr std::array<int8_t, 256> MakeValues() {
    std::array<int8_t, 256> values{};
    // -1 marks letters outside the alphabet, which DecodeBase64 refuses.
    values.fill(-1);
    for (size_t i = 0; i < Digits.size(); ++i) values[uint8_t(Digits[i])] = int8_t(i);
    return values;
}
constexpr auto Values = MakeValues();
}

std::string EncodeBase64(std::string_view bytes) {
    std::string text;
    text.reserve((bytes.size() + 2) / 3 * 4);
    for (size_t at = 0; at < bytes.size(); at += 3) {
        const auto group = bytes.substr(at, 3);
        uint32_t bits = 0;
        for (size_t i = 0; i < 3; ++i) bits = bits << 8 | (i < group.size() ? uint8_t(group[i]) : 0);
        // A group of n bytes fills n + 1 digits and the rest is padding: the single byte "M" (77)
        // becomes "TQ==".
        for (size_t i = 0; i < 4; ++i) text += i <= group.size() ? Digits[bits >> (18 - 6 * i) & 63] : '=';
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
        const int value = letter == '=' ? 0 : Values[uint8_t(letter)];
        padding += letter == '=';
        // Nothing but padding may follow padding, and at most two of it.
        if (value < 0 || (padding > 0 && letter != '=') || padding > 2) return {};
        bits = bits << 6 | uint32_t(value);
        if (++count % 4 != 0) continue;
        for (const int shift : {16, 8, 0}) bytes += char(bits >> shift);
    }
    if (count % 4 != 0) return {};
    // Padding was decoded as zero bits, so each sign added one byte too many: "TQ==" gives 77, 0,
    // 0 and keeps the 77.
    bytes.erase(bytes.size() - padding);
    return bytes;
}

std::string DecompressGzip(std::string_view packed) {
    constexpr int gzipWindow = 15 + 16; // The largest window, in a gzip frame.
    z_stream stream{};
    stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(packed.data()));
    stream.avail_in = uInt(packed.size());
    if (inflateInit2(&stream, gzipWindow) != Z_OK) throw std::runtime_error("gzip: no memory");

    std::string text;
    std::array<char, 65536> part;
    int result = Z_OK;
    // Input that runs out early makes inflate return an error without a message, which ends the
    // loop too.
    while (result == Z_OK) {
        stream.next_out = reinterpret_cast<Bytef*>(part.data());
        stream.avail_out = uInt(part.size());
        result = inflate(&stream, Z_NO_FLUSH);
        text.append(part.data(), part.size() - stream.avail_out);
    }
    const std::string reason = stream.msg ? stream.msg : "it ends too early";
    inflateEnd(&stream);
    if (result != Z_STREAM_END)
        throw std::runtime_error(fmt::format("gzip: damaged after {} of {} bytes: {}", packed.size() - stream.avail_in,
                                             packed.size(), reason));
    return text;
}
