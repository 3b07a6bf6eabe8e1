/*
 * Lays out a box for each party member on the left and each computer-played opponent on the right,
 * and passes later changes on to the right box. addData gathers the units and makeUi turns them
 * into boxes, so a unit added later needs both calls, in that order. Updates for units without a
 * box are ignored, so callers need not check who is shown.
 */
#include "battle/hud/BattlePartyLayer.h"

#include <algorithm>

#include "battle/hud/PartyBox.h"
#include "battle/unit/BattleManager.h"
#include "battle/unit/Hero.h"
#include "battle/unit/Monster.h"
#include "core/Texts.h"
#include "engine/action/Action.h"
#include "toolkit/Labels.h"
#include "toolkit/Layout.h"

namespace game {
namespace {

constexpr Size STEP{PartyBox::SIZE.width + 6, PartyBox::SIZE.height + 2};
// Skills and items lie there.
constexpr float BOTTOM = 42;
constexpr float MARGIN = 4;
// Two rows of the buffs that hang below the boxes of the chosen units, beside the first column.
constexpr float BUFFS = 14;
constexpr int Z_NEWS = 8888;

// A monster is let in if it is played by AI and nobody summoned it; any other unit, if it is not
// the player's own.
bool belongsHere(const Unit* unit) {
    if (const auto* monster = dynamic_cast<const Monster*>(unit)) return monster->isAi() && !monster->isSummoned();
    return unit && !unit->isMine();
}

bool isOpponent(const Unit* unit) {
    return dynamic_cast<const Monster*>(unit) != nullptr;
}

}  // namespace

bool BattlePartyLayer::init(Options options) {
    _options = std::move(options);
    // Needs a battle that is already loaded, since battleData() is used here without a check.
    for (const auto& [slot, hero] : battleData()->getAllHeroes()) addData(hero);
    for (const auto& [no, monster] : battleData()->getAllMonsters()) addData(monster);
    makeUi();
    return Layer::init();
}

void BattlePartyLayer::addData(Unit* unit) {
    if (!belongsHere(unit)) return;
    // A unit with a known id takes the old one's place in the list, so the order of the boxes
    // doesn't change. Its box still holds the old unit until makeUi runs.
    const auto present = std::find_if(_members.begin(), _members.end(),
                                      [unit](const RefPtr<Unit>& member) { return member->getId() == unit->getId(); });
    if (present == _members.end())
        _members.emplace_back(unit);
    else
        *present = unit;
}

void BattlePartyLayer::makeUi(const std::vector<int>& newSlots) {
    // What is being announced stays.
    for (PartyBox* box : _boxes) box->removeFromParent();
    _boxes.clear();
    int friends = 0;
    int opponents = 0;
    for (const auto& member : _members) {
        const int slot = member->getId().no;
        // The handler keeps the slot number and not the unit.
        PartyBox* box = PartyBox::create(member, [this, slot] { _options.onClickPartyBtn(slot); });
        const bool isOnTheRight = isOpponent(member);
        addAt(this, box, getPlace(isOnTheRight ? opponents++ : friends++, isOnTheRight), ANCHOR_TOP_LEFT);
        _boxes.push_back(box);
        if (std::find(newSlots.begin(), newSlots.end(), slot) != newSlots.end()) announce(box);
    }
}

// Down a column, then down the next one: low screens have room for two boxes only. What is left keeps them off the
// buffs.
Vec2 BattlePartyLayer::getPlace(int index, bool isOnTheRight) const {
    const float room = _options.room.height - BOTTOM;
    // At least one row, however low the room is, because the index is divided by this number
    // below. With two rows, index 3 lands in the second column, second row.
    const int rows = std::max(1, static_cast<int>(room / STEP.height));
    const float top = std::clamp(room - static_cast<float>(rows) * STEP.height, 0.0f, BUFFS);
    const float x = static_cast<float>(index / rows) * STEP.width;
    // Columns on this side grow leftwards from the edge, those on the other side rightwards. The y
    // is negative since the layer's origin is its upper left corner.
    const float right = _options.room.width - PartyBox::SIZE.width - MARGIN;
    return {isOnTheRight ? right - x : x, -top - static_cast<float>(index % rows) * STEP.height};
}

void BattlePartyLayer::announce(const PartyBox* box) {
    Label* news = makeLabel(text("0829"), 8);
    news->setOpacity(0);
    // Hung on the layer and not on the box, so it outlives a rebuild. It removes itself after 1.5
    // + 1 + 3 = 5.5 seconds.
    addAt(this, news, {box->getBoundingBox().maxX() + 3, box->getBoundingBox().midY()}, ANCHOR_LEFT, Z_NEWS);
    news->runAction(
        action::sequence({action::fadeIn(1.5f), action::delay(1), action::fadeOut(3), action::removeSelf()}));
}

// Compares pointers, not ids, so it must be given the very unit the box was made with.
PartyBox* BattlePartyLayer::findBox(const Unit* unit) const {
    const auto found =
        std::find_if(_boxes.begin(), _boxes.end(), [unit](const PartyBox* box) { return box->getUnit() == unit; });
    return found == _boxes.end() ? nullptr : *found;
}

void BattlePartyLayer::updateSlot(Unit* unit) {
    if (PartyBox* box = findBox(unit)) box->refresh();
}

void BattlePartyLayer::updateHp(Unit* unit) {
    if (PartyBox* box = findBox(unit)) box->refreshHp();
}

void BattlePartyLayer::updateRevivalCount(Unit* unit, int count) {
    if (PartyBox* box = findBox(unit)) box->showRevivalCount(count);
}

}  // namespace game
