/*
 * Hangs the level in a small box on the panel's Sprite child, so that it goes when that strip is
 * removed, and does nothing on a panel without one.
 */
#include "growth/CharacterTitle.h"

#include "engine/render/Sprite.h"
#include "model/Character.h"
#include "toolkit/Labels.h"
#include "toolkit/Layout.h"

namespace game {

void addLevelToTitle(Node* panel, const Character& character) {
    auto* strip = panel->findChild<Sprite>();
    if (!strip) return;
    Sprite* box = addAt(strip, Sprite::create("box_level.png"), {16, strip->getHeight() / 2}, ANCHOR_CENTER, 1);
    addAt(box, makeLabel(std::to_string(character.getLevel()), 8, WHITE, SHADOW_MEDIUM, FONT_NUMBER), centreOf(box));
}

}  // namespace game
