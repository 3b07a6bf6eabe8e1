/*
 * Builds a texture sheet out of single pictures. trimFrame cuts a picture down to its visible part
 * and remembers where that lay. writeAtlas then gives equal pictures one shared rectangle, has the
 * rectangles packed, lets composeSheet paint the frames and writes the image before its
 * description. Frames and places are tied together by index alone, so both lists must keep the
 * same order.
 */
#include "Atlas.h"

#include <algorithm>
#include <cstring>
#include <fstream>
#include <map>
#include <stdexcept>

#include "Palette.h"

namespace artwork {
namespace {

// copyFrame paints one pixel beyond each side of a frame, so two neighbours need two pixels
// between them.
constexpr int GAP = 2;

// Right and bottom are exclusive, and an empty area has no ink. Only the alpha byte counts.
bool hasInk(const Image& image, int left, int top, int right, int bottom) {
    for (int y = top; y < bottom; ++y) {
        for (int x = left; x < right; ++x) {
            if (image.at(x, y)[3] != 0) return true;
        }
    }
    return false;
}

// The sheet's pixel that holds the frame's pixel (x, y), which may lie just outside the frame.
uint8_t* locate(Image& sheet, const Frame& frame, const Place& place, int x, int y) {
    if (!place.isRotated) return sheet.at(place.x + x, place.y + y);
    // A quarter turn clockwise. In a frame 10 wide and 4 high, pixel (0, 0) lands at (3, 0) of the
    // place and (9, 0) at (3, 9).
    return sheet.at(place.x + frame.image.height - 1 - y, place.y + x);
}

void copyFrame(Image& sheet, const Frame& frame, const Place& place) {
    const int width = frame.image.width;
    const int height = frame.image.height;
    // Runs one pixel past each side, so a place needs that much room at the sheet's border too.
    // Clamping repeats the nearest edge pixel there, and needs a frame of at least one pixel.
    for (int y = -1; y <= height; ++y) {
        for (int x = -1; x <= width; ++x) {
            const uint8_t* pixel = frame.image.at(std::clamp(x, 0, width - 1), std::clamp(y, 0, height - 1));
            std::memcpy(locate(sheet, frame, place, x, y), pixel, 4);
        }
    }
}

// Works character by character, so the ampersand of an inserted entity is not escaped again.
std::string escape(const std::string& text) {
    std::string result;
    for (const char c : text) {
        if (c == '&') {
            result += "&amp;";
        } else if (c == '<') {
            result += "&lt;";
        } else {
            result += c;
        }
    }
    return result;
}

void writeInteger(std::ostream& out, const char* key, int value) {
    out << "<key>" << key << "</key><integer>" << value << "</integer>";
}

void writeDescription(const std::vector<Frame>& frames, const Packing& packing, const std::filesystem::path& path) {
    std::ofstream out(path.string() + ".plist");
    out << "<?xml version=\"1.0\" encoding=\"UTF-8\"?>\n<plist version=\"1.0\">\n<dict>\n<key>texture</key><string>"
        << escape(path.filename().string()) << ".png</string>\n";
    writeInteger(out, "width", packing.sheet.width);
    writeInteger(out, "height", packing.sheet.height);
    out << "\n<key>frames</key>\n<dict>\n";
    for (size_t i = 0; i < frames.size(); ++i) {
        const Frame& frame = frames[i];
        const Place& place = packing.places[i];
        out << "<key>" << escape(frame.name) << "</key><dict>";
        writeInteger(out, "x", place.x);
        writeInteger(out, "y", place.y);
        // The size before rotation: a rotated frame covers height by width pixels of the sheet.
        writeInteger(out, "width", frame.image.width);
        writeInteger(out, "height", frame.image.height);
        out << "<key>rotated</key>" << (place.isRotated ? "<true/>" : "<false/>");
        writeInteger(out, "offsetX", frame.offsetX);
        writeInteger(out, "offsetY", frame.offsetY);
        writeInteger(out, "sourceWidth", frame.sourceWidth);
        writeInteger(out, "sourceHeight", frame.sourceHeight);
        out << "</dict>\n";
    }
    out << "</dict>\n</dict>\n</plist>\n";
    // A stream that could not be opened stays failed through all the writes, so that shows here as
    // well.
    if (!out) throw std::runtime_error("cannot write " + path.string() + ".plist");
}

}  // namespace

Frame trimFrame(std::string name, const Image& picture) {
    const int width = picture.width;
    const int height = picture.height;
    int left = 0;
    int top = 0;
    int right = width;
    int bottom = height;
    while (top < height - 1 && !hasInk(picture, 0, top, width, top + 1)) ++top;
    while (bottom > top + 1 && !hasInk(picture, 0, bottom - 1, width, bottom)) --bottom;
    while (left < width - 1 && !hasInk(picture, left, top, left + 1, bottom)) ++left;
    while (right > left + 1 && !hasInk(picture, right - 1, top, right, bottom)) --right;
    // The loops leave at least one row and column, so an entirely clear 10 by 10 picture ends as
    // its last 2 by 2 pixels. Ink in columns 5 to 8 of 20 gives left 4 and right 10. Ink at the
    // picture's edge gets no clear pixel.
    left = std::max(left - 1, 0);
    top = std::max(top - 1, 0);
    right = std::min(right + 1, width);
    bottom = std::min(bottom + 1, height);

    Frame frame{std::move(name), Image(right - left, bottom - top), left, top, width, height};
    for (int y = top; y < bottom; ++y) {
        std::memcpy(frame.image.at(0, y - top), picture.at(left, y), static_cast<size_t>(right - left) * 4);
    }
    return frame;
}

Image composeSheet(const std::vector<Frame>& frames, const Packing& packing) {
    Image sheet(packing.sheet.width, packing.sheet.height);
    for (size_t i = 0; i < frames.size(); ++i) copyFrame(sheet, frames[i], packing.places[i]);
    return sheet;
}

void writeAtlas(const std::vector<Frame>& frames, const std::filesystem::path& path, bool isDownload) {
    // Frames that look alike, as in a movement that goes there and back, share one place.
    std::vector<Size> sizes;
    std::vector<size_t> placeOfFrame;
    // Width and pixels are enough as a key, since the height follows from them.
    std::map<std::pair<int, std::vector<uint8_t>>, size_t> placeOfPicture;
    for (const Frame& frame : frames) {
        // The number offered is the index that a new size is about to get. Frames A, B, A give two
        // sizes and the places 0, 1, 0.
        const auto [found, isNew] = placeOfPicture.try_emplace({frame.image.width, frame.image.pixels}, sizes.size());
        if (isNew) sizes.push_back({frame.image.width, frame.image.height});
        placeOfFrame.push_back(found->second);
    }
    const auto packed = packRectangles(sizes, GAP, LARGEST_SHEET);
    if (!packed) throw std::runtime_error("the pictures of " + path.string() + " do not fit one sheet");
    Packing packing{packed->sheet, {}};
    // Back to one place per frame, as composeSheet and writeDescription expect. Twins are painted
    // twice with the same pixels but keep their own names and offsets.
    for (const size_t place : placeOfFrame) packing.places.push_back(packed->places[place]);
    Image sheet = composeSheet(frames, packing);
    if (isDownload) reduceColors(sheet);
    writeImage(sheet, path.string() + ".png");
    writeDescription(frames, packing, path);
}

}  // namespace artwork
