/*
 * Shows the items in the cube as a grid of three by three with the seal count above, and moves
 * items in and out. Each move is confirmed in an alert, and putting an item in first takes a
 * request for its price. No reply to a move changes the grid directly: onMoved requests the list
 * again, and onList then replaces the items and redraws everything. Every step passes the item's
 * rNo along, so each reply can look the item up afresh.
 */
#include "market/DevilCubeLayer.h"

#include <algorithm>

#include "constants/Colours.h"
#include "core/Texts.h"
#include "inventory/QuickMenu.h"
#include "market/SealCount.h"
#include "network/GambleRequests.h"
#include "toolkit/Alert.h"
#include "toolkit/ItemIcon.h"
#include "toolkit/Layout.h"
#include "toolkit/RVKControlButton.h"
#include "toolkit/ShortMessages.h"

namespace game {
namespace {

constexpr int SIDE = 3;
constexpr size_t SLOTS = size_t{SIDE} * SIDE;
constexpr Size CUBE{132.5f, 133};
constexpr float FIRST_SLOT = 27.5f;
// The distance between slot centres: (132.5 - 55) / 2 = 38.75, which puts the columns at 27.5,
// 66.25 and 105.
constexpr float STEP = (CUBE.width - 2 * FIRST_SLOT) / (SIDE - 1);
constexpr float SEALS_Y = 45;  // below the frame's upper edge

}  // namespace

void DevilCubeLayer::build() {
    NinePatch* frame = makeFrame(text("0927"), HALF_WIDTH);
    _cube = addAt(frame, NinePatch::create("box_devil3.png", CUBE), {frame->getWidth() / 2, 0.52f * frame->getHeight()},
                  ANCHOR_CENTER, 2);
    Label* hint = makeParagraph(text("0930"), 7.5f, COLOR_IVORY, CUBE.width + 14);
    addAt(frame, hint, {frame->getWidth() / 2, 0.2f * frame->getHeight()}, ANCHOR_CENTER, 2);
    // Draws nine empty slots and a count of 0 until the list arrives. It needs _cube, so it comes
    // after the frame is filled.
    updateCube(0);
}

void DevilCubeLayer::ask() {
    request::getDevilCubeList();
}

// Rebuilds the slots from _items, so the items have to be replaced before this is called. The grid
// stops at nine slots however many items there are.
void DevilCubeLayer::updateCube(int64_t sealCount) {
    _cube->removeAllChildren();
    for (size_t slot = 0; slot < SLOTS; ++slot) {
        const auto column = static_cast<float>(slot % SIDE);
        const auto row = static_cast<float>(slot / SIDE);
        // Slots fill from the top left, row by row, while y grows upwards. Slot 5 has column 2 and
        // row 1, so it lands at x 105, y 66.75.
        addAt(_cube, makeSlot(slot), {FIRST_SLOT + column * STEP, CUBE.height - FIRST_SLOT - row * STEP});
    }

    // The count is replaced as a whole; on the first call there is none to remove.
    if (_seals) _seals->removeFromParent();
    _seals = addAt(getFrame(), makeSealCount(sealCount),
                   {getFrame()->getWidth() / 2, getFrame()->getHeight() - SEALS_Y}, ANCHOR_CENTER, 2);
}

Node* DevilCubeLayer::makeSlot(size_t slot) {
    // Slots past the last item get a tinted empty place that can't be clicked.
    if (slot >= _items.size()) {
        Sprite* empty = makeEmptyItemPlace();
        empty->setColor(COLOR_SALMON);
        return empty;
    }
    Item* item = _items[slot];
    RVKControlButton* button = makeButton(
        {.size = ITEM_ICON_SIZE, .onClick = [this, item](const RefPtr<Control>& self) { openMenu(item, self); }});
    addAt(button, makeItemIcon(*item, true, true), centreOf(button));
    return button;
}

// --- Out of the cube ---

void DevilCubeLayer::openMenu(Item* item, const Node* slot) {
    // The menu's action holds its own reference to the item, because a new list may replace _items
    // while the menu is open.
    QuickMenu::open(getFrame(), {.type = MENU_IN_DEVIL_CUBE,
                                 .item = item,
                                 .slot = getStageRect(slot),
                                 .infoType = ITEM_INFO_DEVIL_CUBE,
                                 .onAction = [this, item = RefPtr<Item>(item)](ItemAction action) {
                                     if (action == ItemAction::TakeOut) askToTakeOut(item);
                                 }});
}

void DevilCubeLayer::askToTakeOut(Item* item) {
    Alert::show({.message = text("0926"),
                 .label1 = text("0004"),
                 .label2 = text("0003"),
                 .onButton2 =
                     [this, rNo = item->getRNo()] {
                         // The request goes out only if startWaiting agrees. The same holds for
                         // the price and for putting an item in.
                         if (startWaiting(this, KEY_TAKEOUT_DEVIL_CUBE)) request::takeoutDevilCube(rNo);
                     },
                 .asker = this,
                 .item = item});
}

// --- Into the cube: the server names the price, and the player agrees ---

bool DevilCubeLayer::takeItem(Item* item) {
    if (!hasPlaceFor(*item)) {
        showError(text("0925"));
        return false;
    }
    if (!startWaiting(this, KEY_GET_PRICE_DEVIL_CUBE)) return false;
    request::getPriceDevilCube(item->getRNo());
    return true;
}

void DevilCubeLayer::onPrice(const ServerMessage& message) {
    // The item is looked up again, as it may have left the bag since the price was asked; then the
    // reply is dropped without a word.
    Item* item = findInBag(message.asked("rNo").asInt());
    if (!item) return;
    Alert::show({.message = text("0928", message["devilCubePrice"].asInt64()),
                 .label1 = text("0004"),
                 .label2 = text("0003"),
                 .onButton2 =
                     [this, rNo = item->getRNo()] {
                         if (startWaiting(this, KEY_REGISTER_DEVIL_CUBE)) request::registerDevilCube(rNo);
                     },
                 .asker = this,
                 .item = item});
}

// --- Replies ---

void DevilCubeLayer::onNetworkCallback(const ServerMessage& message) {
    static constexpr Reply<DevilCubeLayer> REPLIES[] = {
        {KEY_GET_DEVIL_CUBE_LIST, &DevilCubeLayer::onList},
        {KEY_GET_PRICE_DEVIL_CUBE, &DevilCubeLayer::onPrice},
        {KEY_REGISTER_DEVIL_CUBE, &DevilCubeLayer::onRegistered},
        {KEY_TAKEOUT_DEVIL_CUBE, &DevilCubeLayer::onTakenOut},
    };
    answer(this, REPLIES, message);
}

void DevilCubeLayer::onList(const ServerMessage& message) {
    _items = readRecords<Item>(message["itemList"]);
    updateCube(message["devil_cube"].asInt64());
}

void DevilCubeLayer::onRegistered(const ServerMessage& message) {
    onMoved(findInBag(message.asked("rNo").asInt()), "0929");
}

void DevilCubeLayer::onTakenOut(const ServerMessage& message) {
    // The item is still in _items here, because the list is requested again only in onMoved. That
    // is how its name and colour can be shown.
    const auto item = std::ranges::find(_items, message.asked("rNo").asInt(), &Item::getRNo);
    onMoved(item == _items.end() ? nullptr : item->get(), "0157");
}

// A null item skips the speech, but the list is still requested, so the grid follows the server
// either way.
void DevilCubeLayer::onMoved(const Item* item, const char* textKey) {
    if (item) showSpeech(item->getGradeColor(), item->getName(), text(textKey));
    request::getDevilCubeList();
}

}  // namespace game
