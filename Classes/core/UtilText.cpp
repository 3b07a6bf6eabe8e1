/*
 * Searches, divides, measures and checks texts byte by byte, with knowledge of how UTF-8 writes
 * Korean. Measuring takes three high bytes for one character, and the input checks look bytes up
 * in tables built at compile time. Particles are settled by looking at the last syllable before a
 * marker, and forbidden words are replaced after a cheap test has ruled out most searches. Apart
 * from constants and the syllable list built at first use, the methods share no state.
 */
#include <algorithm>
#include <array>
#include <bitset>
#include <cstdio>
#include <cstdlib>
#include <limits>

#include "core/ConfigManager.h"
#include "core/Util.h"
#include "engine/base/Utf8.h"

namespace game {
namespace {

constexpr size_t MAX_PIECES = 256;

constexpr int ASCII_WIDTH = 6;
constexpr int KOREAN_WIDTH = 10;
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
    // Where char is signed, high bytes are negative and would pass the comparison without the
    // cast.
    return static_cast<unsigned char>(byte) < 0x80;
}

// The Korean syllables without a final consonant, divided by blanks.
const std::string& openSyllables() {
    static const std::string syllables = [] {
        constexpr char32_t first = 0xAC00;
        constexpr char32_t last = 0xD7A3;
        constexpr char32_t finalConsonants = 28;  // "none" is one of them
        std::string text;
        // Unicode orders the syllables in groups of 28 that differ in the final consonant alone,
        // and the first of each group has none: 가 is U+AC00, 개 is U+AC1C. That makes 399
        // syllables.
        for (char32_t syllable = first; syllable <= last; syllable += finalConsonants) {
            if (!text.empty()) text += ' ';
            appendCharacter(text, syllable);
        }
        return text;
    }();
    return syllables;
}

// A table of allowed bytes, one flag for each value. Latin letters and digits are always in it;
// the constructor adds the given signs and the bytes from 0x80 up to `lastHighByte`, which by
// default adds none.
class ByteSet {
public:
    constexpr ByteSet(std::string_view signs, int lastHighByte = 0) {
        for (char sign : signs) _contains[static_cast<unsigned char>(sign)] = true;
        for (int letter = 0; letter < 26; ++letter) _contains['a' + letter] = _contains['A' + letter] = true;
        for (int digit = 0; digit < 10; ++digit) _contains['0' + digit] = true;
        for (int byte = 0x80; byte <= lastHighByte; ++byte) _contains[byte] = true;
    }

    bool containsAll(std::string_view text) const {
        return std::ranges::all_of(text, [this](char byte) { return _contains[static_cast<unsigned char>(byte)]; });
    }

private:
    std::array<bool, 256> _contains{};
};

constexpr ByteSet CODE_BYTES("");
constexpr ByteSet NAME_BYTES("", 0xED);  // up to the last Korean syllable
constexpr ByteSet EMAIL_BYTES("_.-");
// Signs that are not listed, such as "+" and "=", are refused.
constexpr ByteSet ENGLISH_BYTES(" !\"#$%&'()*,-./:;<>?@\\^`|~");

// Which two bytes stand side by side somewhere in a text. It rules out nearly every word without a search.
class BytePairs {
public:
    explicit BytePairs(std::string_view text) {
        for (size_t i = 1; i < text.size(); ++i) _present.set(pairAt(text, i));
    }

    // False is certain, true is not: "abc" needs the pairs "ab" and "bc", which "ab-bc" has too. A
    // word of fewer than two bytes has no pair and always needs the search.
    bool mayContain(std::string_view word) const {
        for (size_t i = 1; i < word.size(); ++i)
            if (!_present.test(pairAt(word, i))) return false;
        return true;
    }

private:
    static size_t pairAt(std::string_view text, size_t end) {
        return static_cast<unsigned char>(text[end - 1]) << 8 | static_cast<unsigned char>(text[end]);
    }

    std::bitset<0x10000> _present;
};

}  // namespace

