/*
 * Reads colours from text and from the pixels of a picture.
 */
#include "lib/Colour.h"

#include <cstdlib>

#include "engine/render/TextureCache.h"
#include "lib/Strings.h"

namespace game {

Color3B parseColour(std::string_view text) {
    const TextPieces parts = split(text, ":");
    const auto part = [&parts](size_t i) { return static_cast<uint8_t>(std::atoi(parts[i].c_str())); };
    return {part(0), part(1), part(2)};
}

Color4B pixelAt(const std::string& picture, Vec2 point, float scale) {
    const auto pixels = TextureCache::getInstance()->getPixels(picture);
    if (!pixels || point.x < 0 || point.y < 0) return {0, 0, 0, 0};
    const float column = point.x * scale;
    const float row = point.y * scale;
    // Negated so that a NaN, which fails every comparison, also ends here and never reaches the
    // casts.
    if (!(column < static_cast<float>(pixels->width) && row < static_cast<float>(pixels->height))) return {0, 0, 0, 0};
    // Four bytes a pixel, row after row: column 2 of row 1 in a picture 10 wide starts at (10 + 2)
    // * 4 = 48.
    const size_t at = (static_cast<size_t>(row) * static_cast<size_t>(pixels->width) + static_cast<size_t>(column)) * 4;
    const uint8_t* pixel = pixels->pixels.data() + at;
    return {pixel[0], pixel[1], pixel[2], pixel[3]};
}

}  // namespace game
