/*
 * Parses the server's lists of numbers.
 */
#include "model/Record.h"

#include <charconv>

namespace game {

std::vector<int> parseLevelList(std::string_view text) {
    std::vector<int> numbers;
    size_t start = 1;
    for (size_t end = text.find('|', start); end != std::string_view::npos; end = text.find('|', start)) {
        int number = 0;
        // An entry without digits leaves the 0 in place, so later numbers keep their positions.
        std::from_chars(text.data() + start, text.data() + end, number);
        numbers.push_back(number);
        start = end + 1;
    }
    return numbers;
}

}  // namespace game
