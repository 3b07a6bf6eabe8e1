#pragma once

#include "engine/scene/Layer.h"
#include "lib/Game.h"

namespace game {

// A coloured layer that shows itself and its children only inside a rectangle of its own.
class RVKClippingLayer : public ColorLayer {
public:
    static RVKClippingLayer* create(Color4B color, Rect clip);

    bool init(Color4B color, Rect clip);

    bool isClippedAway(Vec2 stagePoint) const override;
    void visit(Renderer& renderer, const Transform& parentToStage) override;

private:
    Rect _clip;
};

}  // namespace game
