/*
 * Packs small pictures side by side on shared texture pages and remembers a frame for each path.
 * add() copies the pixels onto a page and files the frame, which find() then hands out. The frames
 * describe places on the pages, so when the pages start anew the frames must go too.
 */
#include "engine/render/PicturePages.h"

#include <algorithm>
#include <cstring>

#include "engine/base/Director.h"
#include "engine/render/TextureImpl.h"

namespace engine {
namespace {

constexpr int LARGEST_SIDE = 128;
// The outermost pixels are repeated around each picture, so that it has clean edges when it is scaled.
constexpr int EDGE = 1;

void copy(const Image& picture, Image& page, int left, int top) {
    const size_t pageRow = size_t{4} * page.width;
    const size_t rowSize = size_t{4} * (picture.width + 2 * EDGE);
    uint8_t* to = page.pixels.data() + pageRow * top + size_t{4} * left;
    const uint8_t* from = picture.pixels.data();
    for (int y = 0; y < picture.height; ++y, to += pageRow, from += size_t{4} * picture.width) {
        // For a picture 10 pixels wide, rowSize is 48 bytes: to + 40 is the border pixel on the
        // right, filled from the last pixel at to + 36. The one at to - 4 is the border on the
        // left.
        std::memcpy(to, from, size_t{4} * picture.width);
        std::memcpy(to - 4, to, 4);
        std::memcpy(to + rowSize - 8, to + rowSize - 12, 4);
    }
    // The rows above and below are copied from border to border, so the corners are filled too.
    // This has to follow the loop, which writes the side pixels that are copied here.
    uint8_t* first = page.pixels.data() + pageRow * top + size_t{4} * (left - EDGE);
    uint8_t* last = first + pageRow * (picture.height - 1);
    std::memcpy(first - pageRow, first, rowSize);
    std::memcpy(last + pageRow, last, rowSize);
}

}  // namespace

// A side of exactly 128 still counts as small. Empty pictures are refused because copy() needs a
// first and a last row.
bool PicturePages::isSmall(const Image& picture) {
    return !picture.isEmpty() && std::max(picture.width, picture.height) <= LARGEST_SIDE;
}

SpriteFrame* PicturePages::find(const std::string& path) const {
    const auto found = _frames.find(path);
    return found == _frames.end() ? nullptr : found->second.get();
}

SpriteFrame* PicturePages::add(const std::string& path, Image picture) {
    premultiply(picture);
    const int width = picture.width + 2 * EDGE;
    const int height = picture.height + 2 * EDGE;
    const int edition = _pages.getEdition();
    const TexturePages::Place place = _pages.take(width, height);
    // take() may change the edition; the frames filed so far are then dropped, before the new one
    // is filed below.
    if (edition != _pages.getEdition()) _frames.clear();
    const int left = place.x + EDGE;
    const int top = place.y + EDGE;
    Texture::Impl& texture = place.texture->impl();
    copy(picture, texture.pixels, left, top);
    texture.rowsChanged(place.y, place.y + height);

    const Size pixels{static_cast<float>(picture.width), static_cast<float>(picture.height)};
    // Pixels become points: 64 pixels at a scale factor of 2 are 32 points.
    const Size size = pixels / Director::getInstance()->getContentScaleFactor();
    SpriteFrame* frame = SpriteFrame::create(place.texture,
                                             {.left = static_cast<float>(left),
                                              .top = static_cast<float>(top),
                                              .width = pixels.width,
                                              .height = pixels.height,
                                              .visible = {{}, size}},
                                             size, false);
    _frames.insert_or_assign(path, frame);
    return frame;
}

void PicturePages::clear() {
    _pages.clear();
    _frames.clear();
}

}  // namespace engine
