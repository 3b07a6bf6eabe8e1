/*
 * A shop page for one gamble number, with the seal count above its shelf. Each list reply fills
 * both the shelf and _offers, which ties a slot to the number it is bought by. A purchase takes
 * one of two requests, depending on whether the item stacks, and replies are handled only if they
 * may belong to this page's gamble number.
 */
#include "market/GambleLayer.h"

#include <algorithm>

#include "core/SoundManager.h"
#include "core/Texts.h"
#include "inventory/ItemInfoPopup.h"
#include "market/Prize.h"
#include "market/SealCount.h"
#include "model/Player.h"
#include "network/GambleRequests.h"
#include "network/ShopRequests.h"
#include "toolkit/Alert.h"
#include "toolkit/Layout.h"
#include "toolkit/RVKControlButton.h"
#include "toolkit/RewardBoxPopup.h"
#include "toolkit/ShortMessages.h"

namespace game {
namespace {

constexpr float SEALS_Y = 232;  // between the title and the shelf
constexpr float SEALS_SCALE = 0.65f;

}  // namespace

bool GambleLayer::init(int gambleNo) {
    // Stored before the base class starts up, so that it is ready should ask be called from there.
    _gambleNo = gambleNo;
    return ShopPage::init();
}

void GambleLayer::build() {
    makeShelf(
        {.title = text("0014"), .look = ItemTableLook::Gamble, .menu = MENU_GAMBLE, .infoType = ITEM_INFO_GAMBLE});
    refreshWallet();
}

void GambleLayer::refreshWallet() {
    if (_seals) _seals->removeFromParent();
    _seals = nullptr;
    // A negative count means that no seals are shown at all; 0 is still shown.
    if (player().getSeals() < 0) return;
    _seals =
        addAt(getFrame(), makeSealCount(player().getSeals()), {getFrame()->getWidth() - 14, SEALS_Y}, ANCHOR_RIGHT, 2);
    _seals->setScale(SEALS_SCALE);
}

void GambleLayer::ask() {
    request::getGambleItemList(_gambleNo);
}

void GambleLayer::onClickBuy(Item* item) {
    // The item knows only its slot, so the number to buy by is looked up in _offers. If the slot
    // has no offer, the click does nothing.
    const auto offer = std::ranges::find(_offers, item->getSlotNo(), &Offer::slotNo);
    if (offer == _offers.end()) return;
    askToBuy(item, [this, no = offer->no, isStack = item->isStackable()](int count) {
        // The key waited for has to match the request sent below, as the two kinds of purchase are
        // answered by different handlers.
        if (!startWaiting(this, isStack ? KEY_BUY_SHOP_ITEM : KEY_BUY_GAMBLE_ITEM)) return;
        if (isStack) {
            request::buyItem(no, count);
        } else {
            // The count is left out, as this request buys by the offer's number alone.
            request::buyGambleItem(no);
        }
    });
}

// --- Replies ---

void GambleLayer::onNetworkCallback(const ServerMessage& message) {
    static constexpr Reply<GambleLayer> REPLIES[] = {
        {KEY_GET_GAMBLE_ITEM_LIST, &GambleLayer::onGoods},
        {KEY_BUY_GAMBLE_ITEM, &GambleLayer::onWon},
        {KEY_BUY_SHOP_ITEM, &GambleLayer::showBought},
        {KEY_REFRESH_GAMBLE_ITEM, &GambleLayer::onNewGoods},
    };
    // The player may have turned to another tab meanwhile.
    if (message.mayAnswer("gambleNo", _gambleNo)) answer(this, REPLIES, message);
}

void GambleLayer::onGoods(const ServerMessage& message) {
    const JsonView list = message["gambleItemList"];
    _offers.clear();
    // Read from the same entries as the shelf, so the two agree: if slot 3 has gambleNo 57, a
    // click on the item in slot 3 buys 57.
    for (const JsonView entry : list) _offers.push_back({entry["i_slotNo"].asInt(), entry["gambleNo"].asInt()});
    fillShelf(readRecords<Item>(list));
}

void GambleLayer::onWon(const ServerMessage& message) {
    SoundManager::playSound(CHANNEL_EFFECT, "fx_buy.mp3");
    for (const JsonView entry : message["buyItemList"]) {
        Item* item = Item::create(entry);
        // Prizes go to a reward box that shows the item's count as gold; anything else is opened
        // as an ordinary item.
        if (nameAsPrize(*item, entry["rank"].asInt())) {
            openPopup(RewardBoxPopup::create({.message = text("0296"), .item = item, .gold = item->getCount()}));
        } else {
            lookUpItem(item);
        }
    }
}

// The reply's content isn't used: the list is requested anew, and onGoods then replaces the shelf
// and the offers together.
void GambleLayer::onNewGoods(const ServerMessage&) {
    showError(text("0030"));
    ask();
}

}  // namespace game
