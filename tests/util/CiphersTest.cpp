/*
 * Builds public keys byte by byte in DER, wraps them in PEM and checks that RsaPemReader reads
 * back the same modulus and refuses cut or foreign keys. The helpers nest: Value writes one
 * element, WritePublicKey puts elements within elements, and ToPem adds the text around them. The
 * last test turns to symmetric keys and vectors of the wrong length.
 */
#include "util/Ciphers.h"
#include "engine/records/Encoding.h"
#include <gtest/gtest.h>

namespace {
std::string Value(char kind, const std::string& bytes) { // In DER.
    std::string length;
    // Lengths to 127 take one byte, to 255 a marker and one byte, above that a marker and two: 300
    // gives 82 01 2c in hex.
    if (bytes.size() > 255)
        length = {char(0x82), char(bytes.size() >> 8)};
    else if (bytes.size() > 127)
        length = {char(0x81)};
    return kind + length + char(bytes.size()) + bytes;
}
std::string WritePublicKey(const RsaKey& key, std::string algorithm = "\x2a\x86\x48\x86\xf7\x0d\x01\x01\x01") {
    // DER integers are signed, so a modulus whose top bit is set needs the zero byte in front to
    // stay positive.
    const std::string numbers = Value(0x02, '\0' + key.Modulus) + Value(0x02, key.Exponent);
    const std::string kind = Value(0x06, algorithm) + Value(0x05, "");
    return Value(0x30, Value(0x30, kind) + Value(0x03, '\0' + Value(0x30, numbers)));
}
std::string ToPem(const std::string& der) {
    return "\n -----BEGIN PUBLIC KEY-----\n" + EncodeBase64(der) + "\n-----END PUBLIC KEY-----\n\n";
}
}

TEST(Ciphers, PublicKeysAreReadFromPem) {
    const RsaKey pair = RsaKeyPair::CreateKeyPair(1024);
    const auto key = RsaPemReader::ReadPublicKey(ToPem(WritePublicKey(pair)));
    ASSERT_TRUE(key);
    EXPECT_EQ(key->Modulus, pair.Modulus);
    for (bool oaep : {false, true}) {
        const auto cipher = RsaKeyPair::Encrypt(*key, "for you alone", oaep);
        ASSERT_TRUE(cipher);
        EXPECT_EQ(RsaKeyPair::Decrypt(pair, *cipher, oaep), "for you alone");
        // Newer libraries answer some damaged texts with a random one, which tells an attacker nothing.
        EXPECT_NE(RsaKeyPair::Decrypt(pair, cipher->substr(0, cipher->size() - 1), oaep), "for you alone");
    }
}

TEST(Ciphers, DamagedKeysAreNone) {
    const std::string der = WritePublicKey(RsaKeyPair::CreateKeyPair(1024));
    for (size_t length = 0; length < der.size(); ++length)
        EXPECT_FALSE(RsaPemReader::ReadSubjectPublicKeyInfo(der.substr(0, length))) << length;
    for (size_t i = 0; i < 40; ++i) { // Lengths beyond the end.
        std::string damaged = der;
        damaged[i] = char(0xff);
        // No answer is expected, only an end without a crash: the last of the 40 bytes lie in the
        // modulus, where a changed value still makes a key.
        RsaPemReader::ReadSubjectPublicKeyInfo(damaged);
    }
    EXPECT_FALSE(RsaPemReader::ReadSubjectPublicKeyInfo(WritePublicKey({"m", "e"}, "\x2a\x86\x48\xce\x3d\x02\x01")));
    EXPECT_FALSE(RsaPemReader::PemToDer("-----BEGIN PUBLIC KEY-----\nAAAA"));
    EXPECT_FALSE(RsaPemReader::PemToDer("-----BEGIN PUBLIC KEY-----\n!!\n-----END PUBLIC KEY-----"));
}

TEST(Ciphers, WrongSizesDecryptNothing) {
    const std::string block(16, 'x');
    EXPECT_TRUE(
        SymmetricCipher({.key = std::string(16, 'k'), .ivText = block, .padding = CipherPadding::None}).Decrypt(block));
    EXPECT_FALSE(SymmetricCipher({.key = "short", .ivText = block}).Decrypt(block));
    EXPECT_FALSE(SymmetricCipher({.key = std::string(16, 'k'), .ivText = "short"}).Decrypt(block));
}
