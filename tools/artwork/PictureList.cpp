/*
 * Turns the text of a list into sections of pictures: a heading opens a section, and the lines
 * after it add their pictures to the latest one. A line is cut into columns, its names are
 * expanded into families, and the option values are dealt out to the members in turn. The helpers
 * throw std::invalid_argument for malformed text; readPictureList turns that into a ListError that
 * begins with the list's name and the line, so the first mistake ends the reading.
 */
#include "PictureList.h"

#include <cctype>
#include <cmath>
#include <cstdlib>
#include <sstream>

#include "Noise.h"

namespace artwork {
namespace {

constexpr float PIXELS_PER_POINT = 2;
constexpr int LARGEST_SIDE = 4096;

std::string trim(const std::string& text) {
    const size_t start = text.find_first_not_of(" \t\r");
    if (start == std::string::npos) return "";
    return text.substr(start, text.find_last_not_of(" \t\r") - start + 1);
}

// Empty parts in between are kept, but a separator at the very end adds none, and an empty text
// gives no parts at all.
std::vector<std::string> split(const std::string& text, char separator) {
    std::vector<std::string> parts;
    std::istringstream stream(text);
    for (std::string part; std::getline(stream, part, separator);) parts.push_back(trim(part));
    return parts;
}

int parseInteger(const std::string& text) {
    size_t length = 0;
    int value = -1;
    try {
        value = std::stoi(text, &length);
    } catch (const std::exception&) {
        length = 0;
    }
    // stoi stops at the first foreign character, so "6a" has length 1 of 2 and is refused. A
    // number too large for int has thrown and arrives here with length 0.
    if (length == 0 || length != text.size() || value < 0) throw std::invalid_argument("not a number: " + text);
    return value;
}

// "tl_{0-2}_{1-6}.png" -> "tl_0_1.png", "tl_0_2.png" ...
std::vector<std::string> expandName(const std::string& pattern) {
    std::vector<std::string> names = {""};
    size_t position = 0;
    while (position < pattern.size()) {
        const size_t open = pattern.find('{', position);
        // Without a brace, open is npos and the count reaches past the end, so substr takes the
        // whole rest.
        const std::string plain = pattern.substr(position, open - position);
        for (std::string& name : names) name += plain;
        if (open == std::string::npos) break;
        const size_t close = pattern.find('}', open);
        const size_t dash = pattern.find('-', open);
        // A missing dash is npos and thus greater than close, so this test catches it too.
        if (close == std::string::npos || dash > close) throw std::invalid_argument("a range looks like {1-6}");
        const int first = parseInteger(pattern.substr(open + 1, dash - open - 1));
        const int last = parseInteger(pattern.substr(dash + 1, close - dash - 1));
        if (last < first || last - first > 9999) throw std::invalid_argument("a range runs from low to high");
        std::vector<std::string> longer;
        // Each range multiplies the names made so far, the last one running fastest: {0-2}
        // followed by {1-6} gives 3 * 6 = 18 names.
        for (const std::string& name : names) {
            for (int i = first; i <= last; ++i) longer.push_back(name + std::to_string(i));
        }
        names = std::move(longer);
        position = close + 1;
    }
    return names;
}

// The last number in a name: 3 for "map_cloud3.png", 0 when there is none.
int findNumber(const std::string& name) {
    const size_t end = name.find_last_of("0123456789");
    if (end == std::string::npos) return 0;
    size_t start = end;
    while (start > 0 && std::isdigit(static_cast<unsigned char>(name[start - 1]))) --start;
    return std::atoi(name.substr(start, end - start + 1).c_str());
}

// "79x28" in points -> pixels.
std::pair<int, int> parseSize(const std::string& text) {
    std::istringstream stream(text);
    float width = 0;
    float height = 0;
    char by = 0;
    // The stream is at its end only if the height was the last thing in the text; "79x28pt" stops
    // before the p and is refused.
    if (!(stream >> width >> by >> height) || by != 'x' || !stream.eof()) {
        throw std::invalid_argument("a size looks like 79x28 (points), not " + text);
    }
    const std::pair<int, int> size = {std::lround(width * PIXELS_PER_POINT), std::lround(height * PIXELS_PER_POINT)};
    // The limits apply to pixels, after doubling: 79x28 becomes 158x56, and 2048 points is the
    // largest side.
    if (size.first < 1 || size.second < 1 || size.first > LARGEST_SIDE || size.second > LARGEST_SIDE) {
        throw std::invalid_argument("no picture can be " + text + " points large");
    }
    return size;
}

using FamilyOptions = std::vector<std::pair<std::string, std::vector<std::string>>>;

// "color=#ff0000/#00ff00 glyph=sword" -> for each option its values, one a member.
FamilyOptions parseOptions(const std::string& text) {
    FamilyOptions options;
    for (const std::string& option : split(text, ' ')) {
        if (option.empty()) continue;
        const size_t equals = option.find('=');
        if (equals == std::string::npos) throw std::invalid_argument("an option reads key=value, not " + option);
        // Blanks separate options, so a value cannot contain one; Picture::words makes them from
        // underscores.
        options.emplace_back(option.substr(0, equals), split(option.substr(equals + 1), '/'));
        // parseLine takes a remainder by the number of values, which must not be zero.
        if (options.back().second.empty()) throw std::invalid_argument("no value in " + option);
    }
    return options;
}

std::vector<Picture> parseLine(const std::string& line) {
    const std::vector<std::string> columns = split(line, '|');
    if (columns.size() < 3 || columns.size() > 4) {
        throw std::invalid_argument("a line reads: name | size | kind | options");
    }
    const std::vector<std::string> names = split(columns[0], '+');
    const std::vector<std::string> sizes = split(columns[1], '+');
    if (names.size() != sizes.size()) throw std::invalid_argument("each name joined by + needs its own size");
    const FamilyOptions options = parseOptions(columns.size() == 4 ? columns[3] : "");

    std::vector<Picture> pictures;
    for (size_t i = 0; i < names.size(); ++i) {
        const auto [width, height] = parseSize(sizes[i]);
        // The count starts anew for each name joined by +: with color=red/blue, both a{1-3}.png
        // and b{1-3}.png get red, blue, red.
        size_t member = 0;
        for (const std::string& name : expandName(names[i])) {
            Picture picture;
            picture.name = name;
            picture.kind = columns[2];
            picture.width = width;
            picture.height = height;
            picture.number = findNumber(name);
            picture.seed = hashOf(name);
            // A key given twice on a line keeps its later values.
            for (const auto& [key, values] : options) picture.options[key] = values[member % values.size()];
            pictures.push_back(std::move(picture));
            ++member;
        }
    }
    return pictures;
}

Section parseHeading(const std::string& line) {
    // For a lone "[" the length wraps round and substr gives an empty text, which the check below
    // refuses. Two blanks between the words make an empty third one and are refused as well.
    const std::vector<std::string> words = split(line.substr(1, line.size() - 2), ' ');
    if (line.back() != ']' || words.size() != 2 || (words[0] != "atlas" && words[0] != "folder")) {
        throw std::invalid_argument("a heading reads [atlas PATH] or [folder PATH]");
    }
    return {words[0] == "atlas", words[1], {}};
}

}  // namespace

std::vector<Section> readPictureList(std::istream& input, const std::string& name) {
    std::vector<Section> sections;
    int number = 0;
    for (std::string raw; std::getline(input, raw);) {
        // Counted before blank lines and comments are skipped, so the number agrees with the one
        // in an editor.
        const std::string origin = name + ":" + std::to_string(++number);
        const std::string line = trim(raw);
        if (line.empty() || line[0] == '#') continue;
        try {
            if (line[0] == '[') {
                sections.push_back(parseHeading(line));
                continue;
            }
            if (sections.empty()) throw std::invalid_argument("a heading such as [folder images/icon] comes first");
            for (Picture& picture : parseLine(line)) {
                picture.origin = origin;
                sections.back().pictures.push_back(std::move(picture));
            }
        } catch (const std::invalid_argument& error) {
            throw ListError(origin + ": " + error.what());
        }
    }
    return sections;
}

}  // namespace artwork
