/*
 * Holds the part of BattleLayer that builds the panels in _interfaceLayer and passes changes on to
 * them. makeInterface must run first, since the panels, the clock's labels and the aggro layer are
 * used without a check; only the two unit boxes may be null. Touches come back through the lambdas
 * given to the panels at their creation. At the end stand the two covers that darken the map, each
 * with a flag of its own.
 */
#include "battle/hud/BUnitBox.h"
#include "battle/hud/BattleAggroLayer.h"
#include "battle/hud/BattleMenuLayer.h"
#include "battle/hud/BattlePartyLayer.h"
#include "battle/hud/BattleQuickSlotLayer.h"
#include "battle/hud/BattleSkillLayer.h"
#include "battle/hud/BattleSurrenLayer.h"
#include "battle/hud/BattleSymbolLayer.h"
#include "battle/scene/BattleLayer.h"
#include "constants/Colours.h"
#include "core/ConfigManager.h"
#include "core/Util.h"
#include "engine/action/Action.h"
#include "engine/render/Sprite.h"
#include "model/Dungeon.h"
#include "toolkit/Labels.h"
#include "toolkit/Layout.h"
#include "toolkit/RVKControlButton.h"

namespace game {
namespace {

enum ZOrder { Z_SURRENDER = 1, Z_TOP_BAR = 2, Z_PARTY = 5, Z_SYMBOLS = 10, Z_AGGRO = 100 };

// The middle of the top bar that makeTopBar leaves free for the clock; the name and the icon share
// the rest.
constexpr float CLOCK_WIDTH = 48;
constexpr float HANDLE_ON_BAR = 12;  // the rest hangs below it

// So far that the map can still be seen.
void dim(Node* cover, float seconds, bool show) {
    constexpr int DUSK = 160;
    // A fade still running the other way would work against the new one. The new fade starts from
    // the opacity reached so far, so a quick change does not jump.
    cover->stopAllActions();
    cover->runAction(action::fadeTo(seconds, show ? DUSK : 0));
}

}  // namespace

void BattleLayer::makeInterface() {
    const Size size = _interfaceLayer->getContentSize();
    // Returns the layer with its own type, which lets the result go straight into the member.
    const auto add = [this](auto* layer, Vec2 position, int zOrder = 0) {
        return addAt(_interfaceLayer, layer, position, ANCHOR_BOTTOM_LEFT, zOrder);
    };
    const float boxY = size.height - BUnitBox::SIZE.height;
    // Somebody without a character gets no box, and the methods below check for that.
    if (BCharacter* me = _battle->getMyCharacter()) {
        _myUnitBox =
            add(BUnitBox::create(
                    {.unit = me, .isSelfMode = true, .onClickFace = [this](BUnitBox* box) { onClickFaceBox(box); }}),
                {0, boxY});
        _myUnitBox->updateOwnerEmblem();
    }
    _quickSlotLayer =
        add(BattleQuickSlotLayer::create({.onClickQuickSlot = [this](Item* item) { onClickQuickSlot(item); },
                                          .beginLongTouch = [this](Item* item, Vec2 at) { beginLongTouch(item, at); },
                                          .endLongTouch = [this] { endLongTouchItem(); }}),
            {0, 5});
    _skillLayer =
        add(BattleSkillLayer::create({.onClickSkill = [this](Skill* skill) { onClickSkill(skill); },
                                      .beginLongTouch = [this](Skill* skill, Vec2 at) { beginLongTouch(skill, at); },
                                      .endLongTouch = [this] { endLongTouchSkill(); }}),
            {size.width, 3});
    const Vec2 symbols{0, boxY + 2};
    _symbolLayer =
        add(BattleSymbolLayer::create({symbols.y, [this](const std::string& symbol) { onClickSymbol(symbol); }}),
            symbols, Z_SYMBOLS);
    // The party layer gets what is left to the right and below: 478 of a width of 480, and
    // everything under the player's box.
    const Vec2 party{2, boxY - 1};
    _partyLayer =
        add(BattlePartyLayer::create({{size.width - party.x, party.y}, [this](int slot) { onClickPartyBtn(slot); }}),
            party, Z_PARTY);
    makeTopBar();
    _surrenLayer = add(BattleSurrenLayer::create(), {size.width / 2, size.height - 40}, Z_SURRENDER);
    _aggroLayer = add(BattleAggroLayer::create(), {0, 0}, Z_AGGRO);
    // No target has been chosen yet, so the gauge starts without a monster.
    _aggroLayer->updateAggroGage(nullptr);
    // Hidden in an arena rather than left out, because updateAggroGage and makeAggroLayer call it
    // in any battle.
    _aggroLayer->setVisible(!_battle->getIsArena());
}

// Where the battle takes place, its clock and the menu.
void BattleLayer::makeTopBar() {
    const Size size = _interfaceLayer->getContentSize();
    Sprite* bar =
        addAt(_interfaceLayer, Sprite::create("menu_bg.png"), {size.width / 2, size.height}, ANCHOR_TOP, Z_TOP_BAR);

    RVKControlButton* handle = BattleMenuLayer::makeHandle([this] { onClickMenuBtn(); });
    handle->setPosition(bar->getWidth() / 2, HANDLE_ON_BAR);
    // As a child of the bar the handle is placed from the bar's lower edge and moves along with
    // it.
    bar->addChild(handle);

    const bool isAltar = _battle->getIsAltar();
    const bool isHero = _battle->getDifficulty() == "HERO";
    // Made only to ask for the name of the icon. Difficulty and challenge have to be set before
    // getIconFileName is called.
    Dungeon* dungeon = Dungeon::create();
    dungeon->setDifficulty(_battle->getDifficulty());
    dungeon->setIsChallenge(_battle->getIsChallenge());
    const std::string icon = dungeon->getIconFileName(isAltar ? Dungeon::MARK_HONOR : Dungeon::MARK_DIFFICULTY);
    // The altar comes first: there the name is gold even if the difficulty is HERO.
    const Color3B color = isAltar ? COLOR_GOLD : isHero ? COLOR_RED : WHITE;
    Label* name = makeLabel(isAltar ? text("0173") : _battle->getDungeonName(), 8, color, SHADOW_MEDIUM);
    // On both sides of the clock.
    const float wing = (bar->getWidth() - CLOCK_WIDTH) / 2;
    // With a bar 248 wide each wing measures 100. The name is fitted into 90 and centred at 50,
    // the icon at 198.
    const float y = bar->getHeight() / 2;
    fitWidth(name, wing - 10);
    addAt(bar, name, {wing / 2, y});
    // Without an icon file the right wing stays empty.
    if (!icon.empty()) addAt(bar, Sprite::create(icon), {bar->getWidth() - wing / 2, y})->setScale(0.7f);
    makeClock(bar);
}

void BattleLayer::makeClock(Node* bar) {
    const float y = bar->getHeight() - 9;
    // The x counts from the middle of the bar.
    const auto add = [&](const char* text, float x) {
        return addAt(bar, BitmapLabel::create({.text = text, .font = BM_FONT_NUMBER, .scale = 0.8f}),
                     {bar->getWidth() / 2 + x, y});
    };
    // Five labels, 9 apart, from -18 to 18, so the seconds stand exactly in the middle. Only the
    // digits are kept as members, since the colons never change.
    _minutes = add("00", -18);
    add(":", -9);
    _seconds = add("00", 0);
    add(":", 9);
    _hundredths = add("00", 18);
}

void BattleLayer::showClearTime() {
    // Read once, so that all three parts show the same moment.
    const int time = _battle->getClearTime();
    _minutes->setText(Util::timeTrans_m(time));
    _seconds->setText(Util::timeTrans_s(time));
    _hundredths->setText(Util::timeTrans_ms(time));
}

Unit* BattleLayer::getTargetBoxUnit() {
    return _targetUnitBox ? _targetUnitBox->getUnit() : nullptr;
}

void BattleLayer::updateMyInfo() {
    // Without a character of the player's own there is nothing to show.
    if (!_myUnitBox) return;
    _myUnitBox->updateHp();
    _myUnitBox->updateMp();
}

void BattleLayer::updateTargetInfo() {
    if (!_targetUnitBox) return;
    _targetUnitBox->updateHp();
    _targetUnitBox->updateMp();
}

void BattleLayer::updateMyUnitBoxOnlyBuff() {
    if (_myUnitBox) _myUnitBox->updateBuffIcon();
}

void BattleLayer::updateTargetUnitBoxOnlyBuff() {
    if (_targetUnitBox) _targetUnitBox->updateBuffIcon();
}

void BattleLayer::updateBuffIcons(const Unit* unit) {
    // Two separate checks instead of an else: a unit that is both the player's own and the target
    // has both boxes updated.
    if (unit->isMine()) updateMyUnitBoxOnlyBuff();
    if (unit == getTargetBoxUnit()) updateTargetUnitBoxOnlyBuff();
}

void BattleLayer::updateMyUnitBoxForOwner() {
    if (_myUnitBox) _myUnitBox->updateOwnerEmblem();
}

void BattleLayer::updateAggroGage(Monster* monster) {
    _aggroLayer->updateAggroGage(monster);
}

void BattleLayer::makeAggroLayer() {
    _aggroLayer->makeUi();
}

void BattleLayer::updatePartyLayer(int slot) {
    // An empty slot has no unit to show and is passed over.
    if (Unit* unit = _battle->getUnitOnlySlotNo(slot)) _partyLayer->updateSlot(unit);
}

void BattleLayer::updatePartyHp(Unit* unit) {
    _partyLayer->updateHp(unit);
}

void BattleLayer::makePartyLayer(const std::vector<int>& newSlots) {
    // Every new unit is added before makeUi builds the list, which gets only the slot numbers.
    for (const int slot : newSlots) _partyLayer->addData(_battle->getUnitOnlySlotNo(slot));
    _partyLayer->makeUi(newSlots);
}

void BattleLayer::updateQuickSlot(Item* item) {
    _quickSlotLayer->updateItemOnlyImage(item);
    // The item itself says in which slot the cooldown starts, so it must not be null.
    _quickSlotLayer->beginCoolTime(item->getSlotNo());
}

void BattleLayer::updateSurrenLayer() {
    _surrenLayer->updateUi();
}

void BattleLayer::setUpgradeSkillNo(int skillNo, bool upgraded) {
    _skillLayer->setUpgradeSkillNo(skillNo, upgraded);
}

// --- What darkens the map ---

void BattleLayer::updateSmogScreen(bool show) {
    // std::exchange stores the new state and returns the old one, so the fade starts only on a
    // change; repeated calls with the same value do not restart it. Darkness comes in 0.5 seconds
    // and goes in 0.2.
    if (std::exchange(_isSmogShown, show) != show) dim(_smogLayer, show ? 0.5f : 0.2f, show);
}

void BattleLayer::updateOtherDimensionScreen(bool show) {
    // A cover and a flag of its own: when one darkness ends, the other stays. This one is faster,
    // with 0.25 and 0.1 seconds.
    if (std::exchange(_isOtherDimensionShown, show) != show) dim(_otherDimensionLayer, show ? 0.25f : 0.1f, show);
}

}  // namespace game
