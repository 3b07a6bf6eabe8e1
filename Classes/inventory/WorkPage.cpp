/*
 * Keeps the item being worked on and rebuilds the page around it. `setItem` stores the item with
 * its materials and calls `redraw`, which replaces the content node and lets the derived page's
 * `draw` fill it through the row, arrow and button helpers. The work runs through `openOutcome`,
 * then `finish` or `onWorkRefused`, and `onOutcomeClosed`. These share `_isSpent`: once it is set,
 * `getItem` gives null, while `_item` is held until `onBagChanged` puts it back.
 */
#include "inventory/WorkPage.h"

#include <algorithm>
#include <utility>

#include "constants/Colours.h"
#include "core/Texts.h"
#include "engine/action/Action.h"
#include "engine/text/BitmapLabel.h"
#include "inventory/InvenLayer.h"
#include "inventory/ItemInfoPopup.h"
#include "inventory/ItemPlate.h"
#include "inventory/ItemRow.h"
#include "toolkit/Alert.h"
#include "toolkit/ItemButton.h"
#include "toolkit/ItemIcon.h"
#include "toolkit/Layout.h"
#include "toolkit/ShortMessages.h"

namespace game {
namespace {

// Shares of the content's height, counted from the bottom: the arrow at 0.53 lies between `ITEM_Y`
// at 0.76 and `PREVIEW_Y` at 0.3.
constexpr float ARROW_Y = 0.53f;
constexpr float START_Y = 0.155f;
constexpr Size START{69, 27};
constexpr Size SWITCH{40, 18};

constexpr const char* FILLED = "list_bg3.png";
constexpr const char* EMPTY = "list_bg4.png";
constexpr float PLACE_Y = 0.41f;  // of the arrow's height

// Shares of the arrow's width, with one list for each count from one to four: two items stand at
// 0.35 and 0.65.
constexpr ItemRowPlaces MATERIALS{{{0.5f}, {0.35f, 0.65f}, {0.28f, 0.5f, 0.72f}, {0.14f, 0.38f, 0.62f, 0.86f}}};
constexpr ItemRowPlaces CANDIDATES{{{0.5f}, {0.35f, 0.65f}, {0.25f, 0.5f, 0.75f}, {0.16f, 0.387f, 0.615f, 0.84f}}};

Node* makeTurningLight() {
    Sprite* light = Sprite::create("bg_light.png");
    light->setScale(0.7f);
    light->runAction(action::repeatForever(action::rotateBy(25, 180)));
    return light;
}

}  // namespace

Node* describeAbility(const Item& item) {
    return makeLabel(item.getBaseAbilityKind() + " " + std::to_string(item.getBaseAbility()), 9, COLOR_IVORY);
}

bool WorkPage::refuse(const std::string& reason) {
    showError(reason);
    return false;
}

// --- What lies here ---

void WorkPage::build() {
    makeFrame(getTitle(), HALF_WIDTH);
    redraw();
}

std::string WorkPage::getTitle() const {
    return text("0015");
}

void WorkPage::redraw() {
    // Before `build` there is no frame to fill. An item set that early is still stored, and the
    // redraw in `build` shows it.
    if (!getFrame()) return;
    if (_content) _content->removeFromParent();
    _content = Node::create();
    // The helpers place by shares of this size, so it has to be set before `draw` runs.
    _content->setContentSize(getFrame()->getContentSize());
    addAt(getFrame(), _content, {}, ANCHOR_BOTTOM_LEFT);
    draw();
    refreshBag();
}

std::vector<TakenItem> WorkPage::getTakenItems() const {
    // Asks `_item` and not `getItem`, so a spent item and its materials are still reported until
    // `putBack`.
    if (!_item) return {};
    std::vector<TakenItem> taken{{.rNo = _item->getRNo()}};
    for (const auto& material : _materials)
        taken.push_back({.name = material->getName(), .count = material->getCount()});
    return taken;
}

// While an outcome is open the item stays, even if it is spent or gone from the bag. Without one,
// a spent or vanished item is put back, and otherwise a redraw brings the counts up to date.
void WorkPage::onBagChanged() {
    // What was made may still be tried once more.
    if (_item && !_outcome && (_isSpent || !findInBag(_item->getRNo()))) {
        putBack();
    } else {
        redraw();
    }
}

void WorkPage::setItem(Item* item, std::vector<RefPtr<Item>> materials) {
    closeQuestion();
    // Has to be cleared before `redraw`, because `draw` asks `getItem`, which hides a spent item.
    _isSpent = false;
    _item = item;
    _materials = std::move(materials);
    redraw();
}

void WorkPage::putBack() {
    // The default argument empties the materials too.
    setItem(nullptr);
}

bool WorkPage::hasMaterials() const {
    // An empty list gives true, so work that needs no materials counts as ready.
    return std::ranges::all_of(_materials,
                               [this](const auto& material) { return countInBag(*material) >= material->getCount(); });
}

// --- Rows ---

Node* WorkPage::placeRow(float y, Node* row) {
    return addAt(_content, row, {_content->getWidth() / 2, _content->getHeight() * y});
}

Node* WorkPage::addRow(float y, Node* icon, const std::vector<Node*>& lines) {
    return placeRow(y, ItemPlate::makePlate(FILLED, icon, lines));
}

Node* WorkPage::addItem(const std::string& prompt, const std::vector<Node*>& lines, const char* picture) {
    ItemPlate* plate =
        ItemPlate::create({.prompt = prompt, .slotPicture = picture, .onTakeOut = [this] { putBack(); }});
    placeRow(ITEM_Y, plate);
    // Null after `finish` as well, so the plate shows its prompt again although `_item` is still
    // held.
    if (!getItem()) return plate;
    std::vector<Node*> all{makeLabel(getItem()->getName(), 9)};
    all.insert(all.end(), lines.begin(), lines.end());
    return plate->show(getItem(), all);
}

Node* WorkPage::addPreview(const Item& item, const std::string& title, const std::vector<Node*>& lines) {
    Node* place = Node::create();
    place->setContentSize(ITEM_ICON_SIZE);
    // Added before the icon so that the light lies behind it.
    addAt(place, makeTurningLight(), centreOf(place));
    addAt(place, makeItemIcon(item, false, true), centreOf(place));
    std::vector<Node*> all{makeLabel(title, 9)};
    all.insert(all.end(), lines.begin(), lines.end());
    addRow(PREVIEW_Y, place, all);
    return place;
}

Node* WorkPage::addEmptyPreview() {
    Node* slot = makeEmptyItemFrame();
    slot->setOpacity(100);
    return placeRow(PREVIEW_Y, ItemPlate::makePlate(EMPTY, slot, {}));
}

void WorkPage::addCandidates(const std::vector<RefPtr<Item>>& items, void (*showDetails)(Item* item)) {
    Node* row = addRow(PREVIEW_Y, nullptr, {});
    // The buttons are children of the plate, so their places count from its corner: of two items,
    // the first stands at 0.35 of the plate's width.
    for (size_t i = 0; i < items.size(); ++i)
        addAt(row, makeItemButton(items[i], false, showDetails),
              {ItemPlate::SIZE.width * getItemPlace(CANDIDATES, i, items.size()), ItemPlate::SIZE.height / 2});
}

void WorkPage::addSecret() {
    Node* row = placeRow(PREVIEW_Y, ItemPlate::makePlate(EMPTY, nullptr, {}));
    Node* slot = addAt(row, makeEmptyItemFrame(), centreOf(row));
    slot->setOpacity(100);
    addAt(slot, Sprite::create("gamble_qmark.png"), centreOf(slot), ANCHOR_CENTER, 3)->setOpacity(100);
}

// --- The arrow ---

Node* WorkPage::addArrow(const char* picture, const std::string& caption) {
    Node* arrow = addAt(_content, Sprite::create(picture), {_content->getWidth() / 2, _content->getHeight() * ARROW_Y});
    if (!caption.empty()) addAt(arrow, makeLabel(caption, 9), {arrow->getWidth() / 2, arrow->getHeight() * 0.55f});
    return arrow;
}

void WorkPage::addPlace(Node* arrow, float x, const char* picture, const std::string& caption) {
    const Vec2 place{arrow->getWidth() * x, arrow->getHeight() * PLACE_Y};
    addAt(arrow, ItemPlate::makeSlot(picture), place, ANCHOR_BOTTOM);
    addAt(arrow, makeLabel(caption, 8), place - Vec2{0, 6});
}

void WorkPage::addMaterials(Item* first, const std::string& caption) {
    Node* arrow = addArrow("arrow2.png");
    // The whole arrow turns red as soon as one material falls short; the counts below tell which.
    if (!hasMaterials()) arrow->setColor({255, 0, 0});
    std::vector<RefPtr<Item>> items = _materials;
    // `first` takes a place of its own, so three materials beside it already use the list for
    // four.
    if (first) items.insert(items.begin(), first);
    for (size_t i = 0; i < items.size(); ++i) {
        const Vec2 place{arrow->getWidth() * getItemPlace(MATERIALS, i, items.size()), arrow->getHeight() * PLACE_Y};
        addAt(arrow, makeItemButton(items[i], false, lookUpItem), place, ANCHOR_BOTTOM);
        // Compared by pointer. Without `first` this compares with null, which no material equals,
        // so each of them gets a count.
        if (items[i] == first) {
            addAt(arrow, makeLabel(caption, 8, COLOR_LEAF_GREEN), place - Vec2{0, 6});
            continue;
        }
        // The held number is capped at the needed one: 12 held of 5 needed reads "5/5" in green, 2
        // held reads "2/5" in coral.
        const int needed = items[i]->getCount();
        const int held = countInBag(*items[i]);
        addAt(arrow,
              BitmapLabel::create({.text = std::to_string(std::min(held, needed)) + "/" + std::to_string(needed),
                                   .font = BM_FONT_PRICE,
                                   .color = held < needed ? COLOR_CORAL : COLOR_LEAF_GREEN,
                                   .scale = 0.9f}),
              place - Vec2{0, 6});
    }
}

// --- Buttons ---

RVKControlButton* WorkPage::addStartButton(const std::string& caption, std::function<void()> onClick, bool isReady) {
    // `isReady` only chooses the picture. `onClick` is handed over either way, so the handler must
    // cope with a click while something is lacking.
    return addAt(_content,
                 makeButton({.picture = isReady ? "button0.png" : "button1.png",
                             .size = START,
                             .text = caption,
                             .fontSize = 10,
                             .onClick = std::move(onClick)}),
                 {_content->getWidth() / 2, _content->getHeight() * START_Y});
}

void WorkPage::addSwitch(const std::string& caption, bool isOn, std::function<void()> onClick) {
    RVKControlButton* button = makeButton({.picture = isOn ? "button15_2.png" : "button15.png",
                                           .size = SWITCH,
                                           .text = caption,
                                           .fontSize = 8.5f,
                                           .textColor = WHITE,
                                           .onClick = std::move(onClick)});
    // While touched, the button wears the picture of the opposite state.
    button->setPicture(ControlState::Highlighted, isOn ? "button15.png" : "button15_2.png");
    button->setZoomOnTouch(false);
    // The centre lies 20 + 12 = 32 from the right edge, which leaves a margin of 12 beside the
    // button.
    addAt(_content, button, {_content->getWidth() - SWITCH.width / 2 - 12, _content->getHeight() / 2 - 20});
}

void WorkPage::openPayments(std::vector<Payment> payments) {
    addAt(_content, PaymentPanel::create(getTitle(), std::move(payments)), {}, ANCHOR_BOTTOM_LEFT, 900);
}

// --- The work ---

void WorkPage::openOutcome(OutcomeScreen* outcome) {
    _outcome = openPopup(outcome);
}

void WorkPage::finish() {
    // `_item` stays, so `getHeldItem` can still describe what was worked on. It is let go by the
    // `onBagChanged` that comes after the outcome has closed.
    _isSpent = true;
    redraw();
}

// When a first try is refused, `_isSpent` is still false, so the item and its materials stay and
// the redraw offers them again.
void WorkPage::onWorkRefused(const ServerMessage& message) {
    // The member is emptied before `leave` runs, so anything that calls back into this page
    // meanwhile finds no outcome. The returned pointer keeps the screen alive until the call is
    // over.
    if (_outcome) std::exchange(_outcome, nullptr)->leave();
    showRefusal(message);
    // Of another try, after one that was done.
    if (_isSpent) InvenLayer::reload();
    redraw();
}

void WorkPage::onOutcomeClosed() {
    // Must be null before the bag arrives, or `onBagChanged` would keep the item. It is marked
    // spent even if `finish` never ran, since the player may have left before the answer.
    _outcome = nullptr;
    _isSpent = true;
    InvenLayer::reload();
}

}  // namespace game
