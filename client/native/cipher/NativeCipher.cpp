/*
 * Enciphers and deciphers whole buffers in one go, through one shared routine that differs only by
 * a direction flag. Data that is too long and a key or vector of the wrong size end in an
 * exception before a byte is processed.
 */
#include "client/native/cipher/NativeCipher.h"

#include <openssl/evp.h>

#include <limits>
#include <memory>
#include <new>

using stage::Bytes;

namespace {

constexpr std::size_t BLOCK = 16;

struct Free {
    void operator()(EVP_CIPHER_CTX* context) const { EVP_CIPHER_CTX_free(context); }
};

const std::uint8_t* sixteen(std::string_view bytes) {
    if (bytes.size() != BLOCK) throw stage::DataError("a key or vector does not have 16 bytes");
    return reinterpret_cast<const std::uint8_t*>(bytes.data());
}

Bytes run(std::span<const std::uint8_t> data, std::string_view iv, std::string_view key, bool encrypts) {
    // OpenSSL counts in int, and the output may be a block longer than the input, so room for that
    // block is kept.
    if (data.size() > std::numeric_limits<int>::max() - BLOCK) throw stage::DataError("too much for the cipher");
    const std::unique_ptr<EVP_CIPHER_CTX, Free> context(EVP_CIPHER_CTX_new());
    if (!context ||
        EVP_CipherInit_ex(context.get(), EVP_aes_128_cbc(), nullptr, sixteen(key), sixteen(iv), encrypts) != 1)
        throw std::bad_alloc();
    // Padding adds 1 to 16 bytes: 5 bytes become 16, and 16 become 32. Deciphering gives back
    // less, so the end is cut to what was written.
    Bytes result(data.size() + BLOCK);
    int length = 0, rest = 0;
    if (EVP_CipherUpdate(context.get(), result.data(), &length, data.data(), static_cast<int>(data.size())) != 1 ||
        EVP_CipherFinal_ex(context.get(), result.data() + length, &rest) != 1)
        throw stage::DataError("this is not enciphered, or with another key");
    result.resize(static_cast<std::size_t>(length + rest));
    return result;
}

} // namespace

Bytes NativeCipher::decrypt(std::span<const std::uint8_t> data, std::string_view iv, std::string_view key) {
    return run(data, iv, key, false);
}

Bytes NativeCipher::encrypt(std::span<const std::uint8_t> data, std::string_view iv, std::string_view key) {
    return run(data, iv, key, true);
}