const std::string& TextPieces::operator[](size_t index) const {
    // The result is a reference, so the empty text must outlive the call.
    static const std::string none;
    return index < _pieces.size() ? _pieces[index] : none;
}

std::string Util::replaceString(std::string_view text, std::string_view search, std::string_view replacement) {
    std::string result(text);
    // An empty search text is found everywhere, and the loop below would never end.
    if (search.empty()) return result;
    for (size_t at = 0; (at = result.find(search, at)) != std::string::npos; at += replacement.size())
        result.replace(at, search.size(), replacement);
    return result;
}

TextPieces Util::strSplit(std::string_view text, std::string_view delimiters) {
    std::vector<std::string> pieces;
    while (pieces.size() < MAX_PIECES) {
        // Delimiters in front are skipped, so "a::b:" gives "a" and "b". When nothing but
        // delimiters is left, the search finds nothing and the minimum takes away the whole rest.
        text.remove_prefix(std::min(text.find_first_not_of(delimiters), text.size()));
        if (text.empty()) break;
        const std::string_view piece = text.substr(0, text.find_first_of(delimiters));
        pieces.emplace_back(piece);
        text.remove_prefix(piece.size());
    }
    return TextPieces(std::move(pieces));
}

Color3B Util::parseColor(std::string_view text) {
    const TextPieces parts = strSplit(text, ":");
    // A missing part is empty and reads as 0, so "255:128" has no blue. The cast keeps the lowest
    // eight bits: 256 becomes 0.
    const auto part = [&parts](size_t i) { return static_cast<uint8_t>(std::atoi(parts[i].c_str())); };
    return {part(0), part(1), part(2)};
}

void Util::trim(std::string& text) {
    std::erase(text, ' ');
}

void Util::trim2(std::string& text) {
    std::erase_if(text, [](char byte) { return byte == '\n' || byte == '\r'; });
}

// Carriage returns stay, unlike in `trim2`.
std::string Util::removeTabEnter(std::string text) {
    std::erase_if(text, [](char byte) { return byte == '\t' || byte == '\n'; });
    return text;
}

std::string Util::removeTabEnterWhiteSpace(std::string text) {
    text = removeTabEnter(std::move(text));
    trim(text);
    return text;
}

int Util::addSafely(int a, int b) {
    using Limits = std::numeric_limits<int>;
    // The sum is made in 64 bits, where two ints can't overflow, and only then limited.
    return static_cast<int>(std::clamp<int64_t>(int64_t{a} + b, Limits::min(), Limits::max()));
}

std::string Util::comma(int64_t number) {
    std::string text = std::to_string(number);
    const int firstDigit = number < 0 ? 1 : 0;
    // Going from the back keeps the places still to come valid. -1234567 gets commas at 5 and 2
    // and becomes "-1,234,567"; -123 would get one at 1, right behind the sign, and is left alone.
    for (int at = static_cast<int>(text.size()) - 3; at > firstDigit; at -= 3) text.insert(at, ",");
    return text;
}

// Walks over the bytes and counts a character when it is complete: an ASCII byte at once, a Korean
// one at its third high byte. A character that the byte limit cuts is therefore not counted: four
// bytes of "검검" give 3.
int Util::CutHan(std::string_view text, int limit, int mode) {
    int bytes = 0;
    int characters = 0;
    int width = 0;
    int highBytes = 0;
    // The width is compared before a character is added, so the one that crosses the limit still
    // counts: for a width of 10, "abcd" gives 2 bytes, 12 wide.
    for (int i = 0; i < static_cast<int>(text.size()) && (mode == CUT_WIDTH ? width : i) < limit; ++i) {
        if (mode == CUT_WIDTH && text[i] == '\n') return -bytes;
        const bool ascii = isAscii(text[i]);
        highBytes = ascii ? 0 : highBytes + 1;
        if (!ascii && highBytes < KOREAN_BYTES) continue;
        highBytes = 0;
        bytes += ascii ? 1 : KOREAN_BYTES;
        width += ascii ? ASCII_WIDTH : KOREAN_WIDTH;
        ++characters;
    }
    switch (mode) {
        case CUT_BYTES:
        case CUT_WIDTH:
            return bytes;
        case COUNT_CHARACTERS:
            return characters;
        default:
            return 0;
    }
}

