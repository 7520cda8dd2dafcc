/*
 * Checks the decoders for Base64, gzip, Rijndael and RSA against known or freshly made data, and
 * then against damaged input. Base64 tells a failure by an empty optional, the others by an
 * exception: runtime_error for gzip and RSA, invalid_argument for Rijndael. The helpers make the
 * input: FromHex turns written digits into bytes, and Gzip packs a text with zlib itself, so that
 * the decoder is not tested against code of its own.
 */
#include "engine/records/Encoding.h"
#include "engine/records/Rijndael.h"
#include "engine/records/Rsa.h"
#include <gtest/gtest.h>
#include <zlib.h>

namespace {
std::string FromHex(std::string_view hex) {
    std::string bytes;
    // Two digits make one byte, so "8e" becomes 142. The number of digits has to be even.
    for (size_t i = 0; i < hex.size(); i += 2) bytes += char(std::stoi(std::string(hex.substr(i, 2)), nullptr, 16));
    return bytes;
}

std::string Gzip(std::string_view text) {
    // compressBound reckons with the shorter wrapper of zlib, so some bytes are added for that of
    // gzip. With enough room a single call of deflate finishes the stream.
    std::string packed(compressBound(text.size()) + 32, '\0');
    z_stream stream{};
    // 15 is the largest window, and adding 16 asks zlib for a gzip wrapper.
    deflateInit2(&stream, 6, Z_DEFLATED, 15 + 16, 8, Z_DEFAULT_STRATEGY);
    stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(text.data()));
    stream.avail_in = uInt(text.size());
    stream.next_out = reinterpret_cast<Bytef*>(packed.data());
    stream.avail_out = uInt(packed.size());
    deflate(&stream, Z_FINISH);
    packed.resize(stream.total_out);
    deflateEnd(&stream);
    return packed;
}
}

TEST(Base64, GoesBothWays) {
    const std::pair<std::string, std::string> cases[] = {
        {"", ""}, {"f", "Zg=="}, {"fo", "Zm8="}, {"foo", "Zm9v"}, {std::string("\0\xff\xfe", 3), "AP/+"}};
    // The last case needs its length given, as it starts with a zero byte. Its bits 000000 001111
    // 111111 111110 are 0, 15, 63 and 62, which are A, P, / and +.
    for (const auto& [bytes, text] : cases) {
        EXPECT_EQ(EncodeBase64(bytes), text);
        EXPECT_EQ(DecodeBase64(text), bytes);
    }
    EXPECT_EQ(DecodeBase64(" Zm\r\n9v "), "foo");
    // In turn: an incomplete group, padding after a full group, a single digit that can't fill a
    // byte, a digit after padding, a sign of the URL alphabet, and padding alone.
    for (const auto* broken : {"Zm9", "Zm9v=", "Z===", "Zg=v", "Zm-v", "===="})
        EXPECT_FALSE(DecodeBase64(broken)) << broken;
}

