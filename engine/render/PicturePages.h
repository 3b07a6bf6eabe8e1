#pragma once

#include <string>
#include <unordered_map>

#include "engine/render/SpriteFrame.h"
#include "engine/render/TexturePages.h"

namespace engine {

// Small pictures of files of their own, gathered on a few textures: a screen full of icons is drawn in a few calls.
class PicturePages {
public:
    // Whether a picture has few enough pixels to be gathered here.
    static bool isSmall(const Image& picture);

    // The frame of a picture file, or null when it is not here.
    SpriteFrame* find(const std::string& path) const;
    SpriteFrame* add(const std::string& path, Image picture);
    // Forgets a picture; its place on the page stays taken.
    void remove(const std::string& path) { _frames.erase(path); }
    void clear();

private:
    TexturePages _pages;
    std::unordered_map<std::string, RefPtr<SpriteFrame>> _frames;
};

}  // namespace engine
