/*
 * Builds the portrait of a dungeon's boss as one node of fixed size, which the caller places like
 * a single sprite.
 */
#include "records/BossFace.h"

#include "core/DownloadedPicture.h"
#include "engine/render/NinePatch.h"
#include "engine/render/Sprite.h"
#include "model/Dungeon.h"
#include "model/GameData.h"
#include "model/MonsterKind.h"
#include "toolkit/Layout.h"

namespace game {
namespace {

constexpr Size FRAME{34, 34};
// At the scale of 0.75 used below this comes to about 33.4 by 34.1, so the picture just fills the
// frame.
constexpr Size PICTURE{44.5f, 45.5f};

}  // namespace

Node* makeBossFace(const Dungeon& dungeon) {
    Node* face = Node::create();
    face->setContentSize(FRAME);
    if (const MonsterKind* boss = gameData().findMonsterKind(dungeon.getBossNo()))
        addAt(face, createSpriteOrEmpty(boss->getImageFileName(), PICTURE), centreOf(face))->setScale(0.75f);
    addAt(face, NinePatch::create("map_frame1.png", FRAME), centreOf(face));
    return face;
}

}  // namespace game
