/*
 * Turns JSON text into a tree of nodes, by recursive descent over a private copy of the text.
 * Decoded texts are written back into that copy, and finished lists go into the same memory pool,
 * so the shared pointer to the root keeps the whole tree alive. Copying a subtree opens a new pool
 * and duplicates its texts, keys and lists, which makes the copy independent of its source.
 */
#include "lib/JsonParser.h"

#include <algorithm>
#include <charconv>
#include <memory_resource>
#include <string>
#include <vector>

#include "engine/base/Utf8.h"
#include "lib/Game.h"

namespace game {
namespace {

// All memory of a document, given back at once.
struct Storage {
    // The pool requires an initial size above zero, and copyJson passes 0.
    explicit Storage(size_t expected) : pool(std::max(expected, size_t{64})) {}

    // The pool frees its memory without running destructors, so T must be a type that needs none.
    template <class T>
    T* copy(const T* from, size_t count) {
        auto* to = static_cast<T*>(pool.allocate(count * sizeof(T), alignof(T)));
        std::uninitialized_copy_n(from, count, to);
        return to;
    }

    std::pmr::monotonic_buffer_resource pool;
    JsonNode root;
};

std::shared_ptr<const JsonNode> getRoot(const std::shared_ptr<Storage>& storage) {
    return {storage, &storage->root};
}

// Reads a copy of the text that lies in the storage, and turns its escaped texts into plain ones on the spot.
class Parser {
public:
    Parser(Storage& storage, char* begin, char* end) : _storage(storage), _at(begin), _end(end) {}

    // Leaves _at behind the value. After a failure neither _at nor _depth is put back, so callers
    // must give up the whole parse.
    bool parse(JsonNode& node) {
        skipBlanks();
        if (_at == _end) return false;
        switch (*_at) {
            case '{':
                return parseList(node, _members, '}');
            case '[':
                return parseList(node, _elements, ']');
            case '"': {
                std::string_view text;
                if (!parseText(text)) return false;
                node.type = JsonNode::Type::Text;
                node.size = static_cast<uint32_t>(text.size());
                node.text = text.data();
                return true;
            }
            case 't':
                return parseWord("true", JsonNode::Type::Bool, 1, node);
            case 'f':
                return parseWord("false", JsonNode::Type::Bool, 0, node);
            case 'n':
                return parseWord("null", JsonNode::Type::Null, 0, node);
            default:
                return parseNumber(node);
        }
    }

private:
    // Each nested list is a further round of recursion, so this bounds the call stack: the 201st
    // open level fails.
    static constexpr int DEEPEST = 200;

    void skipBlanks() {
        do {
            while (_at != _end && (*_at == ' ' || *_at == '\n' || *_at == '\r' || *_at == '\t')) ++_at;
        } while (_at != _end && *_at == '/' && skipComment());
    }

    [[gnu::cold]] bool skipComment() {
        const std::string_view rest(_at, _end);
        const std::string_view close = rest.starts_with("//") ? "\n" : "*/";
        if (close == "*/" && !rest.starts_with("/*")) return false;
        // The search starts behind the opening mark, so that its star can't serve as the start of
        // the closing one. A block comment that never closes runs to the end.
        const size_t end = rest.find(close, 2);
        _at = end == std::string_view::npos ? _end : _at + end + close.size();
        return true;
    }

    bool take(char expected) {
        skipBlanks();
        if (_at == _end || *_at != expected) return false;
        ++_at;
        return true;
    }

    bool parseWord(std::string_view word, JsonNode::Type type, int64_t value, JsonNode& node) {
        if (!std::string_view(_at, _end).starts_with(word)) return false;
        _at += word.size();
        node.type = type;
        node.integer = value;
        return true;
    }

    bool parseNumber(JsonNode& node) {
        const char* stop = std::find_if_not(_at, _end, [](char c) {
            return (c >= '0' && c <= '9') || c == '-' || c == '+' || c == '.' || (c | 32) == 'e';
        });
        // Integers are tried first, to keep all 64 bits exact. 1.5 stops at the point and
        // 9223372036854775808 is out of range, so both are read as reals below.
        const auto whole = std::from_chars(_at, stop, node.integer);
        if (whole.ec == std::errc() && whole.ptr == stop) {
            node.type = JsonNode::Type::Integer;
        } else {
            double real = 0;
            const auto [end, error] = std::from_chars(_at, stop, real);
            // A stray letter such as x gives an empty range, which from_chars reports as an
            // invalid argument.
            if (error == std::errc::invalid_argument || end != stop) return false;
            // What no number can hold is as good as missing.
            node.type = error == std::errc() ? JsonNode::Type::Real : JsonNode::Type::Null;
            node.real = real;
        }
        _at = const_cast<char*>(stop);
        return true;
    }

    bool parseItem(JsonNode& element) { return parse(element); }
    bool parseItem(JsonMember& member) {
        skipBlanks();
        return _at != _end && *_at == '"' && parseText(member.key) && take(':') && parse(member.value);
    }

    // The items of all lists that are still open lie on one stack; a finished list moves into the storage.
    template <class Item>
    bool parseList(JsonNode& node, std::vector<Item>& stack, char close) {
        if (++_depth > DEEPEST) return false;
        // An index and not a pointer, because nested lists may make the stack reallocate.
        const size_t first = stack.size();
        ++_at;
        while (!take(close)) {
            if (stack.size() > first && !take(',')) return false;
            if (take(close)) break;  // behind a last comma
            // Read into a local first: a nested list uses the same stack, so this item may only be
            // pushed once that list has been taken off again.
            Item item;
            if (!parseItem(item)) return false;
            stack.push_back(item);
        }
        finish(node, stack, first);
        stack.resize(first);
        --_depth;
        return true;
    }

