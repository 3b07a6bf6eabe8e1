#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <utility>

namespace game {

class JsonDocument;
struct JsonNode;

// A tolerant look at JSON that came from outside: what is missing or of another kind gives the default, never an
// exception. A view is a pointer: it is good as long as its document, and can't be taken of one that is about to go.
class JsonView {
public:
    JsonView() = default;
    explicit JsonView(const JsonNode* node) : _node(node) {}
    JsonView(JsonDocument&&) = delete;
    JsonView& operator=(JsonDocument&&) = delete;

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

// Parsed JSON, or a part of it, that stays for as long as anyone holds it. Copies share the memory.
class JsonDocument : public JsonView {
public:
    JsonDocument() = default;
    JsonDocument(const JsonDocument&) = default;
    JsonDocument(JsonDocument&& other) noexcept { swap(other); }
    JsonDocument& operator=(JsonDocument other) noexcept {
        swap(other);
        return *this;
    }

    // Parses a text; null, without a word, when it is not JSON.
    static JsonDocument parse(std::string_view text);
    // Copies a value into a document of its own; a text that holds JSON is parsed.
    static JsonDocument copy(const JsonView& json);

    template <class Place>
    JsonView operator[](const Place& place) const& {
        return JsonView::operator[](place);
    }
    // A part of a document that nobody else holds keeps it, so that one can walk over it.
    template <class Place>
    JsonDocument operator[](const Place& place) && {
        return {JsonView::operator[](place), std::move(_memory)};
    }

private:
    JsonDocument(const JsonView& part, std::shared_ptr<const JsonNode> memory)
        : JsonView(part), _memory(std::move(memory)) {}
    explicit JsonDocument(std::shared_ptr<const JsonNode> root) : JsonView(root.get()), _memory(std::move(root)) {}

    void swap(JsonDocument& other) noexcept {
        std::swap(_node, other._node);
        std::swap(_memory, other._memory);
    }

    std::shared_ptr<const JsonNode> _memory;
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
