/*
 * Writes the engine's values as JSON text and builds such values from parsed JSON. For writing,
 * writeValue chooses by type, and writeMap and writeList call it again for their entries, one
 * level deeper. Both first collect the entries that isWritten accepts, then lay them out. For
 * reading, readValue handles lists and maps and readMember their entries, each calling the other
 * for nested ones; entries that come out as null are dropped.
 */
#include "lib/JsonValues.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <vector>

namespace game {
namespace {

constexpr size_t INDENT = 3;
// Compared with the list's own text, with its brackets but without the indentation.
constexpr size_t RIGHT_MARGIN = 74;
constexpr size_t LONGEST_LINE_LIST = 24;

// Goes by the type alone: an empty list counts as written and comes out as null.
bool isWritten(const Value& value) {
    switch (value.getType()) {
        case Value::Type::Text:
        case Value::Type::Int:
        case Value::Type::Double:
        case Value::Type::List:
        case Value::Type::Map:
            return true;
        default:
            return false;
    }
}

// What fits on a line with others; a list or map without anything to write is a plain null.
bool isPlain(const Value& value) {
    // A list that holds just an empty list is not plain, since isWritten accepts the inner one.
    if (value.getType() == Value::Type::List) return std::none_of(value.list().begin(), value.list().end(), isWritten);
    if (value.getType() == Value::Type::Map)
        return std::none_of(value.map().begin(), value.map().end(),
                            [](auto& entry) { return isWritten(entry.second); });
    return true;
}

void writeText(std::string& out, std::string_view text) {
    static constexpr char HEX[] = "0123456789abcdef";
    out += '"';
    for (const char c : text) {
        switch (c) {
            case '"':
                out += "\\\"";
                break;
            case '\\':
                out += "\\\\";
                break;
            case '\b':
                out += "\\b";
                break;
            case '\f':
                out += "\\f";
                break;
            case '\n':
                out += "\\n";
                break;
            case '\r':
                out += "\\r";
                break;
            case '\t':
                out += "\\t";
                break;
            default:
                if (static_cast<unsigned char>(c) < 0x20) {
                    out += "\\u00";
                    out += HEX[c >> 4];
                    out += HEX[c & 15];
                } else {
                    out += c;
                }
        }
    }
    out += '"';
}

void writeReal(std::string& out, double number) {
    if (!std::isfinite(number)) {
        out += "null";
        return;
    }
    // The shortest form that reads back as the same double has at most 24 characters.
    char digits[32];
    const auto end = std::to_chars(digits, digits + sizeof digits, number).ptr;
    const std::string_view shortest(digits, static_cast<size_t>(end - digits));
    // to_chars turns 2.0 into 2, which gets its point back below; 1e+30 stays as it is.
    out += shortest;
    // The server tells reals from integers by the point.
    if (shortest.find_first_of(".e") == std::string_view::npos) out += ".0";
}

void writeValue(std::string& out, const Value& value, size_t depth);

void startLine(std::string& out, size_t depth) {
    out += '\n';
    out.append(depth * INDENT, ' ');
}

void writeMap(std::string& out, const ValueMap& map, size_t depth) {
    std::vector<const ValueMap::Entry*> members;
    members.reserve(map.size());
    // Filtered before anything is written, so that the last member is known and gets no comma.
    for (const auto& entry : map)
        if (isWritten(entry.second)) members.push_back(&entry);
    if (members.empty()) {
        out += "null";
        return;
    }
    std::sort(members.begin(), members.end(), [](auto* a, auto* b) { return a->first < b->first; });

    out += '{';
    for (const auto* member : members) {
        startLine(out, depth + 1);
        writeText(out, member->first);
        out += " : ";
        writeValue(out, member->second, depth + 1);
        if (member != members.back()) out += ',';
    }
    startLine(out, depth);
    out += '}';
}

void writeList(std::string& out, const ValueList& list, size_t depth) {
    std::vector<const Value*> elements;
    elements.reserve(list.size());
    for (const Value& element : list)
        if (isWritten(element)) elements.push_back(&element);
    if (elements.empty()) {
        out += "null";
        return;
    }

    if (elements.size() <= LONGEST_LINE_LIST &&
        std::all_of(elements.begin(), elements.end(), [](auto* element) { return isPlain(*element); })) {
        std::string line = "[ ";
        for (const Value* element : elements) {
            // Depth 0 will do, as plain values are written without line breaks.
            writeValue(line, *element, 0);
            line += element == elements.back() ? " ]" : ", ";
        }
        // The numbers 1, 2 and 3 give [ 1, 2, 3 ], 11 characters. A line of 74 or more is dropped,
        // and the list is written again with one element per line.
        if (line.size() < RIGHT_MARGIN) {
            out += line;
            return;
        }
    }

    out += '[';
    for (const Value* element : elements) {
        startLine(out, depth + 1);
        writeValue(out, *element, depth + 1);
        if (element != elements.back()) out += ',';
    }
    startLine(out, depth);
    out += ']';
}

// writeMap and writeList pass only values that isWritten accepts, so the default is a mere
// fallback.
void writeValue(std::string& out, const Value& value, size_t depth) {
    switch (value.getType()) {
        case Value::Type::Text:
            writeText(out, value.text());
            break;
        case Value::Type::Int:
            out += std::to_string(value.asInt64());
            break;
        case Value::Type::Double:
            writeReal(out, value.asDouble());
            break;
        case Value::Type::List:
            writeList(out, value.list(), depth);
            break;
        case Value::Type::Map:
            writeMap(out, value.map(), depth);
            break;
        default:
            out += "null";
    }
}

Value readMember(const JsonView& json) {
    if (json.isText()) return json.asText();
    // A real stays a double even when it is whole, so 2.0 keeps its point when written again.
    // Booleans and null go on to readValue, which gives null for them.
    if (json.isNumber()) return json.isReal() ? Value(json.asDouble()) : Value(json.asInt64());
    return readValue(json);
}

}  // namespace

std::string mapToJson(const ValueMap& map) {
    std::string text;
    text.reserve(256);
    writeMap(text, map, 0);
    return text += '\n';
}

std::string listToJson(const ValueList& list) {
    std::string text;
    writeList(text, list, 0);
    return text += '\n';
}

std::string quoteJson(std::string_view text) {
    std::string quoted;
    writeText(quoted, text);
    return quoted;
}

Value readValue(const JsonView& json) {
    if (json.isArray()) {
        // Skipped elements leave no gap, so later ones move up: [1, true, 2] becomes 1, 2.
        ValueList list;
        list.reserve(static_cast<size_t>(json.size()));
        for (const JsonView element : json)
            if (Value value = readMember(element); !value.isNull()) list.push_back(std::move(value));
        return list;
    }
    if (json.isObject()) {
        ValueMap map;
        // An explicit iterator, because a range-based loop would not give the key.
        for (auto member = json.begin(); member != json.end(); ++member)
            if (Value value = readMember(*member); !value.isNull()) map.set(member.key(), std::move(value));
        return map;
    }
    return {};
}

Value parseValue(std::string_view text) {
    // The temporary document lives until the end of this statement, and readValue copies the texts
    // it takes. What is not JSON gives null.
    return readValue(JsonDocument::parse(text));
}

}  // namespace game
