/*
 * Converts RSA keys between plain byte strings and the key objects of OpenSSL, and encrypts or
 * decrypts with them. One table pairs the library's name for each number with the field that holds
 * it, and serves both to export a new key and to import one. Encrypting and decrypting take the
 * same path and differ only in the library functions passed to it. The key is imported anew for
 * each call, so nothing is kept in between.
 */
#include "engine/records/Rsa.h"
#include <array>
#include <fmt/format.h>
#include <memory>
#include <openssl/bn.h>
#include <openssl/core_names.h>
#include <openssl/err.h>
#include <openssl/evp.h>
#include <openssl/param_build.h>
#include <openssl/rsa.h>
#include <stdexcept>
#include <vector>

namespace {
// Makes a deleter of a library function, so that the objects are freed also when a step throws.
// BN_clear_free overwrites a number before it gives the memory back.
template <auto Free> struct Freed {
    template <class T> void operator()(T* value) const { Free(value); }
};
using Number = std::unique_ptr<BIGNUM, Freed<BN_clear_free>>;
using Key = std::unique_ptr<EVP_PKEY, Freed<EVP_PKEY_free>>;
using Context = std::unique_ptr<EVP_PKEY_CTX, Freed<EVP_PKEY_CTX_free>>;
using Builder = std::unique_ptr<OSSL_PARAM_BLD, Freed<OSSL_PARAM_BLD_free>>;
using Parameters = std::unique_ptr<OSSL_PARAM, Freed<OSSL_PARAM_free>>;

// The value is a pointer to a member: one loop can read or write that field in whichever key it is
// given.
struct Field {
    const char* name;
    std::string RsaKey::*value;
};
constexpr std::array<Field, 8> Fields = {{{OSSL_PKEY_PARAM_RSA_N, &RsaKey::Modulus},
                                          {OSSL_PKEY_PARAM_RSA_E, &RsaKey::Exponent},
                                          {OSSL_PKEY_PARAM_RSA_D, &RsaKey::D},
                                          {OSSL_PKEY_PARAM_RSA_FACTOR1, &RsaKey::P},
                                          {OSSL_PKEY_PARAM_RSA_FACTOR2, &RsaKey::Q},
                                          {OSSL_PKEY_PARAM_RSA_EXPONENT1, &RsaKey::DP},
                                          {OSSL_PKEY_PARAM_RSA_EXPONENT2, &RsaKey::DQ},
                                          {OSSL_PKEY_PARAM_RSA_COEFFICIENT1, &RsaKey::InverseQ}}};

// Reports the oldest error that OpenSSL has queued for this thread, then empties the queue, or a
// later failure would be explained by a leftover of this one.
void Require(bool done, const char* what) {
    if (done) return;
    std::array<char, 256> reason{};
    ERR_error_string_n(ERR_get_error(), reason.data(), reason.size());
    ERR_clear_error();
    throw std::runtime_error(fmt::format("RSA: {} failed: {}", what, reason.data()));
}

const unsigned char* Data(std::string_view bytes) {
    return reinterpret_cast<const unsigned char*>(bytes.data());
}

// The length has no leading zeros: 65537 becomes the three bytes 1, 0, 1. A number can so be
// shorter than the modulus.
std::string ToBytes(const BIGNUM& number) {
    std::string bytes(BN_num_bytes(&number), '\0');
    BN_bn2bin(&number, reinterpret_cast<unsigned char*>(bytes.data()));
    return bytes;
}

Key Import(const RsaKey& key) {
    const Builder builder(OSSL_PARAM_BLD_new());
    std::vector<Number> numbers; // The builder only points at them.
    for (const auto& [name, value] : Fields) {
        const std::string& bytes = key.*value;
        // A public key has only the first two numbers; the rest are left out rather than passed as
        // 0.
        if (bytes.empty()) continue;
        numbers.emplace_back(BN_bin2bn(Data(bytes), int(bytes.size()), nullptr));
        Require(OSSL_PARAM_BLD_push_BN(builder.get(), name, numbers.back().get()), "reading a key's numbers");
    }
    // The numbers are copied into the parameters here, so they must all live until this is done.
    const Parameters parameters(OSSL_PARAM_BLD_to_param(builder.get()));
    const Context context(EVP_PKEY_CTX_new_from_name(nullptr, "RSA", nullptr));
    EVP_PKEY* imported = nullptr;
    // Without D, only the public half is asked for. The context must be prepared before it takes
    // the data.
    Require(EVP_PKEY_fromdata_init(context.get()) > 0 &&
                EVP_PKEY_fromdata(context.get(), &imported, key.D.empty() ? EVP_PKEY_PUBLIC_KEY : EVP_PKEY_KEYPAIR,
                                  parameters.get()) > 0,
            "importing a key");
    return Key(imported);
}

using Start = int (*)(EVP_PKEY_CTX*);
using Run = int (*)(EVP_PKEY_CTX*, unsigned char*, size_t*, const unsigned char*, size_t);

// Start must run before the padding is set, since the padding belongs to the operation that it
// begins. The word in what only serves the error message.
std::string Apply(const char* what, Start start, Run run, const RsaKey& key, std::string_view input,
                  RsaPadding padding) {
    const Key imported = Import(key);
    const Context context(EVP_PKEY_CTX_new(imported.get(), nullptr));
    Require(start(context.get()) > 0, what);
    const int mode = padding == RsaPadding::Oaep ? RSA_PKCS1_OAEP_PADDING : RSA_PKCS1_PADDING;
    Require(EVP_PKEY_CTX_set_rsa_padding(context.get(), mode) > 0, what);

    // No result is longer than the modulus: 256 bytes for a key of 2048 bits. The size goes in as
    // the room there is and comes back as the bytes written, which are fewer after decrypting.
    std::string output(EVP_PKEY_get_size(imported.get()), '\0');
    size_t size = output.size();
    Require(run(context.get(), reinterpret_cast<unsigned char*>(output.data()), &size, Data(input), input.size()) > 0,
            what);
    output.resize(size);
    return output;
}
}

RsaKey CreateRsaKey(int bits) {
    const Key created(EVP_RSA_gen(bits));
    Require(created != nullptr, "making a key");
    RsaKey key;
    for (const auto& [name, value] : Fields) {
        BIGNUM* number = nullptr;
        // Given a null pointer, the library makes a new number that the caller owns; the temporary
        // Number below frees it once its bytes are copied.
        Require(EVP_PKEY_get_bn_param(created.get(), name, &number), "exporting a key");
        key.*value = ToBytes(*Number(number));
    }
    return key;
}

// The text must leave room for the padding. With 2048 bits, Pkcs1 takes up to 245 bytes and Oaep
// up to 214; a longer text throws.
std::string EncryptRsa(const RsaKey& key, std::string_view text, RsaPadding padding) {
    return Apply("encrypting", EVP_PKEY_encrypt_init, EVP_PKEY_encrypt, key, text, padding);
}

// Needs a key with D, since Import makes a mere public key of one without it.
std::string DecryptRsa(const RsaKey& key, std::string_view cipher, RsaPadding padding) {
    return Apply("decrypting", EVP_PKEY_decrypt_init, EVP_PKEY_decrypt, key, cipher, padding);
}
