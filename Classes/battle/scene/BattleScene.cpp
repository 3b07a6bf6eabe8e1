#include "battle/scene/BattleScene.h"

#include "battle/model/BattleManager.h"
#include "battle/scene/BattleLayer.h"
#include "battle/scene/EnterBattleLayer.h"
#include "constants/RequestKeys.h"
#include "core/DataManager.h"
#include "core/UserManager.h"
#include "engine/render/TextureCache.h"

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
    DataManager::getInstance()->removeAllLayerList();
    UserManager::getInstance()->removeAllInviteInfo();
    Screen::onEnter();
}

void BattleScene::build() {
    const int entry = getParent()->getTag();
    DataManager::getInstance()->setEnterBattleType(entry);
    addChild(EnterBattleLayer::create({.entry = static_cast<BattleEntry>(entry),
                                       .onReady = [this] { addChild(BattleLayer::create(), Z_BATTLE); }}),
             Z_WAIT);
}

// Also when the battle never began.
void BattleScene::onExit() {
    Screen::onExit();
    BattleManager::getInstance()->removeBattleData();
}

// The bag is open beside the rewards.
void BattleScene::onNetworkCallback(const ServerMessage& message) {
    static constexpr Reply<BattleScene> REPLIES[] = {
        {KEY_SELL_INVEN_ITEM, &BattleScene::onWallet, &BattleScene::ignore},
        {KEY_ADD_INVEN_SLOT, &BattleScene::onWallet, &BattleScene::ignore},
    };
    answer(this, REPLIES, message);
}

void BattleScene::onWallet(const ServerMessage& message) {
    UserManager::getInstance()->setWallet(message.json());
    for (const auto& screen : DataManager::getInstance()->getLayerList()) screen->refreshWallet();
}

}  // namespace game