TEST(Gzip, ReadsAWholeStreamOrFails) {
    std::string text;
    // Makes a text of several hundred thousand bytes, so that the output can't be guessed from a
    // small buffer.
    for (int i = 0; i < 50'000; ++i) text += std::to_string(i * 7919);
    const std::string packed = Gzip(text);
    EXPECT_EQ(DecompressGzip(packed), text);
    EXPECT_EQ(DecompressGzip(Gzip("")), "");

    std::string damaged = packed;
    // One changed bit in the middle must be noticed, by the coding or by the checksum at the end.
    // The next case lacks only the last byte, after all of the text.
    damaged[damaged.size() / 2] ^= 1;
    for (const std::string& broken : {damaged, packed.substr(0, packed.size() - 1), std::string(), std::string("text")})
        EXPECT_THROW(DecompressGzip(broken), std::runtime_error);
}

TEST(Rijndael, DecryptsBlocksAsLongAsTheKey) {
    const std::string text = "Petals fall where the river turns, and the lantern keeps the count.";
    const std::pair<size_t, std::string> cases[] = {
        {16, "8e34864d92631e7a74cddf40cfac46d62a7b6896a358671bae5fc33f41b5e25b40aa9e8b7657fef8a4c1d5d16ed0920a"
             "1812879481d719edd05ff73b1ac36ffe4071922a3f7a52c410859cbb03b97d33"},
        {24, "9f574e3daa58c116003d9c95757361a700bd6defcbf06616cccb4d711fcf6137d1b9dda52fe296de0cc9eb8389535d30"
             "563308344b39a46da6d5665871c5506e9089f3eff6c98dc3"},
        {32, "ded8df0f95de30bc31d0d2bf49736cc5dffde92fefa2c743fd12445afaadcb619f6e2df45740a4a78d639ebcceadf7e3"
             "f06e7490c2a5eaad203cd99d6b65e51169490fb8446b69e4fcee4a399ecdea3eb7d40597b6c013bb82c0e5fdee92245c"}};
    // The block grows with the key here, unlike AES, whose blocks are always 16 bytes. The text
    // has 67 bytes and fills up to 80, 72 or 96 for blocks of 16, 24 or 32.
    for (const auto& [size, hex] : cases) {
        std::string key, iv;
        for (size_t i = 0; i < size; ++i) key += char(i * 7 + 1), iv += char(200 - i);
        const std::string cipher = FromHex(hex);
        EXPECT_EQ(DecryptRijndael(cipher, key, iv), text);

        // Without padding to take off, the filled-up length comes back.
        const std::string padded = DecryptRijndael(cipher, key, iv, CipherMode::Cbc, CipherPadding::None);
        EXPECT_EQ(padded.size(), cipher.size());
        // ECB uses no start value, so an empty one is accepted. The text is noise in this mode,
        // and only its length is compared.
        EXPECT_EQ(DecryptRijndael(cipher, key, "", CipherMode::Ecb, CipherPadding::Zeros).size(), cipher.size());

        // A part of a block, a start value of another length and a key of an unsupported length
        // are all refused before any text is returned.
        EXPECT_THROW(DecryptRijndael(cipher.substr(1), key, iv), std::invalid_argument);
        EXPECT_THROW(DecryptRijndael(cipher, key, iv.substr(1)), std::invalid_argument);
        EXPECT_THROW(DecryptRijndael(cipher, key.substr(1), iv), std::invalid_argument);
        EXPECT_THROW(DecryptRijndael(cipher, iv, iv), std::invalid_argument) << "a wrong key breaks the padding";
        EXPECT_THROW(DecryptRijndael("", key, iv), std::invalid_argument);
    }
}

TEST(Rsa, DecryptsWhatThePublicKeyEncrypted) {
    const RsaKey key = CreateRsaKey(1024);
    for (const auto padding : {RsaPadding::Pkcs1, RsaPadding::Oaep}) {
        const std::string cipher = EncryptRsa(key.Public(), "lantern", padding);
        // 1024 bits are 128 bytes, and the cipher has that size however short the text is.
        EXPECT_EQ(cipher.size(), 128u);
        EXPECT_EQ(DecryptRsa(key, cipher, padding), "lantern");
        // The public half can't decrypt.
        EXPECT_THROW(DecryptRsa(key.Public(), cipher, padding), std::runtime_error);
        // Padding takes room from the 128 bytes, at least 11 with Pkcs1, so a text of the full
        // size doesn't fit.
        EXPECT_THROW(EncryptRsa(key.Public(), std::string(128, 'x'), padding), std::runtime_error);
    }
    EXPECT_THROW(DecryptRsa(key, "short", RsaPadding::Oaep), std::runtime_error);
    EXPECT_THROW(EncryptRsa({}, "lantern", RsaPadding::Oaep), std::runtime_error);
}
