/*
 * Makes a character wait, unless it is null or dead.
 */
#include "battle/scene/BattleLayer.h"

namespace game {

void BattleLayer::characterActionWait(BCharacter* character) {
    if (character && !character->isDead()) character->actionWait();
}

}  // namespace game
