/*
 * Sells items and badges for event points from a shelf that scrolls sideways. The panel opens with
 * only a waiting text; the first successful reply builds the shelf, and a refusal changes that
 * text instead. The rewards and the points are kept here and drive both the columns and the checks
 * before a purchase. After a purchase both are adjusted on the spot, without requesting the list
 * again, and the shelf is redrawn.
 */
#include "market/EventShopLayer.h"

#include <algorithm>

#include "constants/Colours.h"
#include "core/Texts.h"
#include "core/WebPicture.h"
#include "lib/CutText.h"
#include "model/Character.h"
#include "network/ShopRequests.h"
#include "toolkit/Alert.h"
#include "toolkit/CurrencyIcon.h"
#include "toolkit/ItemButton.h"
#include "toolkit/Labels.h"
#include "toolkit/Layout.h"
#include "toolkit/ShortMessages.h"

namespace game {
namespace {

constexpr Size PANEL{280.5f, 227};
constexpr float MARGIN = 5;
constexpr Size SHELF{250, 92};
constexpr float SHELF_Y = 48;
constexpr float COLUMN_WIDTH = 71;  // a half column in sight says that there is more
constexpr Size BANNER{250, 45};
// The banner stands on this point, 5 above the shelf: 48 + 92 + 5 = 145.
constexpr Vec2 BANNER_PLACE{PANEL.width / 2, SHELF_Y + SHELF.height + MARGIN};
constexpr Size POINTS{85, 20};
constexpr float POINTS_Y = 4 * MARGIN + POINTS.height / 2;

}  // namespace

void EventShopLayer::build() {
    hideChat();
    makePanel({.size = PANEL, .title = text("0852")});
    _waiting = addAt(getPanel(), makeLabel(text("0853"), 9, COLOR_SILVER), centreOf(getPanel()));
}

void EventShopLayer::ask() {
    request::getEventShopInfo();
}

// Runs once, on the first good reply. The list is given the address of _rewards, so later replies
// refill that same vector and reload.
void EventShopLayer::makeShelf() {
    _waiting->setVisible(false);
    const Rect place{(PANEL.width - SHELF.width) / 2, SHELF_Y, SHELF.width, SHELF.height};
    _list = addListBox(getPanel(), place, ListBox::Framed, &_rewards,
                       {.makeRow = [this](const Reward& reward, RowPlace at) { return makeColumn(reward, at); },
                        .onTouchRow = [this](const Reward& reward) { choose(reward); },
                        .rowHeight = COLUMN_WIDTH,
                        .emptyText = text("0856"),
                        .direction = ScrollDirection::Horizontal});

    NinePatch* box = addAt(getPanel(), NinePatch::create("box_bingo2.png", POINTS),
                           {PANEL.width - 3 * MARGIN, POINTS_Y}, ANCHOR_RIGHT);
    Sprite* icon = addAt(box, makeCurrencyIcon(Currency::EventPoint), {14, POINTS.height / 2});
    icon->setScale(0.7f);
    _pointLabel = addAt(box, makeLabel("", 9, WHITE, SHADOW_MEDIUM, FONT_NUMBER), {26, POINTS.height / 2}, ANCHOR_LEFT);
    addAt(getPanel(), makeLabel(text("0854"), 10, COLOR_CREAM, SHADOW_MEDIUM, FONT_BOLD),
          {PANEL.width - 4 * MARGIN - POINTS.width, POINTS_Y}, ANCHOR_RIGHT);
}

// Replaces the banner on each list reply. The built-in picture lies below the web picture, so the
// place isn't bare while there is nothing to show from the address.
void EventShopLayer::showBanner(const std::string& address) {
    if (_banner) _banner->removeFromParent();
    _banner = addAt(getPanel(), NinePatch::create("info_bg.png", BANNER), BANNER_PLACE, ANCHOR_BOTTOM);
    const auto fill = [](Node* picture) {
        // Width and height are scaled apart, so the picture fills the banner exactly at the cost
        // of its proportions: 500 by 100 gets the factors 0.5 and 0.45.
        picture->setScale(BANNER.width / picture->getWidth(), BANNER.height / picture->getHeight());
    };
    Sprite* ownPicture = addAt(_banner, Sprite::create("default_banner.png"), centreOf(_banner));
    fill(ownPicture);
    addAt(_banner, WebPicture::create(address, fill), centreOf(_banner), ANCHOR_CENTER, 1);
}

void EventShopLayer::updateEventPoint() {
    _pointLabel->setText(std::to_string(_points));
}

Node* EventShopLayer::makePicture(const Reward& reward) {
    if (reward.isItem()) return makeItemButton(reward.item);
    return Sprite::create(Character::getBadgeImageFileName(reward.badgeNo));
}

Node* EventShopLayer::makeColumn(const Reward& reward, RowPlace place) const {
    const bool isSoldOut = reward.bought >= reward.maximum;
    NinePatch* column =
        NinePatch::create(isSoldOut ? "list_bg4.png" : "list_bg3.png", {place.width - 3, place.height - 1});
    const Size size = column->getContentSize();

    Node* picture = makePicture(reward);
    // A badge may have no picture file; the column is then built without one.
    if (picture) addAt(column, picture, {size.width / 2, size.height - 23})->setScale(reward.isItem() ? 0.95f : 1.15f);
    Label* name = makeLabel(reward.item->getName(), 8.5f, reward.isItem() ? reward.item->getGradeColor() : COLOR_CREAM,
                            SHADOW_MEDIUM);
    // A name far too long is cut first, so that fitWidth needn't shrink it until it can't be read.
    // In a column 68 wide, a name over 81.6 is shortened to 68 and then fitted into 58.
    if (name->getWidth() > 1.2f * size.width) name->setText(shorten(name->getText(), size.width));
    fitWidth(name, size.width - 10);
    addAt(column, name, {size.width / 2, 30});

    Sprite* icon = addAt(column, makeCurrencyIcon(Currency::EventPoint), {13, 12});
    icon->setScale(0.6f);
    // The colour depends on the points held, so a change of _points calls for a reload of the list
    // as well as a new label.
    const Color3B priceColor = reward.price > _points ? COLOR_PINK : WHITE;
    addAt(column, makeLabel(std::to_string(reward.price), 8.5f, priceColor, SHADOW_MEDIUM, FONT_NUMBER), {22, 12},
          ANCHOR_LEFT);
    addAt(column,
          makeLabel(formatText("(%d/%d)", reward.bought, reward.maximum), 8, isSoldOut ? COLOR_PINK : COLOR_LIGHT_GREEN,
                    SHADOW_MEDIUM, FONT_NUMBER),
          {size.width - 5, 12}, ANCHOR_RIGHT);
    return column;
}

// --- Buying ---

void EventShopLayer::choose(const Reward& reward) {
    if (reward.bought >= reward.maximum || reward.price > _points) {
        showError(text(reward.bought >= reward.maximum ? "0855" : "0858"));
        return;
    }
    Alert::show({.message = text(reward.isItem() ? "0151" : "0857"),
                 .label1 = text("0004"),
                 .currency = Currency::EventPoint,
                 .amount = reward.price,
                 .onButton2 =
                     [this, type = reward.type, no = reward.no] {
                         if (startWaiting(this, KEY_BUY_EVENT_SHOP_ITEM)) request::buyEventShopItem(type, no);
                     },
                 .asker = this,
                 .item = reward.item});
}

// --- Replies ---

void EventShopLayer::onNetworkCallback(const ServerMessage& message) {
    static constexpr Reply<EventShopLayer> REPLIES[] = {
        {KEY_GET_EVENT_SHOP_INFO, &EventShopLayer::onRewards, &EventShopLayer::onClosed},
        {KEY_BUY_EVENT_SHOP_ITEM, &EventShopLayer::onBought},
    };
    answer(this, REPLIES, message);
}

EventShopLayer::Reward EventShopLayer::readReward(const JsonView& json) {
    Reward reward{.type = json["type"].asText(),
                  .badgeNo = json["b_no"].asInt(),
                  .price = json["eventPrice"].asInt64(),
                  .bought = json["currentCnt"].asInt(),
                  .maximum = json["maxCnt"].asInt()};
    // An item is bought by its own number, a badge by ach_no; b_no serves only to find the badge's
    // picture.
    if (reward.isItem()) {
        reward.item = Item::create(json);
        reward.item->setPrice(reward.price);
        reward.item->setPriceType(Currency::EventPoint);
        reward.no = reward.item->getNo();
    } else {
        // A badge gets an item too, holding just its name, because makeColumn and the alert use
        // reward.item without checking the type.
        reward.item = Item::create();
        reward.item->setName(json["b_name"].asText());
        reward.no = json["ach_no"].asInt();
    }
    return reward;
}

void EventShopLayer::onRewards(const ServerMessage& message) {
    // The shelf has to exist first, as it makes both _list and _pointLabel, which are used below.
    if (!_list) makeShelf();
    // Set before the reload, since the columns compare their prices with it.
    _points = message["eventItemCnt"].asInt64();
    _rewards.clear();
    for (const JsonView entry : message["rewardList"]) {
        Reward reward = readReward(entry);
        // Rewards of any other type are left out.
        if (reward.isItem() || reward.type == "BADGE") _rewards.push_back(std::move(reward));
    }
    showBanner(message["banner_url"].asText());
    updateEventPoint();
    _list->reloadData(true);
}

void EventShopLayer::onClosed(const ServerMessage& message) {
    _waiting->setText(text("0856"));
    showRefusal(message);
}

void EventShopLayer::onBought(const ServerMessage& message) {
    showMessage(text("0621"));
    // Items and badges are numbered apart.
    const auto reward = std::ranges::find_if(_rewards, [&message](const Reward& one) {
        // Both values come from the request, and both must match: item 7 and badge 7 are different
        // rewards.
        return message.asked("type") == Value(one.type) && message.asked("no") == Value(one.no);
    });
    if (reward == _rewards.end()) return;
    // With 120 points and a price of 50, 70 remain, and a count of 1/3 becomes 2/3. The reload
    // then updates the price colours and may mark the reward as sold out.
    _points -= reward->price;
    ++reward->bought;
    updateEventPoint();
    _list->reloadData(true);
}

}  // namespace game
