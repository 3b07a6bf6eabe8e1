/*
 * Clips a coloured layer and its children to a rectangle held in the layer's own coordinates.
 * Drawing takes the rectangle to the stage, while the touch test brings the stage point back to
 * the layer, so both follow the layer when it moves.
 */
#include "toolkit/RVKClippingLayer.h"

#include "engine/render/Renderer.h"

namespace game {

RVKClippingLayer* RVKClippingLayer::create(Color4B color, Rect clip) {
    return make<RVKClippingLayer>(color, clip);
}

bool RVKClippingLayer::init(Color4B color, Rect clip) {
    _clip = clip;
    return Layer::init() && ColorLayer::init(color, color, getContentSize());
}

bool RVKClippingLayer::isClippedAway(Vec2 stagePoint) const {
    return !_clip.contains(convertToNodeSpace(stagePoint));
}

void RVKClippingLayer::visit(Renderer& renderer, const Transform& parentToStage) {
    if (!isVisible()) return;
    renderer.pushClip((parentToStage * getTransformToParent()).apply(_clip));
    ColorLayer::visit(renderer, parentToStage);
    renderer.popClip();
}

}  // namespace game
