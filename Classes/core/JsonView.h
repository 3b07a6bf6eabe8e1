#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>

namespace game {

class JsonDocument;
struct JsonNode;

// A tolerant look at JSON that came from outside: what is missing or of another kind gives the default, never an
// exception. A view is a pointer: it is good as long as its document.
class JsonView {
public:
    JsonView() = default;
    explicit JsonView(const JsonNode* node) : _node(node) {}

    JsonView operator[](const char* key) const;
    JsonView operator[](std::string_view key) const;
    JsonView operator[](int index) const;

    // Whether the value is present and not null.
    explicit operator bool() const;
    bool isObject() const;
    bool isArray() const;
    bool isText() const;
    bool isNumber() const;
    // Whether the value is a number with a point or an exponent, or one beyond 64 bits.
    bool isReal() const;
    // How many elements or members the value has.
    int size() const;

    // Numbers, booleans and texts that hold a number turn into each other; what does not fit gives the default.
    int32_t asInt(int32_t fallback = 0) const;
    int64_t asInt64(int64_t fallback = 0) const;
    double asDouble(double fallback = 0) const;
    float asFloat(float fallback = 0) const { return static_cast<float>(asDouble(fallback)); }
    bool asBool(bool fallback = false) const;
    // The value as a text; numbers and booleans as the server would write them.
    std::string asText(std::string_view fallback = {}) const;
    // Parses JSON that travels as a text inside JSON.
    JsonDocument parseText() const;

    // Walks over the elements of an array, or the members of an object in ascending order of their keys.
    class Iterator {
    public:
        JsonView operator*() const;
        Iterator& operator++();
        bool operator!=(const Iterator& other) const { return _index != other._index; }
        std::string key() const;

    private:
        friend class JsonView;
        const JsonNode* _node = nullptr;
        int _index = 0;
    };
    Iterator begin() const;
    Iterator end() const;

private:
    friend class JsonDocument;
    const JsonNode* _node = nullptr;
};

// Parsed JSON text. Copies share it.
class JsonDocument {
public:
    JsonDocument() = default;
    // Parses a text; null, without a word, when it is not JSON.
    static JsonDocument parse(std::string_view text);
    // Copies a value into a document of its own; a text that holds JSON is parsed.
    static JsonDocument copy(const JsonView& json);

    JsonView root() const { return JsonView(_root.get()); }
    JsonView operator[](const char* key) const { return root()[key]; }
    explicit operator bool() const { return static_cast<bool>(root()); }

private:
    std::shared_ptr<const JsonNode> _root;
};

// Reads a member into a variable only when it is there, so that a partial object refreshes a record.
inline void read(const JsonView& json, const char* key, int32_t& target) {
    if (const JsonView member = json[key]) target = member.asInt(target);
}
inline void read(const JsonView& json, const char* key, int64_t& target) {
    if (const JsonView member = json[key]) target = member.asInt64(target);
}
inline void read(const JsonView& json, const char* key, float& target) {
    if (const JsonView member = json[key]) target = member.asFloat(target);
}
inline void read(const JsonView& json, const char* key, double& target) {
    if (const JsonView member = json[key]) target = member.asDouble(target);
}
inline void read(const JsonView& json, const char* key, bool& target) {
    if (const JsonView member = json[key]) target = member.asBool(target);
}
inline void read(const JsonView& json, const char* key, std::string& target) {
    if (const JsonView member = json[key]) target = member.asText(target);
}
inline void read(const JsonView& json, const char* key, JsonDocument& target) {
    if (const JsonView member = json[key]) target = JsonDocument::copy(member);
}

}  // namespace game
