/*
 * Builds a boxed portrait: the monster's picture sits in the middle of the box sprite as its
 * child, so one scale sizes both.
 */
#include "toolkit/MonsterFace.h"

#include "core/DownloadedPicture.h"
#include "engine/render/Sprite.h"
#include "model/MonsterKind.h"
#include "toolkit/Layout.h"

namespace game {

Node* makeMonsterFace(const MonsterKind* monster, float scale) {
    Sprite* box = Sprite::create("box_character_5.png");
    if (monster) addAt(box, createSpriteOrEmpty(monster->getImageFileName(), MONSTER_FACE), centreOf(box));
    box->setScale(scale);
    return box;
}

}  // namespace game
