#pragma once

#include <atomic>
#include <string>
#include <string_view>
#include <vector>

#include "core/TextFormat.h"
#include "core/TextTable.h"

namespace game {

// The UI texts of the chosen language, and the words that players may not write.
class ConfigManager {
public:
    static ConfigManager* getInstance();

    // Loads the texts again for the language that the settings and the device now choose.
    void languageChange();

    // The language's number, as the settings or else the device choose it.
    static int getLanguage();

    // The text of a key. A missing key or list gives the empty text.
    std::string getStringData(std::string_view key) const { return _texts.getText(key); }
    std::string getStringDataFromList(std::string_view key) const { return _texts.getRandomText(key); }
    std::string getStringDataFromListSequentially(std::string_view key, int index) const {
        return _texts.getTextAt(key, index);
    }
    int getStringSizeFromList(std::string_view key) const { return _texts.getSize(key); }
    std::vector<std::string> getStringList(std::string_view key) const { return _texts.getList(key); }

    // What players may not write: the whole table, and the words that `Util::filterStr` looks for.
    const TextTable& getFilterTable() const { return _filter; }
    const std::vector<std::string>& getFilterWords() const { return _filterWords; }

    // What a developer wants to try out: the text of the file "testPattern_%d.json", or the empty text.
    static std::string getTestPattern(int number);

    // Whether the next return from the background keeps the connection, however long the pause. Any thread may set it.
    void setIgnoreDisconnect20(bool ignore) { _ignoreDisconnect20 = ignore; }
    bool getIgnoreDisconnect20() const { return _ignoreDisconnect20; }
    void setShowFreeDia(bool show) { _showFreeDia = show; }
    bool getShowFreeDia() const { return _showFreeDia; }
    // Whether this version is newer than the one that the server asks for, as it is while the store still reviews it.
    void setIsWhenReview(bool review) { _isWhenReview = review; }
    bool getIsWhenReview() const { return _isWhenReview; }

private:
    ConfigManager() = default;
    void init();

    TextTable _texts;
    TextTable _filter;
    std::vector<std::string> _filterWords;
    std::atomic<bool> _ignoreDisconnect20 = false;
    bool _showFreeDia = false;
    bool _isWhenReview = false;
};

// The UI text of a key.
inline std::string text(std::string_view key) {
    return ConfigManager::getInstance()->getStringData(key);
}

// The UI text of a key with its placeholders filled: text("0402", name, level).
template <typename First, typename... Others>
std::string text(std::string_view key, const First& first, const Others&... others) {
    return formatText(text(key), first, others...);
}

}  // namespace game
