/*
 * Hashes a text with OpenSSL and spells the 16 bytes in hexadecimal, high half first: 0x3F becomes
 * 3f.
 */
#include "lib/Md5.h"

#include <openssl/evp.h>

#include <array>

namespace game {

std::string md5(std::string_view text) {
    std::array<unsigned char, 16> bytes{};
    EVP_Digest(text.data(), text.size(), bytes.data(), nullptr, EVP_md5(), nullptr);
    std::string digest;
    for (const unsigned char byte : bytes)
        for (const int half : {byte >> 4, byte & 15}) digest += "0123456789abcdef"[half];
    return digest;
}

}  // namespace game