std::string Util::addPointsToString(const std::string& text, float width) {
    if (text.empty() || width <= 0) return text;
    const int fitting = CutHan(text, static_cast<int>(width), CUT_WIDTH);
    // A negative result means that a line feed came before the width was full; such a text, or one
    // that fits, stays whole. Otherwise "abcd" at a width of 10 becomes "ab...", with the dots
    // coming on top of the width.
    if (fitting < 0 || fitting >= static_cast<int>(text.size())) return text;
    return text.substr(0, fitting) + "...";
}

int Util::Calculate_NL(std::string_view text) {
    return static_cast<int>(std::ranges::count(text, '\n'));
}

int Util::Calculate_Sequence_NL(std::string_view text) {
    int pairs = 0;
    // Each pair is used up before the search goes on: three line feeds count once, four count
    // twice.
    for (size_t at = 0; (at = text.find("\n\n", at)) != std::string_view::npos; at += 2) ++pairs;
    return pairs;
}

std::string_view Util::wordParticle(std::string_view piece, std::string_view closed, std::string_view open) {
    // Without a word there is no particle, and `stringFixJosa` then drops the marker altogether.
    if (piece.empty()) return {};
    const bool isKorean = piece.size() > 1 && !isAscii(piece[piece.size() - 2]);
    const bool isOpen = isKorean ? openSyllables().find(piece) != std::string::npos
                                 : OPEN_ENDINGS.find(piece.back()) != std::string_view::npos;
    return isOpen ? open : closed;
}

std::string Util::stringFixJosa(std::string text) {
    for (const Particle& particle : PARTICLES) {
        for (size_t at = 0; (at = text.find(particle.marker, at)) != std::string::npos;) {
            // One Korean syllable is looked at, or less near the beginning of the text.
            const size_t start = at < KOREAN_BYTES ? 0 : at - KOREAN_BYTES;
            const std::string_view word = std::string_view(text).substr(start, at - start);
            const std::string_view chosen = wordParticle(word, particle.closed, particle.open);
            // `word` points into the text and is invalid after this; `chosen` points to a constant
            // and can still be measured.
            text.replace(at, particle.marker.size(), chosen);
            at += chosen.size();
        }
    }
    return text;
}

std::string Util::filterStr(const std::string& text) {
    return filterStr(text, ConfigManager::getInstance()->getFilterWords());
}

std::string Util::filterStr(std::string text, std::span<const std::string> words) {
    // The pairs must describe the text as it is now, so they are gathered again after each
    // replacement. An empty word passes both tests, but `replaceString` leaves the text as it was.
    BytePairs pairs(text);
    for (const std::string& word : words) {
        if (!pairs.mayContain(word) || text.find(word) == std::string::npos) continue;
        text = replaceString(text, word, "*");
        pairs = BytePairs(text);
    }
    return text;
}

bool Util::nameRegularExpression(std::string_view text) {
    return NAME_BYTES.containsAll(text);
}

bool Util::codeRegularExpression(std::string_view text) {
    return CODE_BYTES.containsAll(text);
}

bool Util::onlyEnglishRegularExpression(std::string_view text) {
    return ENGLISH_BYTES.containsAll(text);
}

bool Util::emailReqularExpression(std::string_view text) {
    const size_t at = text.find('@');
    if (at == std::string_view::npos) return false;
    const std::string_view local = text.substr(0, at);
    const std::string_view domain = text.substr(at + 1);
    const size_t dot = domain.find('.');
    if (local.empty() || dot == 0 || dot == std::string_view::npos || dot + 1 == domain.size()) return false;
    // "@" is not among these bytes, so a second one in the domain is refused here.
    return EMAIL_BYTES.containsAll(local) && EMAIL_BYTES.containsAll(domain);
}

}  // namespace game
