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

    // The texture of a picture. A missing shipped one gives a plain visible stand-in, logged once; a missing downloaded
    // one gives null.
    Texture* get(const std::string& name);
    // The frame of a picture; small pictures lie together on shared textures.
    SpriteFrame* getFrame(const std::string& name);
    // The texture of a sheet. The pixels of a downloaded one, which holds many pictures that may never be shown, are
    // decoded on a worker once a sprite needs them.
    Texture* getSheet(const std::string& name);
    // Decodes a picture on a worker and brings it to the graphics unit; `done` runs on the main thread with the
    // texture, or with null.
    void loadAhead(const std::string& name, std::function<void(Texture*)> done = {});
    // Whether a sprite can show the texture. One that is still to be decoded on a worker will be, from now on.
    bool prepare(Texture* texture);
    // Whether the worker has pictures to decode.
    bool isLoading() const;

    void remove(const std::string& name);
    // Forgets all textures but those of the sheets that are marked to stay.
    void removeAll();

    // RGBA pixels of a picture or atlas frame by name, decoded once while cached. Null when there is none.
    std::shared_ptr<const Image> getPixels(const std::string& name);

private:
    TextureCache();
    // Keeps a decoded picture; an empty one stands for a missing file.
    Texture* add(const std::string& path, Image image);

    struct State;
    State* _state;
};

}  // namespace engine
