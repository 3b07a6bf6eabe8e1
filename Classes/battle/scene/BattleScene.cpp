/*
 * Carries the kind of battle entry from whoever opens the scene to the layers: scene() stores it
 * as the scene's tag, and build() reads it back through the parent. EnterBattleLayer is shown
 * first, and its onReady adds the BattleLayer beneath it.
 */
#include "battle/scene/BattleScene.h"

#include "battle/scene/BattleLayer.h"
#include "battle/scene/EnterBattleLayer.h"
#include "battle/unit/BattleManager.h"
#include "core/Screens.h"
#include "engine/render/TextureCache.h"
#include "model/Player.h"

namespace game {
namespace {

enum ZOrder { Z_BATTLE = 5, Z_WAIT = 10 };

}  // namespace

Scene* BattleScene::scene(BattleEntry entry) {
    Scene* scene = MainScreen::scene();
    scene->setTag(entry);
    return scene;
}

void BattleScene::onEnter() {
    TextureCache::getInstance()->removeAll();
    screens().clear();
    player().removeAllInvitations();
    Screen::onEnter();
}

void BattleScene::build() {
    const int entry = getParent()->getTag();
    battleEntry() = static_cast<BattleEntry>(entry);
    addChild(EnterBattleLayer::create({.entry = static_cast<BattleEntry>(entry),
                                       .onReady = [this] { addChild(BattleLayer::create(), Z_BATTLE); }}),
             Z_WAIT);
}

// Also when the battle never began.
void BattleScene::onExit() {
    // The battle data is removed last, after the base class has finished leaving.
    Screen::onExit();
    BattleManager::getInstance()->removeBattleData();
}

}  // namespace game
