#pragma once

#include <string>

#include "engine/render/Sprite.h"

namespace engine {

// A picture over a 5 x 5 grid whose corners tremble for a while.
class ShakingPicture : public Sprite {
public:
    static ShakingPicture* create(const std::string& name);

    void shake(float seconds, float range);
    void draw(Renderer& renderer, const Transform& toStage) override;

private:
    float _range = 0;
};

}  // namespace engine
