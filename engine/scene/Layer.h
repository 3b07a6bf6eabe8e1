#pragma once

#include "engine/scene/Node.h"

namespace engine {

// A node of the stage's size, 480 x 320 unless sized. The base of every screen.
class Layer : public Node {
public:
    static Layer* create();
    bool init() override;
};

// A layer filled with one colour or, from bottom to top, with a gradient. The colour's alpha
// becomes the opacity, which can then be set and faded.
class ColorLayer : public Layer {
public:
    static ColorLayer* create(Color4B color);
    static ColorLayer* create(Color4B color, Size size);
    static ColorLayer* createGradient(Color4B bottom, Color4B top, Size size);

    bool init(Color4B bottom, Color4B top, Size size);
    void setColor(Color3B color) override;
    void draw(Renderer& renderer, const Transform& toStage) override;

private:
    Color4B _bottom;
    Color4B _top;
};

// The root of a stage; the director shows one at a time.
class Scene : public Node {
public:
    static Scene* create(Layer* layer = nullptr);
    bool init() override;
};

}  // namespace engine
