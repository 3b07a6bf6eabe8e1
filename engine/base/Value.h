#pragma once

#include <cstdint>
#include <initializer_list>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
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

// Data whose shape is only known at run time: request parameters, relay records. Copies share the memory.
class Value {
public:
    enum class Type { Null, Bool, Int, Float, Double, Text, List, Map, Object };

    Value() = default;
    Value(bool value);
    Value(int32_t value);
    Value(int64_t value);
    Value(float value);
    Value(double value);
    Value(const char* value);
    Value(std::string_view value);
    Value(std::string value);
    Value(ValueList value);
    Value(ValueMap value);
    Value(Ref* object);

    Type getType() const;
    bool isNull() const { return !_data; }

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
        return dynamic_cast<T*>(getObject());
    }

    bool operator==(const Value& other) const;

private:
    struct Data;  // known only to the source file, as it takes long to compile

    const Data& getData() const;
    template <class T>
    const T* getIf() const;
    Ref* getObject() const;

    std::shared_ptr<const Data> _data;
};

}  // namespace engine
