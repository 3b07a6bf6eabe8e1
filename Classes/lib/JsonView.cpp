/*
 * Looks up and converts values in a tree of parsed nodes. Lookups and conversions ask typeOf,
 * which takes a missing node for null, so a chain of lookups may run through absent members and
 * still end in the fallback. The number conversions share wholeNumber and realNumber, which return
 * nothing when a value does not fit. Views only point into the tree; documents made by parse and
 * copy also own it.
 */
#include "lib/JsonView.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <limits>
#include <optional>

#include "lib/JsonParser.h"

namespace game {
namespace {

using Type = JsonNode::Type;

Type typeOf(const JsonNode* node) {
    return node ? node->type : Type::Null;
}

template <class Number>
std::optional<Number> numberInText(std::string_view text) {
    Number number = 0;
    const char* end = text.data() + text.size();
    const auto [stop, error] = std::from_chars(text.data(), end, number);
    // from_chars skips no leading blanks, and the whole text must be used up: "5" is a number, "5
    // kg" and an empty text are not.
    if (text.empty() || error != std::errc() || stop != end) return std::nullopt;
    return number;
}

std::optional<int64_t> truncate(double real) {
    // 2^63 itself does not fit, and a double can't hold 2^63 - 1.
    constexpr double LIMIT = 9223372036854775808.0;
    // Written as a negation so that NaN, which fails both comparisons, is refused too. The cast
    // cuts towards zero: -2.7 becomes -2.
    if (!(real >= -LIMIT && real < LIMIT)) return std::nullopt;
    return static_cast<int64_t>(real);
}

std::optional<double> realNumber(const JsonNode* node) {
    switch (typeOf(node)) {
        case Type::Bool:
        case Type::Integer:
            return static_cast<double>(node->integer);
        case Type::Real:
            return node->real;
        case Type::Text: {
            const auto number = numberInText<double>(node->getText());
            // from_chars also accepts inf and nan, which are no use as numbers here.
            return number && std::isfinite(*number) ? number : std::nullopt;
        }
        default:
            return std::nullopt;
    }
}

std::optional<int64_t> wholeNumber(const JsonNode* node) {
    const Type type = typeOf(node);
    if (type == Type::Integer || type == Type::Bool) return node->integer;
    // Tried as an integer first, since 9007199254740993 would become 9007199254740992 as a double.
    // "2.5" fails here and is cut to 2 below.
    if (type == Type::Text)
        if (const auto number = numberInText<int64_t>(node->getText())) return number;
    const std::optional<double> real = realNumber(node);
    return real ? truncate(*real) : std::nullopt;
}

}  // namespace

JsonView JsonView::operator[](const char* key) const {
    return (*this)[std::string_view(key)];
}

JsonView JsonView::operator[](std::string_view key) const {
    if (!isObject()) return {};
    const JsonMember* end = _node->members + _node->size;
    // Needs the members sorted by key, as the parser leaves them. Looking for b among a and c
    // stops at c, so the key is compared once more.
    const JsonMember* found =
        std::lower_bound(_node->members, end, key,
                         [](const JsonMember& member, std::string_view wanted) { return member.key < wanted; });
    return found != end && found->key == key ? JsonView(&found->value) : JsonView();
}

JsonView JsonView::operator[](int index) const {
    return isArray() && index >= 0 && index < size() ? JsonView(_node->elements + index) : JsonView();
}

JsonView::operator bool() const {
    // A false, a 0 and an empty text count as present.
    return typeOf(_node) != Type::Null;
}
bool JsonView::isObject() const {
    return typeOf(_node) == Type::Object;
}
bool JsonView::isArray() const {
    return typeOf(_node) == Type::Array;
}
bool JsonView::isText() const {
    return typeOf(_node) == Type::Text;
}
bool JsonView::isNumber() const {
    return typeOf(_node) == Type::Integer || isReal();
}
bool JsonView::isReal() const {
    return typeOf(_node) == Type::Real;
}
int JsonView::size() const {
    return isArray() || isObject() ? static_cast<int>(_node->size) : 0;
}

int32_t JsonView::asInt(int32_t fallback) const {
    const int64_t number = asInt64(fallback);
    // 3000000000 gives the fallback instead of a wrapped number.
    const bool fits = number >= std::numeric_limits<int32_t>::min() && number <= std::numeric_limits<int32_t>::max();
    return fits ? static_cast<int32_t>(number) : fallback;
}

int64_t JsonView::asInt64(int64_t fallback) const {
    return wholeNumber(_node).value_or(fallback);
}

double JsonView::asDouble(double fallback) const {
    return realNumber(_node).value_or(fallback);
}

bool JsonView::asBool(bool fallback) const {
    if (isText() && _node->getText() == "true") return true;
    if (isText() && _node->getText() == "false") return false;
    // Other texts go by their number: "0" is false, "2" is true, and "yes" gives the fallback.
    return asDouble(fallback ? 1 : 0) != 0;
}

std::string JsonView::asText(std::string_view fallback) const {
    switch (typeOf(_node)) {
        case Type::Text:
            return std::string(_node->getText());
        case Type::Bool:
            return _node->integer ? "true" : "false";
        case Type::Integer:
            return std::to_string(_node->integer);
        case Type::Real: {
            char digits[32];
            return {digits, std::to_chars(digits, digits + sizeof digits, _node->real).ptr};
        }
        default:
            return std::string(fallback);
    }
}

JsonDocument JsonView::parseText() const {
    return isText() ? JsonDocument::parse(_node->getText()) : JsonDocument();
}

JsonView::Iterator JsonView::begin() const {
    Iterator iterator;
    iterator._node = _node;
    return iterator;
}

JsonView::Iterator JsonView::end() const {
    Iterator iterator;
    // The end needs no node, as != compares the index alone. For anything but an array or object
    // the size is 0, so a loop ends before operator*, which reads the node unchecked.
    iterator._index = size();
    return iterator;
}

std::string JsonView::Iterator::key() const {
    return typeOf(_node) == Type::Object ? std::string(_node->members[_index].key) : std::string();
}

JsonView JsonView::Iterator::operator*() const {
    return JsonView(_node->type == Type::Object ? &_node->members[_index].value : &_node->elements[_index]);
}

JsonView::Iterator& JsonView::Iterator::operator++() {
    ++_index;
    return *this;
}

JsonDocument JsonDocument::parse(std::string_view text) {
    // When parsing fails the pointer is null, and the document behaves like a missing value.
    return JsonDocument(parseJson(text));
}

JsonDocument JsonDocument::copy(const JsonView& json) {
    if (!json) return {};
    // The copy has memory of its own, so keeping a small part does not hold on to the whole
    // source.
    return json.isText() ? json.parseText() : JsonDocument(copyJson(*json._node));
}

}  // namespace game
