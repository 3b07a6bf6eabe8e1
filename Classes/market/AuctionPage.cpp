/*
 * Shows offers of the auction house as rows below four headings that sort them, and leaves it to
 * derived pages to ask the server. makeOffers comes first, since headings, rows and reading all
 * use the look it stores. A touch on a heading changes the order and calls the page's ask; the
 * reply goes through readOffers into _offers, from which the list makes its rows. readOffers
 * leaves the drawing to its caller, whereas showOffers and removeOffer reload the list themselves.
 */
#include "market/AuctionPage.h"

#include <algorithm>
#include <utility>

#include "constants/Colours.h"
#include "core/Texts.h"
#include "engine/render/Sprite.h"
#include "engine/text/BitmapLabel.h"
#include "lib/Numbers.h"
#include "toolkit/Alert.h"
#include "toolkit/ItemIcon.h"
#include "toolkit/Layout.h"
#include "toolkit/Price.h"
#include "toolkit/RVKControlButton.h"

namespace game {
namespace {

constexpr std::array HEADINGS = {"0466", "0467", "0468", "0084"};
constexpr float HEADING_HEIGHT = 14;
constexpr float ICON_SCALE = 0.9f;
constexpr float GAP = 3;

// With the price of one piece there are two lines. Their parent is as wide as the wider one and as
// high as both plus one point, so makeRow can shrink the pair as one.
Node* makePrice(const Item& item, bool showsEach) {
    Node* price = makePriceTag(Currency::Gold, item.getPrice());
    if (!showsEach) return price;
    Node* lines = Node::create();
    Label* unit = makeLabel(text("0098", withCommas(getUnitPrice(item))), 7);
    lines->setContentSize({std::max(price->getWidth(), unit->getWidth()), price->getHeight() + unit->getHeight() + 1});
    addAt(lines, price, {lines->getWidth() / 2, lines->getHeight()}, ANCHOR_TOP);
    addAt(lines, unit, {lines->getWidth() / 2, 0}, ANCHOR_BOTTOM);
    return lines;
}

}  // namespace

// Rounds down: 1000 for 3 pieces gives 333. A count of 0 is taken as 1, which avoids a division by
// zero.
int64_t getUnitPrice(const Item& item) {
    return item.getPrice() / std::max(1, item.getCount());
}

void AuctionPage::makeOffers(OfferList list) {
    // Stored first, because the rows read their columns and picture from _look.
    _look = std::move(list);
    makeList<AuctionOffer>(
        _look.height, &_offers,
        {.makeRow = [this](const AuctionOffer& offer, RowPlace place) { return makeRow(offer, place); },
         .onTouchRow = _look.onTouch,
         .askForMore = _look.askForMore,
         .emptyText = text("0073")});
    // Needs the list, whose box gives the headings their place and width.
    makeHeadings();
}

// --- Headings ---

void AuctionPage::makeHeadings() {
    if (_headings) _headings->removeFromParent();
    const Node* box = getList()->getParent();
    _headings = Node::create();
    _headings->setContentSize({box->getWidth(), HEADING_HEIGHT});
    addAt(getFrame(), _headings, {box->getPositionX(), box->getPositionY() + box->getHeight()}, ANCHOR_BOTTOM_LEFT, 2);
    // Centres the columns over the box: with the last end at 324 and a box 330 wide, they start at
    // 3.
    const float left = (box->getWidth() - _look.ends.back()) / 2;
    for (size_t column = 0; column < HEADINGS.size(); ++column) {
        const bool isChosen = static_cast<int>(column) == _orderType;
        const char* mark = !isChosen ? " -" : _order == 1 ? " ▲" : " ▼";
        // The ends are running positions, so a width is the distance from the end before: 171 -
        // 140 = 31 for the second column.
        const float width = _look.ends[column] - (column > 0 ? _look.ends[column - 1] : 0);
        RVKControlButton* heading = makeButton({.size = {width, HEADING_HEIGHT},
                                                .text = text(HEADINGS[column]) + mark,
                                                .fontSize = 8,
                                                .textColor = isChosen ? WHITE : COLOR_SILVER,
                                                .onClick = [this, column] { sortBy(static_cast<int>(column)); }});
        addAt(_headings, heading, {left + getMiddle(column), HEADING_HEIGHT / 2});
    }
}

// Any touch turns the order round, also on another heading.
void AuctionPage::sortBy(int column) {
    // Comes before the change, so that a refused touch leaves the arrows as they were.
    if (refusesWhileBusy()) return;
    _orderType = column;
    _order = 1 - _order;
    makeHeadings();
    ask();
}

// --- Rows ---

float AuctionPage::getMiddle(size_t column) const {
    // With the default ends, the first column has its middle at 70 and the second at (140 + 171) /
    // 2 = 155.5.
    return (_look.ends[column] + (column > 0 ? _look.ends[column - 1] : 0)) / 2;
}

Node* AuctionPage::makeRow(const AuctionOffer& offer, RowPlace place) {
    const Item& item = *offer.item;
    NinePatch* row = makeListRow(place, _look.rowPicture);
    const float middle = row->getHeight() / 2;
    const float nameEnd = _look.ends.front() - GAP;

    const float iconWidth = ITEM_ICON_SIZE.width * ICON_SCALE;
    // Reaches from the middle of the icon to the end of the name column, so its left edge lies
    // under the icon.
    addAt(row, NinePatch::create("box_building.png", {nameEnd - GAP - iconWidth / 2, iconWidth}), {nameEnd, middle},
          ANCHOR_RIGHT);
    Node* icon = addAt(row, makeItemIcon(item, true, true), {GAP, middle}, ANCHOR_LEFT);
    icon->setScale(ICON_SCALE);
    const float left = GAP + iconWidth + GAP;
    Label* name = makeLabel(item.getName(), 8, item.getGradeColor());
    Label* type = makeLabel(item.getTypeName(), 7);
    for (Label* line : {name, type}) fitWidth(line, nameEnd - left - GAP);
    addAt(row, name, {left, middle + 1}, ANCHOR_BOTTOM_LEFT);
    addAt(row, type, {left, middle - 2}, ANCHOR_TOP_LEFT);

    for (size_t column = 0; column + 1 < _look.ends.size(); ++column) addSeparator(row, _look.ends[column]);
    addAt(row, makeLabel(withCommas(item.getCount()), 8, WHITE, SHADOW_SMALL, FONT_NUMBER), {getMiddle(1), middle});
    Node* price = makePrice(item, item.isStackable() || _look.alwaysShowsEach);
    // Leaves a gap on either side: 258 - 171 - 6 = 81 points by default.
    fitWidth(price, _look.ends[2] - _look.ends[1] - 2 * GAP);
    addAt(row, price, {getMiddle(2), middle});
    addState(row, offer, {getMiddle(3), middle});
    return row;
}

void AuctionPage::addState(Node* row, const AuctionOffer& offer, Vec2 place) {
    addAt(row, offer.isPassed ? makeLabel(offer.remainTime, 8) : makeLabel(text("0950"), 8, COLOR_GOLD), place);
}

// --- Offers ---

size_t AuctionPage::readOffers(const ServerMessage& message, bool keepsOthers) {
    if (!keepsOthers) _offers.clear();
    // Offers that come again are erased and added anew, so they don't count as new. With 20 held
    // and 20 read, of which 3 are known, 37 remain and the result is 17.
    const size_t before = _offers.size();
    for (const JsonView entry : message["auctionList"]) {
        const RefPtr<Item> item = Item::create(entry);
        // Offers come again when the market has changed between two pages.
        std::erase_if(_offers, [&](const AuctionOffer& offer) { return offer.item->getRNo() == item->getRNo(); });
        _offers.push_back({.item = item,
                           .remainTime = entry["remainTime"].asText(),
                           .isPassed = entry["isPass"].asInt(1) == 1,
                           .priceLimit = entry["limitPrice"].asInt64(-1)});
    }
    // removeOffer blanks this text; the next reply with offers brings it back.
    getList()->setEmptyText(_look.emptyText);
    return _offers.size() - before;
}

void AuctionPage::showOffers(const ServerMessage& message) {
    readOffers(message);
    getList()->reloadData();
}

// Whether that was the last one, only the server knows.
void AuctionPage::removeOffer(int rNo) {
    // A new list may have come without it.
    if (std::erase_if(_offers, [rNo](const AuctionOffer& offer) { return offer.item->getRNo() == rNo; }) == 0) return;
    getList()->setEmptyText("");
    getList()->reloadData(true);
}

void AuctionPage::openMenu(const AuctionOffer& offer, QuickMenuKind type,
                           std::function<void(ItemAction action)> onAction) {
    // The offer is looked up by its item. Without a cell for its row there is nothing to open the
    // menu beside, so none opens.
    const auto place = std::ranges::find(_offers, offer.item, &AuctionOffer::item);
    const Node* row = getList()->cellAtIndex(static_cast<int>(place - _offers.begin()));
    if (!row) return;
    QuickMenu::open(getFrame(), {.type = type,
                                 .item = offer.item,
                                 .slot = getStageRect(row),
                                 .infoType = ITEM_INFO_AUCTION,
                                 .onAction = std::move(onAction)});
}

}  // namespace game
