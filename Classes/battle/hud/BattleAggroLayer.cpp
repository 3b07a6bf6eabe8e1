/*
 * Draws a draggable panel with one bar for each hero, showing what share of one monster's aggro
 * that hero holds. makeUi builds the nodes; updateAggroGauge picks the monster and refills the
 * bars through showRows, and the picked monster outlives a rebuild. A touch goes through began,
 * moved and ended in that order: a timer started by the first turns it into a drag, and the last
 * saves the place that makeUi later reads back.
 */
#include "battle/hud/BattleAggroLayer.h"

#include <algorithm>

#include "battle/model/BattleSettings.h"
#include "battle/unit/BattleManager.h"
#include "battle/unit/Hero.h"
#include "battle/unit/Monster.h"
#include "constants/Colours.h"
#include "core/Texts.h"
#include "engine/action/Action.h"
#include "engine/base/Director.h"
#include "engine/render/NinePatch.h"
#include "engine/storage/Settings.h"
#include "lib/TextFormat.h"
#include "toolkit/Labels.h"
#include "toolkit/Layout.h"

namespace game {
namespace {

constexpr float WIDTH = 80;
constexpr Size BAR{70, 12};
constexpr float BAR_GAP = 2;
constexpr float SMALLEST_FILL = 4;
constexpr Color3B MOST_HATED{203, 76, 64};
constexpr Color3B HATED{232, 167, 0};

// Of the centre, until the player drags it: below the chosen unit's box.
constexpr float RIGHT = WIDTH / 2 + 3;
constexpr float TOP = 52;
constexpr const char* SETTING_X = "aggroViewX";
constexpr const char* SETTING_Y = "aggroViewY";

constexpr const char* HOLD = "checkLongTouch";
constexpr float HOLD_TIME = 0.1f;

}  // namespace

// Defined here because the header only declares Monster, while the RefPtr member needs the whole
// type when it is destroyed.
BattleAggroLayer::BattleAggroLayer() = default;
BattleAggroLayer::~BattleAggroLayer() = default;

bool BattleAggroLayer::init() {
    makeUi();
    return Layer::init();
}

void BattleAggroLayer::makeUi() {
    // The title, the name and the bars are children of the old panel and go with it, so the
    // pointers in _rows must be dropped too.
    if (_panel) _panel->removeFromParent();
    _rows.clear();
    const size_t rows = battleData() ? battleData()->getAllHeroes().size() : 0;
    Label* title = makeLabel(text("0603"), 7);
    _name = makeLabel("", 6);
    const float lineHeight = Label::getLineHeight(FONT_REGULAR, 6);
    const float top = title->getHeight() + lineHeight;
    // Each bar takes 12 + 2 = 14, so three heroes add 42. The first gap begins 6 + top below the
    // upper edge, which leaves 4 of the 10 under the last bar.
    const float height = 10 + top + static_cast<float>(rows) * (BAR.height + BAR_GAP);

    _panel = NinePatch::create("item_cover.png", {WIDTH, height});
    _panel->setColor(BLACK);
    _panel->setOpacity(127);
    addChild(_panel);
    addAt(_panel, title, {WIDTH / 2, height - 5}, ANCHOR_TOP);
    addAt(_panel, _name, {WIDTH / 2, height - 6 - title->getHeight()}, ANCHOR_TOP);
    for (size_t i = 0; i < rows; ++i)
        _rows.push_back(
            makeRow(height - 6 - top - static_cast<float>(i + 1) * BAR_GAP - static_cast<float>(i) * BAR.height));

    const Size screen = Director::getInstance()->getVisibleSize();
    const Settings* settings = Settings::getInstance();
    placePanel({settings->getFloat(SETTING_X, screen.width - RIGHT),
                settings->getFloat(SETTING_Y, screen.height - TOP - height / 2)});
    // The new labels are empty; a monster remembered from before the rebuild fills them at once.
    showRows();
    updateUi();
}

BattleAggroLayer::Row BattleAggroLayer::makeRow(float y) {
    NinePatch* back = addAt(_panel, NinePatch::create("bar_bg2.png", BAR), {WIDTH / 2, y}, ANCHOR_TOP);
    back->setOpacity(127);
    NinePatch* fill = addAt(back, NinePatch::create("bar_white.png", BAR), {}, ANCHOR_BOTTOM_LEFT);
    Label* label = addAt(back, makeLabel("", 6), centreOf(back) + Vec2{0, 0.5f}, ANCHOR_CENTER, 1);
    return {fill, label};
}

void BattleAggroLayer::placePanel(Vec2 centre) {
    const Size screen = Director::getInstance()->getVisibleSize();
    // Half the panel is the nearest its centre may come to an edge. The std::max keeps the upper
    // bound from falling below the lower one on a screen smaller than the panel, as std::clamp
    // requires.
    const Vec2 half = centreOf(_panel);
    _panel->setPosition(std::clamp(centre.x, half.x, std::max(half.x, screen.width - half.x)),
                        std::clamp(centre.y, half.y, std::max(half.y, screen.height - half.y)));
}

void BattleAggroLayer::updateUi() {
    _panel->setVisible(_monster && Settings::getInstance()->getBool(SETTING_AGGRO, true));
}

Rect BattleAggroLayer::getPanelBox() const {
    return isVisible() && _panel->isVisible() ? _panel->getBoundingBox() : Rect{};
}

// Choosing a monster switches to it, choosing nobody clears it, and any other unit leaves it as it
// was. The rows are refilled only if the monster passed in is the one now remembered.
void BattleAggroLayer::updateAggroGauge(Monster* monster, Unit* chosen) {
    // It stays while the player chooses a friend.
    if (auto* chosenMonster = dynamic_cast<Monster*>(chosen); chosenMonster || !chosen) _monster = chosenMonster;
    updateUi();
    if (monster && monster == _monster) showRows();
}

void BattleAggroLayer::showRows() {
    if (!_monster) return;
    _name->setText("(" + _monster->getName() + ")");
    fitWidth(_name, WIDTH - 6);
    const AggroTable& table = _monster->getAggro();
    // A first pass finds the sum and the peak, since each bar's share and colour depend on the
    // whole table. Aggro of 30 and 10 gives 75.0% and 25.0%, with fills 52.5 and 17.5 wide.
    double total = 0;
    int most = 0;
    for (const auto& [slot, row] : table) {
        total += row.aggro;
        most = std::max(most, row.aggro);
    }
    auto bar = _rows.begin();
    for (const auto& [slot, row] : table) {
        // The number of bars was fixed by makeUi, so a longer table is cut off here.
        if (bar == _rows.end()) break;
        // 1 is what remains of a hatred that has faded.
        const double share = total < 1 || row.aggro < 2 ? 0 : row.aggro / total;
        bar->label->setText(formatText("%s(%.1f%%)", row.unit->getName(), share * 100));
        bar->label->setColor(row.unit->isMine() ? COLOR_YELLOW : WHITE);
        fitWidth(bar->label, BAR.width - 4);
        bar->fill->setVisible(share > 0);
        // A share of 1% would be only 0.7 wide, so a visible fill is at least 4.
        bar->fill->setContentSize({std::max(SMALLEST_FILL, static_cast<float>(share) * BAR.width), BAR.height});
        bar->fill->setColor(row.aggro == most ? MOST_HATED : HATED);
        if (row.aggro == most) most = -1;  // the first of equals
        ++bar;
    }
}

// --- Dragging, after a short hold ---

void BattleAggroLayer::onTouchBeganEvent(Touch* touch) {
    // The last touch may have been taken away before its end.
    unschedule(HOLD);
    _isDragged = false;
    _isTouched = isVisible() && _panel->isVisible() && _panel->containsStagePoint(touch->getLocation());
    if (_isTouched) scheduleOnce(HOLD, HOLD_TIME, [this](float) { beginDrag(); });
}

void BattleAggroLayer::beginDrag() {
    _isDragged = true;
    _panel->runAction(action::sequence({action::scaleTo(0.1f, 1.1f), action::scaleTo(0.1f, 1)}));
}

void BattleAggroLayer::onTouchMovedEvent(Touch* touch) {
    if (_isDragged) placePanel(_panel->getPosition() + touch->getDelta());
}

bool BattleAggroLayer::onTouchEndedEvent(Touch*) {
    if (_isDragged) {
        Settings* settings = Settings::getInstance();
        settings->setFloat(SETTING_X, _panel->getPositionX());
        settings->setFloat(SETTING_Y, _panel->getPositionY());
        settings->flush();
    }
    // A touch that ends within 0.1 seconds must not start a drag afterwards.
    unschedule(HOLD);
    _isDragged = false;
    // True for a touch that began on the panel, even if it was too short to drag it.
    return std::exchange(_isTouched, false);
}

}  // namespace game
