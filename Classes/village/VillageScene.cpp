#include "village/VillageScene.h"

#include "battle/scene/BattleScene.h"
#include "constants/Colours.h"
#include "constants/RequestKeys.h"
#include "core/ConfigManager.h"
#include "core/DataManager.h"
#include "core/SoundManager.h"
#include "core/UserManager.h"
#include "engine/base/Director.h"
#include "engine/render/Sprite.h"
#include "growth/BadgeAlertLayer.h"
#include "model/Character.h"
#include "network/NetworkManager.h"
#include "toolkit/Alert.h"
#include "toolkit/BackKey.h"
#include "toolkit/Labels.h"
#include "toolkit/Layout.h"
#include "toolkit/ZOrders.h"

namespace game {

Scene* VillageScene::sceneWithMsg(const std::string& message) {
    return Scene::create(make<VillageScene>(message));
}

bool VillageScene::init(const std::string& message) {
    _message = message;
    return Screen::init();
}

void VillageScene::onEnter() {
    Screen::onEnter();
    setKeyEnabled(true);
    if (_built) return;
    _built = true;
    Node* stage = coverScreen(this);
    const Size size = stage->getContentSize();

    Sprite* background = Sprite::create("intro2.jpg");
    background->setColor({120, 120, 130});
    addAt(stage, background, {size.width / 2, size.height / 2});

    if (const Character* me = UserManager::getInstance()->getCharacter()) {
        addAt(stage, me->getSpriteForFrontWait(), {size.width / 2, size.height * 0.2f}, ANCHOR_CENTER, 1);
        addAt(stage, makeLabel(me->getName(), 12, COLOR_GOLD, SHADOW_LARGE, FONT_BOLD),
              {size.width / 2, size.height * 0.62f}, ANCHOR_CENTER, 2);
    }
    addAt(stage, makeLabel(text("villageClosed"), 10, WHITE, SHADOW_LARGE), {size.width / 2, size.height * 0.1f},
          ANCHOR_CENTER, 2);
    SoundManager::playSound(CHANNEL_BGM, "bgm_world.mp3", true);
    DataManager::entireChatLayerUpdateLocation(0);
    DataManager::entireChatLayerUpdateView(1);
    DataManager::entireChatLayerVisible(true);
    // Those that came where nobody could show them.
    for (Node* alert : BadgeAlertLayer::createAll()) addChild(alert, Z_ALERT);
    arrive();
}

void VillageScene::arrive() {
    NetworkManager* network = NetworkManager::getInstance();
    if (network->getState() == NetworkManager::RETURN_ROOM) {
        network->setState(NetworkManager::SERVER_MAIN);
        NetworkManager::getRoomInfo();
        return;
    }
    NetworkManager::enterVillage();
    if (!_message.empty()) showMessage(_message);
}

void VillageScene::onKeyReleased(int keyCode) {
    if (keyCode == KEY_BACK) handleBackKey();
}

void VillageScene::onNetworkCallback(const ServerMessage& message) {
    static constexpr Reply<VillageScene> REPLIES[] = {
        {KEY_ENTER_VILLAGE, &VillageScene::onEnterVillage},
        {KEY_GET_ROOM_INFO, &VillageScene::onRoomInfo},
    };
    if (message.isSuccess()) answer(this, REPLIES, message);
}

// A new player fights first.
void VillageScene::onEnterVillage(const ServerMessage& message) {
    if (message["isTutorial"]) Director::getInstance()->replaceScene(BattleScene::scene(ENTRY_TUTORIAL));
}

void VillageScene::onRoomInfo(const ServerMessage& message) {
    if (message["isTutorial"]) NetworkManager::endTutorial();
}

void VillageScene::onNotification(const ServerMessage& message) {
    if (message.is(KEY_ACHIEVEMENT_COMPLETE) && message["isBadge"].asInt() == 1)
        addChild(BadgeAlertLayer::create(UserManager::getInstance()->getBadgeAlertInfo().back()), Z_ALERT);
}

}  // namespace game
