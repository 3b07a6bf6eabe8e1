#pragma once

#include "engine/scene/Layer.h"
#include "lib/Game.h"

namespace game {

// The maker's logo, with which the game starts.
class VandrellScene : public Layer {
public:
    static Scene* scene();
    static VandrellScene* create() { return make<VandrellScene>(); }

    void onEnter() override;

private:
    void didFinishFadeIn();
};

}  // namespace game
