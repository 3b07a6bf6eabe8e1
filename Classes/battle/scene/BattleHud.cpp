#include "battle/scene/BattleHud.h"

#include <algorithm>

#include "battle/hud/BUnitBox.h"
#include "battle/hud/BattleAggroLayer.h"
#include "battle/hud/BattleMenuLayer.h"
#include "battle/hud/BattlePartyLayer.h"
#include "battle/hud/BattleQuickSlotLayer.h"
#include "battle/hud/BattleSkillLayer.h"
#include "battle/hud/BattleSurrenLayer.h"
#include "battle/hud/BattleSymbolLayer.h"
#include "battle/hud/BattleTopBar.h"
#include "battle/hud/InfoBalloon.h"
#include "battle/hud/Symbol.h"
#include "battle/model/BattleManager.h"
#include "battle/rules/BattleLibrary.h"
#include "battle/scene/BattleCamera.h"
#include "battle/scene/BattleEnd.h"
#include "battle/scene/BattleLayer.h"
#include "battle/scene/PlayerOrders.h"
#include "battle/scene/SurrenderVote.h"
#include "core/ChatWindow.h"
#include "core/SoundManager.h"
#include "core/Texts.h"
#include "engine/action/Action.h"
#include "engine/base/Director.h"
#include "engine/render/Sprite.h"
#include "model/Item.h"
#include "network/BattleRequests.h"
#include "network/NetworkManager.h"
#include "toolkit/Alert.h"
#include "toolkit/ErrorAlert.h"
#include "toolkit/Layout.h"

