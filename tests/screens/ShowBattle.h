#pragma once

#include "battle/scene/BattleLayer.h"
#include "screens/Gallery.h"
#include "screens/GameData.h"
#include "support/game/BattleSetup.h"
#include "support/game/GameTest.h"

namespace game {

inline BattleLayer* showBattle(Gallery& gallery, const BattleSetup& setup) {
    loadGameData();
    setup.start();
    Node* screen = gallery.show(EmptyScreen::create(ScreenRole::BattleScene));
    BattleLayer* layer = BattleLayer::create();
    screen->addChild(layer);
    return layer;
}

}  // namespace game
