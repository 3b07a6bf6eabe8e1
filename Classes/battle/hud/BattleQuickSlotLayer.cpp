/*
 * Shows five fixed item slots on a sliding strip and guards their use. A click that passes the
 * checks locks all slots for a moment and hands the item to the owner; beginCoolTime lifts the
 * lock and records the rests in the battle data under the slot numbers. updateCoolTime only reads
 * them back for the buttons, so the battle data is the one place where rests are kept.
 */
#include "battle/hud/BattleQuickSlotLayer.h"

#include <algorithm>

#include "battle/hud/BattleButton.h"
#include "battle/hud/Refusal.h"
#include "battle/unit/BattleManager.h"
#include "battle/unit/Hero.h"
#include "engine/action/Action.h"
#include "toolkit/ItemIcon.h"
#include "toolkit/Layout.h"

namespace game {
namespace {

// The same number as the last entry of SLOTS; the two must agree.
constexpr int RUNE_SLOT = -9;
constexpr Size TOGGLE_SIZE{27, 27};
constexpr Size STRIP_SIZE{224, TOGGLE_SIZE.height + 4};
constexpr float SLIDE_TIME = 0.2f;
enum ZOrder { Z_STRIP = 1, Z_TOGGLE = 2 };

// Until the server has answered, or has not.
constexpr const char* USE = "use";
constexpr float USE_TIME = 0.9f;

const std::vector<RefPtr<Item>>& getItems() {
    // Lets the function return a reference even when there is no hero.
    static const std::vector<RefPtr<Item>> nothing;
    const Hero* me = myHero();
    return me ? me->getCharacter()->getItemList() : nothing;
}

Item* findItem(int slotNo) {
    const auto& items = getItems();
    const auto found = std::find_if(items.begin(), items.end(),
                                    [slotNo](const RefPtr<Item>& item) { return item->getSlotNo() == slotNo; });
    return found == items.end() ? nullptr : found->get();
}

Item* makePlaceholder(int slotNo) {
    Item* item = Item::create();
    item->setType(slotNo == RUNE_SLOT ? "EQUIP" : "USE");
    if (slotNo == RUNE_SLOT) item->setPart("RUNE");
    item->setStandIn(true);
    item->setSlotNo(slotNo);
    return item;
}

void showItem(BattleButton* button, const Item* item) {
    // Capturing the bare pointer is enough, because setIcon calls the function before it returns
    // and doesn't keep it.
    button->setIcon([item] { return makeStretchableItemIcon(*item, true, item->getSlotNo() == RUNE_SLOT); });
}

// -1 stands for no group, so two different items without one never match.
bool doTheSame(const Item& a, const Item& b) {
    const int group = a.getDesc()["buffGroup"].asInt(-1);
    return &a == &b || (group != -1 && group == b.getDesc()["buffGroup"].asInt(-1));
}

double getCoolTime(const Item& item) {
    return item.getPart() == "RUNE" ? item.getBaseAbility() : item.getDesc()["coolTime"].asInt();
}

}  // namespace

bool BattleQuickSlotLayer::init(Options options) {
    _options = std::move(options);
    makeToggle();
    _strip = ColorLayer::create({BLACK, 100}, STRIP_SIZE);
    addAt(this, _strip, {-STRIP_SIZE.width, 0.5f}, ANCHOR_BOTTOM_LEFT, Z_STRIP);
    for (size_t place = 0; place < SLOTS.size(); ++place) addSlot(place);
    // The buttons must exist by now, since this call enables and disables them. It turns _isOn
    // from false to true, so the strip starts folded and slides out.
    updateAnimation();
    return Layer::init();
}

void BattleQuickSlotLayer::makeToggle() {
    _toggle = makeButton({.size = TOGGLE_SIZE, .onClick = [this] { updateAnimation(); }});
    addAt(this, _toggle, {TOGGLE_SIZE.width / 2 - 5, TOGGLE_SIZE.height / 2 + 2.5f}, ANCHOR_CENTER, Z_TOGGLE);
}

void BattleQuickSlotLayer::addSlot(size_t place) {
    const int slotNo = SLOTS[place];
    // The handlers keep the slot number and look the item up when touched, so they follow whatever
    // lies in the slot by then.
    BattleButton* button = BattleButton::create({.onClick = [this, slotNo] { onClick(slotNo); },
                                                 .onHold =
                                                     [this, slotNo](Vec2 at) {
                                                         if (Item* item = findItem(slotNo))
                                                             _options.beginLongTouch(item, at);
                                                     },
                                                 .onRelease = [this] { _options.endLongTouch(); }});
    const Item* item = findItem(slotNo);
    showItem(button, item && item->getCount() != 0 ? item : makePlaceholder(slotNo));
    const float runeGap = slotNo == RUNE_SLOT ? 7 : 0;
    const float x = 48 + static_cast<float>(place) * (ITEM_ICON_SIZE.width + 1.5f) + runeGap;
    addAt(_strip, button, {x, STRIP_SIZE.height / 2});
    _buttons[place] = button;
}

void BattleQuickSlotLayer::updateAnimation() {
    _isOn = !_isOn;
    _toggle->setPicture(ControlState::Normal, _isOn ? "btn_quickslot2.png" : "btn_quickslot1.png");
    // No slot can be used while the strip moves; the call at the end enables them only if it has
    // unfolded.
    setSlotsEnabled(false);
    _strip->stopAllActions();
    const float end = _isOn ? 0 : -STRIP_SIZE.width;
    // Turned back halfway, at 112 of 224, the strip needs 0.1 seconds instead of 0.2.
    const float seconds = std::abs(_strip->getPositionX() - end) / STRIP_SIZE.width * SLIDE_TIME;
    _strip->runAction(action::sequence(
        {action::moveTo(seconds, {end, _strip->getPositionY()}), action::call([this] { setSlotsEnabled(_isOn); })}));
}

void BattleQuickSlotLayer::setSlotsEnabled(bool enabled) {
    for (BattleButton* button : _buttons) button->setEnabled(enabled);
}

void BattleQuickSlotLayer::onClick(int slotNo) {
    const Hero* me = myHero();
    if (isScheduled(USE) || !me || me->isDead()) return;
    // A resting slot is the one case the player is told about; the other refusals are silent.
    if (battleData()->findCoolTime(std::to_string(slotNo))) {
        showBattleRefusal("0602");
        return;
    }
    Item* item = findItem(slotNo);
    if (!item || item->getCount() < 1) return;
    // The callback is empty: that it is scheduled is the lock, which onClick tests above. It opens
    // by itself after 0.9 seconds if beginCoolTime doesn't come.
    scheduleOnce(USE, USE_TIME, [](float) {});
    _options.onClickQuickSlot(item);
}

void BattleQuickSlotLayer::beginCoolTime(int slotNo) {
    // Done before the lookup, so the lock goes even if the item is no longer there.
    unschedule(USE);
    const Item* used = findItem(slotNo);
    if (!used) return;
    // The used item is met in this loop like the others. If slots -100 and -102 share a buffGroup,
    // using one puts both to rest, each for its own time.
    for (const auto& item : getItems()) {
        const bool isAtHand = std::find(SLOTS.begin(), SLOTS.end(), item->getSlotNo()) != SLOTS.end();
        if (!isAtHand || item->getCount() < 1 || !doTheSame(*item, *used)) continue;
        const double seconds = getCoolTime(*item);
        battleData()->addCoolTime(
            {.key = std::to_string(item->getSlotNo()), .coolTime = seconds, .wholeTime = seconds});
    }
}

void BattleQuickSlotLayer::updateCoolTime() {
    if (!battleData()) return;
    // A slot that isn't resting gets null, which clears its cover.
    for (size_t place = 0; place < SLOTS.size(); ++place)
        _buttons[place]->showCoolTime(battleData()->findCoolTime(std::to_string(SLOTS[place])));
}

void BattleQuickSlotLayer::refreshItem(Item* item) {
    const auto slot = std::find(SLOTS.begin(), SLOTS.end(), item->getSlotNo());
    if (slot == SLOTS.end()) return;
    BattleButton* button = _buttons[static_cast<size_t>(slot - SLOTS.begin())];
    // A rune keeps its icon whatever its count, while other items give way to a placeholder at
    // zero.
    const bool isLeft = item->getCount() > 0 || item->getSlotNo() == RUNE_SLOT;
    showItem(button, isLeft ? item : makePlaceholder(item->getSlotNo()));
    // Lasts until the strip is next unfolded, which enables all buttons; onClick still turns away
    // a count below 1.
    if (!isLeft) button->setEnabled(false);
}

}  // namespace game
