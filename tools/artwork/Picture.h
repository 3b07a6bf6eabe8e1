#pragma once

#include <cstdint>
#include <map>
#include <set>
#include <string>

#include "Canvas.h"

namespace artwork {

// One line of a list, or one member of a line's family: what is drawn, how large, and with which options.
struct Picture {
    std::string name;
    std::string kind;
    int width = 0;  // pixels
    int height = 0;
    int number = 0;  // the last one in the name, such as 3 in "map_cloud3.png"
    uint32_t seed = 0;
    std::string origin;  // list and line, for messages
    std::map<std::string, std::string> options;

    bool has(const std::string& option) const;
    std::string text(const std::string& option, const std::string& fallback = "") const;
    // A text to be read by players: "_" stands for a blank.
    std::string words(const std::string& option) const;
    float value(const std::string& option, float fallback) const;
    Color color(const std::string& option, Color fallback) const;
    Material material(const std::string& option, const std::string& fallback) const;

    // An option that no drawing function has asked for: most likely a slip of the pen. Empty when there is none.
    std::string findUnusedOption() const;

private:
    const std::string* find(const std::string& option) const;

    mutable std::set<std::string> _used;
};

}  // namespace artwork
