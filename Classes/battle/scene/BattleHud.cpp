#include <algorithm>

#include "battle/hud/BUnitBox.h"
#include "battle/hud/BattleAggroLayer.h"
#include "battle/hud/BattleMenuLayer.h"
#include "battle/hud/BattleSkillLayer.h"
#include "battle/hud/BattleSymbolLayer.h"
#include "battle/hud/InfoBalloon.h"
#include "battle/hud/RevivalLayer.h"
#include "battle/hud/Symbol.h"
#include "battle/rules/BattleLibrary.h"
#include "battle/scene/BattleCamera.h"
#include "battle/scene/BattleLayer.h"
#include "battle/scene/BattleTutorial.h"
#include "battle/scene/PlayerOrders.h"
#include "core/ConfigManager.h"
#include "core/DataManager.h"
#include "core/SoundManager.h"
#include "engine/storage/Settings.h"
#include "model/Item.h"
#include "model/Job.h"
#include "network/NetworkManager.h"
#include "toolkit/Alert.h"
#include "toolkit/ErrorAlert.h"
#include "toolkit/Layout.h"

namespace game {
namespace {

constexpr int TAG_INFO = 2100;  // on the interface layer
enum ZOrder { Z_MENU = 2, Z_MARKER = 10, Z_INFO = 200 };

constexpr int TAG_SYMBOL = 3100;  // on whoever shows it
constexpr int Z_SYMBOL = 500;
constexpr float CELL_WIDTH = 32;
constexpr float GAP = 3;

struct Voice {
    std::string_view symbol;
    const char* file;
};
constexpr Voice VOICES[] = {{"go", "vox01.mp3"},    {"stepBack", "vox02.mp3"}, {"help", "vox03.mp3"},
                            {"join", "vox04.mp3"},  {"thanks", "vox05.mp3"},   {"sorry", "vox06.mp3"},
                            {"ready", "vox07.mp3"}, {"okay", "vox08.mp3"}};

// They speak Korean.
void playVoice(const Job* job, std::string_view symbol) {
    if (!job || Settings::getInstance()->getInt("langNo") != 0) return;
    for (const Voice& voice : VOICES)
        if (voice.symbol == symbol) SoundManager::playSound(CHANNEL_EFFECT, job->getSoundFileName() + voice.file);
}

// How a bubble leans so that it stays on the screen: towards the player's own unit, in whose view it is.
float getSymbolRotation(const Unit* me, const Unit* unit) {
    constexpr float ROTATIONS[3][3] = {{45, 45, -45}, {90, 45, -90}, {135, 180, -135}};  // from below, from the left
    if (!me) return ROTATIONS[1][1];
    const float near = static_cast<float>(unit->getSize() + 1) * CELL_WIDTH;
    const Vec2 way = unit->getParentSprite()->getPosition() - me->getParentSprite()->getPosition();
    const auto side = [near](float distance) -> size_t { return distance < -near ? 0 : distance > near ? 2 : 1; };
    return ROTATIONS[side(way.y)][side(way.x)];
}

}  // namespace

// A tutorial explains first.
bool BattleLayer::isHudOpen() const {
    return !_tutorial || _tutorial->isFighting();
}

bool BattleLayer::acceptsOrders() const {
    return isHudOpen() && !isGameClose();
}

// --- Touches ---

bool BattleLayer::onTouchBegan(Touch* touch) {
    if (!_battle) return false;
    _aggroLayer->onTouchBeganEvent(touch);
    return true;
}

void BattleLayer::onTouchMoved(Touch* touch) {
    _aggroLayer->onTouchMovedEvent(touch);
}

void BattleLayer::onTouchEnded(Touch* touch) {
    const Vec2 point = touch->getLocation();
    if (_tutorial && !_tutorial->touch(point)) return;
    if (_aggroLayer->onTouchEndedEvent(touch)) return;
    if (_symbolLayer->getIsOn()) _symbolLayer->updateOnOff();
    if (_battle->getMyCharacter() && !isGameClose()) _orders->touch(point);
}

// --- Units ---

void BattleLayer::onClickFaceBox(BUnitBox* box) {
    BCharacter* me = _battle->getMyCharacter();
    if (!me || !acceptsOrders()) return;
    if (_battle->getIsArena() && me->isDead())
        _camera->setViewUnit(box->getUnit());
    else if (box->getIsSelfMode() && _battle->getUnitMode() != kUnitMode::Skill)
        _symbolLayer->updateOnOff();
    else
        _orders->choose(box->getUnit());
}

void BattleLayer::onClickPartyBtn(int slot) {
    BCharacter* me = _battle->getMyCharacter();
    Unit* unit = _battle->getUnitOnlySlotNo(slot);
    if (!me || !unit || unit->getIsOtherDimension() || !acceptsOrders()) return;
    makeTargetUnitBox(unit);
    if (_battle->getUnitMode() == kUnitMode::Skill) _orders->choose(unit);
    if (!_battle->getIsArena()) return;
    if (me->isDead())
        _camera->setViewUnit(unit);
    else if (BattleLibrary::isEnemy(me, unit))
        _orders->attack(unit);
}

void BattleLayer::makeTargetUnitBox(Unit* unit) {
    if (!unit || unit->isMine()) {
        removeTargetUnitBox();
        return;
    }
    takeTargetUnitBox();
    const Size size = _interfaceLayer->getContentSize();
    _targetUnitBox = BUnitBox::create({.unit = unit, .onClickFace = [this](BUnitBox* box) { onClickFaceBox(box); }});
    addAt(_interfaceLayer, _targetUnitBox, {size.width, size.height}, ANCHOR_TOP_RIGHT);
    _targetMarker = Sprite::create("footBoard_" + std::to_string(unit->getSize()) + ".png");
    addAt(_bgMapLayer, _targetMarker, unit->getParentSprite()->getPosition(), ANCHOR_CENTER, Z_MARKER);
    if (auto* monster = dynamic_cast<Monster*>(unit)) updateAggroGage(monster);
}

void BattleLayer::removeTargetUnitBox() {
    if (!_targetUnitBox) return;
    takeTargetUnitBox();
    updateAggroGage(nullptr);
}

void BattleLayer::takeTargetUnitBox() {
    for (Node* part : {static_cast<Node*>(_targetUnitBox), _targetMarker})
        if (part) part->removeFromParent();
    _targetUnitBox = nullptr;
    _targetMarker = nullptr;
}

// --- Skills and items ---

void BattleLayer::onClickSkill(Skill* skill) {
    BCharacter* me = _battle->getMyCharacter();
    if (!me || !me->isOnItsFeet() || !acceptsOrders()) return;
    _orders->useSkill(skill);
}

void BattleLayer::onClickQuickSlot(Item* item) {
    if (_battle->getMyCharacter() && acceptsOrders()) _orders->useItem(item);
}

// --- What a held button stands for ---

void BattleLayer::beginLongTouch(Skill* skill, Vec2 point) {
    if (!_tutorial) DataManager::entireChatLayerVisible(false);
    showInfoLayer(makeInfoBalloon(*skill), point);
}

void BattleLayer::beginLongTouch(Item* item, Vec2 point) {
    showInfoLayer(makeInfoBalloon(*item), point);
}

void BattleLayer::showInfoLayer(Node* balloon, Vec2 point) {
    hideInfoLayer();
    const float half = balloon->getWidth() / 2;
    const Vec2 place = _interfaceLayer->convertToNodeSpace(point);
    balloon->setPosition(std::clamp(place.x, half, _interfaceLayer->getWidth() - half), place.y);
    // On low screens the aggro panel reaches down to the skills.
    const Rect aggro = _aggroLayer->getPanelBox();
    Rect needed = balloon->getBoundingBox();
    needed.size.height += 2 * GAP;
    if (aggro.intersects(needed) && aggro.minX() > 2 * half) balloon->setPositionX(aggro.minX() - half - GAP);
    _interfaceLayer->addChild(balloon, Z_INFO, TAG_INFO);
}

void BattleLayer::hideInfoLayer() {
    if (Node* balloon = _interfaceLayer->findChild(TAG_INFO)) balloon->removeFromParent();
}

void BattleLayer::endLongTouchSkill() {
    hideInfoLayer();
    if (!_tutorial) DataManager::entireChatLayerVisible(true);
}

void BattleLayer::endLongTouchItem() {
    hideInfoLayer();
}

// --- Symbols ---

void BattleLayer::onClickSymbol(const std::string& symbol) {
    BCharacter* me = _battle->getMyCharacter();
    if (!me || !isHudOpen()) return;
    NetworkManager::symbol(me->getId(), symbol);
    startSymbol(me, symbol);
    _symbolLayer->updateOnOff();
}

void BattleLayer::startSymbol(Unit* unit, const std::string& symbol) {
    if (!unit) return;
    Node* place = unit->getParentSprite();
    Vec2 point = centreOf(place);
    if (const auto* character = dynamic_cast<const BCharacter*>(unit)) {
        playVoice(character->getJob(), symbol);
        if (character->getIsViewIndicator()) {
            place = character->getIndicatorSprite();
            point = centreOf(place);
        }
    } else {
        // Over a large one's body.
        const auto half = static_cast<float>(unit->getHalfSize());
        point += Vec2{half * place->getWidth(), half * place->getHeight() + 5};
    }
    if (Node* last = place->findChild(TAG_SYMBOL)) last->removeFromParent();
    Symbol* bubble = Symbol::create(symbol, getSymbolRotation(_battle->getMyCharacter(), unit));
    bubble->setPosition(point);
    place->addChild(bubble, Z_SYMBOL, TAG_SYMBOL);
}

// --- Menu and questions ---

void BattleLayer::onClickMenuBtn() {
    if (!isHudOpen()) return;
    SoundManager::playSound(CHANNEL_EFFECT, SOUND_BUTTON);
    if (_menuLayer) return;
    _menuLayer = BattleMenuLayer::create({.onClickResume = [this] { onClickResume(); },
                                          .onClickSurrender = [this] { return voteToSurrender("C"); },
                                          .onSwitchAggro = [this] { _aggroLayer->updateUi(); }});
    addAt(_interfaceLayer, _menuLayer, {_interfaceLayer->getWidth() / 2, _interfaceLayer->getHeight()},
          ANCHOR_BOTTOM_LEFT, Z_MENU);
}

void BattleLayer::onClickResume() {
    if (_menuLayer) _menuLayer->removeFromParent();
    _menuLayer = nullptr;
}

void BattleLayer::cashRevival() {
    const BCharacter* me = _battle->getMyCharacter();
    if (!me || isGameClose()) return;
    if (me->getSurren())
        ErrorAlert::getInstance()->showErrorAlert(text("0614"));
    else
        NetworkManager::revival(me->getId());
}

void BattleLayer::askToLeave() {
    askPlayer(this, text("0591"), [] { NetworkManager::exitBattleRoom(1); });
}

}  // namespace game
