#include "battle/scene/BattleLayer.h"

#include "battle/hud/RevivalLayer.h"
#include "battle/model/BattleManager.h"
#include "battle/scene/BattleCamera.h"
#include "battle/scene/BattleEffects.h"
#include "battle/scene/BattleHud.h"
#include "battle/scene/BattleScene.h"
#include "battle/scene/BattleTutorial.h"
#include "battle/scene/PlayerOrders.h"
#include "battle/scene/TileObjects.h"
#include "core/DataManager.h"
#include "core/ResourceManager.h"
#include "engine/action/Action.h"
#include "engine/base/Director.h"
#include "engine/render/TextureCache.h"
#include "model/Dungeon.h"
#include "network/NetworkManager.h"
#include "toolkit/Layout.h"

namespace game {
namespace {

enum ZOrder { Z_MAP = 1, Z_INTERFACE = 100, Z_INDICATORS = 200, Z_DARKNESS = 300 };
constexpr int Z_MAP_PICTURE = 2;

constexpr int CHAT_BESIDE_BATTLE = 3;

// A picture of half the map, where one is missing.
constexpr Size HALF_MAP{560, 740};

Sprite* makeHalfMap(int imgNo, const char* side) {
    const std::string file = Dungeon::getMapFile(imgNo, side);
    Sprite* half = ResourceManager::createSpriteOrEmpty(file, HALF_MAP);
    // The largest pictures of all leave the memory with the map.
    TextureCache::getInstance()->remove(ResourceManager::getDocumentPath(file));
    return half;
}

// So far that the map can still be seen.
void dim(Node* cover, float seconds, bool show) {
    constexpr int DUSK = 160;
    cover->stopAllActions();
    cover->runAction(action::fadeTo(seconds, show ? DUSK : 0));
}

}  // namespace

BattleLayer::BattleLayer() = default;
BattleLayer::~BattleLayer() = default;

void BattleLayer::build() {
    setSwallowsTouches(false);
    _battle = battleData();
    if (!_battle) return;
    _battle->setBattleLayer(this);
    _visibleOrigin = Director::getInstance()->getVisibleOrigin();
    _visibleSize = Director::getInstance()->getVisibleSize();

    _camera = std::make_unique<BattleCamera>(*this, *_battle);
    _effects = std::make_unique<BattleEffects>(*this, *_battle);
    _tileObjects = std::make_unique<TileObjects>(*this, *_battle);
    _orders = std::make_unique<PlayerOrders>(*this, *_battle);
    if (_battle->getIsTutorial()) _tutorial = std::make_unique<BattleTutorial>(*this, *_battle);

    makeMap();
    makeOverlays();
    _tileObjects->makeTileObjects();
    for (const auto& [no, monster] : _battle->getAllMonsters()) makeMonster(monster);
    for (const auto& [slot, character] : _battle->getAllCharacters()) makeCharacter(character);
    _hud->makeInterface();
    beginBattle();

    if (!_tutorial) {
        DataManager::entireChatLayerVisible(true);
        DataManager::entireChatLayerUpdateLocation(CHAT_BESIDE_BATTLE);
    }
    const BCharacter* me = _battle->getMyCharacter();
    if (me && me->getCurHp() < 1 && isReentry())
        NetworkManager::checkCharacterState(letterOf(UnitType::Character), me->getSlotNo());
}

void BattleLayer::onExit() {
    if (_battle) {
        endUnitAi();
        for (const auto& [no, monster] : _battle->getAllMonsters()) monster->setDelegate(nullptr);
        for (const auto& [slot, character] : _battle->getAllCharacters()) character->setDelegate(nullptr);
        _battle->setBattleLayer(nullptr);
        BattleManager::getInstance()->removeBattleData();
    }
    Screen::onExit();
    _battle = nullptr;
}

bool BattleLayer::isReentry() {
    return DataManager::getInstance()->getEnterBattleType() == ENTRY_INTO_RUNNING;
}

// The picture comes in two halves that meet in the middle.
void BattleLayer::makeMap() {
    const Dungeon* dungeon = DataManager::getInstance()->getDungeon(_battle->getDungeonNo());
    const int imgNo = dungeon ? dungeon->getImgNo() : 0;
    Sprite* left = makeHalfMap(imgNo, "left");
    Sprite* right = makeHalfMap(imgNo, "right");

    _bgMapLayer = Node::create();
    _bgMapLayer->setContentSize({left->getWidth() * 2, left->getHeight()});
    _bgMapLayer->setPosition(_visibleOrigin);
    addChild(_bgMapLayer, Z_MAP);
    const Vec2 middle{left->getWidth(), 0};
    addAt(_bgMapLayer, left, middle, ANCHOR_BOTTOM_RIGHT, Z_MAP_PICTURE);
    addAt(_bgMapLayer, right, middle, ANCHOR_BOTTOM_LEFT, Z_MAP_PICTURE);

    _indicatorBgLayer = Node::create();
    _indicatorBgLayer->setContentSize(_bgMapLayer->getContentSize());
    _indicatorBgLayer->setPosition(_visibleOrigin);
    addChild(_indicatorBgLayer, Z_INDICATORS);
}

void BattleLayer::makeOverlays() {
    _hud = BattleHud::create(this);
    addChild(_hud, Z_INTERFACE);
    _smogLayer = coverScreen(this, 0, Z_DARKNESS);
    _otherDimensionLayer = coverScreen(this, 0, Z_DARKNESS);
    _otherDimensionLayer->setColor({50, 50, 130});
}

void BattleLayer::makeCharacter(BCharacter* character) {
    placeUnit(character);
    if (!character->isMine()) character->setIndicatorSprite();
    // Who fell while the battle was loading still stands.
    if (character->isDead())
        character->animationForDied();
    else
        characterActionWait(character);
    character->preloadSoundAndEffect();
}

void BattleLayer::makeMonster(Monster* monster) {
    for (const auto& [slot, character] : _battle->getAllCharacters()) addMonsterAggro(monster, character);
    placeUnit(monster);
    if (monster->isDead()) {
        checkClear(monster);
        monsterActionDied(monster);
    } else {
        monsterActionWait(monster);
    }
    monster->preloadSoundAndEffect();
}

void BattleLayer::placeUnit(Unit* unit) {
    // It may come in the place of one who is shown as the target.
    const Unit* target = _hud->getTargetBoxUnit();
    if (target && target != unit && target->getId() == unit->getId()) _hud->removeTargetUnitBox();
    unit->setDelegate(this);
    unit->standOnMap(_bgMapLayer, getDepth(AnimationProtocol::getPositionAtIndex(unit->getCell()).y));
}

void BattleLayer::addMonsterAggro(Monster* monster, BCharacter* character) {
    monster->getAllAggro()[character->getSlotNo()] = {character, 0};
}

Node* BattleLayer::getInterfaceLayer() {
    return _hud;
}

BattlePanels& BattleLayer::getPanels() {
    return *_hud;
}

int BattleLayer::getDepth(float y) {
    constexpr float MARGIN = 200;  // for those who stand above the map
    return static_cast<int>(_bgMapLayer->getHeight() + MARGIN - y);
}

// --- What the player touches ---

bool BattleLayer::isHudOpen() const {
    return !_tutorial || _tutorial->isFighting();
}

bool BattleLayer::acceptsOrders() const {
    return isHudOpen() && !isGameClose();
}

bool BattleLayer::onTouchBegan(Touch* touch) {
    if (!_battle) return false;
    _hud->beginTouch(touch);
    return true;
}

void BattleLayer::onTouchMoved(Touch* touch) {
    _hud->moveTouch(touch);
}

void BattleLayer::onTouchEnded(Touch* touch) {
    const Vec2 point = touch->getLocation();
    if (_tutorial && !_tutorial->touch(point)) return;
    if (!_hud->endTouch(touch) && _battle->getMyCharacter() && !isGameClose()) _orders->touch(point);
}

// --- What darkens the map ---

void BattleLayer::updateSmogScreen(bool show) {
    if (std::exchange(_isSmogShown, show) != show) dim(_smogLayer, show ? 0.5f : 0.2f, show);
}

void BattleLayer::updateOtherDimensionScreen(bool show) {
    if (std::exchange(_isOtherDimensionShown, show) != show) dim(_otherDimensionLayer, show ? 0.25f : 0.1f, show);
}

}  // namespace game
