#pragma once

#include <functional>
#include <string>

#include "engine/render/Sprite.h"
#include "lib/Game.h"

namespace game {

// A picture from an address. It appears when it has arrived, and is kept under its own name when that is a plain
// picture name: the next time it is there at once.
class WebPicture : public Sprite {
public:
    using Arrived = std::function<void(WebPicture*)>;

    // Shows the picture of an address. `arrived` is called once, perhaps at once; not when the picture can't be had.
    static WebPicture* create(const std::string& address, Arrived arrived = {});
    // Fetches the picture anew each time and keeps no file. An empty part, in points from the upper left, is all of it.
    static WebPicture* createUncached(const std::string& address, Rect part = {}, Arrived arrived = {});

    bool init(const std::string& address, const std::string& keptName, Rect part, Arrived arrived);

private:
    bool showFile(const std::string& name);
    void fetch(const std::string& address, const std::string& keptName);

    Rect _part;
    Arrived _arrived;
};

}  // namespace game
