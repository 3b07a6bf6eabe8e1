/*
 * Builds the panels around the battle map, keeps them up to date and passes on what the player
 * touches to the orders, the camera, the vote or the reports. makeInterface has to run before most
 * other methods, which use the panels without a check. The unit boxes, the menu, the revival layer
 * and the question may be missing, and null then means that they are not shown. The panels call
 * back through lambdas, and the click methods first check whether the battle takes part in it.
 * What opens or closes below the clock ends in makeRoomForWarnings.
 */
#include "battle/scene/BattleHud.h"

#include <algorithm>

#include "battle/hud/BattleAggroLayer.h"
#include "battle/hud/BattleMenuLayer.h"
#include "battle/hud/BattlePartyLayer.h"
#include "battle/hud/BattleQuickSlotLayer.h"
#include "battle/hud/BattleSkillLayer.h"
#include "battle/hud/BattleSurrenderLayer.h"
#include "battle/hud/BattleSymbolLayer.h"
#include "battle/hud/BattleTopBar.h"
#include "battle/hud/InfoBalloon.h"
#include "battle/hud/Symbol.h"
#include "battle/hud/UnitBox.h"
#include "battle/rules/Reach.h"
#include "battle/scene/BattleCamera.h"
#include "battle/scene/BattleEnd.h"
#include "battle/scene/BattleLayer.h"
#include "battle/scene/PlayerOrders.h"
#include "battle/scene/SurrenderVote.h"
#include "battle/unit/BattleManager.h"
#include "battle/unit/BattleReports.h"
#include "core/ChatWindow.h"
#include "core/SoundManager.h"
#include "core/Texts.h"
#include "engine/action/Action.h"
#include "engine/base/Director.h"
#include "engine/render/Sprite.h"
#include "model/Item.h"
#include "network/BattleRequests.h"
#include "toolkit/Alert.h"
#include "toolkit/Layout.h"
#include "toolkit/ShortMessages.h"

