#include "core/ConfigManager.h"

#include "constants/Languages.h"
#include "core/Game.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/platform/Application.h"
#include "engine/storage/Files.h"
#include "engine/storage/Settings.h"

namespace game {
namespace {

JsonDocument load(const std::string& name) {
    const auto text = Files::getInstance()->readText(name);
    JsonDocument document = JsonDocument::parse(text.value_or(""));
    if (!document) LOG_ERROR("No text table %s", name.c_str());
    return document;
}

}  // namespace

ConfigManager* ConfigManager::getInstance() {
    static ConfigManager* instance = [] {
        auto* manager = new ConfigManager();
        manager->init();
        return manager;
    }();
    return instance;
}

void ConfigManager::init() {
    languageChange();
    const JsonDocument filter = load("filterStrData.json");
    for (const JsonView word : filter["filterStrData"])
        if (std::string text = word.asText(); !text.empty()) _filterWords.push_back(std::move(text));
}

void ConfigManager::languageChange() {
    _texts = load(std::string("stringData_") + languageCode(getLanguage()) + ".json");
}

int ConfigManager::getLanguage() {
    const int chosen = Settings::getInstance()->getInt("langNo", LANGUAGE_OF_DEVICE);
    if (chosen != LANGUAGE_OF_DEVICE) return chosen;
    return getDeviceLanguage() == Language::English ? LANGUAGE_ENGLISH : LANGUAGE_KOREAN;
}

std::string ConfigManager::getStringData(std::string_view key) const {
    const JsonView text = _texts[key];
    if (!text) LOG_ERROR("There is no text %.*s", static_cast<int>(key.size()), key.data());
    return text.asText();
}

std::string ConfigManager::getStringDataFromList(std::string_view key) const {
    const int size = getStringSizeFromList(key);
    return size > 0 ? getStringDataFromListSequentially(key, randomInt(0, size - 1)) : std::string();
}

std::string ConfigManager::getStringDataFromListSequentially(std::string_view key, int index) const {
    return _texts[key][index].asText();
}

int ConfigManager::getStringSizeFromList(std::string_view key) const {
    const JsonView list = _texts[key];
    return list.isArray() ? list.size() : 0;
}

std::vector<std::string> ConfigManager::getStringList(std::string_view key) const {
    std::vector<std::string> texts;
    for (int i = 0; i < getStringSizeFromList(key); ++i) texts.push_back(getStringDataFromListSequentially(key, i));
    return texts;
}

}  // namespace game
