#pragma once

#include <cstdint>
#include <filesystem>
#include <vector>

namespace artwork {

// Finished pixels: 8 bits each of red, green, blue and straight alpha, rows from the top.
struct Image {
    int width = 0;
    int height = 0;
    std::vector<uint8_t> pixels;

    Image() = default;
    Image(int w, int h)
        : width(w), height(h), pixels(static_cast<size_t>(w) * static_cast<size_t>(h) * 4, uint8_t{0}) {}

    uint8_t* at(int x, int y) {
        return &pixels[(static_cast<size_t>(y) * static_cast<size_t>(width) + static_cast<size_t>(x)) * 4];
    }
    const uint8_t* at(int x, int y) const { return const_cast<Image*>(this)->at(x, y); }
};

// Writes a PNG, or a JPEG where the name ends in ".jpg". Throws std::runtime_error.
void writeImage(const Image& image, const std::filesystem::path& path);

}  // namespace artwork