namespace game {
namespace {

enum ZOrder { Z_SURRENDER = 1, Z_TOP_BAR = 2, Z_MENU = 2, Z_PARTY = 5, Z_SYMBOLS = 10, Z_AGGRO = 100, Z_INFO = 200 };
constexpr int TAG_INFO = 2100;
constexpr float INFO_GAP = 3;

// On the map: below who stands there.
constexpr int Z_MARKER = 10;
// Larger than the 30 by which BattleLayer lowers the dead, so the marker lies behind a fallen
// target too: at a depth of 500 the living have 500, the dead 470 and the marker 460.
constexpr int MARKER_DEPTH = 40;

}  // namespace

// Reads the battle data once, so the data must be set before the HUD is created and must outlive
// its use. Size and origin are those of the visible area, so the positions in makeInterface count
// from its lower left corner.
bool BattleHud::init(BattleLayer* layer) {
    _layer = layer;
    _battle = battleData();
    setContentSize(Director::getInstance()->getVisibleSize());
    setPosition(Director::getInstance()->getVisibleOrigin());
    return true;
}

void BattleHud::makeInterface() {
    const Size size = getContentSize();
    // Gives each panel back with its own type, so that one expression can create it, place it and
    // store it in its member.
    const auto add = [this](auto* panel, Vec2 position, int zOrder = 0) {
        return addAt(this, panel, position, ANCHOR_BOTTOM_LEFT, zOrder);
    };
    const Vec2 box{0, size.height - UnitBox::SIZE.height};
    // Without a hero of the player's own _myUnitBox stays null, and the update methods check for
    // that.
    if (Hero* me = _battle->getMyHero()) {
        _myUnitBox =
            add(UnitBox::create(
                    {.unit = me, .isMine = true, .onClickFace = [this](UnitBox* face) { onClickFaceBox(face); }}),
                box);
        _myUnitBox->updateOwnerEmblem();
    }
    _quickSlotLayer =
        add(BattleQuickSlotLayer::create({.onClickQuickSlot = [this](Item* item) { onClickQuickSlot(item); },
                                          .beginLongTouch = [this](Item* item, Vec2 at) { beginLongTouch(item, at); },
                                          .endLongTouch = [this] { hideInfoLayer(); }}),
            {0, 5});
    // The end of a held skill goes through endLongTouchSkill, since holding one also hides the
    // chat. A held item only has its balloon to take away.
    _skillLayer =
        add(BattleSkillLayer::create({.onClickSkill = [this](Skill* skill) { onClickSkill(skill); },
                                      .beginLongTouch = [this](Skill* skill, Vec2 at) { beginLongTouch(skill, at); },
                                      .endLongTouch = [this] { endLongTouchSkill(); }}),
            {size.width, 3});
    const Vec2 symbols = box + Vec2{0, 2};
    _symbolLayer =
        add(BattleSymbolLayer::create({symbols.y, [this](const std::string& symbol) { onClickSymbol(symbol); }}),
            symbols, Z_SYMBOLS);
    // The list gets the space that is left to it: on a HUD 480 wide it starts at x 2 and may be
    // 478 wide, and its height reaches down to the bottom.
    const Vec2 party = box + Vec2{2, -1};
    _partyLayer =
        add(BattlePartyLayer::create({{size.width - party.x, party.y}, [this](int slot) { onClickPartyBtn(slot); }}),
            party, Z_PARTY);
    _topBar = addAt(this, BattleTopBar::create([this] { onClickMenuBtn(); }), {size.width / 2, size.height}, ANCHOR_TOP,
                    Z_TOP_BAR);
    _surrenderLayer = add(BattleSurrenderLayer::create(), {size.width / 2, size.height - 40}, Z_SURRENDER);
    _aggroLayer = add(BattleAggroLayer::create(), {0, 0}, Z_AGGRO);
    // In an arena the panel is hidden but still exists, because the touch and gauge methods call
    // it without a check.
    _aggroLayer->setVisible(!_battle->isArena());
}

void BattleHud::onExit() {
    // Gives the room back before the HUD goes, or the height of a vote that was still open would
    // stay set.
    setRoomAbove(0);
    Layer::onExit();
}

// --- Keeping it up to date ---

void BattleHud::updateUnitBoxes() {
    if (_myUnitBox) _myUnitBox->updateBuffTime();
    // The marker is made and removed together with the box, so this one check covers both.
    if (!_targetBox) return;
    _targetBox->updateBuffTime();
    _targetMarker->setPosition(_targetBox->getUnit()->getRoot()->getPosition());
    // Has to follow the move, as the depth is taken from the marker's new height. On a map 740
    // high a target at y 300 has a depth of 640, and its marker gets 600.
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
    // Units are compared by address, not by id. A new object that takes the place of a shown unit
    // would not match, which is why BattleLayer::placeUnit removes the old target box first.
    for (UnitBox* box : {_myUnitBox, _targetBox}) {
        if (!box || box->getUnit() != unit) continue;
        box->updateHp();
        box->updateMp();
    }
}

void BattleHud::updateBuffIcons(const Unit* unit) {
    for (UnitBox* box : {_myUnitBox, _targetBox})
        if (box && box->getUnit() == unit) box->updateBuffIcon();
}

void BattleHud::updateMyBuffs() {
    if (_myUnitBox) _myUnitBox->updateBuffIcon();
}

void BattleHud::updateTargetBuffs() {
    if (_targetBox) _targetBox->updateBuffIcon();
}

void BattleHud::updateMyOwnerMark() {
    if (_myUnitBox) _myUnitBox->updateOwnerEmblem();
}

void BattleHud::updateAggroGauge(Monster* monster) {
    // The panel gets the target as it is at this moment, so makeTargetBox calls this after setting
    // _targetBox and removeTargetBox after clearing it. The monster is null in the second case.
    _aggroLayer->updateAggroGauge(monster, getTargetBoxUnit());
}

void BattleHud::makeAggroLayer() {
    _aggroLayer->makeUi();
}

void BattleHud::updatePartyLayer(int slot) {
    // A slot without a unit is skipped.
    if (Unit* unit = _battle->getUnitOfSlot(slot)) _partyLayer->updateSlot(unit);
}

void BattleHud::updatePartyHp(Unit* unit) {
    _partyLayer->updateHp(unit);
}

void BattleHud::makePartyLayer(const std::vector<int>& newSlots) {
    // All units are handed over before makeUi, which is told only the slot numbers and is called
    // once for the whole list.
    for (const int slot : newSlots) _partyLayer->addData(_battle->getUnitOfSlot(slot));
    _partyLayer->makeUi(newSlots);
}

void BattleHud::updateQuickSlot(Item* item) {
    _quickSlotLayer->refreshItem(item);
    _quickSlotLayer->beginCoolTime(item->getSlotNo());
}

void BattleHud::updateSurrenderLayer() {
    _surrenderLayer->updateUi();
    // Comes after updateUi, because the room depends on whether the panel now has votes.
    makeRoomForWarnings();
}

void BattleHud::askToLeave() {
    // Closes an earlier question first, so that there are never two, and does so even when the
    // battle is over and no new one follows.
    endQuestion();
    if (!_layer->getEnd().isOver()) _question = askPlayer(this, text("0591"), [] { request::exitBattleRoom(1); });
}

void BattleHud::endQuestion() {
    // The RefPtr keeps the node valid up to here, even if it has already left the screen with the
    // player's answer.
    if (_question) _question->removeFromParent();
    _question = nullptr;
}

void BattleHud::markUpgradedSkill(int skillNo, bool upgraded) {
    _skillLayer->markUpgradedSkill(skillNo, upgraded);
}

// --- The player's target ---

Unit* BattleHud::getTargetBoxUnit() {
    return _targetBox ? _targetBox->getUnit() : nullptr;
}

void BattleHud::makeTargetBox(Unit* unit) {
    // Choosing nobody or oneself takes the box away.
    if (!unit || unit->isMine()) {
        removeTargetBox();
        return;
    }
    // Not removeTargetBox, which would also tell the aggro panel that there is no target, just
    // before a new one is set.
    takeTargetBox();
    _targetBox = UnitBox::create({.unit = unit, .onClickFace = [this](UnitBox* box) { onClickFaceBox(box); }});
    addAt(this, _targetBox, {getWidth(), getHeight()}, ANCHOR_TOP_RIGHT);
    // There is one picture for each size of unit: size 2 gives footBoard_2.png.
    _targetMarker = Sprite::create("footBoard_" + std::to_string(unit->getSize()) + ".png");
    // The marker is a child of the map and the box one of the HUD, so each has to be removed from
    // its own parent. Z_MARKER holds only until updateUnitBoxes sets the depth for the first time.
    addAt(_layer->getMap(), _targetMarker, unit->getRoot()->getPosition(), ANCHOR_CENTER, Z_MARKER);
    // Only a monster changes the aggro panel; a hero as the target leaves it as it was.
    if (auto* monster = dynamic_cast<Monster*>(unit)) updateAggroGauge(monster);
}

void BattleHud::removeTargetBox() {
    if (!_targetBox) return;
    takeTargetBox();
    updateAggroGauge(nullptr);
}

void BattleHud::takeTargetBox() {
    // The cast gives both entries the same type, without which the list in the loop would not
    // compile.
    for (Node* part : {static_cast<Node*>(_targetBox), _targetMarker})
        if (part) part->removeFromParent();
    // Plain pointers do not notice that their nodes are gone, so they are cleared at once; null is
    // what the other methods check for.
    _targetBox = nullptr;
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
    // True means that the touch belonged to the aggro panel, and BattleLayer then gives no order.
    // A touch anywhere else closes the open symbols and still counts for the map, hence false
    // below.
    if (_aggroLayer->onTouchEndedEvent(touch)) return true;
    if (_symbolLayer->isOn()) _symbolLayer->toggle();
    return false;
}

void BattleHud::onClickFaceBox(const UnitBox* box) {
    const Hero* me = _battle->getMyHero();
    if (!me || !_layer->acceptsOrders()) return;
    // A fallen player in an arena can only watch, so a face moves the camera. Otherwise the
    // player's own face opens the symbols, except while aiming: then it is chosen as a target like
    // any other.
    if (_battle->isArena() && me->isDead())
        _layer->getCamera().setFollowedUnit(box->getUnit());
    else if (box->isMine() && _battle->getOrderMode() != OrderMode::Aiming)
        _symbolLayer->toggle();
    else
        _layer->getOrders().choose(box->getUnit());
}

void BattleHud::onClickPartyBtn(int slot) {
    const Hero* me = _battle->getMyHero();
    Unit* unit = _battle->getUnitOfSlot(slot);
    if (!me || !unit || unit->isInOtherDimension() || !_layer->acceptsOrders()) return;
    // The box is shown in every kind of battle. What follows depends on the mode: an order being
    // aimed takes the unit, and in an arena the press also moves the camera of a fallen player or
    // attacks an enemy.
    makeTargetBox(unit);
    if (_battle->getOrderMode() == OrderMode::Aiming) _layer->getOrders().choose(unit);
    if (!_battle->isArena()) return;
    if (me->isDead())
        _layer->getCamera().setFollowedUnit(unit);
    else if (isEnemy(me, unit))
        _layer->getOrders().attack(unit);
}

void BattleHud::onClickSkill(Skill* skill) {
    const Hero* me = _battle->getMyHero();
    if (me && me->isOnItsFeet() && _layer->acceptsOrders()) _layer->getOrders().useSkill(skill);
}

void BattleHud::onClickQuickSlot(Item* item) {
    // Unlike a skill, an item does not need the hero to be on its feet here.
    if (_battle->getMyHero() && _layer->acceptsOrders()) _layer->getOrders().useItem(item);
}

void BattleHud::onClickMenuBtn() {
    if (!_layer->isHudOpen()) return;
    SoundManager::playSound(CHANNEL_EFFECT, SOUND_BUTTON);
    // The check comes after the sound, so the button is heard while the menu is open, but no
    // second menu is made.
    if (_menuLayer) return;
    _menuLayer = BattleMenuLayer::create({.onClickResume = [this] { closeMenu(); },
                                          .onClickSurrender = [this] { return _layer->getVote().voteToSurrender("C"); },
                                          .onSwitchAggro = [this] { _aggroLayer->updateUi(); }});
    addAt(this, _menuLayer, {getWidth() / 2, getHeight()}, ANCHOR_BOTTOM_LEFT, Z_MENU);
    makeRoomForWarnings();
}

void BattleHud::closeMenu() {
    // May be called without an open menu, as BattleLayer::openRewards does.
    if (_menuLayer) _menuLayer->removeFromParent();
    _menuLayer = nullptr;
    makeRoomForWarnings();
}

// --- Back to life ---

void BattleHud::showRevivalLayer(Hero* hero, int count, int64_t price) {
    // Made once; further calls change only the count and the price. The hero is handed over here
    // alone, so another hero needs closeRevivalLayer first.
    if (!_revivalLayer) {
        _revivalLayer =
            RevivalLayer::create({.hero = hero,
                                  .payForRevival = [this] { return payForRevival(); },
                                  .onClickSurrender = [this] { _layer->getVote().voteToSurrender("character"); }});
        _revivalLayer->setVisible(false);
        // A sibling of the battle layer, one step above it, so it does not go away with the HUD:
        // BattleLayer::leaveStage has to close it.
        _layer->getParent()->addChild(_revivalLayer, _layer->getZOrder() + 1);
        // The player sees their hero fall first.
        _revivalLayer->runAction(action::sequence({action::delay(0.7f), action::show()}));
        // The room is taken at once, although the layer appears only after 0.7 seconds.
        makeRoomForWarnings();
    }
    _revivalLayer->showCount(count, price);
}

void BattleHud::closeRevivalLayer() {
    if (_revivalLayer) _revivalLayer->removeFromParent();
    _revivalLayer = nullptr;
    makeRoomForWarnings();
}

// The menu leaves none, nor does a vote together with what a fallen player can do.
void BattleHud::makeRoomForWarnings() const {
    // The panel may still be missing, as this can be called before makeInterface.
    const bool isVoting = _surrenderLayer && _surrenderLayer->hasVotes();
    if (_menuLayer || (_revivalLayer && isVoting)) {
        setRoomAbove(std::nullopt);
    } else {
        // A vote alone takes the height of its panel. A revival layer alone takes nothing, so the
        // result is 0.
        setRoomAbove(isVoting ? BattleSurrenderLayer::HEIGHT : 0);
    }
}

bool BattleHud::payForRevival() {
    const Hero* me = _battle->getMyHero();
    if (!me || _layer->getEnd().isOver()) return false;
    // Whoever votes to surrender cannot buy a revival. False tells the caller that nothing was
    // sent; true means only that the revival was reported, not that the hero lives.
    if (me->votesSurrender()) {
        showError(text("0614"));
        return false;
    }
    report::revival(me->getId());
    return true;
}

// --- Symbols ---

void BattleHud::onClickSymbol(const std::string& symbol) {
    Hero* me = _battle->getMyHero();
    if (!me || !_layer->isHudOpen()) return;
    report::symbol(me->getId(), symbol);
    // Shown here directly, without waiting for an answer to the report.
    startSymbol(me, symbol);
    _symbolLayer->toggle();
}

void BattleHud::startSymbol(Unit* unit, const std::string& symbol) {
    showSymbol(unit, symbol);
}

// --- What a held button stands for ---

void BattleHud::beginLongTouch(Skill* skill, Vec2 point) {
    // The tutorial runs without the chat, so it must not be brought up when the button is
    // released; both methods make the same check.
    if (!_battle->isTutorial()) ChatWindow::show(false);
    showInfoLayer(makeInfoBalloon(*skill), point);
}

void BattleHud::beginLongTouch(Item* item, Vec2 point) {
    showInfoLayer(makeInfoBalloon(*item), point);
}

void BattleHud::endLongTouchSkill() {
    hideInfoLayer();
    if (!_battle->isTutorial()) ChatWindow::show(true);
}

void BattleHud::showInfoLayer(Node* balloon, Vec2 point) {
    // Keeps at most one balloon with TAG_INFO, as hideInfoLayer finds it by that tag.
    hideInfoLayer();
    const float half = balloon->getWidth() / 2;
    const Vec2 place = convertToNodeSpace(point);
    // Keeps the balloon inside the HUD: at a width of 480 and with a balloon of 100, x 20 becomes
    // 50 and x 470 becomes 430. The balloon must not be wider than the HUD, as std::clamp needs
    // its bounds in order.
    balloon->setPosition(std::clamp(place.x, half, getWidth() - half), place.y);
    // On low screens the aggro panel reaches down to the skills.
    const Rect aggro = _aggroLayer->getPanelBox();
    Rect needed = balloon->getBoundingBox();
    needed.size.height += 2 * INFO_GAP;
    // Moves it to the left of the panel only if it fits there. With the panel starting at 300 and
    // a half width of 50, x becomes 247 and the balloon ends at 297, a gap of 3.
    if (aggro.intersects(needed) && aggro.minX() > 2 * half) balloon->setPositionX(aggro.minX() - half - INFO_GAP);
    addChild(balloon, Z_INFO, TAG_INFO);
}

void BattleHud::hideInfoLayer() {
    removeChildByTag(TAG_INFO);
}

}  // namespace game
