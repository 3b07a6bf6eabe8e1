#include "lib/Particles.h"

#include "engine/base/Utf8.h"
#include "lib/Game.h"

namespace game {
namespace {

constexpr int KOREAN_BYTES = 3;

struct Particle {
    std::string_view marker;
    std::string_view closed;
    std::string_view open;
};

constexpr Particle PARTICLES[] = {
    {"이??가", "이", "가"}, {"을??를", "을", "를"}, {"으로??로", "으로", "로"},
    {"과??와", "과", "와"}, {"은??는", "은", "는"}, {"이라??라", "이라", "라"},
};

// What a Korean speaker reads aloud without a final consonant.
constexpr std::string_view OPEN_ENDINGS = "aefghijoqrsuvwyzAEFGHIJOQRSUVWYZ2459";

bool isAscii(char byte) {
    return static_cast<unsigned char>(byte) < 0x80;
}

// The Korean syllables without a final consonant, divided by blanks.
const std::string& openSyllables() {
    static const std::string syllables = [] {
        constexpr char32_t first = 0xAC00;
        constexpr char32_t last = 0xD7A3;
        constexpr char32_t finalConsonants = 28;  // "none" is one of them
        std::string text;
        for (char32_t syllable = first; syllable <= last; syllable += finalConsonants) {
            if (!text.empty()) text += ' ';
            appendCharacter(text, syllable);
        }
        return text;
    }();
    return syllables;
}

}  // namespace

std::string_view chooseParticle(std::string_view piece, std::string_view closed, std::string_view open) {
    if (piece.empty()) return {};
    const bool isKorean = piece.size() > 1 && !isAscii(piece[piece.size() - 2]);
    const bool isOpen = isKorean ? openSyllables().find(piece) != std::string::npos
                                 : OPEN_ENDINGS.find(piece.back()) != std::string_view::npos;
    return isOpen ? open : closed;
}

std::string settleParticles(std::string text) {
    for (const Particle& particle : PARTICLES) {
        for (size_t at = 0; (at = text.find(particle.marker, at)) != std::string::npos;) {
            const size_t start = at < KOREAN_BYTES ? 0 : at - KOREAN_BYTES;
            const std::string_view word = std::string_view(text).substr(start, at - start);
            const std::string_view chosen = chooseParticle(word, particle.closed, particle.open);
            text.replace(at, particle.marker.size(), chosen);
            at += chosen.size();
        }
    }
    return text;
}

}  // namespace game
