/*
 * Keeps one picture for each combination of face, glyph, size, step and blur on shared texture
 * pages. get() looks for the key first; only on a miss is the letter drawn, copied to a page and
 * remembered, blanks included. When the pages start anew the table is emptied, and references
 * handed out before are void.
 */
#include "engine/text/LetterAtlas.h"

#include <algorithm>

#include "engine/render/TextureImpl.h"

namespace engine {
namespace {

// Keeps neighbours out of scaled letters.
constexpr int GAP = 1;

// Face, letter and look in one number.
uint64_t makeKey(const Letter& letter, const LetterLook& look) {
    // Bits 0 to 5 hold the blur, 6 and 7 the step, 8 to 31 the size, 32 to 55 the glyph and the
    // top 8 the face. A value that outgrows its bits would mix with its neighbour's, so a blur has
    // to stay below 64.
    return (static_cast<uint64_t>(getFaceNumber(letter.face)) << 56) | (static_cast<uint64_t>(letter.glyph) << 32) |
           (static_cast<uint64_t>(look.size) << 8) | (static_cast<uint64_t>(look.step) << 6) |
           static_cast<uint64_t>(look.blur);
}

}  // namespace

LetterAtlas& LetterAtlas::getInstance() {
    static auto* instance = new LetterAtlas;
    return *instance;
}

const PlacedLetter& LetterAtlas::get(const Letter& letter, const LetterLook& look) {
    const uint64_t key = makeKey(letter, look);
    if (const auto found = _letters.find(key); found != _letters.end()) return found->second;
    const PlacedLetter placed = place(drawLetter(letter, look));
    return _letters.emplace(key, placed).first->second;
}

PlacedLetter LetterAtlas::place(const LetterPicture& picture) {
    if (picture.width == 0 || picture.height == 0) return {};
    const int edition = _pages.getEdition();
    const auto [page, left, top] = _pages.take(picture.width + 2 * GAP, picture.height + 2 * GAP);
    if (!page) return {};
    // get() adds the new letter only after this, so it survives the clearing.
    if (edition != _pages.getEdition()) _letters.clear();

    const int x = left + GAP;
    const int y = top + GAP;
    Texture::Impl& texture = page->impl();
    for (int row = 0; row < picture.height; ++row) {
        uint8_t* pixel = texture.pixels.pixels.data() + 4 * ((size_t{TexturePages::SIDE} * (y + row)) + x);
        for (int column = 0; column < picture.width; ++column, pixel += 4)
            std::fill_n(pixel, 4, static_cast<uint8_t>(picture.coverage[(size_t(picture.width) * row) + column]));
    }
    texture.rowsChanged(y, y + picture.height);

    constexpr float UNIT = 1.0f / TexturePages::SIDE;
    return {page,
            picture.left,
            picture.top,
            picture.width,
            picture.height,
            static_cast<float>(x) * UNIT,
            static_cast<float>(y) * UNIT,
            static_cast<float>(x + picture.width) * UNIT,
            static_cast<float>(y + picture.height) * UNIT};
}

}  // namespace engine
