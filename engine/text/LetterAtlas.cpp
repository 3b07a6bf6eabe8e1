#include "engine/text/LetterAtlas.h"

#include <algorithm>
#include <cassert>

#include "engine/render/TextureImpl.h"

namespace engine {

namespace {

constexpr int PAGE_SIDE = 1024;
constexpr size_t MOST_PAGES = 8;
// Keeps neighbours out of scaled letters.
constexpr int GAP = 1;

// Face, letter, size and blur in one number.
uint64_t makeKey(const Letter& letter, int size, int blur) {
    return (static_cast<uint64_t>(getFaceNumber(letter.face)) << 56) | (static_cast<uint64_t>(letter.glyph) << 32) |
           (static_cast<uint64_t>(size) << 8) | static_cast<uint64_t>(blur);
}

}  // namespace

LetterAtlas& LetterAtlas::getInstance() {
    static auto* instance = new LetterAtlas;
    return *instance;
}

const PlacedLetter& LetterAtlas::get(const Letter& letter, int size, int blur) {
    const uint64_t key = makeKey(letter, size, blur);
    if (const auto found = _letters.find(key); found != _letters.end()) return found->second;
    const PlacedLetter placed = place(drawLetter(letter, size, blur));
    return _letters.emplace(key, placed).first->second;
}

// Letters fill rows from the top. A full atlas is thrown away: what is shown now comes back at once, the rest is gone.
LetterAtlas::Page& LetterAtlas::findPage(int width, int height) {
    for (Page& page : _pages) {
        if (page.x + width > PAGE_SIDE && page.y + page.rowHeight + height <= PAGE_SIDE) {
            page.x = GAP;
            page.y += page.rowHeight;
            page.rowHeight = 0;
        }
        if (page.x + width <= PAGE_SIDE && page.y + height <= PAGE_SIDE) return page;
    }
    if (_pages.size() == MOST_PAGES) {
        _pages.clear();
        _letters.clear();
        ++_edition;
    }
    Image image{PAGE_SIDE, PAGE_SIDE, std::vector<uint8_t>(size_t{4} * PAGE_SIDE * PAGE_SIDE)};
    return _pages.emplace_back(Page{Texture::create(std::move(image)), GAP, GAP, 0});
}

PlacedLetter LetterAtlas::place(const LetterPicture& picture) {
    const int width = picture.width + GAP;
    const int height = picture.height + GAP;
    if (picture.width == 0 || picture.height == 0 || width + GAP > PAGE_SIDE || height + GAP > PAGE_SIDE) return {};

    Page& page = findPage(width, height);
    Texture::Impl& texture = page.texture->impl();
    for (int y = 0; y < picture.height; ++y) {
        uint8_t* pixel = texture.pixels.pixels.data() + 4 * ((PAGE_SIDE * (page.y + y)) + page.x);
        for (int x = 0; x < picture.width; ++x, pixel += 4)
            std::fill_n(pixel, 4, static_cast<uint8_t>(picture.coverage[(size_t(picture.width) * y) + x]));
    }
    texture.rowsChanged(page.y, page.y + picture.height);

    constexpr float UNIT = 1.0f / PAGE_SIDE;
    const PlacedLetter placed{page.texture,
                              picture.left,
                              picture.top,
                              picture.width,
                              picture.height,
                              static_cast<float>(page.x) * UNIT,
                              static_cast<float>(page.y) * UNIT,
                              static_cast<float>(page.x + picture.width) * UNIT,
                              static_cast<float>(page.y + picture.height) * UNIT};
    page.x += width;
    page.rowHeight = std::max(page.rowHeight, height);
    return placed;
}

}  // namespace engine
