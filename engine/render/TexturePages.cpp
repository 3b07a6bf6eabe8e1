/*
 * Packs small pictures into rows on shared square textures: `take` tries the pages in order, adds
 * one when none has room, and, with eight already there, drops them together, which raises the
 * edition.
 */
#include "engine/render/TexturePages.h"

#include <algorithm>

#include "engine/render/TextureImpl.h"

namespace engine {

// Pictures fill rows from the top.
bool TexturePages::Page::makeRoom(int width, int height) {
    // The row is closed only when the next one has room, so a failed attempt leaves the page open
    // to narrower pictures.
    if (x + width > SIDE && y + rowHeight + height <= SIDE) {
        x = 0;
        y += rowHeight;
        rowHeight = 0;
    }
    return x + width <= SIDE && y + height <= SIDE;
}

// Most pages stay half empty, and they are large.
void TexturePages::Page::keepRows(int count) {
    constexpr int STEP = 128;
    std::vector<uint8_t>& pixels = texture->impl().pixels.pixels;
    // The pixel memory grows in steps of 128 rows: 130 rows become 256, and 1000 become 1024, cut
    // to the page's 1016.
    const int rows = std::min((count + STEP - 1) / STEP * STEP, SIDE);
    const size_t bytes = size_t{4} * SIDE * rows;
    if (pixels.size() >= bytes) return;
    pixels.reserve(bytes);
    pixels.resize(bytes);
}

TexturePages::Place TexturePages::take(int width, int height) {
    constexpr size_t MOST_PAGES = 8;
    if (width > SIDE || height > SIDE) return {};

    auto page = std::find_if(_pages.begin(), _pages.end(), [=](Page& known) { return known.makeRoom(width, height); });
    if (page == _pages.end()) {
        if (_pages.size() == MOST_PAGES) clear();
        Texture* texture = Texture::create({SIDE, SIDE, {}});
        texture->impl().isGrowing = true;
        page = _pages.insert(_pages.end(), {.texture = texture});
    }
    const Place place{page->texture, page->x, page->y};
    page->x += width;
    page->rowHeight = std::max(page->rowHeight, height);
    page->keepRows(page->y + page->rowHeight);
    return place;
}

void TexturePages::clear() {
    _pages.clear();
    ++_edition;
}

}  // namespace engine
