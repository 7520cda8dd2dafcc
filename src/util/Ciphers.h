// Ciphered texts, and public keys as they are written in PEM files. Whatever is wrong with them gives none. Nothing in
// the game needs them before it has a service.
#pragma once
#include "engine/records/Rijndael.h"
#include "engine/records/Rsa.h"
#include <optional>

struct SymmetricCipherSettings {
    std::string name, key, ivText;
    CipherPadding padding = CipherPadding::Pkcs7;
    CipherMode mode = CipherMode::Cbc;
    int keySize = 128; // Bits, also of a block.
};

class SymmetricCipher {
public:
    explicit SymmetricCipher(SymmetricCipherSettings settings) : settings_(std::move(settings)) {}
    std::optional<std::string> Decrypt(std::string_view bytes) const;

private:
    SymmetricCipherSettings settings_;
};

namespace RsaPemReader {
std::optional<RsaKey> ReadPublicKey(std::string_view pem);
std::optional<std::string> PemToDer(std::string_view pem);
std::optional<RsaKey> ReadSubjectPublicKeyInfo(std::string_view der);
}

namespace RsaKeyPair {
RsaKey CreateKeyPair(int keySize);
std::optional<RsaKey> PublicKeyFromBase64(std::string_view modulus, std::string_view exponent);
std::optional<std::string> Encrypt(const RsaKey& publicKey, std::string_view bytes, bool oaep);
std::optional<std::string> Decrypt(const RsaKey& privateKey, std::string_view bytes, bool oaep);
}
