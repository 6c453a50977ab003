/*
 * Makes random names and salted digests, both written as lowercase hexadecimal text.
 */
#include "sample/server/secrets.h"

#include <fmt/format.h>
#include <openssl/evp.h>
#include <openssl/rand.h>

#include <array>
#include <stdexcept>

namespace sample {

namespace {

template <std::size_t SIZE> std::string hexadecimal(const std::array<unsigned char, SIZE>& bytes) {
    std::string text;
    // Two digits for each byte, with a leading zero: 10 becomes "0a", so the length depends on
    // SIZE alone.
    for (const unsigned char byte : bytes) text += fmt::format("{:02x}", byte);
    return text;
}

} // namespace

std::string randomId() {
    std::array<unsigned char, 16> bytes{};
    // Any result but 1 throws, so the zeroed buffer is not handed out as an id.
    if (RAND_bytes(bytes.data(), static_cast<int>(bytes.size())) != 1) throw std::runtime_error("No randomness");
    return hexadecimal(bytes);
}

std::string digest(std::string_view secret, std::string_view salt) {
    // Changing this, the hash or the length changes each digest, and those kept earlier no longer
    // match.
    constexpr int ROUNDS = 2000;
    std::array<unsigned char, 32> bytes{};
    PKCS5_PBKDF2_HMAC(secret.data(), static_cast<int>(secret.size()),
                      reinterpret_cast<const unsigned char*>(salt.data()), static_cast<int>(salt.size()), ROUNDS,
                      EVP_sha256(), static_cast<int>(bytes.size()), bytes.data());
    return hexadecimal(bytes);
}

} // namespace sample
