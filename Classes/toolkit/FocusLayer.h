#pragma once

#include "engine/scene/Layer.h"
#include "lib/Game.h"

namespace game {

// Dims the screen except for spots that pop open, to lead the player's eye. It takes no touches.
class FocusLayer : public Layer {
public:
    static FocusLayer* create() { return make<FocusLayer>(); }

    bool init() override;
    void setOpacity(int opacity) override;

    // Opens a spot, with a border around it if there is one.
    void addRect(Vec2 centre, Size size, float borderWidth = 0, Color4B border = {});
    void addCircle(Vec2 centre, float radius);

private:
    Node* _holes = nullptr;
    Node* _dim = nullptr;
};

}  // namespace game
