#include "toolkit/CharacterFace.h"

#include "core/ResourceManager.h"
#include "engine/render/NinePatch.h"
#include "engine/render/Sprite.h"
#include "model/Character.h"
#include "toolkit/Layout.h"

namespace game {

NinePatch* makeFace(const Character& character) {
    NinePatch* box = NinePatch::create("box_character.png", FACE_SIZE);
    if (Sprite* picture = ResourceManager::createSpriteFromWritablePath(character.getImageFileName()))
        addAt(box, picture, centreOf(box))->setScale(0.81f);
    return box;
}

}  // namespace game
