#pragma once

#include <cstdint>
#include <unordered_map>

#include "engine/render/TexturePages.h"
#include "engine/text/Font.h"

namespace engine {

// Where a drawn letter lies in the atlas.
struct PlacedLetter {
    Texture* page = nullptr;                       // null for a blank
    int left = 0, top = 0, width = 0, height = 0;  // in pixels, from the pen and the base line
    float u0 = 0, v0 = 0, u1 = 0, v1 = 0;
};

// The letters of all labels, at the sizes in which they are shown, on few textures.
class LetterAtlas {
public:
    static LetterAtlas& getInstance();

    // Finds a letter or draws it.
    const PlacedLetter& get(const Letter& letter, const LetterLook& look);
    // A number that changes when the atlas had to start anew; letters from before are not valid any more.
    int getEdition() const { return _pages.getEdition(); }

private:
    PlacedLetter place(const LetterPicture& picture);

    TexturePages _pages;
    std::unordered_map<uint64_t, PlacedLetter> _letters;
};

}  // namespace engine
