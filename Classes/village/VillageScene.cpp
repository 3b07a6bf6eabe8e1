#include "village/VillageScene.h"

#include "battle/scene/BattleScene.h"
#include "constants/RequestKeys.h"
#include "core/ConfigManager.h"
#include "core/DataManager.h"
#include "core/SoundManager.h"
#include "core/UserManager.h"
#include "engine/action/Action.h"
#include "engine/base/Director.h"
#include "engine/storage/Settings.h"
#include "growth/BadgeAlertLayer.h"
#include "lobby/PartyRoad.h"
#include "model/Character.h"
#include "model/Structure.h"
#include "network/NetworkManager.h"
#include "toolkit/Alert.h"
#include "toolkit/ErrorAlert.h"
#include "toolkit/Layout.h"
#include "toolkit/ZOrders.h"
#include "village/MenuLayer.h"
#include "village/MenuPages.h"

namespace game {
namespace {

// From the bottom to the top.
enum Depth { Z_MAP = 1, Z_HUD = 100, Z_COVER = 500, Z_OVER_VILLAGE = 600 };

constexpr int AUCTION_LEVEL = 12;

}  // namespace

// Keeps touches from the village, and darkens it while something is open over it.
class VillageScene::Cover : public ColorLayer {
public:
    bool init() override {
        return ColorLayer::init(Color4B{0, 0, 0, 0}, Color4B{0, 0, 0, 0}, Director::getInstance()->getVisibleSize());
    }

    void set(bool isLocked, bool isDark) {
        setTouchEnabled(isLocked || isDark);
        setSwallowsTouches(true);
        if (_isDark == isDark) return;
        _isDark = isDark;
        stopAllActions();
        runAction(isDark ? action::fadeTo(0.2f, 153) : action::fadeTo(0.1f, 0));
    }
    bool onTouchBegan(Touch*) override { return true; }

private:
    bool _isDark = false;
};

VillageScene* VillageScene::find() {
    return dynamic_cast<VillageScene*>(DataManager::getInstance()->getRootLayer());
}

bool VillageScene::init(const std::string& message) {
    _message = message;
    return Screen::init();
}

void VillageScene::build() {
    const Vec2 origin = Director::getInstance()->getVisibleOrigin();
    _cover = addAt(this, make<Cover>(), origin, ANCHOR_BOTTOM_LEFT, Z_COVER);
    _popups = addAt(this, Node::create(), {}, ANCHOR_BOTTOM_LEFT, Z_OVER_VILLAGE);
    scheduleUpdate();

    SoundManager::bgmVolumeChange(1);
    SoundManager::playSound(CHANNEL_BGM, "bgm_world.mp3", true);
    DataManager::entireChatLayerVisible(true);
    arrive();
    DataManager::entireChatLayerUpdateView(1);
    // Those that came where nobody could show them.
    for (Node* alert : BadgeAlertLayer::createAll()) addChild(alert, Z_ALERT);
}

void VillageScene::arrive() {
    NetworkManager* network = NetworkManager::getInstance();
    _comesFromBattle = network->getState() == NetworkManager::RETURN_ROOM;
    DataManager::entireChatLayerUpdateLocation(_comesFromBattle ? 1 : 0);
    if (_comesFromBattle) {
        network->setState(NetworkManager::SERVER_MAIN);
        NetworkManager::getStructureList();
        NetworkManager::getRoomInfo();
        return;
    }
    NetworkManager::enterVillage();
    if (!_message.empty()) showMessage(_message);
}

// --- What opens over it ---

void VillageScene::open(Node* popup) {
    if (!popup) return;
    _popups->addChild(popup);
    update(0);
}

void VillageScene::update(float) {
    _cover->set(_isLocked, _popups->getChildrenCount() > 0);
}

void VillageScene::setAllTouchEnabled2(bool enabled) {
    _isLocked = !enabled;
    update(0);
}

MenuLayer* VillageScene::openMenu(int structureNo, int tab) {
    MenuLayer* menu = MenuLayer::create({.structureNo = structureNo, .tab = tab});
    open(menu);
    return menu;
}

MenuLayer* VillageScene::getMenu() const {
    return _popups->findChild<MenuLayer>();
}

void VillageScene::gotoStructure(int structureNo) {
    switch (structureNo) {
        case STRUCTURE_AUCTION:
            openAuction();
            break;
        case STRUCTURE_DUNGEON:
            SoundManager::playSound(CHANNEL_EFFECT, "fx_dungeon.mp3");
            openDungeonLobby();
            break;
        case STRUCTURE_ARENA:
            ErrorAlert::getInstance()->showErrorAlert(text("0177"));
            break;
        default:
            openMenu(structureNo);
    }
}

void VillageScene::openAuction() {
    const Character* me = UserManager::getInstance()->getCharacter();
    if (Settings::getInstance()->getBool("isGuest")) {
        showMessage("게스트 모드에서는 사용할 수 없습니다.");
    } else if (me && me->getLv() >= AUCTION_LEVEL) {
        openMenu(STRUCTURE_AUCTION);
    } else {
        showMessage(text("0109"));
    }
}

// --- Replies ---

void VillageScene::onNetworkCallback(const ServerMessage& message) {
    static constexpr Reply<VillageScene> REPLIES[] = {
        {KEY_ENTER_VILLAGE, &VillageScene::onEnterVillage, &VillageScene::ignore},
        {KEY_GET_STRUCTURE_LIST, &VillageScene::onStructures, &VillageScene::ignore},
        {KEY_GET_ROOM_INFO, &VillageScene::onRoomInfo, &VillageScene::ignore},
    };
    answer(this, REPLIES, message);
}

// A new player fights first.
void VillageScene::onEnterVillage(const ServerMessage& message) {
    if (message["isTutorial"]) {
        Director::getInstance()->replaceScene(BattleScene::scene(ENTRY_TUTORIAL));
    } else {
        NetworkManager::getStructureList();
    }
}

void VillageScene::onStructures(const ServerMessage& message) {
    UserManager::getInstance()->setStructureList(readRecords<Structure>(message["structureList"]));
}

void VillageScene::onRoomInfo(const ServerMessage& message) {
    if (!message["isTutorial"]) return;
    NetworkManager::endTutorial();
    DataManager::entireChatLayerUpdateLocation(0);  // no room needs its place
}

void VillageScene::onNotification(const ServerMessage& message) {
    if (message.is(KEY_ACHIEVEMENT_COMPLETE) && message["isBadge"].asInt() == 1)
        addChild(BadgeAlertLayer::create(UserManager::getInstance()->getBadgeAlertInfo().back()), Z_ALERT);
}

}  // namespace game
