#include "engine/base/Value.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <limits>
#include <optional>
#include <type_traits>

namespace engine {

ValueMap::ValueMap() = default;
ValueMap::ValueMap(std::initializer_list<Entry> entries) {
    _entries.reserve(entries.size());
    for (const auto& [key, value] : entries) set(key, value);
}
ValueMap::ValueMap(const ValueMap&) = default;
ValueMap::ValueMap(ValueMap&&) noexcept = default;
ValueMap& ValueMap::operator=(const ValueMap&) = default;
ValueMap& ValueMap::operator=(ValueMap&&) noexcept = default;
ValueMap::~ValueMap() = default;

void ValueMap::set(std::string_view key, Value value) {
    if (Value* present = find(key)) {
        *present = std::move(value);
    } else {
        _entries.emplace_back(std::string(key), std::move(value));
    }
}

bool ValueMap::remove(std::string_view key) {
    return std::erase_if(_entries, [key](const Entry& entry) { return entry.first == key; }) > 0;
}

const Value& ValueMap::get(std::string_view key) const {
    static const Value NOTHING;
    const Value* value = find(key);
    return value ? *value : NOTHING;
}

const Value* ValueMap::find(std::string_view key) const {
    const auto entry = std::find_if(_entries.begin(), _entries.end(), [key](const Entry& e) { return e.first == key; });
    return entry == _entries.end() ? nullptr : &entry->second;
}

Value* ValueMap::find(std::string_view key) {
    return const_cast<Value*>(std::as_const(*this).find(key));
}

size_t ValueMap::size() const {
    return _entries.size();
}
const ValueMap::Entry* ValueMap::begin() const {
    return _entries.data();
}
const ValueMap::Entry* ValueMap::end() const {
    return _entries.data() + _entries.size();
}
bool ValueMap::operator==(const ValueMap&) const = default;

namespace {

std::optional<double> parseNumber(const std::string& text) {
    const char* first = text.data();
    const char* const last = first + text.size();
    while (first != last && *first == ' ') ++first;
    if (first != last && *first == '+') ++first;
    double number = 0;
    const auto [end, error] = std::from_chars(first, last, number);
    const bool whole = std::all_of(end, last, [](char c) { return c == ' '; });
    if (error != std::errc() || !whole || !std::isfinite(number)) return std::nullopt;
    return number;
}

template <class Number>
std::string shortestText(Number number) {
    char buffer[64];
    const auto [end, error] = std::to_chars(buffer, buffer + sizeof buffer, number);
    return std::string(buffer, end);
}

}  // namespace

bool Value::asBool(bool fallback) const {
    if (const bool* value = std::get_if<bool>(&_data)) return *value;
    if (text() == "true") return true;
    if (text() == "false") return false;
    return asDouble(fallback ? 1 : 0) != 0;
}

int32_t Value::asInt(int32_t fallback) const {
    using Limits = std::numeric_limits<int32_t>;
    return static_cast<int32_t>(std::clamp<int64_t>(asInt64(fallback), Limits::min(), Limits::max()));
}

int64_t Value::asInt64(int64_t fallback) const {
    if (const int64_t* value = std::get_if<int64_t>(&_data)) return *value;
    const double number = asDouble(static_cast<double>(fallback));
    // The largest 64-bit number has no double of its own: the next one is already too large.
    constexpr double END = 0x1p63;
    if (number >= END) return std::numeric_limits<int64_t>::max();
    return number < -END ? std::numeric_limits<int64_t>::min() : static_cast<int64_t>(number);
}

float Value::asFloat(float fallback) const {
    return static_cast<float>(asDouble(fallback));
}

double Value::asDouble(double fallback) const {
    const double number = std::visit(
        [fallback](const auto& value) -> double {
            using T = std::decay_t<decltype(value)>;
            if constexpr (std::is_arithmetic_v<T>) return static_cast<double>(value);
            if constexpr (std::is_same_v<T, std::string>) return parseNumber(value).value_or(fallback);
            return fallback;
        },
        _data);
    return std::isnan(number) ? fallback : number;
}

std::string Value::asText() const {
    return std::visit(
        [](const auto& value) -> std::string {
            using T = std::decay_t<decltype(value)>;
            if constexpr (std::is_same_v<T, std::string>) return value;
            if constexpr (std::is_same_v<T, bool>) return value ? "true" : "false";
            if constexpr (std::is_arithmetic_v<T> && !std::is_same_v<T, bool>) return shortestText(value);
            return {};
        },
        _data);
}

const std::string& Value::text() const {
    static const std::string NOTHING;
    const auto* value = std::get_if<std::string>(&_data);
    return value ? *value : NOTHING;
}

const ValueList& Value::list() const {
    static const ValueList NOTHING;
    const auto* value = std::get_if<ValueList>(&_data);
    return value ? *value : NOTHING;
}

const ValueMap& Value::map() const {
    static const ValueMap NOTHING;
    const auto* value = std::get_if<ValueMap>(&_data);
    return value ? *value : NOTHING;
}

}  // namespace engine