namespace game {
namespace {

enum ZOrder { Z_SURRENDER = 1, Z_TOP_BAR = 2, Z_MENU = 2, Z_PARTY = 5, Z_SYMBOLS = 10, Z_AGGRO = 100, Z_INFO = 200 };
constexpr int TAG_INFO = 2100;
constexpr float INFO_GAP = 3;

// On the map: below who stands there.
constexpr int Z_MARKER = 10;
constexpr int MARKER_DEPTH = 40;

}  // namespace

bool BattleHud::init(BattleLayer* layer) {
    _layer = layer;
    _battle = battleData();
    setContentSize(Director::getInstance()->getVisibleSize());
    setPosition(Director::getInstance()->getVisibleOrigin());
    return true;
}

void BattleHud::makeInterface() {
    const Size size = getContentSize();
    const auto add = [this](auto* panel, Vec2 position, int zOrder = 0) {
        return addAt(this, panel, position, ANCHOR_BOTTOM_LEFT, zOrder);
    };
    const Vec2 box{0, size.height - BUnitBox::SIZE.height};
    if (BCharacter* me = _battle->getMyCharacter()) {
        _myUnitBox =
            add(BUnitBox::create(
                    {.unit = me, .isSelfMode = true, .onClickFace = [this](BUnitBox* face) { onClickFaceBox(face); }}),
                box);
        _myUnitBox->updateOwnerEmblem();
    }
    _quickSlotLayer =
        add(BattleQuickSlotLayer::create({.onClickQuickSlot = [this](Item* item) { onClickQuickSlot(item); },
                                          .beginLongTouch = [this](Item* item, Vec2 at) { beginLongTouch(item, at); },
                                          .endLongTouch = [this] { hideInfoLayer(); }}),
            {0, 5});
    _skillLayer =
        add(BattleSkillLayer::create({.onClickSkill = [this](Skill* skill) { onClickSkill(skill); },
                                      .beginLongTouch = [this](Skill* skill, Vec2 at) { beginLongTouch(skill, at); },
                                      .endLongTouch = [this] { endLongTouchSkill(); }}),
            {size.width, 3});
    const Vec2 symbols = box + Vec2{0, 2};
    _symbolLayer =
        add(BattleSymbolLayer::create({symbols.y, [this](const std::string& symbol) { onClickSymbol(symbol); }}),
            symbols, Z_SYMBOLS);
    const Vec2 party = box + Vec2{2, -1};
    _partyLayer =
        add(BattlePartyLayer::create({{size.width - party.x, party.y}, [this](int slot) { onClickPartyBtn(slot); }}),
            party, Z_PARTY);
    _topBar = addAt(this, BattleTopBar::create([this] { onClickMenuBtn(); }), {size.width / 2, size.height}, ANCHOR_TOP,
                    Z_TOP_BAR);
    _surrenLayer = add(BattleSurrenLayer::create(), {size.width / 2, size.height - 40}, Z_SURRENDER);
    _aggroLayer = add(BattleAggroLayer::create(), {0, 0}, Z_AGGRO);
    _aggroLayer->setVisible(!_battle->getIsArena());
}

// --- Keeping it up to date ---

void BattleHud::updateUnitBoxes() {
    if (_myUnitBox) _myUnitBox->updateBuffTime();
    if (!_targetUnitBox) return;
    _targetUnitBox->updateBuffTime();
    _targetMarker->setPosition(_targetUnitBox->getUnit()->getParentSprite()->getPosition());
    _targetMarker->setZOrder(_layer->getDepth(_targetMarker->getPositionY()) - MARKER_DEPTH);
}

void BattleHud::updateCoolTime() {
    _quickSlotLayer->updateCoolTime();
    _skillLayer->updateCoolTime();
}

void BattleHud::showClearTime() {
    _topBar->showClearTime(_battle->getClearTime());
}

void BattleHud::updateInfo(const Unit* unit) {
    for (BUnitBox* box : {_myUnitBox, _targetUnitBox}) {
        if (!box || box->getUnit() != unit) continue;
        box->updateHp();
        box->updateMp();
    }
}

void BattleHud::updateBuffIcons(const Unit* unit) {
    for (BUnitBox* box : {_myUnitBox, _targetUnitBox})
        if (box && box->getUnit() == unit) box->updateBuffIcon();
}

void BattleHud::updateMyUnitBoxOnlyBuff() {
    if (_myUnitBox) _myUnitBox->updateBuffIcon();
}

void BattleHud::updateTargetUnitBoxOnlyBuff() {
    if (_targetUnitBox) _targetUnitBox->updateBuffIcon();
}

void BattleHud::updateMyUnitBoxForOwner() {
    if (_myUnitBox) _myUnitBox->updateOwnerEmblem();
}

void BattleHud::updateAggroGage(Monster* monster) {
    _aggroLayer->updateAggroGage(monster, getTargetBoxUnit());
}

void BattleHud::makeAggroLayer() {
    _aggroLayer->makeUi();
}

void BattleHud::updatePartyLayer(int slot) {
    if (Unit* unit = _battle->getUnitOnlySlotNo(slot)) _partyLayer->updateSlot(unit);
}

void BattleHud::updatePartyHp(Unit* unit) {
    _partyLayer->updateHp(unit);
}

void BattleHud::makePartyLayer(const std::vector<int>& newSlots) {
    for (const int slot : newSlots) _partyLayer->addData(_battle->getUnitOnlySlotNo(slot));
    _partyLayer->makeUi(newSlots);
}

void BattleHud::updateQuickSlot(Item* item) {
    _quickSlotLayer->updateItemOnlyImage(item);
    _quickSlotLayer->beginCoolTime(item->getSlotNo());
}

void BattleHud::updateSurrenLayer() {
    _surrenLayer->updateUi();
}

void BattleHud::askToLeave() {
    askPlayer(this, text("0591"), [] { request::exitBattleRoom(1); });
}

void BattleHud::setUpgradeSkillNo(int skillNo, bool upgraded) {
    _skillLayer->setUpgradeSkillNo(skillNo, upgraded);
}

// --- The player's target ---

Unit* BattleHud::getTargetBoxUnit() {
    return _targetUnitBox ? _targetUnitBox->getUnit() : nullptr;
}

void BattleHud::makeTargetUnitBox(Unit* unit) {
    if (!unit || unit->isMine()) {
        removeTargetUnitBox();
        return;
    }
    takeTargetUnitBox();
    _targetUnitBox = BUnitBox::create({.unit = unit, .onClickFace = [this](BUnitBox* box) { onClickFaceBox(box); }});
    addAt(this, _targetUnitBox, {getWidth(), getHeight()}, ANCHOR_TOP_RIGHT);
    _targetMarker = Sprite::create("footBoard_" + std::to_string(unit->getSize()) + ".png");
    addAt(_layer->getBgMapLayer(), _targetMarker, unit->getParentSprite()->getPosition(), ANCHOR_CENTER, Z_MARKER);
    if (auto* monster = dynamic_cast<Monster*>(unit)) updateAggroGage(monster);
}

void BattleHud::removeTargetUnitBox() {
    if (!_targetUnitBox) return;
    takeTargetUnitBox();
    updateAggroGage(nullptr);
}

void BattleHud::takeTargetUnitBox() {
    for (Node* part : {static_cast<Node*>(_targetUnitBox), _targetMarker})
        if (part) part->removeFromParent();
    _targetUnitBox = nullptr;
    _targetMarker = nullptr;
}

// --- What the player touches ---

void BattleHud::beginTouch(Touch* touch) {
    _aggroLayer->onTouchBeganEvent(touch);
}

void BattleHud::moveTouch(Touch* touch) {
    _aggroLayer->onTouchMovedEvent(touch);
}

bool BattleHud::endTouch(Touch* touch) {
    if (_aggroLayer->onTouchEndedEvent(touch)) return true;
    if (_symbolLayer->getIsOn()) _symbolLayer->updateOnOff();
    return false;
}

void BattleHud::onClickFaceBox(const BUnitBox* box) {
    const BCharacter* me = _battle->getMyCharacter();
    if (!me || !_layer->acceptsOrders()) return;
    if (_battle->getIsArena() && me->isDead())
        _layer->getCamera().setViewUnit(box->getUnit());
    else if (box->getIsSelfMode() && _battle->getUnitMode() != kUnitMode::Skill)
        _symbolLayer->updateOnOff();
    else
        _layer->getOrders().choose(box->getUnit());
}

void BattleHud::onClickPartyBtn(int slot) {
    const BCharacter* me = _battle->getMyCharacter();
    Unit* unit = _battle->getUnitOnlySlotNo(slot);
    if (!me || !unit || unit->getIsOtherDimension() || !_layer->acceptsOrders()) return;
    makeTargetUnitBox(unit);
    if (_battle->getUnitMode() == kUnitMode::Skill) _layer->getOrders().choose(unit);
    if (!_battle->getIsArena()) return;
    if (me->isDead())
        _layer->getCamera().setViewUnit(unit);
    else if (BattleLibrary::isEnemy(me, unit))
        _layer->getOrders().attack(unit);
}

void BattleHud::onClickSkill(Skill* skill) {
    const BCharacter* me = _battle->getMyCharacter();
    if (me && me->isOnItsFeet() && _layer->acceptsOrders()) _layer->getOrders().useSkill(skill);
}

void BattleHud::onClickQuickSlot(Item* item) {
    if (_battle->getMyCharacter() && _layer->acceptsOrders()) _layer->getOrders().useItem(item);
}

void BattleHud::onClickMenuBtn() {
    if (!_layer->isHudOpen()) return;
    SoundManager::playSound(CHANNEL_EFFECT, SOUND_BUTTON);
    if (_menuLayer) return;
    _menuLayer = BattleMenuLayer::create({.onClickResume = [this] { closeMenu(); },
                                          .onClickSurrender = [this] { return _layer->getVote().voteToSurrender("C"); },
                                          .onSwitchAggro = [this] { _aggroLayer->updateUi(); }});
    addAt(this, _menuLayer, {getWidth() / 2, getHeight()}, ANCHOR_BOTTOM_LEFT, Z_MENU);
}

void BattleHud::closeMenu() {
    if (_menuLayer) _menuLayer->removeFromParent();
    _menuLayer = nullptr;
}

// --- Back to life ---

void BattleHud::showRevivalLayer(BCharacter* character, int count, int price) {
    if (!_revivalLayer) {
        _revivalLayer =
            RevivalLayer::create({.character = character,
                                  .cashRevival = [this] { cashRevival(); },
                                  .onClickSurrender = [this] { _layer->getVote().voteToSurrender("character"); }});
        _revivalLayer->setVisible(false);
        _layer->getParent()->addChild(_revivalLayer, _layer->getZOrder() + 1);
        // The player sees their hero fall first.
        _revivalLayer->runAction(action::sequence({action::delay(0.7f), action::show()}));
    }
    _revivalLayer->updateCountLbl(count, price);
}

void BattleHud::closeRevivalLayer() {
    if (_revivalLayer) _revivalLayer->removeFromParent();
    _revivalLayer = nullptr;
}

void BattleHud::cashRevival() {
    const BCharacter* me = _battle->getMyCharacter();
    if (!me || _layer->getEnd().isGameClose()) return;
    if (me->getSurren())
        ErrorAlert::getInstance()->showErrorAlert(text("0614"));
    else
        NetworkManager::revival(me->getId());
}

// --- Symbols ---

void BattleHud::onClickSymbol(const std::string& symbol) {
    BCharacter* me = _battle->getMyCharacter();
    if (!me || !_layer->isHudOpen()) return;
    NetworkManager::symbol(me->getId(), symbol);
    startSymbol(me, symbol);
    _symbolLayer->updateOnOff();
}

void BattleHud::startSymbol(Unit* unit, const std::string& symbol) {
    showSymbol(unit, symbol);
}

// --- What a held button stands for ---

void BattleHud::beginLongTouch(Skill* skill, Vec2 point) {
    if (!_battle->getIsTutorial()) ChatWindow::show(false);
    showInfoLayer(makeInfoBalloon(*skill), point);
}

void BattleHud::beginLongTouch(Item* item, Vec2 point) {
    showInfoLayer(makeInfoBalloon(*item), point);
}

void BattleHud::endLongTouchSkill() {
    hideInfoLayer();
    if (!_battle->getIsTutorial()) ChatWindow::show(true);
}

void BattleHud::showInfoLayer(Node* balloon, Vec2 point) {
    hideInfoLayer();
    const float half = balloon->getWidth() / 2;
    const Vec2 place = convertToNodeSpace(point);
    balloon->setPosition(std::clamp(place.x, half, getWidth() - half), place.y);
    // On low screens the aggro panel reaches down to the skills.
    const Rect aggro = _aggroLayer->getPanelBox();
    Rect needed = balloon->getBoundingBox();
    needed.size.height += 2 * INFO_GAP;
    if (aggro.intersects(needed) && aggro.minX() > 2 * half) balloon->setPositionX(aggro.minX() - half - INFO_GAP);
    addChild(balloon, Z_INFO, TAG_INFO);
}

void BattleHud::hideInfoLayer() {
    removeChildByTag(TAG_INFO);
}

}  // namespace game
