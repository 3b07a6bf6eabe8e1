/*
 * Lists what the player has on auction and lets single offers be withdrawn. A touch on an offer
 * opens a menu; its cancel action asks for confirmation before the request goes out. The reply
 * takes that one row away, so the list is not fetched again.
 */
#include "market/MyAuctionLayer.h"

#include "core/Texts.h"
#include "network/AuctionRequests.h"
#include "network/VillageRequests.h"
#include "toolkit/Alert.h"

namespace game {

void MyAuctionLayer::build() {
    makeFrame(text("0017"));
    makeOffers({.height = 204,
                .onTouch =
                    [this](const AuctionOffer& offer) {
                        // The number is copied out here, so the menu's callback needs neither the
                        // offer nor its item later on.
                        openMenu(offer, MENU_MY_OFFER, [this, rNo = offer.item->getRNo()](ItemAction action) {
                            if (action == ItemAction::Cancel) offerToWithdraw(rNo);
                        });
                    },
                .emptyText = text("0475")});
}

void MyAuctionLayer::ask() {
    request::getMyAuctionList(getOrderType(), getOrder());
}

void MyAuctionLayer::offerToWithdraw(int rNo) {
    askPlayer(this, text("0474"), [this, rNo] {
        if (!startWaiting(this, KEY_CANCEL_AUCTION_ITEM)) return;
        request::cancelAuctionItem(rNo);
    });
}

void MyAuctionLayer::onNetworkCallback(const ServerMessage& message) {
    static constexpr Reply<MyAuctionLayer> REPLIES[] = {
        {KEY_GET_MY_AUCTION_LIST, &MyAuctionLayer::showOffers},
        {KEY_CANCEL_AUCTION_ITEM, &MyAuctionLayer::onWithdrawn},
    };
    answer(this, REPLIES, message);
}

// What has been sold, or has found no buyer, comes by mail.
void MyAuctionLayer::onNotification(const ServerMessage& message) {
    if (message["addPost"]) ask();
}

void MyAuctionLayer::onWithdrawn(const ServerMessage& message) {
    // The number comes with the message, so the page need not remember which withdrawal is under
    // way.
    removeOffer(message.asked("rNo").asInt());
    // The item waits in the mailbox.
    request::getBadgeInfo("post");
}

}  // namespace game
