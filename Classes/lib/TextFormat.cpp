/*
 * Fills placeholders from left to right, each but "%%" taking one argument. The text between them
 * goes through appendWithParticles() together with the result so far, so a particle left open
 * behind a placeholder is chosen by the argument just written. The kind of an argument is compared
 * with its placeholder before snprintf sees either; a mismatch stays in the text and is logged.
 */
#include "lib/TextFormat.h"

#include <array>
#include <cinttypes>
#include <cstdio>

#include "engine/base/Log.h"
#include "lib/Particles.h"

namespace game {
namespace {

// At most two, so that any number fits the buffer it is written to.
size_t skipDigits(std::string_view text, size_t position) {
    const size_t end = std::min(position + 2, text.size());
    while (position < end && text[position] >= '0' && text[position] <= '9') ++position;
    return position;
}

// Of the placeholder that the text starts with; 0 when its percent sign is just a sign.
size_t placeholderLength(std::string_view text) {
    // Position 1 is behind the percent sign. In "%02d" the digits end at 3, where the d makes the
    // length 4.
    size_t kind = skipDigits(text, 1);
    if (kind < text.size() && text[kind] == '.') kind = skipDigits(text, kind + 1);
    // A text or a second percent sign is allowed only directly behind the first one, as neither is
    // written by snprintf, which would handle a width.
    const std::string_view kinds = kind == 1 ? "%sdif" : "dif";
    return kind < text.size() && kinds.find(text[kind]) != std::string_view::npos ? kind + 1 : 0;
}

template <typename Number>
void appendNumber(std::string& result, std::string_view placeholder, const char* conversion, Number number) {
    // Trades the d, i or f for the conversion that suits the 64-bit or double value in the
    // argument: "%02i" becomes "%02" plus PRId64.
    placeholder.remove_suffix(1);
    const std::string format = std::string(placeholder) + conversion;
    // The largest double has 309 digits before its point, which still fits with 99 decimals.
    std::array<char, 512> buffer;
    result.append(buffer.data(), std::snprintf(buffer.data(), buffer.size(), format.c_str(), number));
}

// False when the argument is of another kind.
bool appendArgument(std::string& result, std::string_view placeholder, const TextArgument& argument) {
    using Kind = TextArgument::Kind;
    const char wanted = placeholder.back();
    const bool isInteger = wanted == 'd' || wanted == 'i';
    if (argument.kind == Kind::Text && wanted == 's')
        result += argument.text;
    else if (argument.kind == Kind::Signed && isInteger)
        appendNumber(result, placeholder, PRId64, argument.integer);
    else if (argument.kind == Kind::Unsigned && isInteger)
        appendNumber(result, placeholder, PRIu64, argument.positive);
    else if (argument.kind == Kind::Decimal && wanted == 'f')
        appendNumber(result, placeholder, "f", argument.decimal);
    else
        return false;
    return true;
}

}  // namespace

std::string formatText(std::string_view format, std::initializer_list<TextArgument> arguments) {
    std::string result;
    const TextArgument* argument = arguments.begin();
    bool fits = true;
    std::string_view rest = format;
    for (size_t percent; (percent = rest.find('%')) != std::string_view::npos;) {
        appendWithParticles(result, rest.substr(0, percent));
        rest.remove_prefix(percent);
        const size_t length = placeholderLength(rest);
        const std::string_view placeholder = rest.substr(0, length > 0 ? length : 1);
        rest.remove_prefix(placeholder.size());

        if (length == 0 || placeholder == "%%") {
            result += '%';
        } else if (argument == arguments.end() || !appendArgument(result, placeholder, *argument++)) {
            // An argument of the wrong kind is used up all the same, so the later placeholders
            // still meet their own.
            result += placeholder;
            fits = false;
        }
    }
    appendWithParticles(result, rest);
    if (!fits || argument != arguments.end())
        LOG_WARNING("The arguments do not fit the text \"%.*s\"", static_cast<int>(format.size()), format.data());
    return result;
}

}  // namespace game
