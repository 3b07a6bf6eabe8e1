/*
 * Takes the player through one meal: choosing a fring from the list, handing over food, seeing
 * what the server says it would become, and confirming. The state lies in _chosen, _asked and
 * _after, and draw() picks its view from them. takeItem() only asks for the preview; onFeedInfo()
 * puts the item in place once the answer fits. After the player's yes, feed() opens the result
 * layer and sends the request, and onFed() passes the reward to that layer and swaps the grown
 * fring into the list.
 */
#include "fring/FringFeedLayer.h"

#include <algorithm>
#include <utility>

#include "constants/Colours.h"
#include "core/Texts.h"
#include "fring/FringGrowth.h"
#include "fring/FringIcon.h"
#include "fring/FringResultLayer.h"
#include "inventory/QuickMenu.h"
#include "network/FringRequests.h"
#include "toolkit/Alert.h"
#include "toolkit/ItemIcon.h"
#include "toolkit/Labels.h"
#include "toolkit/Layout.h"
#include "toolkit/RVKControlButton.h"

namespace game {
namespace {

constexpr Rect LIST{13, 58, 156, 166};
constexpr float ROW_HEIGHT = 35;
constexpr Size GAUGE{104, 9};

}  // namespace

void FringFeedLayer::ask() {
    request::getFringInfo();
}

// The item is not placed yet, only remembered in _asked while the server works out the preview.
// Handing over a second item overwrites _asked, so the answer about the first one no longer fits
// in onFeedInfo().
bool FringFeedLayer::takeItem(Item* item) {
    if (!wantsItem(*item)) return refuse(text("0915"));
    if (!_chosen) return refuse(text("0916"));
    _asked = item;
    request::getFeedFringInfo(item->getRNo(), _chosen->getRNo());
    return true;
}

// A preview holds for one fring with one item, so it goes before the base class puts the item
// back.
void FringFeedLayer::putBack() {
    _after = nullptr;
    WorkPage::putBack();
}

// --- What it shows ---

std::string FringFeedLayer::getTitle() const {
    return text("0906");
}

// Three views: the list while no fring is chosen, the fring with an empty place for food, and the
// full meal with preview and start button.
void FringFeedLayer::draw() {
    if (!_chosen) {
        drawList();
        return;
    }
    addFring(*_chosen, false);
    // Both are needed: the item names the materials, and _after fills the preview row. The start
    // button therefore exists only when all parts of the meal are known.
    if (!getItem() || !_after) {
        addPlace(addArrow("arrow1.png"), 0.5f, "item/item_49.png", text("fringFood"));
        addEmptyPreview();
        return;
    }
    // The number appears only above one: 3 gives " x3", 1 gives nothing.
    const std::string count = _foodCount > 1 ? " x" + std::to_string(_foodCount) : "";
    addMaterials(getItem(), getItem()->getName() + count);
    addFring(*_after, true);
    addStartButton(text("0906"), [this] { onClickFeed(); });
}

void FringFeedLayer::drawList() {
    addListBox(getContent(), LIST, ListBox::Framed, &_frings,
               {.makeRow = [this](const auto& fring, RowPlace place) { return makeRow(*fring, place); },
                .onTouchRow = [this](const auto& fring) { choose(fring); },
                .rowHeight = ROW_HEIGHT,
                .emptyText = text("0870")});
    addAt(getContent(), makeLabel(text("0864") + " " + std::to_string(_frings.size()), 8),
          {LIST.minX() + 5, LIST.maxY() + 2}, ANCHOR_BOTTOM_LEFT);
    Label* hint = makeLabel(text("0907"), 8, COLOR_LIGHT_GREY);
    fitWidth(hint, LIST.size.width);
    addAt(getContent(), hint, {getContent()->getWidth() / 2, 42});
}

Node* FringFeedLayer::makeRow(const Fring& fring, RowPlace place) const {
    NinePatch* row = makeListRow(place);
    const float height = row->getHeight();
    Node* icon = addAt(row, makeFringIcon(fring), {5, height / 2}, ANCHOR_LEFT);
    icon->setScale(0.7f);
    // The width is multiplied by hand because the scale does not change what getWidth() returns.
    // An icon 40 wide takes 28, so the text would begin at 5 + 28 + 6 = 39.
    const float left = 5 + icon->getWidth() * 0.7f + 6;
    Label* name = makeLabel(fring.getName(), 9);
    fitWidth(name, row->getWidth() - left - 7);
    addAt(row, name, {left, height * 0.68f}, ANCHOR_LEFT);
    addAt(row,
          Label::create({.text = "LV " + std::to_string(fring.getLevel()),
                         .font = FONT_NUMBER,
                         .size = 8,
                         .color = COLOR_CHARCOAL}),
          {left, height * 0.3f}, ANCHOR_LEFT);
    addAt(row, makeGradeTag(fring, 7.5f), {row->getWidth() - 7, height * 0.3f}, ANCHOR_RIGHT);
    return row;
}

// The preview is a plain icon in the lower step of the page; the chosen fring is a button with a
// bobbing icon, through which it can be taken away again.
Node* FringFeedLayer::addFring(const Fring& fring, bool isPreview) {
    const std::vector<Node*> lines{
        sideBySide({makeLabel("LV " + std::to_string(fring.getLevel()), 9, WHITE, SHADOW_SMALL, FONT_NUMBER),
                    makeLabel(fring.getName(), 9)},
                   5),
        makeFringGauge(fring, GAUGE)};
    if (isPreview) return addRow(PREVIEW_Y, makeFringIcon(fring), lines);
    RVKControlButton* button = makeButton({.size = ITEM_ICON_SIZE});
    button->onClick([this](const RefPtr<Control>& control) { openFringMenu(control); });
    addAt(button, makeFringIcon(fring, true), centreOf(button));
    return addRow(ITEM_Y, button, lines);
}

// --- What the player does ---

void FringFeedLayer::choose(Fring* fring) {
    _chosen = fring;
    redraw();
}

// Needs _chosen, which is set whenever the button that leads here is drawn. The menu takes an
// Item, so one is made that carries just the fring's name and grade.
void FringFeedLayer::openFringMenu(Node* icon) {
    Item* name = Item::create();
    name->setName(_chosen->getName());
    name->setGrade(_chosen->getGrade());
    QuickMenu::open(getContent(),
                    {.type = MENU_FED, .item = name, .slot = getStageRect(icon), .onAction = [this](ItemAction) {
                         // The action itself is not looked at: whatever is picked takes the fring
                         // away, and the food and preview with it.
                         _chosen = nullptr;
                         putBack();
                     }});
}

void FringFeedLayer::onClickFeed() {
    // Refused before the question is asked, so that no food is offered to a fring that cannot grow
    // further.
    if (_chosen->isGrown()) {
        refuse(text("0908"));
        return;
    }
    setQuestion(askPlayer(this, text("0909"), [this] { feed(); }));
}

void FringFeedLayer::feed() {
    // Checked again because the page may have changed while the question was open. startWaiting()
    // comes last, so waiting does not begin for a meal that cannot be sent.
    if (!getItem() || !_chosen || !_after || !startWaiting(this, KEY_FEED_FRING)) return;
    // Opened before the request goes out, so that onFed() finds it through getOutcome().
    openOutcome(FringResultLayer::create({.deed = FringDeed::Feed,
                                          .fring = _chosen,
                                          .item = getItem(),
                                          .onClose = [this] { onOutcomeClosed(); },
                                          .asker = this}));
    request::feedFring(getItem()->getRNo(), _chosen->getRNo());
}

// --- Replies ---

void FringFeedLayer::onNetworkCallback(const ServerMessage& message) {
    static constexpr Reply<FringFeedLayer> REPLIES[] = {
        {KEY_GET_FRING_INFO, &FringFeedLayer::onFringInfo},
        {KEY_FEED_FRING_INFO, &FringFeedLayer::onFeedInfo},
        {KEY_FEED_FRING, &FringFeedLayer::onFed, &FringFeedLayer::onWorkRefused},
    };
    answer(this, REPLIES, message);
}

// The last meal may have been eaten.
void FringFeedLayer::onReconnect() {
    // The choice goes too, as its level and experience may be out of date; ask() fetches the list
    // anew.
    _chosen = nullptr;
    putBack();
    ask();
}

void FringFeedLayer::onFringInfo(const ServerMessage& message) {
    _frings = readRecords<Fring>(message["fringList"]);
    redraw();
}

void FringFeedLayer::onFeedInfo(const ServerMessage& message) {
    const JsonView after = message["afterFring"];
    // The player may have taken the fring away meanwhile, or handed over other food.
    if (!after || !_asked || !_chosen || !message.mayAnswer("rNo", _asked->getRNo()) ||
        !message.mayAnswer("fringRNo", _chosen->getRNo()))
        return;
    // _after and the count must be set before setItem(), since draw() shows the meal only when
    // item and preview are both there. Emptying _asked makes a repeated answer fall through the
    // check above.
    _after = Fring::create(after);
    _foodCount = message["foodCnt"].asInt(1);
    setItem(std::exchange(_asked, nullptr));
}

void FringFeedLayer::onFed(const ServerMessage& message) {
    if (auto* result = dynamic_cast<FringResultLayer*>(getOutcome()))
        result->showOutcome({.exp = message["rewardExp"].asInt64(), .isLevelUp = message["isLevelUp"].asInt() == 1});
    if (_chosen && _after) {
        // The old record is found in the list by its reference, so the list shows the new level
        // without another request. It has to happen before _after is emptied into _chosen.
        std::ranges::replace(_frings, _chosen, _after);
        _chosen = std::exchange(_after, nullptr);
    } else {
        // The fring or its preview is gone, so only the server can tell how the list looks now.
        ask();
    }
    finish();
}

}  // namespace game
