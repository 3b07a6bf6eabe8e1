/*
 * Draws the slots as a scrolling grid, four to a row, and turns touches on it into menus and
 * drags. `refresh` leaves out what lies on a work screen, and the cells are built from the rest,
 * so a new open count or new taken items show only after it. A touch on an item starts a timer; if
 * the list has not scrolled by then, the hand gets the item and follows the touch until a drop, a
 * tap or a flight back. Without a hand only taps work.
 */
#include "inventory/ItemTableLayer.h"

#include <cmath>
#include <utility>

#include "constants/Colours.h"
#include "core/SoundManager.h"
#include "core/Texts.h"
#include "engine/action/Action.h"
#include "engine/render/NinePatch.h"
#include "engine/render/Sprite.h"
#include "inventory/ItemHand.h"
#include "toolkit/ItemIcon.h"
#include "toolkit/Labels.h"
#include "toolkit/Layout.h"
#include "toolkit/RVKControlButton.h"

namespace game {
namespace {

constexpr int COLUMNS = 4;
constexpr float STEP = ITEM_ICON_SIZE.width + 2;
constexpr Size ROW{ItemTableLayer::SIZE.width, 40};
constexpr float LEFT = 2;
// Sits on the marker inside a slot's picture, below the row's own children, so `findSlot` does not
// take it for slot 100.
constexpr int TAG_SELECTED = 100;

constexpr const char* PRESS = "press";
constexpr float PRESS_STEP = 0.05f;
// Two steps of 0.05 reach it, so the item is lifted on the second tick at the earliest.
constexpr float LONG_PRESS = 0.1f;
// A finger that has hardly moved meant to tap, however long it rested.
constexpr float TAP_REACH = 8;

float distance(Vec2 one, Vec2 other) {
    return std::hypot(one.x - other.x, one.y - other.y);
}

}  // namespace

// `openMenu` finds the panel as the parent of this layer's parent, so the box has to stay the one
// node between them.
ItemTableLayer* ItemTableLayer::addTo(Node* panel, ItemTableOptions options) {
    constexpr float MARGIN = 12;
    constexpr float BOTTOM = 15;
    constexpr float HEIGHT = 212;
    const bool isBag = options.look == ItemTableLook::Bag;
    const Size size{panel->getWidth() - 2 * MARGIN, HEIGHT};
    NinePatch* box = NinePatch::create(isBag ? "popup_box2.png" : "popup_box.png", size);
    addAt(panel, box, {MARGIN, BOTTOM}, ANCHOR_BOTTOM_LEFT);
    addAt(box, NinePatch::create(isBag ? "popup_box_frame2.png" : "popup_box_frame.png", size), {}, ANCHOR_BOTTOM_LEFT);
    return addAt(box, make<ItemTableLayer>(std::move(options)), centreOf(box), ANCHOR_CENTER);
}

bool ItemTableLayer::init(ItemTableOptions options) {
    _options = std::move(options);
    setContentSize(SIZE);
    _table = RVKTableView::create(this, SIZE);
    addChild(_table);
    return Node::init();
}

void ItemTableLayer::onExit() {
    tableOnTouchCancelled(nullptr);
    Node::onExit();
}

// --- What it shows ---

void ItemTableLayer::setItems(ItemSlots items) {
    _items = std::move(items);
    refresh();
}

void ItemTableLayer::refresh() {
    _shown = _items.without(_taken);
    // A storage of 20 slots takes 5 * 40 = 200 of the 204 and does not bounce; 24 slots take 240
    // and do.
    const bool fits = ROW.height * static_cast<float>(numberOfCellsInTableView(_table)) <= SIZE.height;
    _table->setBounceable(_options.look != ItemTableLook::Storage || !fits);
    _table->reloadData(true);
}

int ItemTableLayer::getOpenCount() const {
    return isBag() ? _openCount : _items.getCount();
}

void ItemTableLayer::hideLifted(int rNo) {
    _liftedRNo = rNo;
    refresh();
}

// Does nothing when another item has been lifted since, so a late call cannot uncover that one.
void ItemTableLayer::showLifted(int rNo) {
    if (_liftedRNo == rNo) hideLifted(0);
}

void ItemTableLayer::setShowsPlaces(bool shows) {
    _showsPlaces = shows;
    refresh();
}

int ItemTableLayer::numberOfCellsInTableView(TableView*) {
    return (_items.getCount() + COLUMNS - 1) / COLUMNS;
}

Size ItemTableLayer::tableCellSizeForIndex(TableView*, int) {
    return ROW;
}

TableViewCell* ItemTableLayer::tableCellAtIndex(TableView*, int index) {
    TableViewCell* row = TableViewCell::create();
    row->setContentSize(ROW);
    const int first = index * COLUMNS;
    // With 20 slots open, row 5 starts at slot 20 and becomes the closed row with the button; the
    // rows after it are plain.
    if (!isOpen(first)) {
        addAt(row, makeClosedRow(first == getOpenCount()), {LEFT, ROW.height - ITEM_ICON_SIZE.height},
              ANCHOR_BOTTOM_LEFT);
        return row;
    }
    for (int column = 0; column < COLUMNS && first + column < _items.getCount(); ++column) {
        if (!isOpen(first + column)) continue;
        Node* slot =
            addAt(row, makeSlot(first + column),
                  {LEFT + STEP * static_cast<float>(column), ROW.height - ITEM_ICON_SIZE.height}, ANCHOR_BOTTOM_LEFT);
        // `findSlot` and `getSlotRect` find a slot by this tag.
        slot->setTag(first + column);
    }
    return row;
}

Node* ItemTableLayer::makeSlot(int slot) const {
    const Item* item = _shown.at(slot);
    // 0 stands for nothing lifted, so an item numbered 0 is not hidden by it.
    if (item && item->getRNo() == _liftedRNo && _liftedRNo != 0) item = nullptr;
    const bool isForSale = _options.look == ItemTableLook::Shop || _options.look == ItemTableLook::Gamble;
    Node* picture = item      ? makeItemIcon(*item, _options.look != ItemTableLook::Gamble, !isForSale)
                    : isBag() ? makeEmptyBagPlace()
                              : makeEmptyItemPlace();
    if (isBag() && !item) {
        Label* number = makeLabel(std::to_string(slot + 1), 10, COLOR_TAUPE, {}, FONT_NUMBER);
        number->setOpacity(100);
        addAt(picture, number, centreOf(picture));
    }
    if (!item && _showsPlaces) {
        Sprite* light = Sprite::create("item_cover.png");
        light->setOpacity(0);
        light->runAction(action::repeatForever(action::sequence({action::fadeTo(0.4f, 70), action::fadeTo(0.4f, 0)})));
        addAt(picture, light, centreOf(picture));
    }
    if (slot == _selected) {
        Sprite* marker = addAt(picture, Sprite::create("item_selected.png"), centreOf(picture));
        marker->setTag(TAG_SELECTED);
    }
    return picture;
}

Node* ItemTableLayer::makeClosedRow(bool isFirst) const {
    constexpr Size SIZE{150, 36};
    Node* row = isFirst ? static_cast<Node*>(
                              makeButton({.picture = "list_bg8.png", .size = SIZE, .onClick = _options.onClickUnlock}))
                        : NinePatch::create("list_bg8.png", SIZE);
    Sprite* lock = Sprite::create(isFirst ? "lock1.png" : "lock3.png");
    lock->setScale(0.73f);
    addAt(row, lock, {0.15f * SIZE.width, SIZE.height / 2});
    addAt(row, makeLabel(text(isFirst ? "0027" : "0028"), isFirst ? 8 : 7, isFirst ? COLOR_SILVER : COLOR_GREY),
          {0.55f * SIZE.width, SIZE.height / 2});
    return row;
}

int ItemTableLayer::findSlot(Vec2 stagePoint) const {
    // A row scrolled half out still has its full area, so a point outside the table is turned away
    // first.
    if (!_table->containsStagePoint(stagePoint)) return -1;
    for (const auto& row : _table->getVisibleCells())
        for (const auto& slot : row->getChildren())
            if (slot->getTag() >= 0 && slot->containsStagePoint(stagePoint)) return slot->getTag();
    return -1;
}

Rect ItemTableLayer::getSlotRect(int slot) const {
    // A row that has no cell at the moment gives an empty rectangle.
    const TableViewCell* row = _table->cellAtIndex(slot / COLUMNS);
    const Node* picture = row ? row->findChild(slot) : nullptr;
    return picture ? getStageRect(picture) : Rect{};
}

// Reloading builds the slots anew, so no slot node should be kept across this call.
void ItemTableLayer::select(int slot) {
    if (slot == _selected) return;
    _selected = slot;
    refresh();
}

// --- A tap ---

void ItemTableLayer::tableCellTouched(TableView*, TableViewCell* cell, Vec2 point) {
    // While dragging, `tableOnTouchEnded` decides whether the touch was a tap.
    if (!_isDragging) touchSlot(findSlot(cell->convertToStageSpace(point)));
}

// While the hand waits for a place, a touch outside the slots is ignored and no menu opens.
void ItemTableLayer::touchSlot(int slot) {
    ItemHand* hand = getHand();
    if (hand && hand->isChoosing()) {
        if (slot >= 0) hand->putInto(this, slot);
    } else if (_shown.at(slot)) {
        openMenu(slot);
    }
}

void ItemTableLayer::openMenu(int slot) {
    SoundManager::playSound(CHANNEL_EFFECT, "fx_button01.mp3");
    Node* panel = getParent()->getParent();
    // The action callback holds it too, so the item outlives a change of the slots while the menu
    // is open.
    const RefPtr<Item> item = _shown.at(slot);
    // Comes before `getSlotRect`, because it rebuilds the cells.
    select(slot);
    // `chooseMenu` and `onAction` are called unchecked, so a table whose items can be tapped needs
    // both.
    QuickMenu::open(panel, {.type = _options.chooseMenu(*item),
                            .item = item,
                            .slot = getSlotRect(slot),
                            .infoType = _options.infoType,
                            .onAction = [this, item](ItemAction action) { _options.onAction(action, item); },
                            .onClose = [this] { select(-1); }});
}

// --- A long press ---

void ItemTableLayer::tableOnTouchBegan(Touch* touch, TableViewCell*) {
    ItemHand* hand = getHand();
    if (hand && hand->isEmpty() && _shown.at(findSlot(touch->getLocation()))) waitForLongPress(touch);
}

// Whoever scrolls does not lift.
void ItemTableLayer::waitForLongPress(Touch* touch) {
    schedule(PRESS, PRESS_STEP,
             [this, touch = RefPtr<Touch>(touch), start = _table->getContentOffset(), seconds = 0.0f](float) mutable {
                 seconds += PRESS_STEP;
                 // A scrolled list keeps the timer waiting without lifting; the end of the touch
                 // stops it.
                 if (seconds < LONG_PRESS || _table->getContentOffset() != start) return;
                 const RefPtr<Touch> held = touch;
                 unschedule(PRESS);
                 lift(held);
             });
}

void ItemTableLayer::lift(Touch* touch) {
    // Looked up again, as the list may have been reloaded since the touch began.
    const int slot = findSlot(touch->getLocation());
    ItemHand* hand = getHand();
    if (!hand || !_shown.at(slot)) return;
    _isDragging = true;
    hand->lift(this, slot, touch->getLocation());
}

void ItemTableLayer::tableOnTouchMoved(Touch* touch) {
    ItemHand* hand = getHand();
    if (_isDragging && hand) hand->follow(touch->getLocation());
}

void ItemTableLayer::tableOnTouchEnded(Touch* touch) {
    unschedule(PRESS);
    ItemHand* hand = getHand();
    // The exchange comes first, so the flag is cleared even without a hand.
    if (!std::exchange(_isDragging, false) || !hand) return;
    // From (50, 60) to (53, 64) is 5 and counts as a tap; to (56, 68) is 10 and drops the item.
    if (distance(touch->getLocation(), touch->getStartLocation()) > TAP_REACH) {
        hand->drop(touch->getLocation());
    } else {
        hand->letGo();
        touchSlot(findSlot(touch->getLocation()));
    }
}

// `onExit` passes null, so the touch must not be read here.
void ItemTableLayer::tableOnTouchCancelled(Touch*) {
    unschedule(PRESS);
    if (std::exchange(_isDragging, false) && getHand()) getHand()->flyBack();
}

}  // namespace game
