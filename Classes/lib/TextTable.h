#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "lib/JsonView.h"

namespace game {

// Texts and lists of texts by their keys, from a file. What is missing is empty.
class TextTable {
public:
    TextTable() = default;
    explicit TextTable(const std::string& file);

    std::string getText(std::string_view key) const;
    int getSize(std::string_view list) const;
    std::string getTextAt(std::string_view list, int index) const;
    std::string getRandomText(std::string_view list) const;
    std::vector<std::string> getList(std::string_view list) const;

private:
    JsonDocument _texts;
};

}  // namespace game
