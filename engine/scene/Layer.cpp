/*
 * Sizes layers and scenes to the director's design size unless a colour layer is given its own,
 * and paints the colour layer as one quad without a texture. `ColorLayer::init` splits the opacity
 * from the colours, so the two stored alphas are relative to it, and `draw` multiplies them
 * together again. A fade therefore changes only the opacity, and the gradient keeps its
 * proportions.
 */
#include "engine/scene/Layer.h"

#include <algorithm>

#include "engine/base/Director.h"
#include "engine/render/Renderer.h"

namespace engine {

Layer* Layer::create() {
    return make<Layer>();
}

bool Layer::init() {
    setContentSize(Director::getInstance()->getDesignSize());
    return Node::init();
}

ColorLayer* ColorLayer::create(Color4B color) {
    return create(color, Director::getInstance()->getDesignSize());
}

ColorLayer* ColorLayer::create(Color4B color, Size size) {
    return make<ColorLayer>(color, color, size);
}

ColorLayer* ColorLayer::createGradient(Color4B bottom, Color4B top, Size size) {
    return make<ColorLayer>(bottom, top, size);
}

bool ColorLayer::init(Color4B bottom, Color4B top, Size size) {
    if (!Layer::init()) return false;
    // Must follow `Layer::init`, which sets the design size.
    setContentSize(size);
    // The stronger colour's alpha is the layer's opacity, so that it can fade in from an invisible colour.
    const int opacity = std::max(bottom.a, top.a);
    setOpacity(opacity);
    // Alphas of 64 and 128 give an opacity of 128 and stored alphas of 127 and 255. If both are
    // zero, 255 is stored, so the colours appear once the opacity is raised.
    _bottom = Color4B({bottom.r, bottom.g, bottom.b}, opacity ? static_cast<uint8_t>(bottom.a * 255 / opacity) : 255);
    _top = Color4B({top.r, top.g, top.b}, opacity ? static_cast<uint8_t>(top.a * 255 / opacity) : 255);
    return true;
}

void ColorLayer::setColor(Color3B color) {
    Layer::setColor(color);
    // Both ends take the one colour but keep their alphas, so a gradient in transparency survives.
    _bottom = Color4B(color, _bottom.a);
    _top = Color4B(color, _top.a);
}

void ColorLayer::draw(Renderer& renderer, const Transform& toStage) {
    const auto corner = [&](float x, float y, Color4B color) {
        color.a = static_cast<uint8_t>(color.a * getOpacity() / 255);
        const Vec2 point = toStage.apply({x, y});
        return Vertex{point.x, point.y, 0, 0, color};
    };
    renderer.drawQuad(nullptr, {corner(0, 0, _bottom), corner(getWidth(), 0, _bottom), corner(0, getHeight(), _top),
                                corner(getWidth(), getHeight(), _top)});
}

Scene* Scene::create(Layer* layer) {
    Scene* scene = make<Scene>();
    if (layer) scene->addChild(layer);
    return scene;
}

bool Scene::init() {
    setContentSize(Director::getInstance()->getDesignSize());
    return Node::init();
}

}  // namespace engine
