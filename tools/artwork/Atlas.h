#pragma once

#include <filesystem>
#include <string>
#include <vector>

#include "Image.h"
#include "Packer.h"

namespace artwork {

// What is left of a picture without its clear border, and where that lay.
struct Frame {
    std::string name;
    Image image;
    int offsetX = 0;
    int offsetY = 0;
    int sourceWidth = 0;
    int sourceHeight = 0;
};

constexpr int LARGEST_SHEET = 2048;

// Keeps one clear pixel of the border, so that edges stay smooth when the frame is scaled.
Frame trimFrame(std::string name, const Image& picture);

// Copies the frames to their places and continues opaque edges into the gap by one pixel.
Image composeSheet(const std::vector<Frame>& frames, const Packing& packing);

// Packs the frames and writes PATH.png and PATH.plist. Throws std::runtime_error when they do not fit one sheet.
// Downloads are painted with few colours.
void writeAtlas(const std::vector<Frame>& frames, const std::filesystem::path& path, bool isDownload = false);

}  // namespace artwork
