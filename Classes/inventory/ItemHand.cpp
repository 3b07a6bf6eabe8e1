/*
 * Carries one item from a slot to another slot or to the bag's taker. The finger's way is lift,
 * follow and drop, the menu's is choosePlaceFor and then putInto; both meet in putInto, which asks
 * the server and starts a timer. onMoved then changes the tables, while flyBack and letGo end the
 * attempt without changing them. The state lies in three pointers: no _item means empty, a _target
 * means that an answer is awaited, and an item with neither icon nor target is waiting for a tap.
 * All ways out go through release.
 */
#include "inventory/ItemHand.h"

#include <utility>

#include "core/Screens.h"
#include "core/SoundManager.h"
#include "core/Texts.h"
#include "engine/action/Action.h"
#include "engine/render/NinePatch.h"
#include "engine/render/Sprite.h"
#include "inventory/InvenLayer.h"
#include "inventory/ItemTableLayer.h"
#include "network/NetworkManager.h"
#include "network/ShopRequests.h"
#include "toolkit/Alert.h"
#include "toolkit/ItemIcon.h"
#include "toolkit/Layout.h"
#include "toolkit/ZOrders.h"

namespace game {
namespace {

constexpr Vec2 ABOVE_FINGER{0, 20};
// The server moves nothing to places beyond these.
constexpr int PLACES_IN_BAG = 28;
constexpr int PLACES_IN_STORAGE = 20;  // of each page

constexpr float LIFT_SECONDS = 0.2f;
constexpr float FLY_SECONDS = 0.3f;
constexpr const char* PATIENCE = "patience";

// Growing or shrinking to full size takes LIFT_SECONDS whatever the time for the way, so a move of
// 0.1 seconds is still scaling when it arrives.
Action* glideTo(Vec2 place, float seconds) {
    return action::together(
        {action::ease(Ease::ExponentialInOut, action::moveTo(seconds, place)), action::scaleTo(LIFT_SECONDS, 1)});
}

// Breathes around the place that would take the item.
Node* makeLight(Size place) {
    constexpr float SECONDS = 0.4f;
    constexpr float GLOW = 8;
    NinePatch* light = NinePatch::create("item_selected.png", {place.width + GLOW, place.height + GLOW});
    light->runAction(
        action::repeatForever(action::sequence({action::fadeTo(SECONDS, 90), action::fadeTo(SECONDS, 255)})));
    return light;
}

}  // namespace

// Icon and light hang on the root screen and not on the bag, so they would stay visible if the
// hand did not remove them.
ItemHand::~ItemHand() {
    if (_icon) _icon->removeFromParent();
    if (_light) _light->removeFromParent();
}

void ItemHand::take(ItemTableLayer* from, Item* item, int count) {
    _from = from;
    _item = item;
    _count = count;
    // Comes last, because lighting the places reads _item.
    lightPlaces(true);
}

// Empties the hand and returns the icon.
RefPtr<Node> ItemHand::release() {
    // A timer left running would send back whatever the hand holds next.
    _bag.unschedule(PATIENCE);
    _item = nullptr;
    lightPlaces(false);
    _from = _target = nullptr;
    // The caller now owns this reference, so the icon can go on flying while the hand is already
    // empty.
    return std::exchange(_icon, nullptr);
}

void ItemHand::lightPlaces(bool lit) {
    // Any old light goes first, so that repeated calls don't pile up lights.
    if (_light) std::exchange(_light, nullptr)->removeFromParent();
    for (ItemTableLayer* table : _bag.getTables()) table->setShowsPlaces(lit);
    ItemTaker* taker = _bag.getTaker();
    // The order matters: release calls this with lit false and _item already null, and the test of
    // lit keeps it from being read.
    const bool isWanted = lit && taker && taker->hasPlaceFor(*_item);
    // The taker hears of the item before it is asked for its drop area. A taker without an area
    // gets no light.
    if (isWanted) taker->onItemLifted(*_item);
    const Node* area = isWanted ? taker->getDropArea() : nullptr;
    Screen* root = screens().getRoot();
    if (!area || !root) return;
    const Rect place = getStageRect(area);
    _light = addAt(root, makeLight(place.size), centreOf(place), ANCHOR_CENTER, Z_LOADING - 1);
}

// --- By finger ---

void ItemHand::lift(ItemTableLayer* from, int slot, Vec2 finger) {
    Screen* root = screens().getRoot();
    // What lies beside a part that is taken is a copy, made anew with the table.
    const RefPtr<Item> item = from->getShownItem(slot);
    // A hand that still waits for the server counts as full, so a second item can't be lifted
    // meanwhile.
    if (!root || !item || !isEmpty()) return;
    SoundManager::playSound(CHANNEL_EFFECT, "fx_button03.mp3");
    // Remembered as the place that flyBack returns to.
    _start = centreOf(from->getSlotRect(slot));
    Sprite* icon = Sprite::create("item_selected.png");
    addAt(icon, makeItemIcon(*item, true, true), centreOf(icon));
    icon->setScale(1.5f);
    icon->runAction(action::ease(Ease::ExponentialInOut, action::scaleTo(LIFT_SECONDS, 1.25f)));
    _icon = addAt(root, icon, finger + ABOVE_FINGER, ANCHOR_CENTER, Z_LOADING);
    from->hideLifted(item->getRNo());
    take(from, item, item->getCount());
}

void ItemHand::follow(Vec2 finger) {
    if (_icon) _icon->setPosition(finger + ABOVE_FINGER);
}

void ItemHand::drop(Vec2 finger) {
    if (!_icon) return;
    SoundManager::playSound(CHANNEL_EFFECT, "fx_button01.mp3");
    // What counts is where the icon is seen, 20 above the finger, and not the finger itself.
    const Vec2 point = finger + ABOVE_FINGER;
    for (ItemTableLayer* table : _bag.getTables()) {
        const int slot = table->findSlot(point);
        if (slot < 0) continue;
        putInto(table, slot);
        return;
    }
    // A reference of its own keeps the item alive even if the hand is emptied during the call.
    const RefPtr<Item> item = _item;
    if (_bag.handOver(item, &point)) {
        letGo();
    } else {
        flyBack();
    }
}

void ItemHand::flyBack() {
    // An item chosen by menu has no icon to fly, so it returns at once.
    if (!_icon) {
        letGo();
        return;
    }
    // The slot stays empty until the item is there.
    const auto arrive = [from = _from, rNo = _item->getRNo()] { from->showLifted(rNo); };
    // The slot's table and the item's number were copied beforehand, since release clears both
    // members. The hand can take another item during the flight.
    release()->runAction(action::sequence({glideTo(_start, FLY_SECONDS), action::call(arrive), action::removeSelf()}));
}

void ItemHand::letGo() {
    if (!_item) return;
    // Must come before release, which forgets the table.
    _from->showLifted(_item->getRNo());
    if (const RefPtr<Node> icon = release()) icon->removeFromParent();
}

// --- By menu, and what both come to ---

void ItemHand::choosePlaceFor(ItemTableLayer* from, Item* item, int count) {
    if (isEmpty()) take(from, item, count);
}

// Needs an item in the hand. Slot is the index in the table, while slotNo is the number that the
// item and the server use.
void ItemHand::putInto(ItemTableLayer* target, int slot) {
    const int slotNo = target->getItems().getSlotNo(slot);
    const bool isMove = target != _from || slotNo != _item->getSlotNo();
    // Indices start at 0, so in the bag 27 is the last one allowed and 28 is refused.
    const bool isOutOfReach = slot >= (target == _bag.getItemTable() ? PLACES_IN_BAG : PLACES_IN_STORAGE);
    if (isMove && isOutOfReach) showMessage(&_bag, text("0146"), [&bag = _bag] { bag.reloadTables(); });
    // The busy test comes last and is thus asked just for a real move within reach. Putting an
    // item back into its own slot sends nothing.
    if (!isMove || isOutOfReach || refusesWhileBusy()) {
        flyBack();
        return;
    }
    // From here on isMoving is true, and awaits can match an answer.
    _target = target;
    _targetSlotNo = slotNo;
    lightPlaces(false);
    if (_icon) _icon->runAction(glideTo(centreOf(target->getSlotRect(slot)), 0.1f));
    sendMove();
    _bag.scheduleOnce(PATIENCE, NetworkManager::REPLY_TIMEOUT, [this](float) { flyBack(); });
}

void ItemHand::sendMove() const {
    const bool isIntoBag = _target == _bag.getItemTable();
    const int pageSize = _target->getItems().getCount();
    request::moveItem(isIntoBag ? KEY_INVEN_MOVE_ITEM : KEY_STORAGE_MOVE_ITEM,
                      {.rNo = _item->getRNo(),
                       .itemCNo = _item->getCharacterNo(),
                       .slotNo = _item->getSlotNo(),
                       .count = _count,
                       .targetSlotNo = isIntoBag ? _targetSlotNo : (_targetSlotNo - 1) % pageSize + 1,
                       .storageNo = _bag.getStorageNo()});
}

bool ItemHand::awaits(const ServerMessage& message) const {
    // isMoving goes first, as there may be no item to compare with.
    return isMoving() && message.mayAnswer("rNo", _item->getRNo());
}

bool ItemHand::onMoved(int partNo) {
    // The tables are changed before letGo, which clears the item and both tables.
    const bool isKnown = _from->getItems().move(_item->getRNo(), _count, _target->getItems(), _targetSlotNo, partNo);
    letGo();
    return isKnown;
}

}  // namespace game
