#pragma once

#include <cstdint>
#include <memory>
#include <string_view>

#include "lib/JsonView.h"

namespace game {

struct JsonMember;

// One value of a parsed document. Texts and lists lie in the document's own memory.
struct JsonNode {
    enum class Type : uint8_t { Null, Bool, Integer, Real, Text, Array, Object };

    Type type = Type::Null;
    // How many characters, elements or members the value has.
    uint32_t size = 0;
    union {
        int64_t integer = 0;  // of a boolean too
        double real;
        const char* text;
        const JsonNode* elements;
        const JsonMember* members;  // in ascending order of their keys
    };

    std::string_view getText() const { return {text, size}; }
};

struct JsonMember {
    std::string_view key;
    JsonNode value;
};

// Parses a text; null when it is not JSON. What follows the first value does not matter.
std::shared_ptr<const JsonNode> parseJson(std::string_view text);
std::shared_ptr<const JsonNode> copyJson(const JsonNode& node);

}  // namespace game
