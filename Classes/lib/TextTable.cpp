/*
 * Serves texts from a JSON document that the constructor parses once. getText() logs a missing
 * key, while getRandomText() and getList() go by getSize(), which gives 0 for anything but an
 * array, and so return nothing.
 */
#include "lib/TextTable.h"

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/storage/Files.h"

namespace game {

TextTable::TextTable(const std::string& file)
    : _texts(JsonDocument::parse(engine::Files::getInstance()->readText(file).value_or(""))) {
    if (!_texts) LOG_ERROR("No text table %s", file.c_str());
}

std::string TextTable::getText(std::string_view key) const {
    const JsonView text = _texts[key];
    if (!text) LOG_ERROR("There is no text %.*s", static_cast<int>(key.size()), key.data());
    return text.asText();
}

int TextTable::getSize(std::string_view list) const {
    const JsonView texts = _texts[list];
    return texts.isArray() ? texts.size() : 0;
}

std::string TextTable::getTextAt(std::string_view list, int index) const {
    return _texts[list][index].asText();
}

std::string TextTable::getRandomText(std::string_view list) const {
    const int size = getSize(list);
    // The size is checked first, because an empty list would ask for a random number from 0 to -1.
    return size > 0 ? getTextAt(list, engine::randomInt(0, size - 1)) : std::string();
}

std::vector<std::string> TextTable::getList(std::string_view list) const {
    std::vector<std::string> texts;
    for (int i = 0; i < getSize(list); ++i) texts.push_back(getTextAt(list, i));
    return texts;
}

}  // namespace game
