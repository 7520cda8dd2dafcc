// Encryption with a pair of keys. All numbers are unsigned bytes, the highest first. Failures throw std::runtime_error.
#pragma once
#include <string>
#include <string_view>

struct RsaKey {
    std::string Modulus, Exponent;         // The public key.
    std::string D, P, Q, DP, DQ, InverseQ; // Empty in a public key.

    RsaKey Public() const { return {.Modulus = Modulus, .Exponent = Exponent}; }
};

enum class RsaPadding { Pkcs1, Oaep };

RsaKey CreateRsaKey(int bits);
std::string EncryptRsa(const RsaKey& key, std::string_view text, RsaPadding padding);
std::string DecryptRsa(const RsaKey& key, std::string_view cipher, RsaPadding padding);
