/*
 * Loads the UI texts of the language in force and keeps them, with the filter words, in one shared
 * object that lives until the program ends.
 */
#include "core/Texts.h"

#include "constants/Languages.h"
#include "engine/platform/Application.h"
#include "engine/storage/Files.h"
#include "engine/storage/Settings.h"
#include "lib/Game.h"

namespace game {

Texts& texts() {
    static auto* texts = new Texts();
    return *texts;
}

int getLanguageNo() {
    const int chosen = Settings::getInstance()->getInt("langNo", LANGUAGE_OF_DEVICE);
    // A language stored in the settings wins; otherwise an English device gets English and any
    // other device Korean.
    if (chosen != LANGUAGE_OF_DEVICE) return chosen;
    return getDeviceLanguage() == Language::English ? LANGUAGE_ENGLISH : LANGUAGE_KOREAN;
}

// The words are taken from the table built just before them, so `_filter` must stay declared ahead
// of `_filterWords`.
Texts::Texts() : _filter("filterStrData.json"), _filterWords(_filter.getList("filterStrData")) {
    reload();
}

void Texts::reload() {
    _texts = TextTable(std::string("stringData_") + languageCode(getLanguageNo()) + ".json");
}

std::string Texts::getTestPattern(int number) {
    return Files::getInstance()->readText("testPattern_" + std::to_string(number) + ".json").value_or("");
}

}  // namespace game
