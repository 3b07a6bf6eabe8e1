#pragma once

#include <functional>
#include <memory>
#include <string>

#include "engine/render/Texture.h"

namespace engine {

class SpriteFrame;

// Textures by full path. Sprites keep theirs when the cache lets go.
class TextureCache {
public:
    static TextureCache* getInstance();

    // A missing shipped picture gives a plain visible stand-in, logged once; a missing downloaded one gives null.
    Texture* get(const std::string& name);
    // The same as a frame; small pictures lie together on shared textures.
    SpriteFrame* getFrame(const std::string& name);
    // Decodes on a worker; `done` runs on the main thread with the texture, or with null.
    void loadAhead(const std::string& name, std::function<void(Texture*)> done = {});

    void remove(const std::string& name);
    // All but those of the sheets that are marked to stay.
    void removeAll();

    // RGBA pixels of a picture or atlas frame by name, decoded once while cached. Null when there is none.
    std::shared_ptr<const Image> getPixels(const std::string& name);

private:
    TextureCache();
    // An empty picture is a missing one.
    Texture* add(const std::string& path, Image image);

    struct State;
    State* _state;
};

}  // namespace engine
