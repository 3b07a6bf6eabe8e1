#pragma once

#include <concepts>
#include <cstdint>
#include <initializer_list>
#include <string>
#include <string_view>

namespace game {

struct TextArgument {
    enum class Kind { Text, Signed, Unsigned, Decimal };

    TextArgument(std::string_view text) : kind(Kind::Text), text(text) {}
    TextArgument(const std::string& text) : TextArgument(std::string_view(text)) {}
    TextArgument(const char* text) : TextArgument(std::string_view(text ? text : "")) {}
    TextArgument(std::signed_integral auto number) : kind(Kind::Signed), integer(number) {}
    TextArgument(std::unsigned_integral auto number) : kind(Kind::Unsigned), positive(number) {}
    TextArgument(std::floating_point auto number) : kind(Kind::Decimal), decimal(number) {}

    Kind kind;
    union {
        std::string_view text;
        int64_t integer;
        uint64_t positive;
        double decimal;
    };
};

std::string formatText(std::string_view format, std::initializer_list<TextArgument> arguments);

// Fills a UI text: %s takes a text, %d and %i an integer, %f a decimal number, %% is a percent sign. Numbers may have
// a width and a precision (%02d, %.1f). A placeholder without a fitting argument stays as it is.
template <typename... Arguments>
std::string formatText(std::string_view format, const Arguments&... arguments) {
    return formatText(format, {TextArgument(arguments)...});
}

}  // namespace game
