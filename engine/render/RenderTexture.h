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

}  // namespace engine
