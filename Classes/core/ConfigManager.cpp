/*
 * Loads the UI texts of the current language and the filter words, and reads test patterns from
 * files. The texts can be replaced by languageChange(); the filter is loaded once, at first use.
 */
#include "core/ConfigManager.h"

#include "constants/Languages.h"
#include "core/Game.h"
#include "engine/platform/Application.h"
#include "engine/storage/Files.h"
#include "engine/storage/Settings.h"

namespace game {

ConfigManager* ConfigManager::getInstance() {
    // Nobody gets the instance before init() is done. Therefore init() must not call
    // getInstance(), which would enter this unfinished initialisation again.
    static ConfigManager* instance = [] {
        auto* manager = new ConfigManager();
        manager->init();
        return manager;
    }();
    return instance;
}

void ConfigManager::init() {
    languageChange();
    _filter = TextTable("filterStrData.json");
    _filterWords = _filter.getList("filterStrData");
}

void ConfigManager::languageChange() {
    _texts = TextTable(std::string("stringData_") + languageCode(getLanguage()) + ".json");
}

int ConfigManager::getLanguage() {
    const int chosen = Settings::getInstance()->getInt("langNo", LANGUAGE_OF_DEVICE);
    // A choice in the settings wins. Otherwise an English device gets English and one in any other
    // language Korean.
    if (chosen != LANGUAGE_OF_DEVICE) return chosen;
    return getDeviceLanguage() == Language::English ? LANGUAGE_ENGLISH : LANGUAGE_KOREAN;
}

std::string ConfigManager::getTestPattern(int number) {
    return Files::getInstance()->readText("testPattern_" + std::to_string(number) + ".json").value_or("");
}

}  // namespace game
