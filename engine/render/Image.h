#pragma once

#include <cstdint>
#include <string>
#include <vector>

namespace engine {

// A picture in memory: RGBA, straight alpha, rows from top to bottom.
struct Image {
    int width = 0;
    int height = 0;
    std::vector<uint8_t> pixels;

    bool isEmpty() const { return width <= 0 || height <= 0; }

    // Reads PNG or JPEG data; empty, with one log line, when it is neither or broken.
    static Image decode(const uint8_t* data, size_t size, const char* nameForLog);
    static Image load(const std::string& path);
    bool savePng(const std::string& path) const;
};

// Reads a picture file's size without its pixels; empty when it is no picture.
Image readImageSize(const std::string& path);

}  // namespace engine
