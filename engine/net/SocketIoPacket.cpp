/*
 * Turns WebSocket texts into packets and a message into the text to send. The leading digits
 * choose the kind, and the rest goes to a reader for the open packet, a refusal or an event. The
 * first two use the JSON library and fall back to usual values when damaged; events go through a
 * small scanner whose functions cut what they have read off the front of the view. Nothing is kept
 * between calls.
 */
#include "engine/net/SocketIoPacket.h"

#include <json/json.h>

#include <algorithm>
#include <charconv>
#include <cstdio>
#include <memory>
#include <optional>

#include "engine/base/Utf8.h"

namespace engine {
namespace {

using Type = SocketIoPacket::Type;

constexpr std::string_view BLANKS = " \t\r\n";

void skipBlanks(std::string_view& json) {
    // With nothing but blanks the search gives `npos`, which `min` turns into the whole length.
    json.remove_prefix(std::min(json.find_first_not_of(BLANKS), json.size()));
}

bool skip(std::string_view& json, char expected) {
    skipBlanks(json);
    // On a mismatch the blanks are gone but the character stays for the caller.
    if (!json.starts_with(expected)) return false;
    json.remove_prefix(1);
    return true;
}

std::optional<char32_t> takeCodeUnit(std::string_view& json) {
    if (json.size() < 4) return std::nullopt;
    uint32_t unit = 0;
    const auto result = std::from_chars(json.data(), json.data() + 4, unit, 16);
    // The conversion stops at the first character that is no hexadecimal digit, so this demands
    // all four: "00e9" gives 0xE9, "00g9" is refused.
    if (result.ptr != json.data() + 4) return std::nullopt;
    json.remove_prefix(4);
    return unit;
}

// After "\u". A server may cut a text in the middle of a character: half a pair becomes the replacement character,
// where a strict JSON reader would refuse the whole message.
bool appendEscapedCharacter(std::string& text, std::string_view& json) {
    const auto first = takeCodeUnit(json);
    if (!first) return false;
    char32_t character = *first;
    if ((character & 0xFC00) == 0xD800 && json.starts_with("\\u")) {
        // A copy, so that a second escape which does not complete the pair stays in `json` and is
        // read by itself.
        std::string_view rest = json.substr(2);
        const auto second = takeCodeUnit(rest);
        if (second && (*second & 0xFC00) == 0xDC00) {
            // For D83D and DE00: 0x10000 + (0x3D << 10) + 0x200 = 0x1F600.
            character = 0x10000 + ((character & 0x3FF) << 10) + (*second & 0x3FF);
            json = rest;
        }
    }
    appendCharacter(text, character);
    return true;
}

std::optional<std::string> takeString(std::string_view& json) {
    // The two strings run in parallel: 'n' is at index 5 here, and the line feed at index 5 below.
    constexpr std::string_view ESCAPES = "\"\\/bfnrt";
    constexpr std::string_view ESCAPED = "\"\\/\b\f\n\r\t";
    if (!skip(json, '"')) return std::nullopt;
    std::string text;
    while (true) {
        const size_t plain = json.find_first_of("\"\\");
        // A backslash needs a character after it. In an event a closing quote has one too, a comma
        // or bracket, so a text that stops right at its quote counts as damaged.
        if (plain == std::string_view::npos || plain + 1 == json.size()) return std::nullopt;
        text += json.substr(0, plain);
        const char mark = json[plain];
        const char escape = json[plain + 1];
        // After a closing quote, `json` begins just behind it.
        json.remove_prefix(plain + 1);
        if (mark == '"') return text;

        json.remove_prefix(1);
        if (const size_t index = ESCAPES.find(escape); index != std::string_view::npos) {
            text += ESCAPED[index];
        } else if (escape != 'u' || !appendEscapedCharacter(text, json)) {
            return std::nullopt;
        }
    }
}

Json::Value parseObject(std::string_view json) {
    try {
        Json::Value root;
        const std::unique_ptr<Json::CharReader> reader(Json::CharReaderBuilder().newCharReader());
        if (reader->parse(json.data(), json.data() + json.size(), &root, nullptr) && root.isObject()) return root;
    } catch (const Json::Exception&) {  // nested too deeply
    }
    // For damaged input or anything but an object. Each look-up then finds null, and the callers
    // use their defaults.
    return Json::objectValue;
}

SocketIoPacket readOpen(std::string_view json) {
    const Json::Value root = parseObject(json);
    const auto getTime = [&root](const char* name, int usual) {
        const Json::Value& time = root[name];
        // The limits keep the sum between 2 and 1200000: never zero, which `receive` would take
        // for no limit.
        return time.isInt() ? std::clamp(time.asInt(), 1, 600000) : usual;
    };
    // With neither value given, 25000 + 20000 = 45000 milliseconds.
    return {Type::Open, {}, getTime("pingInterval", 25000) + getTime("pingTimeout", 20000)};
}

SocketIoPacket readRefusal(std::string_view json) {
    const Json::Value root = parseObject(json);
    const Json::Value& reason = root["message"];
    return {Type::Refusal, reason.isString() ? reason.asString() : "The server refused the connection"};
}

// ["message", text]; an argument that is no text is handed on as its JSON.
SocketIoPacket readEvent(std::string_view json) {
    // The number of an acknowledgement, which no message of ours asks for.
    json.remove_prefix(std::min(json.find_first_not_of("0123456789"), json.size()));
    // A damaged name compares unequal too, so it ends here like the name of another event.
    if (!skip(json, '[') || takeString(json) != "message" || !skip(json, ',')) return {};
    skipBlanks(json);
    if (json.starts_with('"')) {
        auto text = takeString(json);
        return text ? SocketIoPacket{Type::Message, std::move(*text)} : SocketIoPacket{};
    }
    // The last bracket closes the event itself: of `["message",[1,2]]` the text `[1,2]` is left,
    // its own bracket included.
    const size_t end = json.rfind(']');
    return end == std::string_view::npos ? SocketIoPacket{}
                                         : SocketIoPacket{Type::Message, std::string(json.substr(0, end))};
}

}  // namespace

SocketIoPacket readPacket(std::string_view packet) {
    // Type 4 carries a second digit for the inner protocol. One that is not listed, as in "43",
    // falls through to `Other`.
    if (packet.starts_with("42")) return readEvent(packet.substr(2));
    if (packet.starts_with("40")) return {Type::Connect};
    if (packet.starts_with("41")) return {Type::Close};
    if (packet.starts_with("44")) return readRefusal(packet.substr(2));
    if (packet.starts_with('0')) return readOpen(packet.substr(1));
    if (packet.starts_with('1')) return {Type::Close};
    if (packet.starts_with('2')) return {Type::Ping};
    return {};
}

std::string makeMessagePacket(std::string_view text) {
    std::string packet = "42[\"message\",\"";
    // Room for some escapes: 800 bytes of text reserve 800 + 100 + 32 = 932. More escapes only
    // cost another allocation.
    packet.reserve(text.size() + text.size() / 8 + 32);
    while (!text.empty()) {
        // Also mends bytes that are no character: the server would close the connection for them.
        const char32_t character = takeCharacter(text);
        if (character == '"' || character == '\\') {
            packet += '\\';
            packet += static_cast<char>(character);
        } else if (character < 0x20) {
            char escape[8];
            std::snprintf(escape, sizeof escape, "\\u%04x", static_cast<unsigned>(character));
            packet += escape;
        } else {
            appendCharacter(packet, character);
        }
    }
    packet += "\"]";
    return packet;
}

}  // namespace engine
