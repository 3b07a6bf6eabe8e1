#include "lib/Particles.h"

#include <algorithm>

#include "engine/base/Utf8.h"
#include "lib/Game.h"

namespace game {
namespace {

constexpr size_t KOREAN_BYTES = 3;

// Stands between the two forms of a particle that is open.
constexpr std::string_view MARKER = "??";

struct Particle {
    std::string_view closed;  // after a final consonant
    std::string_view open;
};

constexpr Particle PARTICLES[] = {
    {"이", "가"}, {"을", "를"}, {"으로", "로"}, {"과", "와"}, {"은", "는"}, {"이라", "라"},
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

// The form of a particle for a word that ends in `piece`.
std::string_view chooseForm(const Particle& particle, std::string_view piece) {
    if (piece.empty()) return {};
    const bool isKorean = piece.size() > 1 && !isAscii(piece[piece.size() - 2]);
    const bool isOpen = isKorean ? openSyllables().find(piece) != std::string::npos
                                 : OPEN_ENDINGS.find(piece.back()) != std::string_view::npos;
    return isOpen ? particle.open : particle.closed;
}

const Particle* findParticle(std::string_view beforeMarker, std::string_view behindMarker) {
    for (const Particle& particle : PARTICLES)
        if (beforeMarker.ends_with(particle.closed) && behindMarker.starts_with(particle.open)) return &particle;
    return nullptr;
}

}  // namespace

void appendWithParticles(std::string& text, std::string_view words) {
    for (size_t marker; (marker = words.find(MARKER)) != std::string_view::npos;) {
        const std::string_view before = words.substr(0, marker);
        const std::string_view behind = words.substr(marker + MARKER.size());
        if (const Particle* particle = findParticle(before, behind)) {
            text += before.substr(0, before.size() - particle->closed.size());
            const size_t end = text.size() - std::min(text.size(), KOREAN_BYTES);
            text += chooseForm(*particle, std::string_view(text).substr(end));
            words = behind.substr(particle->open.size());
        } else {
            text += words.substr(0, marker + MARKER.size());
            words = behind;
        }
    }
    text += words;
}

}  // namespace game
