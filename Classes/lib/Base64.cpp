/*
 * Turns bytes into Base64 text and back through one alphabet, which the encoder indexes and the
 * decoder searches.
 */
#include "lib/Base64.h"

#include <cstdint>

namespace game {
namespace {

constexpr std::string_view BASE64 = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";

}  // namespace

std::string encodeBase64(std::string_view bytes) {
    std::string text;
    for (size_t i = 0; i < bytes.size(); i += 3) {
        uint32_t group = 0;
        for (size_t k = 0; k < 3; ++k)
            group = group << 8 | (i + k < bytes.size() ? static_cast<unsigned char>(bytes[i + k]) : 0u);
        // A lone last byte fills two characters and "=" the rest: "M" becomes "TQ==".
        for (size_t k = 0; k < 4; ++k) text += i + k <= bytes.size() ? BASE64[group >> (18 - 6 * k) & 63] : '=';
    }
    return text;
}

std::string decodeBase64(std::string_view text) {
    std::string bytes;
    uint32_t bits = 0;
    int count = 0;
    for (const char c : text) {
        const size_t value = BASE64.find(c);
        // Padding ends the loop too; fewer than eight bits are then left over and dropped.
        if (value == std::string_view::npos) break;
        // Old bits may run out at the top, as only the lowest `count` are still needed.
        bits = bits << 6 | static_cast<uint32_t>(value);
        count += 6;
        if (count < 8) continue;
        count -= 8;
        bytes += static_cast<char>(bits >> count & 255);
    }
    return bytes;
}

}  // namespace game
