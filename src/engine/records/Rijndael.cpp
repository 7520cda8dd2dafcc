/*
 * Deciphers a text block by block with tables that are computed at compile time. The key is first
 * expanded into one round key for each round and one more. Each block then goes through the rounds
 * backwards, from the last round key to the first, and in CBC mode is combined with the ciphered
 * block before it. Padding is examined once, after the last block. The lengths are checked before
 * all this, since the helpers index by them without checks of their own.
 */
#include "engine/records/Rijndael.h"
#include <algorithm>
#include <array>
#include <bit>
#include <cstdint>
#include <fmt/format.h>
#include <stdexcept>
#include <vector>

namespace {
using Byte = uint8_t;
using Table = std::array<Byte, 256>;
using Column = std::array<Byte, 4>;
using Block = std::vector<Column>; // A state or a round key: as many columns as the key has words.

// Products in the field of 256 elements that the cipher is defined over (x^8 + x^4 + x^3 + x + 1).
constexpr Byte Double(Byte value) {
    // The bit that leaves the byte is replaced by the low part of the polynomial: 0x80 becomes
    // 0x1b, while 0x40 just becomes 0x80.
    return Byte(value << 1 ^ (value & 0x80 ? 0x1b : 0));
}

// Adds up a times each power of two that is in b. Adding is XOR here, so nothing is carried: 0xf6
// times 3 is 0xf6 ^ 0xf7 = 1.
constexpr Byte Multiply(Byte a, Byte b) {
    Byte product = 0;
    for (; b; b >>= 1, a = Double(a))
        if (b & 1) product ^= a;
    return product;
}

// Each value becomes its inverse in the field, then an affine map of it. Powers of 3 reach every value but 0.
constexpr Table MakeSubstitution() {
    Table table{};
    // 0 has no inverse and is no power of 3, so the loop never gets to it. The map of 0 is 0x63.
    table[0] = 0x63;
    // Their product stays 1 at each step. The loop ends when the powers are back at 1, which is
    // also the pass that fills table[1]: the inverse 1 gives 0x1f, and 0x1f ^ 0x63 = 0x7c.
    Byte value = 1, inverse = 1;
    do {
        value = Multiply(value, 3);
        inverse = Multiply(inverse, 0xf6); // 1 / 3.
        const Byte map =
            inverse ^ std::rotl(inverse, 1) ^ std::rotl(inverse, 2) ^ std::rotl(inverse, 3) ^ std::rotl(inverse, 4);
        table[value] = map ^ 0x63;
    } while (value != 1);
    return table;
}

// Relies on the table holding each value once; otherwise some entries would stay 0.
constexpr Table Invert(const Table& table) {
    Table inverse{};
    for (int value = 0; value < 256; ++value) inverse[table[value]] = Byte(value);
    return inverse;
}

constexpr Table MakeProducts(Byte factor) {
    Table table{};
    for (int value = 0; value < 256; ++value) table[value] = Multiply(Byte(value), factor);
    return table;
}

constexpr Table Substitution = MakeSubstitution();
constexpr Table Unsubstitution = Invert(Substitution);
constexpr Table Times9 = MakeProducts(9), Times11 = MakeProducts(11), Times13 = MakeProducts(13),
                Times14 = MakeProducts(14);

// XOR undoes itself, so the same step takes away a round key or the block before.
void Add(Block& state, const Block& other) {
    for (size_t column = 0; column < state.size(); ++column)
        for (int row = 0; row < 4; ++row) state[column][row] ^= other[column][row];
}

// Bytes fill one column after the other: byte 5 is row 1 of column 1. The length must be a
// multiple of 4, as there is no column for a rest.
Block ToBlock(std::string_view bytes) {
    Block block(bytes.size() / 4);
    for (size_t i = 0; i < bytes.size(); ++i) block[i / 4][i % 4] = Byte(bytes[i]);
    return block;
}

std::vector<Block> ExpandKey(std::string_view key) {
    // 16 bytes are 4 words and 10 rounds, so 11 keys; 32 bytes are 8 words and 14 rounds, so 15
    // keys.
    const size_t words = key.size() / 4, rounds = words + 6;
    std::vector<Block> keys{ToBlock(key)};
    Byte constant = 1;
    while (keys.size() <= rounds) {
        Block next = keys.back();
        Column last = next.back();
        std::rotate(last.begin(), last.begin() + 1, last.end());
        for (Byte& value : last) value = Substitution[value];
        last[0] ^= constant;
        // Doubled in the field, not as a number: after 0x80 comes 0x1b, which 16-byte keys reach
        // at their ninth step.
        constant = Double(constant);
        for (size_t word = 0; word < words; ++word) {
            if (word == 4 && words > 6) // Long keys substitute once more in the middle.
                for (Byte& value : last) value = Substitution[value];
            // Each new word is the old one combined with the new word to its left, so it is stored
            // and also kept in last for the next.
            for (int row = 0; row < 4; ++row) last[row] = next[word][row] ^= last[row];
        }
        keys.push_back(std::move(next));
    }
    return keys;
}

void UnshiftAndUnsubstitute(Block& state) {
    const size_t width = state.size();
    // Blocks of 8 columns move their lower two rows one column further than narrower blocks do.
    const std::array<size_t, 4> shifts =
        width == 8 ? std::array<size_t, 4>{0, 1, 3, 4} : std::array<size_t, 4>{0, 1, 2, 3};
    // Read from a copy, since a write in place would destroy bytes that are still to be moved.
    const Block shifted = state;
    for (size_t column = 0; column < width; ++column)
        for (int row = 0; row < 4; ++row)
            state[(column + shifts[row]) % width][row] = Unsubstitution[shifted[column][row]];
}

void UnmixColumns(Block& state) {
    for (Column& column : state) {
        const auto [a, b, c, d] = column;
        column = {Byte(Times14[a] ^ Times11[b] ^ Times13[c] ^ Times9[d]),
                  Byte(Times9[a] ^ Times14[b] ^ Times11[c] ^ Times13[d]),
                  Byte(Times13[a] ^ Times9[b] ^ Times14[c] ^ Times11[d]),
                  Byte(Times11[a] ^ Times13[b] ^ Times9[c] ^ Times14[d])};
    }
}

// Ciphering leaves out the mixing in its last round, which is the first one here. With 11 keys,
// key 10 is added alone, keys 9 to 1 are each followed by unmixing, and key 0 ends it.
void DecryptBlock(Block& state, const std::vector<Block>& keys) {
    Add(state, keys.back());
    for (size_t round = keys.size() - 1; round-- > 0;) {
        UnshiftAndUnsubstitute(state);
        Add(state, keys[round]);
        if (round > 0) UnmixColumns(state);
    }
}

void Require(bool condition, std::string_view expected, size_t found) {
    if (!condition) throw std::invalid_argument(fmt::format("cipher: expected {}, found {}", expected, found));
}

void RemovePadding(std::string& text, size_t blockSize, CipherPadding padding) {
    if (padding == CipherPadding::None || padding == CipherPadding::Zeros) return;
    // The last byte tells the length of the padding, itself included. An empty text gives 0 and is
    // refused by the next check.
    const size_t count = text.empty() ? 0 : Byte(text.back());
    Require(count >= 1 && count <= blockSize, "a padding of 1 to a block's length", count);

    // With a last byte of 4, these are the 3 bytes before it: each must be 4 for Pkcs7 and 0 for
    // AnsiX923. A text that isn't empty has at least one block, so the subtraction can't go below
    // 0.
    const auto filler = std::string_view(text).substr(text.size() - count, count - 1);
    const char expected = padding == CipherPadding::Pkcs7 ? text.back() : '\0';
    if (padding != CipherPadding::Iso10126) // Iso10126 fills with random bytes.
        Require(filler.find_first_not_of(expected) == filler.npos, "an even padding, another byte in", count);
    text.erase(text.size() - count);
}
}

std::string DecryptRijndael(std::string_view cipher, std::string_view key, std::string_view iv, CipherMode mode,
                            CipherPadding padding) {
    const size_t size = key.size();
    // Comes first, because the next check divides by the size.
    Require(size == 16 || size == 24 || size == 32, "a key of 16, 24 or 32 bytes", size);
    Require(cipher.size() % size == 0, "whole blocks", cipher.size());
    Require(mode == CipherMode::Ecb || iv.size() == size, "an IV as long as the key", iv.size());

    const auto keys = ExpandKey(key);
    std::string text;
    text.reserve(cipher.size());
    for (size_t at = 0; at < cipher.size(); at += size) {
        Block state = ToBlock(cipher.substr(at, size));
        DecryptBlock(state, keys);
        // The ciphered form of the block before is needed, not the text made from it. The first
        // block has none and takes the IV.
        if (mode == CipherMode::Cbc) Add(state, ToBlock(at == 0 ? iv : cipher.substr(at - size, size)));
        for (const Column& column : state) text.append(column.begin(), column.end());
    }
    RemovePadding(text, size, padding);
    return text;
}
