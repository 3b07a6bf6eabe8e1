#pragma once

#include <concepts>
#include <cstdint>
#include <initializer_list>
#include <string>
#include <string_view>
#include <variant>

namespace game {

struct TextArgument {
    TextArgument(std::string_view text) : value(text) {}
    TextArgument(const std::string& text) : value(std::string_view(text)) {}
    TextArgument(const char* text) : value(std::string_view(text ? text : "")) {}
    TextArgument(std::signed_integral auto number) : value(int64_t{number}) {}
    TextArgument(std::unsigned_integral auto number) : value(uint64_t{number}) {}
    TextArgument(std::floating_point auto number) : value(static_cast<double>(number)) {}

    std::variant<std::string_view, int64_t, uint64_t, double> value;
};

std::string formatText(std::string_view format, std::initializer_list<TextArgument> arguments);

// Fills a UI text: %s takes a text, %d and %i an integer, %f a decimal number, %% is a percent sign. Numbers may have
// a width and a precision (%02d, %.1f). A placeholder without a fitting argument stays as it is.
template <typename... Arguments>
std::string formatText(std::string_view format, const Arguments&... arguments) {
    return formatText(format, {TextArgument(arguments)...});
}

}  // namespace game
