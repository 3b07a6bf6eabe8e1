#pragma once

#include <functional>
#include <string>

#include "engine/render/Sprite.h"

namespace engine {

// A canvas that nodes are drawn onto and that is then shown like a sprite.
class RenderTexture : public Node {
public:
    static RenderTexture* create(Size size);

    void clear(Color4B color = {0, 0, 0, 0});
    // Draws a node, placed in this canvas as in a parent, whether it stands on the stage or not.
    void drawNode(Node* node);
    Sprite* getSprite() const { return _sprite; }
    Image readPixels();
    bool savePng(const std::string& path);

    bool init(Size size);

private:
    void drawOnto(const std::function<void(Renderer&)>& draw);

    Sprite* _sprite = nullptr;
};

// Makes one sprite of a node and all in it, which fades, turns and takes colours as a whole. The node itself is not
// needed any more; what sticks out of it is cut off.
Sprite* flatten(Node* node);

}  // namespace engine
