/*
 * Searches the auction house and buys from it. ask and askForMore take the filter from the panel
 * and the order from the headings into _applied and send it; onOffers tells from its limit whether
 * the reply replaces the list or goes behind it. _applied therefore has to match the last request.
 * reload sends it without reading the panel, and _isReloading makes that reply replace the list. A
 * purchase keeps its item in _bought until the answer comes.
 */
#include "market/AuctionSearchLayer.h"

#include <algorithm>
#include <tuple>
#include <utility>

#include "core/SoundManager.h"
#include "core/Texts.h"
#include "engine/storage/Settings.h"
#include "lib/Strings.h"
#include "market/AuctionFilterPanel.h"
#include "network/AuctionRequests.h"
#include "toolkit/Alert.h"
#include "toolkit/Layout.h"
#include "toolkit/Price.h"
#include "toolkit/ShortMessages.h"

namespace game {
namespace {

constexpr int PAGE = 20;
constexpr float LIST_HEIGHT = 146;
constexpr float PANEL_TOP = 245;

// Grades count by their sum, in whatever order they were chosen.
int sumGrades(const AuctionFilter& filter) {
    // "2|3" and "3|2" both give 5, so the same grades chosen in another order don't start a new
    // search.
    int sum = 0;
    for (const std::string& grade : split(filter.grade, "|")) sum += std::atoi(grade.c_str());
    return sum;
}

// Leaves the limit out, as it grows with the pages of one search.
bool isSameSearch(const AuctionFilter& a, const AuctionFilter& b) {
    const auto list = [](const AuctionFilter& filter) {
        return std::tuple(filter.useJob, filter.part, filter.type, filter.minLv, filter.maxLv, filter.text,
                          sumGrades(filter), filter.enchant, filter.orderType, filter.order);
    };
    return list(a) == list(b);
}

}  // namespace

void AuctionSearchLayer::build() {
    makeFrame(text("0017"));
    _panel = addAt(getFrame(), AuctionFilterPanel::create([this] { ask(); }), {getFrame()->getWidth() / 2, PANEL_TOP},
                   ANCHOR_TOP, 10);
    makeOffers({.height = LIST_HEIGHT,
                .onTouch = [this](const AuctionOffer& offer) { openOffer(offer); },
                .askForMore = [this] { askForMore(); },
                .emptyText = text("0099")});
}

// --- What it asks ---

void AuctionSearchLayer::ask() {
    applyFilter();
    // Starts at the top even if the search is the same, for which applyFilter has just added a
    // page.
    _applied.limit = PAGE;
    // Until the answer is there, the end of the old list asks for nothing.
    getList()->showPage(true, false);
    request::getAuctionList(_applied);
}

void AuctionSearchLayer::askForMore() {
    applyFilter();
    request::getAuctionList(_applied);
}

// All that has been shown, as it is for sale now.
void AuctionSearchLayer::reload() {
    _isReloading = true;
    // The limit can be 0 here, after a first page that was refused.
    _applied.limit = std::max(PAGE, _applied.limit);
    request::getAuctionList(_applied);
}

// One page more, or the first one when the player has changed what to look for.
void AuctionSearchLayer::applyFilter() {
    AuctionFilter wanted = _panel->getFilter();
    wanted.orderType = getOrderType();
    wanted.order = getOrder();
    // The same search goes from 20 to 40; a changed one starts at 20, which onOffers takes for a
    // first page.
    wanted.limit = isSameSearch(wanted, _applied) ? _applied.limit + PAGE : PAGE;
    _applied = std::move(wanted);
}

void AuctionSearchLayer::openOffer(const AuctionOffer& offer) {
    const bool isMine = offer.item->getUserNo() == Settings::getInstance()->getInt("userNo");
    openMenu(offer, isMine ? MENU_OFFER_OF_MY_ACCOUNT : MENU_OFFER, [this, item = offer.item](ItemAction action) {
        if (action == ItemAction::Buy) offerToBuy(item);
    });
}

void AuctionSearchLayer::offerToBuy(Item* item) {
    Alert::show({.message = text("0151"),
                 .label1 = text("0002"),
                 .currency = Currency::Gold,
                 .amount = item->getPrice(),
                 .onButton2 =
                     [this, item = RefPtr<Item>(item)] {
                         // Gold comes first, so that a lack of it doesn't start a wait for an
                         // answer.
                         if (refusesWithout(Currency::Gold, item->getPrice()) ||
                             !startWaiting(this, KEY_BUY_AUCTION_ITEM))
                             return;
                         // Held here because the list may have changed by the time the answer
                         // comes.
                         _bought = item;
                         request::buyAuctionItem(item->getRNo(), 0);
                     },
                 .asker = this,
                 .item = item});
}

// --- What it does with the answers ---

void AuctionSearchLayer::onNetworkCallback(const ServerMessage& message) {
    static constexpr Reply<AuctionSearchLayer> REPLIES[] = {
        {KEY_GET_AUCTION_LIST, &AuctionSearchLayer::onOffers, &AuctionSearchLayer::onNoOffers},
        {KEY_BUY_AUCTION_ITEM, &AuctionSearchLayer::onBought, &AuctionSearchLayer::onNotBought},
    };
    answer(this, REPLIES, message);
}

void AuctionSearchLayer::onOffers(const ServerMessage& message) {
    const bool isFirstPage = _applied.limit == PAGE;
    const bool isReloading = std::exchange(_isReloading, false);
    // Offers already known don't count, so a page that brings nothing new ends the asking for
    // more.
    const bool hasMore = readOffers(message, !isFirstPage && !isReloading) > 0;
    getList()->showPage(isFirstPage && !isReloading, hasMore);
}

// The next page to ask for is the one that was refused.
void AuctionSearchLayer::onNoOffers(const ServerMessage& message) {
    // Goes from 40 back to 20, so that the next applyFilter makes it 40 again. A reload adds no
    // page, so it takes none off.
    if (!std::exchange(_isReloading, false)) _applied.limit -= PAGE;
    showRefusal(message);
}

void AuctionSearchLayer::onBought(const ServerMessage& message) {
    if (!_bought) return;
    const RefPtr<Item> item = std::exchange(_bought, nullptr);
    SoundManager::playSound(CHANNEL_EFFECT, "fx_buy.mp3");
    showSpeech(item->getGradeColor(), text("0490", item->getName(), item->getCount()), message.getText());
    removeOffer(item->getRNo());
}

// Somebody else may have been quicker: the list shows what is still for sale.
void AuctionSearchLayer::onNotBought(const ServerMessage& message) {
    _bought = nullptr;
    showRefusal(message);
    reload();
}

void AuctionSearchLayer::onReconnect() {
    // Gives up a purchase that still waits: onBought then ignores a late answer, and the reloaded
    // list shows what is for sale.
    _bought = nullptr;
    reload();
}

}  // namespace game
