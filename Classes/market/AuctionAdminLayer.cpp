/*
 * Lists the auction offers that wait for a review and sends the player's verdict on one of them to
 * the server. The list is requested by ask, and addState puts two buttons into a row. A click
 * leads through a question to review; the answer comes back to onNetworkCallback, which hands it
 * on by its key to showOffers or onReviewed.
 */
#include "market/AuctionAdminLayer.h"

#include "core/Texts.h"
#include "inventory/ItemInfoPopup.h"
#include "lib/Numbers.h"
#include "network/AuctionRequests.h"
#include "toolkit/Alert.h"
#include "toolkit/Layout.h"
#include "toolkit/RVKControlButton.h"
#include "toolkit/ShortMessages.h"

namespace game {
namespace {

constexpr Size BUTTON{44, 17};
constexpr Color3B MAGENTA{255, 0, 255};

}  // namespace

void AuctionAdminLayer::build() {
    makeFrame(text("0951"));
    makeOffers({.height = 204,
                .ends = {126, 153, 227, 316},
                .onTouch =
                    [](const AuctionOffer& offer) {
                        openPopup(ItemInfoPopup::createWithAllData(offer.item, ITEM_INFO_AUCTION));
                    },
                .emptyText = text("0475"),
                .rowPicture = "list_bg4.png",
                .alwaysShowsEach = true});
}

void AuctionAdminLayer::ask() {
    request::getReviewList(getOrderType(), getOrder());
}

void AuctionAdminLayer::addState(Node* row, const AuctionOffer& offer, Vec2 place) {
    // Time and limit stand left of the place, the buttons right of it, one step of 17 / 2 + 1 =
    // 9.5 above and below the middle. With a negative priceLimit no limit is shown, and the time
    // moves to the middle.
    const float step = BUTTON.height / 2 + 1;
    const float left = place.x - BUTTON.width / 2 - 1;
    const float right = place.x + BUTTON.width / 2 + 1;
    addAt(row, makeLabel(offer.remainTime, 7.5f), {left, place.y + (offer.priceLimit < 0 ? 0 : step)});
    if (offer.priceLimit >= 0) {
        Label* limit = makeLabel(text("auctionLimit", withCommas(offer.priceLimit)), 7);
        fitWidth(limit, BUTTON.width);
        addAt(row, limit, {left, place.y - step});
    }
    const auto addButton = [&](const char* picture, const char* caption, bool passes, float y) {
        addAt(row,
              makeButton({.picture = picture,
                          .size = BUTTON,
                          .text = text(caption),
                          .onClick = [this, item = offer.item, passes] { offerToReview(*item, passes); }}),
              {right, place.y + y});
    };
    addButton("button4s.png", "auctionApprove", true, step);
    addButton("button2s.png", "auctionRefuse", false, -step);
}

void AuctionAdminLayer::offerToReview(const Item& item, bool passes) {
    askPlayer(this, item.getName() + "\n" + text(passes ? "auctionApproves" : "auctionRefuses"),
              [this, rNo = item.getRNo(), passes] { review(rNo, passes); });
}

void AuctionAdminLayer::review(int rNo, bool passes) {
    // Without the consent of startWaiting no request is sent.
    if (!startWaiting(this, KEY_REVIEW_AUCTION_ITEM)) return;
    request::reviewAuctionItem(rNo, passes ? 1 : 0);
}

void AuctionAdminLayer::onNetworkCallback(const ServerMessage& message) {
    static constexpr Reply<AuctionAdminLayer> REPLIES[] = {
        {KEY_GET_REVIEW_LIST, &AuctionAdminLayer::showOffers},
        {KEY_REVIEW_AUCTION_ITEM, &AuctionAdminLayer::onReviewed},
    };
    answer(this, REPLIES, message);
}

void AuctionAdminLayer::onReviewed(const ServerMessage& message) {
    // The number is taken from what was asked, so just the reviewed row goes and the list need not
    // be fetched again.
    removeOffer(message.asked("rNo").asInt());
    showSpeech(MAGENTA, text("auctionReviewed"), "");
}

}  // namespace game
