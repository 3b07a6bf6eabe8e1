/*
 * Lets the player put one item of the bag up for sale: takeItem asks the server for its terms,
 * onTerms takes the item over and proposes a price, and showForm draws the form anew from _item,
 * _terms and _unitPrice. Whoever changes one of these three has to call showForm afterwards.
 * Registering runs through onClickRegister, confirm and registerItem, and onRegistered empties the
 * form. When the item's count or the day's dungeon changes, askAgain fetches new terms and carries
 * the player's price over in _keptPrice.
 */
#include "market/AuctionRegisterLayer.h"

#include <algorithm>
#include <utility>

#include "constants/Colours.h"
#include "constants/PushKeys.h"
#include "core/Texts.h"
#include "inventory/ItemPlate.h"
#include "lib/Numbers.h"
#include "network/AuctionRequests.h"
#include "toolkit/Alert.h"
#include "toolkit/Layout.h"
#include "toolkit/Price.h"
#include "toolkit/QuantityInputPopup.h"
#include "toolkit/ShortMessages.h"

namespace game {
namespace {

constexpr int64_t HIGHEST_PRICE = 1'000'000'000;  // of a whole stack
constexpr size_t SHOWN_PRICES = 3;

constexpr float MARGIN = 12;
constexpr float PLATE_Y = 215;
constexpr Size PRICE_BOX{92, 21};
constexpr float NUMBER_WIDTH = 88;
constexpr Size REGISTER{127, 27};

// Rounds down, so that the whole stack stays within HIGHEST_PRICE: 3 pieces may cost 333,333,333
// each, which makes 999,999,999.
int64_t getHighestUnitPrice(const Item& item) {
    return HIGHEST_PRICE / std::max(1, item.getCount());
}

}  // namespace

void AuctionRegisterLayer::build() {
    makeFrame(text("0017"), HALF_WIDTH);
    _plate = addAt(getFrame(), ItemPlate::create({.prompt = text("auctionPlace"), .onTakeOut = [this] { reset(); }}),
                   {getFrame()->getWidth() / 2, PLATE_Y}, ANCHOR_CENTER, 2);
    showForm();
}

// --- The form ---

void AuctionRegisterLayer::showForm() {
    _plate->show(_item);
    if (_form) _form->removeFromParent();
    _form = addAt(getFrame(), Node::create(), {}, ANCHOR_BOTTOM_LEFT, 1);
    _form->setContentSize(getFrame()->getContentSize());

    RVKControlButton* price =
        makeButton({.picture = "box_input.png", .size = PRICE_BOX, .onClick = [this] { openPricePad(); }});
    addAt(price, makeLabel(withCommas(_unitPrice), 10, COLOR_CHARCOAL, {}, FONT_NUMBER), centreOf(price));
    addNumber(176, "0089", price);
    addNumber(152, "0090", makePriceTag(Currency::Gold, _terms.average));
    addCheapest(118);
    addNumber(84, "0092", makeLabel(_item ? text("0066", _terms.commission) : "-", 8));
    addAt(_form, makeLabel(text("0093"), 7, COLOR_SILVER), {_form->getWidth() / 2, 62});
    addRegisterButton();
}

// A caption with a value in a box; buttons are their own box.
void AuctionRegisterLayer::addNumber(float y, const char* caption, Node* value, float height) {
    const float right = _form->getWidth() - MARGIN;
    Label* name = makeLabel(text(caption), 8.5f);
    // The caption gets what the value box, the margin and a gap of 6 leave over. The price button
    // is 4 points wider than a value box, so beside it 2 points of the gap remain.
    fitWidth(name, right - NUMBER_WIDTH - MARGIN - 6);
    addAt(_form, name, {MARGIN, y}, ANCHOR_LEFT);
    if (dynamic_cast<RVKControlButton*>(value)) {
        addAt(_form, value, {right - value->getWidth() / 2, y});
        return;
    }
    NinePatch* box = addAt(_form, NinePatch::create("info_bg.png", {NUMBER_WIDTH, height}), {right, y}, ANCHOR_RIGHT);
    fitWidth(value, NUMBER_WIDTH - 8);
    addAt(box, value, {NUMBER_WIDTH - 4, height / 2}, ANCHOR_RIGHT);
}

// Makes three lines even with fewer rivals, with 0 for the missing ones, so the box can have a
// fixed height.
void AuctionRegisterLayer::addCheapest(float y) {
    std::vector<Node*> prices;
    for (size_t i = 0; i < SHOWN_PRICES; ++i)
        prices.push_back(makePriceTag(Currency::Gold, i < _terms.cheapest.size() ? _terms.cheapest[i] : 0));
    addNumber(y, "0091", oneBelowAnother(prices, 0), 42);
}

void AuctionRegisterLayer::addRegisterButton() {
    // The fee is negative until terms have come, and again after reset, so without terms there is
    // no button to register.
    if (_terms.fee < 0) return;
    ButtonOptions options{.picture = "button3.png",
                          .size = REGISTER,
                          .text = text(_terms.fee == 0 ? "0095" : "0094"),
                          .fontSize = 10,
                          .onClick = [this] { onClickRegister(); }};
    RVKControlButton* button =
        _terms.fee == 0 ? makeButton(options) : makePriceButton(options, Currency::Diamond, _terms.fee);
    addAt(_form, button, {_form->getWidth() / 2, 36});
}

// Needs an item, which the callers check first. 250 for each of 4 pieces gives 1000.
int64_t AuctionRegisterLayer::getTotal() const {
    return _unitPrice * _item->getCount();
}

// --- The item ---

bool AuctionRegisterLayer::takeItem(Item* item) {
    // A price kept for the item before must not pass to this one. The item itself is taken over in
    // onTerms, once the server has answered.
    _keptPrice = 0;
    request::getRegistItemInfo(item->getRNo(), item->getCount());
    return true;
}

std::vector<TakenItem> AuctionRegisterLayer::getTakenItems() const {
    if (!_item) return {};
    return {{.rNo = _item->getRNo()}};
}

// An item that has left the bag clears the form. Another count needs new terms, since the total
// and the highest price of a piece depend on it.
void AuctionRegisterLayer::onBagChanged() {
    if (!_item) return;
    const Item* held = findInBag(_item->getRNo());
    if (!held) {
        reset();
    } else if (held->getCount() != _item->getCount()) {
        askAgain();
    }
}

void AuctionRegisterLayer::reset() {
    closeQuestion();
    _item = nullptr;
    // Brings the fee back to -1, which takes the register button away.
    _terms = {};
    _unitPrice = _keptPrice = 0;
    showForm();
    refreshBag();
}

// The player's price stays.
void AuctionRegisterLayer::askAgain() {
    closeQuestion();
    const Item* held = findInBag(_item->getRNo());
    // Without this, onTerms would replace the player's price by its own proposal.
    _keptPrice = _unitPrice;
    request::getRegistItemInfo(_item->getRNo(), held ? held->getCount() : _item->getCount());
}

// --- Its price ---

void AuctionRegisterLayer::openPricePad() {
    if (!_item) {
        showError(text("0491"));
        return;
    }
    setQuestion(
        openPopup(QuantityInputPopup::create({.pad = NumberPad::Price,
                                              .value = _unitPrice,
                                              .maximum = getHighestUnitPrice(*_item),
                                              .onClose = [page = RefPtr<AuctionRegisterLayer>(this)](int64_t value) {
                                                  // The pad holds a reference, so the page still
                                                  // exists when it closes. By then the page may have
                                                  // left the screen or lost its item; in these cases,
                                                  // and for a value below 1, the price stays as it
                                                  // was.
                                                  if (value < 1 || !page->isRunning() || !page->_item) return;
                                                  page->_unitPrice = value;
                                                  page->showForm();
                                              }})));
}

// --- Offering it ---

void AuctionRegisterLayer::onClickRegister() {
    if (!_item || _unitPrice < 1) {
        showError(text(_item ? "0496" : "0497"));
        return;
    }
    const bool costs = _terms.fee > 0;
    const char* question = _item->isStackable() ? (costs ? "0492" : "0493") : (costs ? "0494" : "0495");
    askAboutItem({.message = text(question, withCommas(getTotal())),
                  .label1 = text("0002"),
                  .label2 = text("0650"),
                  .onButton2 = [this] { confirm(); },
                  .asker = this,
                  .item = _item});
}

void AuctionRegisterLayer::confirm() {
    // Compares the price of one piece: with a limit of 500, a price of 500 goes straight to
    // registerItem and 501 brings a second question. A negative limit never asks.
    if (_terms.priceLimit < 0 || _unitPrice <= _terms.priceLimit) {
        registerItem();
        return;
    }
    askAboutItem({.message = text("0948"),
                  .label1 = text("0002"),
                  .label2 = text("0949"),
                  .onButton2 = [this] { registerItem(); },
                  .asker = this});
}

void AuctionRegisterLayer::registerItem() {
    // Checked again, because one or two questions lie between the click and this step. What is
    // sent is the price of the whole stack.
    if (!_item || !startWaiting(this, KEY_REGISTRATION_ITEM)) return;
    request::registrationItem(_item->getRNo(), _item->getCount(), getTotal());
}

// --- Replies ---

void AuctionRegisterLayer::onNetworkCallback(const ServerMessage& message) {
    static constexpr Reply<AuctionRegisterLayer> REPLIES[] = {
        {KEY_GET_REGIST_ITEM_INFO, &AuctionRegisterLayer::onTerms},
        {KEY_REGISTRATION_ITEM, &AuctionRegisterLayer::onRegistered, &AuctionRegisterLayer::onNotRegistered},
    };
    answer(this, REPLIES, message);
}

void AuctionRegisterLayer::onTerms(const ServerMessage& message) {
    closeQuestion();
    const int lastNo = _item ? _item->getRNo() : 0;
    _item = Item::create(message["itemInfo"]);
    _terms = {.average = message["avgPrice"].asInt64(),
              .commission = message["commission"].asInt(),
              .fee = message["registerPrice"].asInt64(),
              .priceLimit = message["i_limitPrice"].asInt64(_terms.priceLimit)};
    for (const JsonView rival : message["cheapestList"]) _terms.cheapest.push_back(Item::create(rival)->getPrice());
    // Proposes the first rival's price, or without rivals the average. If the average is 0 or
    // less, the price becomes 0, and onClickRegister refuses it until the player has entered one.
    const int64_t proposed = _terms.cheapest.empty() ? std::max<int64_t>(0, _terms.average) : _terms.cheapest.front();
    const int64_t kept = std::exchange(_keptPrice, 0);
    // The kept price counts for the same item alone, and either price is cut to what the count
    // allows: 400,000,000 kept for 2 pieces becomes 250,000,000 once there are 4.
    _unitPrice = std::min(kept > 0 && _item->getRNo() == lastNo ? kept : proposed, getHighestUnitPrice(*_item));
    showForm();
    refreshBag();
}

void AuctionRegisterLayer::onRegistered(const ServerMessage& message) {
    // The next item may lie here by now.
    if (_item && message.mayAnswer("rNo", _item->getRNo())) reset();
    showMessage(text("0498"));
}

void AuctionRegisterLayer::onNotRegistered(const ServerMessage& message) {
    if (message.getText() == text("0142")) {
        showNotEnoughDiamonds();
    } else {
        showRefusal(message);
    }
}

// The day's new challenge dungeon brings new terms.
void AuctionRegisterLayer::onNotification(const ServerMessage& message) {
    if (!message.is(KEY_CHANGE_TODAY_CHALLENGE)) return;
    // An open question still rests on the old terms, so it goes before new ones are asked for.
    closeQuestion();
    showError(text("0499"));
    if (_item) askAgain();
}

}  // namespace game
