/*
 * Splits a line into words and options and hands each out once. Words are taken in order by a
 * moving index, while flags and options are removed when found. A reader therefore calls `finish`
 * last, when whatever remains is an error.
 */
#include "TextLine.h"

#include <algorithm>
#include <charconv>
#include <sstream>
#include <stdexcept>

namespace figures {

float toNumber(const std::string& text) {
    float value = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    // The whole text must be used up, so "1.5m" fails, and so does an empty text.
    if (error != std::errc() || end != text.data() + text.size())
        throw std::runtime_error("\"" + text + "\" is no number");
    return value;
}

Vector toVector(const std::string& text) {
    // Without any comma, first + 1 wraps round to 0 and the second search fails as well. A fourth
    // value stays in the last part, which is then no number.
    const size_t first = text.find(','), second = text.find(',', first + 1);
    if (second == std::string::npos) throw std::runtime_error("\"" + text + "\" is no x,y,z");
    return {toNumber(text.substr(0, first)), toNumber(text.substr(first + 1, second - first - 1)),
            toNumber(text.substr(second + 1))};
}

TextLine::TextLine(const std::string& text) {
    std::istringstream stream(text.substr(0, text.find("//")));
    std::string word;
    while (stream >> word) {
        const size_t equals = word.find('=');
        if (equals == std::string::npos) {
            _words.push_back(word);
        } else {
            // Only the first "=" splits, and a repeated option replaces the earlier one.
            _options[word.substr(0, equals)] = word.substr(equals + 1);
        }
    }
}

std::string TextLine::word() {
    if (!hasWord()) throw std::runtime_error("something is missing at the end");
    return _words[_next++];
}

Vector TextLine::vector() {
    // Declared one after another, so the words are read in the order x, y, z.
    const float x = number(), y = number(), z = number();
    return {x, y, z};
}

bool TextLine::flag(const std::string& name) {
    // Words already taken are not searched, so erasing never shifts the index.
    const auto found = std::find(_words.begin() + static_cast<long>(_next), _words.end(), name);
    if (found == _words.end()) return false;
    _words.erase(found);
    return true;
}

std::optional<std::string> TextLine::option(const std::string& name) {
    // Extracting removes the option, so asking again finds nothing.
    const auto found = _options.extract(name);
    if (found.empty()) return std::nullopt;
    return found.mapped();
}

float TextLine::number(const std::string& name, float fallback) {
    const auto text = option(name);
    return text ? toNumber(*text) : fallback;
}

Vector TextLine::vector(const std::string& name, Vector fallback) {
    const auto text = option(name);
    return text ? toVector(*text) : fallback;
}

void TextLine::finish() const {
    if (hasWord()) throw std::runtime_error("what is \"" + _words[_next] + "\"?");
    if (!_options.empty()) throw std::runtime_error("what is \"" + _options.begin()->first + "\"?");
}

}  // namespace figures
