#pragma once

#include <cstdint>
#include <initializer_list>
#include <string>
#include <string_view>
#include <utility>
#include <variant>
#include <vector>

#include "engine/base/Ref.h"

namespace engine {

class Value;
using ValueList = std::vector<Value>;

// Texts to values in the order in which the keys were first put. A replaced value keeps its place.
class ValueMap {
public:
    using Entry = std::pair<std::string, Value>;

    ValueMap();
    ValueMap(std::initializer_list<Entry> entries);
    ValueMap(const ValueMap&);
    ValueMap(ValueMap&&) noexcept;
    ValueMap& operator=(const ValueMap&);
    ValueMap& operator=(ValueMap&&) noexcept;
    ~ValueMap();

    void set(std::string_view key, Value value);
    bool remove(std::string_view key);

    // Returns the null value when the key is missing.
    const Value& get(std::string_view key) const;
    const Value& operator[](std::string_view key) const { return get(key); }
    const Value* find(std::string_view key) const;
    Value* find(std::string_view key);
    bool contains(std::string_view key) const { return find(key) != nullptr; }

    size_t size() const;
    bool empty() const { return size() == 0; }
    const Entry* begin() const;
    const Entry* end() const;

    bool operator==(const ValueMap&) const;

private:
    std::vector<Entry> _entries;
};

// Data whose shape is only known at run time: request parameters, relay records.
class Value {
public:
    enum class Type { Null, Bool, Int, Float, Double, Text, List, Map, Object };

    Value() = default;
    Value(bool value) : _data(value) {}
    Value(int32_t value) : _data(int64_t{value}) {}
    Value(int64_t value) : _data(value) {}
    Value(float value) : _data(value) {}
    Value(double value) : _data(value) {}
    Value(const char* value) : _data(std::string(value ? value : "")) {}
    Value(std::string_view value) : _data(std::string(value)) {}
    Value(std::string value) : _data(std::move(value)) {}
    Value(ValueList value) : _data(std::move(value)) {}
    Value(ValueMap value) : _data(std::move(value)) {}
    Value(Ref* object) : _data(RefPtr<Ref>(object)) {}

    Type getType() const { return static_cast<Type>(_data.index()); }
    bool isNull() const { return getType() == Type::Null; }

    // Numbers, booleans and number texts turn into each other; anything else gives the default.
    bool asBool(bool fallback = false) const;
    int32_t asInt(int32_t fallback = 0) const;
    int64_t asInt64(int64_t fallback = 0) const;
    float asFloat(float fallback = 0) const;
    double asDouble(double fallback = 0) const;
    // A number as its shortest text; a list, map, object or null gives the empty text.
    std::string asText() const;
    // A text value itself, without a copy; the empty text for every other type.
    const std::string& text() const;
    // The elements of a list value; none for every other type.
    const ValueList& list() const;
    const ValueMap& map() const;
    template <class T>
    T* object() const {
        const auto* held = std::get_if<RefPtr<Ref>>(&_data);
        return held ? dynamic_cast<T*>(held->get()) : nullptr;
    }

    bool operator==(const Value&) const = default;

private:
    std::variant<std::monostate, bool, int64_t, float, double, std::string, ValueList, ValueMap, RefPtr<Ref>> _data;
};

}  // namespace engine
