#pragma once

#include <array>
#include <optional>
#include <vector>

#include "Image.h"

namespace artwork {

constexpr size_t MOST_PALETTE_COLORS = 256;

using Pixel = std::array<uint8_t, 4>;

// A picture of few colours, and which of them each of its pixels has.
struct PaletteImage {
    std::vector<Pixel> colors;
    std::vector<uint8_t> pixels;
};

// Nothing when the picture has too many colours for a palette.
std::optional<PaletteImage> findPalette(const Image& image);

// Paints the picture with the few colours that suit it best: it then takes a third of the room in its file.
void reduceColors(Image& image);

}  // namespace artwork
