/*
 * Builds the small pictures that stand for a player: the face, plain or as a button, and the
 * guild's emblem. Both kinds of face share one box and one way of placing the picture.
 */
#include "toolkit/CharacterFace.h"

#include <utility>

#include "core/DownloadedPicture.h"
#include "engine/render/NinePatch.h"
#include "engine/render/Sprite.h"
#include "model/Character.h"
#include "model/Guild.h"
#include "toolkit/EmblemPicture.h"
#include "toolkit/Layout.h"

namespace game {
namespace {

constexpr const char* BOX = "box_character.png";

void addPicture(Node* box, const Character& character) {
    // If no sprite can be made from the file, the box stays empty and is still returned.
    if (Sprite* picture = createSpriteFromWritablePath(character.getImageFileName()))
        addAt(box, picture, centreOf(box), ANCHOR_CENTER, 1)->setScale(0.81f);
}

}  // namespace

NinePatch* makeFace(const Character& character) {
    NinePatch* box = NinePatch::create(BOX, FACE_SIZE);
    addPicture(box, character);
    return box;
}

RVKControlButton* makeFaceButton(const Character& character, Control::Handler onClick, bool isOwner) {
    RVKControlButton* face = makeButton({.picture = BOX, .size = FACE_SIZE, .onClick = std::move(onClick)});
    addPicture(face, character);
    if (isOwner) addAt(face, Sprite::create("crown.png"), {6, FACE_SIZE.height - 3}, ANCHOR_CENTER, 2)->setScale(0.85f);
    return face;
}

Sprite* makeEmblem(const Guild* guild, float width) {
    // A guild numbered 0 or less counts as none.
    const bool hasGuild = guild && guild->getNo() > 0;
    Sprite* emblem = hasGuild ? makeEmblemPicture(*guild) : Sprite::create("emblem_bg2.png");
    // Scales by width alone and keeps the proportions: 48 wide for a wanted 12 gives 0.25. The
    // result can be null.
    if (emblem) emblem->setScale(width / emblem->getWidth());
    return emblem;
}

}  // namespace game
