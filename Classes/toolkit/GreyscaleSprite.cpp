/*
 * Loads a picture and has it drawn through the grey shader; a null sprite is returned as it is.
 */
#include "toolkit/GreyscaleSprite.h"

#include "engine/render/Shader.h"

namespace game {

Sprite* makeGreyscaleSprite(const std::string& picture) {
    Sprite* sprite = Sprite::create(picture);
    if (sprite) sprite->setShader(Shader::get("greyScale.fsh"));
    return sprite;
}

}  // namespace game
