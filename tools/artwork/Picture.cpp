/*
 * Typed lookups over the options map: the getters all go through find, which notes the requested
 * name before looking it up, so that findUnusedOption can later name a key nobody asked for. The
 * notes belong to one object and only grow, so ask for unused options after the drawing is done.
 * Fallbacks stand in for missing keys only; a number that is present but malformed throws.
 */
#include "Picture.h"

#include <stdexcept>

namespace artwork {

const std::string* Picture::find(const std::string& option) const {
    _used.insert(option);
    const auto found = options.find(option);
    return found == options.end() ? nullptr : &found->second;
}

bool Picture::has(const std::string& option) const {
    return find(option) != nullptr;
}

std::string Picture::text(const std::string& option, const std::string& fallback) const {
    const std::string* found = find(option);
    return found ? *found : fallback;
}

std::string Picture::words(const std::string& option) const {
    std::string result = text(option);
    std::replace(result.begin(), result.end(), '_', ' ');
    return result;
}

float Picture::value(const std::string& option, float fallback) const {
    const std::string* found = find(option);
    if (!found) return fallback;
    size_t length = 0;
    float result = 0;
    try {
        result = std::stof(*found, &length);
    } catch (const std::exception&) {
        length = 0;
    }
    // Length is what stof consumed: "12px" stops after 2 of 4 characters and is refused, as is an
    // empty text.
    if (length == 0 || length != found->size()) throw std::invalid_argument(option + " is no number: " + *found);
    return result;
}

Color Picture::color(const std::string& option, Color fallback) const {
    const std::string* found = find(option);
    return found ? parseColor(*found) : fallback;
}

Material Picture::material(const std::string& option, const std::string& fallback) const {
    return getMaterial(text(option, fallback));
}

std::string Picture::findUnusedOption() const {
    for (const auto& [option, value] : options) {
        if (!_used.contains(option)) return option;
    }
    return "";
}

}  // namespace artwork
