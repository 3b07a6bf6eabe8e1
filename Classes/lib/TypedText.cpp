/*
 * Checks typed texts against tables of allowed bytes, built at compile time. Each byte is judged
 * alone, whatever its neighbours; only the e-mail check also looks at how the parts are arranged.
 */
#include "lib/TypedText.h"

#include <algorithm>
#include <array>

namespace game {
namespace {

class ByteSet {
public:
    constexpr ByteSet(std::string_view signs, int lastHighByte = 0) {
        // The cast keeps the index within 0 to 255: char may be signed, and byte 0xED would then
        // be negative.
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
// "가" is EA B0 80 in UTF-8, so its three bytes all lie between 0x80 and 0xED.
constexpr ByteSet NAME_BYTES("", 0xED);  // up to the last Korean syllable
constexpr ByteSet EMAIL_BYTES("_.-");
constexpr ByteSet ENGLISH_BYTES(" !\"#$%&'()*,-./:;<>?@\\^`|~");

}  // namespace

bool isName(std::string_view text) {
    return NAME_BYTES.containsAll(text);
}

bool isCode(std::string_view text) {
    return CODE_BYTES.containsAll(text);
}

bool isEnglish(std::string_view text) {
    return ENGLISH_BYTES.containsAll(text);
}

bool isEmailAddress(std::string_view text) {
    const size_t at = text.find('@');
    if (at == std::string_view::npos) return false;
    const std::string_view local = text.substr(0, at);
    const std::string_view domain = text.substr(at + 1);
    const size_t dot = domain.find('.');
    if (local.empty() || dot == 0 || dot == std::string_view::npos || dot + 1 == domain.size()) return false;
    return EMAIL_BYTES.containsAll(local) && EMAIL_BYTES.containsAll(domain);
}

}  // namespace game
