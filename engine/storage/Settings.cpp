/*
 * Keeps settings in memory as texts by key and stores them as one JSON object of strings. Getters
 * turn a text into the wanted type and give the fallback when that fails; setters turn values into
 * text and mark the state as changed. Nothing reaches the disk until `flush`, which does nothing
 * while there is no change. The first use of the instance opens the default file, and `open` can
 * switch to another.
 */
#include "engine/storage/Settings.h"

#include <json/json.h>

#include <array>
#include <cerrno>
#include <charconv>
#include <cstdio>
#include <cstring>
#include <map>
#include <memory>
#include <optional>

#include "engine/base/Log.h"
#include "engine/storage/ReplaceFile.h"

namespace engine {
namespace {

using Texts = std::map<std::string, std::string, std::less<>>;

// `to_chars` writes the shortest text that reads back as the same number, so a float survives the
// file unchanged; 64 characters are ample for int and float.
template <class Number>
std::string toText(Number number) {
    std::array<char, 64> text;
    return {text.data(), std::to_chars(text.data(), text.data() + text.size(), number).ptr};
}

template <class Number>
Number toNumber(const std::string* text, Number fallback) {
    if (!text) return fallback;
    Number number{};
    const char* end = text->data() + text->size();
    const auto result = std::from_chars(text->data(), end, number);
    // The whole text has to be a number in range: "12" gives 12, while "12px", an empty text or,
    // for an int, "1.5" give the fallback.
    return result.ec == std::errc() && result.ptr == end ? number : fallback;
}

// Nothing when the text is no settings file.
std::optional<Texts> parse(const std::string& content) {
    try {
        Json::Value root;
        std::string reason;
        const std::unique_ptr<Json::CharReader> reader(Json::CharReaderBuilder().newCharReader());
        if (!reader->parse(content.data(), content.data() + content.size(), &root, &reason)) return std::nullopt;
        if (!root.isObject()) return std::nullopt;
        Texts texts;
        for (const std::string& key : root.getMemberNames()) {
            // Values of other types are dropped: {"a": "1", "b": 2} keeps only "a", and the next
            // write leaves "b" out of the file.
            if (root[key].isString()) texts[key] = root[key].asString();
        }
        return texts;
    } catch (const Json::Exception&) {  // nested too deeply
        return std::nullopt;
    }
}

}  // namespace

struct Settings::State {
    std::string path;
    Texts texts;
    bool changed = false;

    const std::string* find(std::string_view key) const {
        const auto found = texts.find(key);
        return found != texts.end() ? &found->second : nullptr;
    }

    void set(std::string_view key, std::string text) {
        const auto found = texts.find(key);
        // An equal value does not count as a change, which spares `flush` a write.
        if (found != texts.end() && found->second == text) return;
        texts.insert_or_assign(std::string(key), std::move(text));
        changed = true;
    }
};

Settings::Settings() : _state(new State) {
    open(getDefaultDataPath() + "settings.json");
}

Settings* Settings::getInstance() {
    static auto* instance = new Settings;
    return instance;
}

int Settings::getInt(std::string_view key, int fallback) const {
    return toNumber(_state->find(key), fallback);
}

bool Settings::getBool(std::string_view key, bool fallback) const {
    // Bools are stored as "1" and "0". Another whole number except 0 also reads as true, but the
    // text "true" is no number and gives the fallback.
    return getInt(key, fallback ? 1 : 0) != 0;
}

float Settings::getFloat(std::string_view key, float fallback) const {
    return toNumber(_state->find(key), fallback);
}

std::string Settings::getText(std::string_view key, const std::string& fallback) const {
    const std::string* text = _state->find(key);
    return text ? *text : fallback;
}

void Settings::setInt(std::string_view key, int value) {
    _state->set(key, toText(value));
}

void Settings::setBool(std::string_view key, bool value) {
    setInt(key, value ? 1 : 0);
}

void Settings::setFloat(std::string_view key, float value) {
    _state->set(key, toText(value));
}

void Settings::setText(std::string_view key, const std::string& value) {
    _state->set(key, value);
}

void Settings::remove(std::string_view key) {
    const auto found = _state->texts.find(key);
    if (found == _state->texts.end()) return;
    _state->texts.erase(found);
    _state->changed = true;
}

bool Settings::flush() {
    if (!_state->changed) return true;
    Json::Value root(Json::objectValue);
    for (const auto& [key, text] : _state->texts) root[key] = text;
    Json::StreamWriterBuilder format;
    format["indentation"] = "  ";
    format["emitUTF8"] = true;
    if (!replaceFile(_state->path, Json::writeString(format, root) + "\n", 0600)) return false;
    // Cleared only after a successful write, so that a later `flush` tries again after a failure.
    _state->changed = false;
    return true;
}

// Changes not yet flushed are lost here: the whole state is replaced before the new file is read.
// The path stays set when reading fails, so a later `flush` creates the file.
void Settings::open(const std::string& path) {
    *_state = State{path, {}, false};
    std::string content;
    if (!readFile(path, content)) {
        // A file that does not exist yet is normal on a first start and is not logged.
        if (errno != ENOENT) LOG_ERROR("Cannot read the settings %s: %s", path.c_str(), std::strerror(errno));
        return;
    }
    if (auto texts = parse(content)) {
        _state->texts = std::move(*texts);
        return;
    }
    const std::string aside = path + ".broken";
    LOG_ERROR("The settings are broken; they start empty, and the old file is kept as %s", aside.c_str());
    // Moves the file out of the way of the next `flush`, which would replace it. An earlier
    // ".broken" file is overwritten.
    std::rename(path.c_str(), aside.c_str());
}

}  // namespace engine
