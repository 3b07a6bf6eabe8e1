/*
 * Opens a battle on an empty screen that has the role of the battle scene. The overload with a
 * setup first loads the game data and starts that setup, since the other one expects a loaded
 * battle.
 */
#pragma once

#include "battle/scene/BattleLayer.h"
#include "screens/Gallery.h"
#include "screens/GameData.h"
#include "support/game/BattleSetup.h"
#include "support/game/GameTest.h"

namespace game {

// Opens the battle that has been loaded.
inline BattleLayer* showBattle(Gallery& gallery) {
    Node* screen = gallery.show(EmptyScreen::create(ScreenRole::BattleScene));
    BattleLayer* layer = BattleLayer::create();
    screen->addChild(layer);
    return layer;
}

inline BattleLayer* showBattle(Gallery& gallery, const BattleSetup& setup) {
    loadGameData();
    setup.start();
    return showBattle(gallery);
}

}  // namespace game
