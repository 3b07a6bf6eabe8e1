/*
 * Reads jsoncpp values through views that never own them, while a document keeps its tree alive by
 * shared ownership. A lookup that fails gives an empty view, which can be looked into again, so a
 * chain of lookups needs no checks until the final conversion, where the fallback comes in. The
 * number conversions share two helpers that report what does not fit as nothing.
 */
#include "core/JsonView.h"

#include <json/reader.h>
#include <json/value.h>

#include <charconv>
#include <cmath>
#include <limits>
#include <vector>

namespace game {
namespace {

// The whole text must be the number: "12a" and " 5" give nothing. The check for finite values is
// needed because from_chars accepts "inf" and "nan".
std::optional<double> numberInText(const std::string& text) {
    double number = 0;
    const char* end = text.data() + text.size();
    const auto [stop, error] = std::from_chars(text.data(), end, number);
    if (text.empty() || error != std::errc() || stop != end || !std::isfinite(number)) return std::nullopt;
    return number;
}

std::optional<int64_t> wholeNumber(const Json::Value& value) {
    switch (value.type()) {
        case Json::intValue:
            return value.asInt64();
        case Json::booleanValue:
            return value.asBool() ? 1 : 0;
        case Json::uintValue:
            // An unsigned value above 2^63 - 1 is refused, as it has no signed counterpart.
            if (!value.isInt64()) return std::nullopt;
            return value.asInt64();
        case Json::stringValue: {
            const std::string text = value.asString();
            int64_t number = 0;
            const char* end = text.data() + text.size();
            const auto [stop, error] = std::from_chars(text.data(), end, number);
            // Whole numbers are tried first to keep all their digits: "9007199254740993" would
            // lose its last one as a double. Other texts go on as reals, so "3.7" ends as 3.
            if (!text.empty() && error == std::errc() && stop == end) return number;
            [[fallthrough]];
        }
        case Json::realValue: {
            const std::optional<double> real =
                value.isString() ? numberInText(value.asString()) : std::optional(value.asDouble());
            // 2^63 itself does not fit, and a double can't hold 2^63 - 1.
            constexpr double LIMIT = 9223372036854775808.0;
            // The range is checked before the cast, because casting a double that does not fit is
            // undefined.
            if (!real || !(*real >= -LIMIT && *real < LIMIT)) return std::nullopt;
            return static_cast<int64_t>(*real);
        }
        default:
            return std::nullopt;
    }
}

}  // namespace

JsonView JsonView::operator[](const char* key) const {
    return (*this)[std::string_view(key)];
}

JsonView JsonView::operator[](std::string_view key) const {
    // jsoncpp's find throws on a value that is neither an object nor null. For an absent key it
    // returns a null pointer, which makes an empty view.
    if (!isObject()) return {};
    return JsonView(_value->find(key.data(), key.data() + key.size()));
}

JsonView JsonView::operator[](int index) const {
    if (!isArray() || index < 0 || index >= size()) return {};
    return JsonView(&(*_value)[static_cast<Json::ArrayIndex>(index)]);
}

JsonView::operator bool() const {
    return _value && !_value->isNull();
}
bool JsonView::isObject() const {
    return _value && _value->type() == Json::objectValue;
}
bool JsonView::isArray() const {
    return _value && _value->type() == Json::arrayValue;
}
bool JsonView::isText() const {
    return _value && _value->isString();
}
bool JsonView::isNumber() const {
    return _value && _value->isNumeric();
}
int JsonView::size() const {
    return _value ? static_cast<int>(_value->size()) : 0;
}

int32_t JsonView::asInt(int32_t fallback) const {
    // Going through 64 bits lets 3000000000 be noticed as too large and give the fallback instead
    // of wrapping.
    const int64_t number = asInt64(fallback);
    const bool fits = number >= std::numeric_limits<int32_t>::min() && number <= std::numeric_limits<int32_t>::max();
    return fits ? static_cast<int32_t>(number) : fallback;
}

int64_t JsonView::asInt64(int64_t fallback) const {
    return _value ? wholeNumber(*_value).value_or(fallback) : fallback;
}

double JsonView::asDouble(double fallback) const {
    if (!_value) return fallback;
    if (_value->isString()) return numberInText(_value->asString()).value_or(fallback);
    return _value->isNumeric() || _value->isBool() ? _value->asDouble() : fallback;
}

bool JsonView::asBool(bool fallback) const {
    if (!_value) return fallback;
    if (_value->isBool()) return _value->asBool();
    if (_value->isString() && _value->asString() == "true") return true;
    if (_value->isString() && _value->asString() == "false") return false;
    // The fallback travels as 1 or 0, so a text such as "yes" returns it unchanged, while "0" is
    // false and "2" is true.
    return asDouble(fallback ? 1 : 0) != 0;
}

std::string JsonView::asText(std::string_view fallback) const {
    if (!_value) return std::string(fallback);
    switch (_value->type()) {
        case Json::stringValue:
        case Json::intValue:
        case Json::uintValue:
        case Json::booleanValue:
            return _value->asString();
        case Json::realValue: {
            char digits[32];
            // Writes the shortest digits that read back as the same double, so 0.1 stays "0.1".
            // The longest such form has 24 characters, so the buffer suffices.
            return {digits, std::to_chars(digits, digits + sizeof digits, _value->asDouble()).ptr};
        }
        default:
            return std::string(fallback);
    }
}

JsonDocument JsonView::parseText() const {
    return isText() ? JsonDocument::parse(asText()) : JsonDocument();
}

JsonView::Iterator JsonView::begin() const {
    Iterator iterator;
    iterator._value = _value;
    // The names are listed once and shared by copies of the iterator, as jsoncpp reaches members
    // by name and not by position. Changing the object during a walk would leave this list behind.
    if (isObject()) iterator._members = std::make_shared<const std::vector<std::string>>(_value->getMemberNames());
    return iterator;
}

JsonView::Iterator JsonView::end() const {
    Iterator iterator;
    // Only the index is compared, so the end needs neither value nor names. A plain value counts
    // as empty.
    iterator._index = isObject() || isArray() ? size() : 0;
    return iterator;
}

std::string JsonView::Iterator::key() const {
    if (!_members) return {};
    return (*static_cast<const std::vector<std::string>*>(_members.get()))[static_cast<size_t>(_index)];
}

JsonView JsonView::Iterator::operator*() const {
    return _members ? JsonView(_value)[std::string_view(key())] : JsonView(_value)[_index];
}

JsonView::Iterator& JsonView::Iterator::operator++() {
    ++_index;
    return *this;
}

JsonDocument JsonDocument::parse(std::string_view text) {
    JsonDocument document;
    if (text.empty()) return document;
    try {
        auto value = std::make_shared<Json::Value>();
        Json::CharReaderBuilder builder;
        // Limits the reader's recursion; deeper nesting throws and ends as a null document.
        builder["stackLimit"] = 200;
        builder["collectComments"] = false;
        const std::unique_ptr<Json::CharReader> reader(builder.newCharReader());
        std::string errors;
        // The value is handed over only after success, so a half-read tree never gets out.
        if (reader->parse(text.data(), text.data() + text.size(), value.get(), &errors)) document._value = value;
    } catch (const std::exception&) {
        // The library throws on numbers that are out of range and on very deep nesting.
    }
    return document;
}

JsonDocument::JsonDocument(Json::Value value) : _value(std::make_shared<const Json::Value>(std::move(value))) {}

JsonDocument JsonDocument::copy(const JsonView& json) {
    if (!json) return {};
    // The copy is deep and outlives the document that the view points into. A text that is not
    // JSON gives a null document.
    return json.isText() ? json.parseText() : JsonDocument(*json.raw());
}

}  // namespace game
