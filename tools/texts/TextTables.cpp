/*
 * Merges the text files of a folder into one set of keys, checks it and splits it into one JSON
 * table per language. readTexts does the merging and has checkEntry look at each entry; inLanguage
 * then picks out one language without checks of its own, so it relies on that order. Faults travel
 * as exceptions, and each level on the way up puts its place in front of the message.
 */
#include "TextTables.h"

#include <json/json.h>

#include <algorithm>
#include <array>
#include <filesystem>
#include <fstream>
#include <regex>
#include <stdexcept>
#include <string>
#include <vector>

namespace fs = std::filesystem;

namespace {

// Each text must have exactly these languages, and each of them gets a table. The first is the one
// whose placeholders the others are compared with.
constexpr std::array LANGUAGES{"kr", "en"};
constexpr const char* WORD_FILTER = "wordFilter.json";

using Error = std::runtime_error;

Json::Value read(const fs::path& path) {
    Json::CharReaderBuilder builder;
    Json::CharReaderBuilder::strictMode(&builder.settings_);  // refuses a key that stands twice in one file
    std::ifstream file(path);
    Json::Value json;
    std::string errors;
    // A missing file ends up here too, since an empty stream is no valid JSON.
    if (!Json::parseFromStream(builder, file, &json, &errors)) throw Error(path.string() + ":\n" + errors);
    return json;
}

void write(const fs::path& path, const Json::Value& json) {
    Json::StreamWriterBuilder builder;
    builder["emitUTF8"] = true;
    builder["indentation"] = "";
    std::ofstream file(path);
    file << Json::writeString(builder, json) << '\n';
    // Flushing brings out errors that the buffer still hides; a file that never opened fails here
    // as well.
    if (!file.flush()) throw Error("cannot write " + path.string());
}

// The placeholders in their order, as letters: "%s has %02d" gives "sd". %d and %i are the same.
std::string placeholders(const std::string& text) {
    // "%%" is matched as a whole but adds no letter, so the d in "100%%d" does not count as a
    // placeholder. Widths are dropped: "%i: %.1f%%" gives "df".
    static const std::regex PLACEHOLDER(R"(%(?:%|(s)|\d{0,2}(?:\.\d{0,2})?([dif])))");
    std::string kinds;
    for (std::sregex_iterator match(text.begin(), text.end(), PLACEHOLDER), end; match != end; ++match)
        kinds += (*match)[1].str() + ((*match)[2] == "i" ? "d" : (*match)[2].str());
    return kinds;
}

void checkText(const Json::Value& text) {
    for (const char* language : LANGUAGES)
        if (!text.isObject() || !text[language].isString())
            throw Error(std::string("no text for \"") + language + "\"");
    // All languages were found above, so a different size can only mean an extra one.
    if (text.size() != LANGUAGES.size()) throw Error("a language that the game does not have");

    // The order counts as well: "%s %d" against "%d %s" gives "sd" and "ds" and is refused.
    const std::string expected = placeholders(text[LANGUAGES[0]].asString());
    for (const char* language : LANGUAGES)
        if (placeholders(text[language].asString()) != expected)
            throw Error("the languages differ in their placeholders");
}

// One text or a list of them, each in every language.
void checkEntry(const Json::Value& entry) {
    if (!entry.isArray()) return checkText(entry);
    for (Json::ArrayIndex i = 0; i < entry.size(); ++i) {
        try {
            checkText(entry[i]);
        } catch (const Error& error) {
            // Counts from 0. With the place added by readTexts, a message ends like "title": entry
            // 2: no text for "en".
            throw Error("entry " + std::to_string(i) + ": " + error.what());
        }
    }
}

Json::Value inLanguage(const Json::Value& entry, const char* language) {
    if (!entry.isArray()) return entry[language];
    // Keeps length and order, so an index means the same text in every language.
    Json::Value list(Json::arrayValue);
    for (const Json::Value& text : entry) list.append(text[language]);
    return list;
}

std::vector<fs::path> textFiles(const fs::path& folder) {
    std::vector<fs::path> files;
    for (const fs::directory_entry& entry : fs::directory_iterator(folder))
        if (entry.path().extension() == ".json" && entry.path().filename() != WORD_FILTER)
            files.push_back(entry.path());
    // Directories are listed in no fixed order; sorting makes every run name the same file for a
    // key that stands twice.
    std::ranges::sort(files);
    return files;
}

Json::Value readTexts(const fs::path& folder) {
    Json::Value texts(Json::objectValue);
    for (const fs::path& file : textFiles(folder)) {
        const Json::Value entries = read(file);
        if (!entries.isObject()) throw Error(file.string() + ": expected an object of texts");
        for (const std::string& key : entries.getMemberNames()) {
            const std::string place = file.string() + ": \"" + key + "\": ";
            // Strict reading sees repeats only within one file; without this check a later file
            // would silently replace the text.
            if (texts.isMember(key)) throw Error(place + "stands in another file too");
            try {
                checkEntry(entries[key]);
            } catch (const Error& error) {
                throw Error(place + error.what());
            }
            texts[key] = entries[key];
        }
    }
    return texts;
}

Json::Value readWordFilter(const fs::path& path) {
    const Json::Value words = read(path);
    const auto isWord = [](const Json::Value& word) { return word.isString() && !word.asString().empty(); };
    // The array test is needed because jsoncpp also iterates over the values of an object.
    if (!words.isArray() || !std::all_of(words.begin(), words.end(), isWord))
        throw Error(path.string() + ": expected an array of words, none of them empty");
    return words;
}

}  // namespace

void buildTextTables(const fs::path& data, const fs::path& out) {
    // All reading and checking comes before the first folder or file is made; keep it so, or a
    // fault leaves half the output behind.
    const Json::Value texts = readTexts(data / "texts");
    Json::Value filter;
    filter["filterStrData"] = readWordFilter(data / "texts" / WORD_FILTER);

    const fs::path folder = out / "stringJson";
    fs::create_directories(folder);
    for (const char* language : LANGUAGES) {
        // Starts as an object, so that a folder without texts gives {} and not null.
        Json::Value table(Json::objectValue);
        for (const std::string& key : texts.getMemberNames()) table[key] = inLanguage(texts[key], language);
        write(folder / (std::string("stringData_") + language + ".json"), table);
    }
    write(folder / "filterStrData.json", filter);
}
