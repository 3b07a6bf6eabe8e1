#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "lib/TextFormat.h"
#include "lib/TextTable.h"

namespace game {

// The UI texts of the chosen language, and the words that players may not write. What is missing is empty.
class Texts {
public:
    Texts();

    // Loads the texts again for the language that the settings and the device now choose.
    void reload();

    std::string get(std::string_view key) const { return _texts.getText(key); }
    std::vector<std::string> getList(std::string_view key) const { return _texts.getList(key); }
    int getListSize(std::string_view key) const { return _texts.getSize(key); }
    std::string getFromList(std::string_view key, int index) const { return _texts.getTextAt(key, index); }
    std::string getRandom(std::string_view key) const { return _texts.getRandomText(key); }

    // The whole table of what players may not write, and the words that `hideForbiddenWords` looks for.
    const TextTable& getFilterTable() const { return _filter; }
    const std::vector<std::string>& getFilterWords() const { return _filterWords; }

    // What a developer wants to try out: the text of the file "testPattern_%d.json", or the empty text.
    static std::string getTestPattern(int number);

private:
    TextTable _texts;
    TextTable _filter;
    std::vector<std::string> _filterWords;
};

Texts& texts();

// The number of the language that the settings or else the device choose.
int getLanguageNo();

// The UI text of a key.
inline std::string text(std::string_view key) {
    return texts().get(key);
}

// The UI text of a key, its placeholders filled and its Korean particles fitted to them: text("0402", name, level).
template <typename First, typename... Others>
std::string text(std::string_view key, const First& first, const Others&... others) {
    return formatText(text(key), first, others...);
}

}  // namespace game
