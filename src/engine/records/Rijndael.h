// Decryption of texts ciphered with Rijndael, the block being as long as the key: with 16 bytes that is AES.
#pragma once
#include <string>
#include <string_view>

enum class CipherMode { Ecb, Cbc };
enum class CipherPadding { None, Pkcs7, Zeros, AnsiX923, Iso10126 }; // Zeros can't be told from the text, and stay.

// Throws std::invalid_argument when a length is wrong, or the padding is (the usual sign of a wrong key).
std::string DecryptRijndael(std::string_view cipher, std::string_view key, std::string_view iv,
                            CipherMode mode = CipherMode::Cbc, CipherPadding padding = CipherPadding::Pkcs7);
