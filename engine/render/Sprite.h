#pragma once

#include <string>

#include "engine/render/SpriteFrame.h"
#include "engine/scene/Node.h"

namespace engine {

class Shader;

// A picture on the stage, placed by its centre.
class Sprite : public Node {
public:
    // Makes a sprite of a picture by name, as `findPicture` looks it up. Null for a missing downloaded picture.
    static Sprite* create(const std::string& name);
    static Sprite* create(SpriteFrame* frame);
    static Sprite* create(Texture* texture);
    static Sprite* create(Texture* texture, Rect part);
    // Makes a sprite that draws nothing until it gets a picture.
    static Sprite* createEmpty(Size size = {});

    Sprite();
    bool init(SpriteFrame* frame);

    // Shows another picture in the same place; the size follows.
    void setPicture(const std::string& name);
    void setFrame(SpriteFrame* frame);
    SpriteFrame* getFrame() const { return _frame; }
    Texture* getTexture() const { return _frame ? _frame->getTexture() : nullptr; }

    void setFlippedX(bool flipped) { _flippedX = flipped; }
    void setFlippedY(bool flipped) { _flippedY = flipped; }
    bool isFlippedX() const { return _flippedX; }
    bool isFlippedY() const { return _flippedY; }
    void setBlend(Blend blend) { _blend = blend; }
    // Draws with another shader; null returns to the plain one.
    void setShader(Shader* shader);

    void draw(Renderer& renderer, const Transform& toStage) override;

protected:
    ~Sprite() override;

    RefPtr<SpriteFrame> _frame;
    // What was drawn last: it stands until the new frame's picture is decoded.
    RefPtr<SpriteFrame> _drawnFrame;
    RefPtr<Shader> _shader;
    Blend _blend = Blend::Alpha;
    bool _flippedX = false;
    bool _flippedY = false;
};

}  // namespace engine
