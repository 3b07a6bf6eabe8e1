/*
 * Stores data of a type chosen at run time and converts it on request. A value points to a shared
 * Data that is not changed after construction, so copies are cheap and cannot alter each other; a
 * null value has no Data at all. The readers go through getData(), which supplies an empty Data
 * for null, and fall back to a default or an empty result when the type does not fit. ValueMap
 * keeps its entries in a vector and searches it from the front, which preserves order at the cost
 * of linear lookups.
 */
#include "engine/base/Value.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <limits>
#include <optional>
#include <type_traits>
#include <variant>

namespace engine {

// These members are defined here because Value is still incomplete where the header declares the
// map.
ValueMap::ValueMap() = default;
ValueMap::ValueMap(std::initializer_list<Entry> entries) {
    _entries.reserve(entries.size());
    // Going through set() keeps keys unique: of two entries with one key, the later value wins in
    // the earlier place.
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

// The reference points into the entry vector, so adding or removing entries can leave it dangling.
// The same goes for the pointers from find().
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
// Compares entries in sequence: equal contents put in a different order are not equal.
bool ValueMap::operator==(const ValueMap&) const = default;

namespace {

std::optional<double> parseNumber(const std::string& text) {
    const char* first = text.data();
    const char* const last = first + text.size();
    while (first != last && *first == ' ') ++first;
    // from_chars accepts neither leading spaces nor a plus sign, so both are skipped by hand.
    if (first != last && *first == '+') ++first;
    double number = 0;
    const auto [end, error] = std::from_chars(first, last, number);
    // Only spaces may follow the number: "12 " is 12, but "12px" is no number. Texts such as "inf"
    // do parse and are turned away by the isfinite check.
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

struct Value::Data {
    // The order must match Value::Type, as getType() casts the variant's index to it. Float and
    // double stay apart so that 0.1f is written as "0.1" and not with the digits that widening
    // adds.
    std::variant<std::monostate, bool, int64_t, float, double, std::string, ValueList, ValueMap, RefPtr<Ref>> value;

    bool operator==(const Data&) const = default;
};

Value::Value(bool value) : _data(new Data{value}) {}
Value::Value(int32_t value) : Value(int64_t{value}) {}
Value::Value(int64_t value) : _data(new Data{value}) {}
Value::Value(float value) : _data(new Data{value}) {}
Value::Value(double value) : _data(new Data{value}) {}
// A null pointer becomes an empty text, not the null value.
Value::Value(const char* value) : Value(std::string(value ? value : "")) {}
Value::Value(std::string_view value) : Value(std::string(value)) {}
Value::Value(std::string value) : _data(new Data{std::move(value)}) {}
Value::Value(ValueList value) : _data(new Data{std::move(value)}) {}
Value::Value(ValueMap value) : _data(new Data{std::move(value)}) {}
Value::Value(Ref* object) : _data(new Data{RefPtr<Ref>(object)}) {}

const Value::Data& Value::getData() const {
    static const Data NOTHING;
    return _data ? *_data : NOTHING;
}

template <class T>
const T* Value::getIf() const {
    return std::get_if<T>(&getData().value);
}

Value::Type Value::getType() const {
    return static_cast<Type>(getData().value.index());
}

Ref* Value::getObject() const {
    const auto* object = getIf<RefPtr<Ref>>();
    return object ? object->get() : nullptr;
}

// Types must match as well: the integer 1 does not equal the double 1. Two null values are equal.
bool Value::operator==(const Value& other) const {
    return getData() == other.getData();
}

bool Value::asBool(bool fallback) const {
    if (const bool* value = getIf<bool>()) return *value;
    if (text() == "true") return true;
    if (text() == "false") return false;
    // Other texts are tried as numbers: "0.0" is false, "2" is true, and "yes" gives the fallback.
    return asDouble(fallback ? 1 : 0) != 0;
}

int32_t Value::asInt(int32_t fallback) const {
    using Limits = std::numeric_limits<int32_t>;
    // Values out of range stop at the limit: 3000000000 becomes 2147483647.
    return static_cast<int32_t>(std::clamp<int64_t>(asInt64(fallback), Limits::min(), Limits::max()));
}

int64_t Value::asInt64(int64_t fallback) const {
    // Returned directly, because a double holds whole numbers exactly only up to 2^53.
    if (const int64_t* value = getIf<int64_t>()) return *value;
    const double number = asDouble(static_cast<double>(fallback));
    // The largest 64-bit number has no double of its own: the next one is already too large.
    constexpr double END = 0x1p63;
    if (number >= END) return std::numeric_limits<int64_t>::max();
    // The cast cuts off the fraction, so -2.9 becomes -2. It is undefined outside the 64-bit
    // range, hence the two checks before it; asDouble() has already replaced NaN.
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
        getData().value);
    // A stored NaN counts as no number.
    return std::isnan(number) ? fallback : number;
}

std::string Value::asText() const {
    return std::visit(
        [](const auto& value) -> std::string {
            using T = std::decay_t<decltype(value)>;
            if constexpr (std::is_same_v<T, std::string>) return value;
            if constexpr (std::is_same_v<T, bool>) return value ? "true" : "false";
            // Booleans are excluded again because each branch is compiled on its own, and to_chars
            // does not take a bool.
            if constexpr (std::is_arithmetic_v<T> && !std::is_same_v<T, bool>) return shortestText(value);
            return {};
        },
        getData().value);
}

// The reference stays valid as long as some copy of this value holds the data.
const std::string& Value::text() const {
    static const std::string NOTHING;
    const auto* value = getIf<std::string>();
    return value ? *value : NOTHING;
}

const ValueList& Value::list() const {
    static const ValueList NOTHING;
    const auto* value = getIf<ValueList>();
    return value ? *value : NOTHING;
}

const ValueMap& Value::map() const {
    static const ValueMap NOTHING;
    const auto* value = getIf<ValueMap>();
    return value ? *value : NOTHING;
}

}  // namespace engine
