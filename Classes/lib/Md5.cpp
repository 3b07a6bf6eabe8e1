#include "lib/Md5.h"

#include <array>
#include <bit>
#include <cmath>
#include <cstdint>

namespace game {
namespace {

constexpr size_t BLOCK = 64;
constexpr int SHIFTS[4][4] = {{7, 12, 17, 22}, {5, 9, 14, 20}, {4, 11, 16, 23}, {6, 10, 15, 21}};

using State = std::array<uint32_t, 4>;

const std::array<uint32_t, 64>& sines() {
    static const auto table = [] {
        std::array<uint32_t, 64> values{};
        for (size_t i = 0; i < values.size(); ++i)
            values[i] =
                static_cast<uint32_t>(std::floor(std::abs(std::sin(static_cast<double>(i + 1))) * 4294967296.0));
        return values;
    }();
    return table;
}

void addBlock(State& state, const unsigned char* block) {
    std::array<uint32_t, 16> words;
    for (size_t i = 0; i < words.size(); ++i)
        words[i] = static_cast<uint32_t>(block[i * 4]) | static_cast<uint32_t>(block[i * 4 + 1]) << 8 |
                   static_cast<uint32_t>(block[i * 4 + 2]) << 16 | static_cast<uint32_t>(block[i * 4 + 3]) << 24;
    auto [a, b, c, d] = state;
    for (size_t i = 0; i < 64; ++i) {
        uint32_t mix = 0;
        size_t word = i;
        switch (i / 16) {
            case 0:
                mix = (b & c) | (~b & d);
                break;
            case 1:
                mix = (d & b) | (~d & c);
                word = 5 * i + 1;
                break;
            case 2:
                mix = b ^ c ^ d;
                word = 3 * i + 5;
                break;
            default:
                mix = c ^ (b | ~d);
                word = 7 * i;
        }
        const uint32_t turned = std::rotl(a + mix + sines()[i] + words[word % 16], SHIFTS[i / 16][i % 4]);
        a = d;
        d = c;
        c = b;
        b += turned;
    }
    state[0] += a;
    state[1] += b;
    state[2] += c;
    state[3] += d;
}

}  // namespace

std::string md5(std::string_view text) {
    std::string padded(text);
    padded += static_cast<char>(0x80);
    while (padded.size() % BLOCK != BLOCK - 8) padded += '\0';
    const uint64_t bits = static_cast<uint64_t>(text.size()) * 8;
    for (int i = 0; i < 8; ++i) padded += static_cast<char>(bits >> (8 * i) & 255);

    State state{0x67452301, 0xefcdab89, 0x98badcfe, 0x10325476};
    for (size_t at = 0; at < padded.size(); at += BLOCK)
        addBlock(state, reinterpret_cast<const unsigned char*>(padded.data()) + at);

    std::string digest;
    for (const uint32_t word : state)
        for (int i = 0; i < 4; ++i)
            for (const int half : {4, 0}) digest += "0123456789abcdef"[word >> (8 * i + half) & 15];
    return digest;
}

}  // namespace game
