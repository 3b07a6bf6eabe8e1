/*
 * Shows one item in a panel, or two panels side by side when the server names a worn item. An item
 * marked complete is shown as soon as the popup is built; otherwise ask sends the request that
 * fits the item's kind, and the reply runs through onNetworkCallback and onItemInfo to showPanels.
 * The reply replaces _item, so the panels show the server's data and not what the caller passed
 * in. Replies that don't match the item are ignored.
 */
#include "inventory/ItemInfoPopup.h"

#include <algorithm>
#include <utility>

#include "inventory/ItemTalkLayer.h"
#include "network/AuctionRequests.h"
#include "network/CommonRequests.h"
#include "network/GambleRequests.h"
#include "toolkit/Alert.h"
#include "toolkit/Layout.h"

namespace game {
namespace {

constexpr int DIM = 196;
constexpr float SCREEN_MARGIN = 4;

// Where a panel's middle is, in parts of the screen's width.
constexpr float ALONE = 0.5f;
// The middles are 0.44 of the width apart. Panels 180 wide therefore stay clear of each other from
// a width of about 410 on.
constexpr float WORN = 0.28f;
constexpr float COMPARED = 0.72f;

}  // namespace

ItemInfoPopup* ItemInfoPopup::create(Item* item, ItemInfoKind type) {
    return make<ItemInfoPopup>(item, type, false);
}

ItemInfoPopup* ItemInfoPopup::createWithAllData(Item* item, ItemInfoKind type) {
    return make<ItemInfoPopup>(item, type, true);
}

bool ItemInfoPopup::init(Item* item, ItemInfoKind type, bool isComplete) {
    // The fields are filled before Popup::init runs, so that they are set for whatever it starts.
    // A null item fails here and Popup::init is not called.
    _item = item;
    _type = type;
    _isComplete = isComplete;
    return item && Popup::init();
}

void ItemInfoPopup::build() {
    // A tap on details that scroll closes it too.
    setSharesTouches(true);
    takeBackKey(this);
    // Must exist before showPanels, which measures it and puts the panels on it.
    _dimLayer = coverScreen(this, DIM);
    if (_isComplete) showPanels();
}

void ItemInfoPopup::ask() {
    if (_isComplete) return;
    const int rNo = _item->getRNo();
    const std::string& type = _item->getType();
    // Auction and devil cube have requests of their own. A gamble item uses the general one, but
    // adds its slot number.
    switch (_type) {
        case ITEM_INFO_AUCTION:
            request::getAuctionItemInfo(rNo, type);
            break;
        case ITEM_INFO_DEVIL_CUBE:
            request::getDevilItemInfo(rNo);
            break;
        case ITEM_INFO_GAMBLE:
            request::getItemInfo(rNo, _item->getNo(), type, _item->getSlotNo());
            break;
        default:
            request::getItemInfo(rNo, _item->getNo(), type);
    }
}

void ItemInfoPopup::onNetworkCallback(const ServerMessage& message) {
    // The three replies carry the item under the same name, so one method handles them all.
    static constexpr Reply<ItemInfoPopup> REPLIES[] = {
        {KEY_GET_ITEM_INFO, &ItemInfoPopup::onItemInfo},
        {KEY_GET_AUCTION_ITEM_INFO, &ItemInfoPopup::onItemInfo},
        {KEY_GET_DEVIL_ITEM_INFO, &ItemInfoPopup::onItemInfo},
    };
    answer(this, REPLIES, message);
}

void ItemInfoPopup::onItemInfo(const ServerMessage& message) {
    const JsonView item = message["itemInfo"];
    if (!isOfThisItem(item)) return;
    // The old item is kept until the end of the method, because its price may still be needed and
    // panels made from it are removed only in showPanels.
    const RefPtr<Item> shown = std::exchange(_item, Item::create(item));
    // What nobody owns yet costs what its own shop asks.
    if (shown->getRNo() <= 0 && shown->getPrice() > 0) {
        _item->setPrice(shown->getPrice());
        _item->setPriceType(shown->getPriceType());
    }
    const JsonView worn = message["equipInfo"];
    // Without data on a worn item this is null, which leads to a single panel in the middle.
    _equipItem = worn.size() > 0 ? Item::create(worn) : nullptr;
    _isComplete = true;
    showPanels();
}

// Another popup may be waiting, too, even for another piece of the same kind.
bool ItemInfoPopup::isOfThisItem(const JsonView& item) const {
    if (item.size() == 0 || item["i_no"].asInt() != _item->getNo()) return false;
    // The numbers are compared only if both are above 0: asked for 12, a reply about 15 is
    // refused, but asked for 0 it is accepted.
    const int asked = _item->getRNo();
    const int told = item["r_no"].asInt();
    // An auction's offers have numbers of their own.
    return _type == ITEM_INFO_AUCTION || asked <= 0 || told <= 0 || asked == told;
}

void ItemInfoPopup::showPanels() {
    _dimLayer->removeAllChildren();
    // An item of type "USE" stands alone even if the reply names a worn one.
    if (!_equipItem || _item->getType() == "USE") {
        ItemPanel* panel = addPanel(*_item, nullptr, ALONE);
        // The panel hangs from its top edge, so half of both heights puts it in the middle: 320
        // and 200 give a top of 260 and a bottom of 60.
        panel->setPositionY((_dimLayer->getHeight() + panel->getHeight()) / 2);
        return;
    }
    ItemPanel* worn = addPanel(*_equipItem, nullptr, WORN);
    ItemPanel* compared = addPanel(*_item, _equipItem, COMPARED);
    // The taller panel is centred and the other one shares its top edge. Heights of 200 and 260 on
    // a screen of 320 put both tops at 290.
    const float top = (_dimLayer->getHeight() + std::max(worn->getHeight(), compared->getHeight())) / 2;
    worn->setPositionY(top);
    compared->setPositionY(top);
}

// The panel and its talk button keep hold of the item without owning it, so pass one that a member
// of this popup owns.
ItemPanel* ItemInfoPopup::addPanel(const Item& item, const Item* worn, float x) {
    ItemPanel* panel = ItemPanel::create({.item = &item,
                                          .worn = worn,
                                          .type = _type,
                                          .maxHeight = _dimLayer->getHeight() - 2 * SCREEN_MARGIN,
                                          .onClickTalk = [this, &item] { openTalk(item); }});
    growIn(panel);
    // The height is 0 for now, as showPanels can place the panel only once it knows how tall it
    // has become.
    return addAt(_dimLayer, panel, {_dimLayer->getWidth() * x, 0}, ANCHOR_TOP);
}

void ItemInfoPopup::openTalk(const Item& item) {
    addChild(ItemTalkLayer::create(item), 1);
}

bool ItemInfoPopup::isTalkOpen() const {
    return findChild<ItemTalkLayer>() != nullptr;
}

bool ItemInfoPopup::onTouchBegan(Touch*) {
    // While the talk board is open, the popup leaves touches alone.
    return !isTalkOpen();
}

void ItemInfoPopup::onTouchEnded(Touch*) {
    // The button below the finger may just have opened the board.
    if (isTalkOpen()) return;
    // A quick second tap on an item may have opened another one.
    for (const auto& node : getParent()->getChildren())
        if (dynamic_cast<ItemInfoPopup*>(node.get())) node->removeFromParent();
}

void lookUpItem(Item* item) {
    // Uses the default kind, so the general request is sent.
    openPopup(ItemInfoPopup::create(item));
}

}  // namespace game