    void finish(JsonNode& node, std::vector<JsonNode>& stack, size_t first) {
        node.type = JsonNode::Type::Array;
        node.size = static_cast<uint32_t>(stack.size() - first);
        node.elements = _storage.copy(stack.data() + first, node.size);
    }

    // Of members with the same key, the last one counts.
    void finish(JsonNode& node, std::vector<JsonMember>& stack, size_t first) {
        const auto begin = stack.begin() + static_cast<std::ptrdiff_t>(first);
        // Keys point into the text buffer, so of two equal keys the one at the higher address was
        // read later. It is sorted first, and unique keeps the first of a run: {"a":1,"a":2}
        // leaves 2. The lookup in JsonView relies on the ascending order.
        std::sort(begin, stack.end(), [](const JsonMember& a, const JsonMember& b) {
            const int order = a.key.compare(b.key);
            return order != 0 ? order < 0 : a.key.data() > b.key.data();
        });
        const auto end = std::unique(begin, stack.end(), [](const auto& a, const auto& b) { return a.key == b.key; });
        node.type = JsonNode::Type::Object;
        node.size = static_cast<uint32_t>(end - begin);
        node.members = _storage.copy(stack.data() + first, node.size);
    }

    bool parseText(std::string_view& text) {
        char* const begin = ++_at;
        char* out = begin;
        for (;;) {
            char* const plain = std::find_if(_at, _end, [](char c) { return c == '"' || c == '\\'; });
            if (plain == _end) return false;
            out = out == _at ? plain : std::copy(_at, plain, out);
            _at = plain;
            if (*_at++ == '"') break;
            if (!parseEscape(out)) return false;
        }
        text = {begin, out};
        return true;
    }

    bool parseEscape(char*& out) {
        if (_at == _end) return false;
        const char letter = *_at++;
        constexpr std::string_view LETTERS = "\"\\/bfnrt";
        constexpr std::string_view MEANINGS = "\"\\/\b\f\n\r\t";
        // Both strings run in step: the letter n and the line feed are each at place 5.
        if (const size_t place = LETTERS.find(letter); place != std::string_view::npos) {
            *out++ = MEANINGS[place];
            return true;
        }
        uint32_t unit = 0;
        if (letter != 'u' || !parseUnit(unit)) return false;
        char32_t character = unit;
        // Characters beyond 0xFFFF come as two units: D83D and DE00 give 0x10000 + (0x3D << 10) +
        // 0x200 = 0x1F600.
        if (unit >= 0xD800 && unit < 0xDC00 && std::string_view(_at, _end).starts_with("\\u")) {
            // Without a fitting second half the position goes back here, so that the next escape
            // is read on its own.
            char* const next = _at;
            uint32_t second = 0;
            _at += 2;
            if (parseUnit(second) && second >= 0xDC00 && second < 0xE000)
                character = 0x10000 + ((unit - 0xD800) << 10) + (second - 0xDC00);
            else
                _at = next;
        }
        std::string bytes;
        appendCharacter(bytes, character);
        out = std::copy(bytes.begin(), bytes.end(), out);
        return true;
    }

    bool parseUnit(uint32_t& unit) {
        constexpr int DIGITS = 4;
        if (_end - _at < DIGITS) return false;
        const auto [stop, error] = std::from_chars(_at, _at + DIGITS, unit, 16);
        // from_chars stops at the first character that is no hexadecimal digit, so 12G4 is
        // refused.
        if (error != std::errc() || stop != _at + DIGITS) return false;
        _at += DIGITS;
        return true;
    }

    Storage& _storage;
    char* _at;
    char* const _end;
    int _depth = 0;
    std::vector<JsonNode> _elements;
    std::vector<JsonMember> _members;
};

JsonNode copyNode(const JsonNode& node, Storage& storage) {
    // This settles numbers, booleans and null. For the other types the pointers still lead into
    // the source and are replaced below; lists are copied flat, then item by item in place, so
    // members stay sorted.
    JsonNode copy = node;
    if (node.type == JsonNode::Type::Text) {
        copy.text = storage.copy(node.text, node.size);
    } else if (node.type == JsonNode::Type::Array) {
        JsonNode* elements = storage.copy(node.elements, node.size);
        for (uint32_t i = 0; i < node.size; ++i) elements[i] = copyNode(elements[i], storage);
        copy.elements = elements;
    } else if (node.type == JsonNode::Type::Object) {
        JsonMember* members = storage.copy(node.members, node.size);
        for (uint32_t i = 0; i < node.size; ++i) {
            const std::string_view key = members[i].key;
            members[i] = {{storage.copy(key.data(), key.size()), key.size()}, copyNode(members[i].value, storage)};
        }
        copy.members = members;
    }
    return copy;
}

}  // namespace

std::shared_ptr<const JsonNode> parseJson(std::string_view text) {
    constexpr std::string_view BYTE_ORDER_MARK = "\xEF\xBB\xBF";
    if (text.starts_with(BYTE_ORDER_MARK)) text.remove_prefix(BYTE_ORDER_MARK.size());
    // Nodes take about twice the room of the text that they stand for.
    const auto storage = std::make_shared<Storage>(text.size() * 3);
    // The nodes will point into this copy, so the caller's text may go after the call, and the
    // parser may write into it.
    char* begin = storage->copy(text.data(), text.size());
    if (!Parser(*storage, begin, begin + text.size()).parse(storage->root)) return nullptr;
    return getRoot(storage);
}

std::shared_ptr<const JsonNode> copyJson(const JsonNode& node) {
    const auto storage = std::make_shared<Storage>(0);
    storage->root = copyNode(node, *storage);
    return getRoot(storage);
}

}  // namespace game
