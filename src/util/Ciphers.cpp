/*
 * Decrypts texts with a symmetric key, reads RSA public keys from PEM, and wraps RSA encryption
 * and decryption. A PEM text is stripped to its Base64 body, decoded to DER bytes and taken apart
 * by a small reader that goes from the outer value inwards. Malformed input ends as nullopt at the
 * step that notices it, while errors thrown by the cipher functions are caught, logged and turned
 * into nullopt as well.
 */
#include "util/Ciphers.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/records/Encoding.h"

namespace {
// Catches whatever derives from std::exception, so callers need only test the result. The work has
// to do its checks inside the function passed in, or their exceptions would escape.
template <class F> std::optional<std::string> OrNone(std::string_view what, F&& work) {
    try {
        return work();
    } catch (const std::exception& error) {
        Log::Error("{}: {}", what, error.what());
        return std::nullopt;
    }
}

// Each value is written as its kind, its length, and its bytes.
class DerReader {
public:
    enum Kind : uint8_t { Integer = 0x02, BitString = 0x03, Sequence = 0x30 };

    // Keeps a view and copies nothing: the bytes must outlive the reader and every value that it
    // returns.
    explicit DerReader(std::string_view bytes) : rest_(bytes) {}

    // Nothing if this is something else, or longer than the rest.
    std::optional<std::string_view> Read(Kind kind) {
        // An empty rest also ends here, as an empty optional is unequal to any kind. The byte is
        // consumed even if the kind is wrong, so a failed Read can't be repeated with another
        // kind.
        if (ReadByte() != kind) return std::nullopt;
        const auto length = ReadLength();
        // Checked before the cut, because substr would quietly return a shorter value and
        // remove_prefix must not go past the end.
        if (!length || *length > rest_.size()) return std::nullopt;
        const std::string_view value = rest_.substr(0, *length);
        rest_.remove_prefix(*length);
        return value;
    }

private:
    std::optional<uint8_t> ReadByte() {
        if (rest_.empty()) return std::nullopt;
        const auto byte = uint8_t(rest_.front());
        rest_.remove_prefix(1);
        return byte;
    }
    // One byte up to 127; else how many bytes the length takes, and those.
    std::optional<size_t> ReadLength() {
        constexpr uint8_t isLong = 0x80;
        const auto first = ReadByte();
        if (!first || *first < isLong) return first;
        const int digits = *first - isLong;
        // The low seven bits of the first byte tell how many bytes follow: 0x82 0x01 0x22 means
        // two, and the length is 0x0122, or 290. A bare 0x80 announces none and is refused.
        if (digits < 1 || digits > 2) return std::nullopt; // No key is longer than 65,535 bytes.
        size_t length = 0;
        for (int i = 0; i < digits; ++i) {
            const auto digit = ReadByte();
            if (!digit) return std::nullopt;
            length = length << 8 | *digit;
        }
        return length;
    }
    std::string_view rest_;
};

// The length is given because the last byte is 0: without it the view would end before that byte
// and the comparison would fail.
constexpr std::string_view rsaEncryption("\x06\x09\x2a\x86\x48\x86\xf7\x0d\x01\x01\x01\x05\x00", 13);

RsaPadding PaddingFor(bool oaep) {
    return oaep ? RsaPadding::Oaep : RsaPadding::Pkcs1;
}
}

std::optional<std::string> SymmetricCipher::Decrypt(std::string_view bytes) const {
    return OrNone("decryption", [&] {
        // The key is counted in bytes and the setting in bits, so 128 needs 16 characters. The
        // throw happens inside OrNone and so becomes a log line and nullopt.
        if (settings_.key.size() * 8 != size_t(settings_.keySize))
            throw std::invalid_argument(
                fmt::format("expected a key of {} bits, found {}", settings_.keySize, settings_.key.size() * 8));
        return DecryptRijndael(bytes, settings_.key, settings_.ivText, settings_.mode, settings_.padding);
    });
}

// ---- PEM ----

std::optional<std::string> RsaPemReader::PemToDer(std::string_view pem) {
    constexpr std::string_view begin = "-----BEGIN PUBLIC KEY-----", end = "-----END PUBLIC KEY-----";
    const std::string_view text = Text::Trim(pem);
    // The two markers can share their dashes: "-----BEGIN PUBLIC KEY-----END PUBLIC KEY-----"
    // passes both tests with 45 characters, though the markers take 50 together. Without the size
    // test the length below would wrap around to a huge number.
    if (!text.starts_with(begin) || !text.ends_with(end) || text.size() < begin.size() + end.size())
        return std::nullopt;
    return DecodeBase64(text.substr(begin.size(), text.size() - begin.size() - end.size()));
}

// Goes down through an outer sequence that holds the algorithm and a bit string; the bit string
// holds a second sequence with modulus and exponent, in that order. Bytes after the expected
// values are ignored.
std::optional<RsaKey> RsaPemReader::ReadSubjectPublicKeyInfo(std::string_view der) {
    const auto info = DerReader(der).Read(DerReader::Sequence);
    if (!info) return std::nullopt;
    DerReader parts(*info);
    // A missing sequence compares unequal too, so this refuses both broken input and keys of
    // another algorithm.
    if (parts.Read(DerReader::Sequence) != rsaEncryption) return std::nullopt;
    const auto bits = parts.Read(DerReader::BitString);
    if (!bits || !bits->starts_with('\0')) return std::nullopt; // All bits of the last byte count.

    const auto key = DerReader(bits->substr(1)).Read(DerReader::Sequence);
    if (!key) return std::nullopt;
    DerReader numbers(*key);
    auto modulus = numbers.Read(DerReader::Integer);
    const auto exponent = numbers.Read(DerReader::Integer);
    if (!modulus || !exponent) return std::nullopt;
    if (modulus->starts_with('\0')) modulus->remove_prefix(1); // A leading 0 only marks the number as positive.
    // Copies both numbers out, since the views point into the caller's bytes.
    return RsaKey{.Modulus = std::string(*modulus), .Exponent = std::string(*exponent)};
}

std::optional<RsaKey> RsaPemReader::ReadPublicKey(std::string_view pem) {
    const auto der = PemToDer(pem);
    return der ? ReadSubjectPublicKeyInfo(*der) : std::nullopt;
}

// ---- Pairs of keys ----

RsaKey RsaKeyPair::CreateKeyPair(int keySize) {
    return CreateRsaKey(keySize);
}

// Takes the two numbers as bare Base64, without PEM or DER around them. Only the encoding is
// checked here, not whether they make a usable key.
std::optional<RsaKey> RsaKeyPair::PublicKeyFromBase64(std::string_view modulus, std::string_view exponent) {
    const auto first = DecodeBase64(modulus), second = DecodeBase64(exponent);
    if (!first || !second) return std::nullopt;
    return RsaKey{.Modulus = *first, .Exponent = *second};
}

std::optional<std::string> RsaKeyPair::Encrypt(const RsaKey& publicKey, std::string_view bytes, bool oaep) {
    return OrNone("encryption", [&] { return EncryptRsa(publicKey.Public(), bytes, PaddingFor(oaep)); });
}

// The oaep flag must be the one used for encryption, as it selects the padding that is expected.
std::optional<std::string> RsaKeyPair::Decrypt(const RsaKey& privateKey, std::string_view bytes, bool oaep) {
    return OrNone("decryption", [&] { return DecryptRsa(privateKey, bytes, PaddingFor(oaep)); });
}
