/*
 * Turns each auction call into a key and a set of named values, all sent under "auction". Buying,
 * putting up an item and adding a slot go through trade; looking things up, cancelling and
 * reviewing go through ask. Nothing is returned or kept here, so a caller learns of no result from
 * the call itself.
 */
#include "network/AuctionRequests.h"

#include "network/Request.h"

namespace game {

namespace request {

// All eleven fields go out on each call, untouched ones as 0 or an empty text, since no value is
// checked or left out.
void getAuctionList(const AuctionFilter& filter) {
    ask("auction", KEY_GET_AUCTION_LIST,
        {{"useJob", filter.useJob},
         {"part", filter.part},
         {"type", filter.type},
         {"minLv", filter.minLv},
         {"maxLv", filter.maxLv},
         {"text", filter.text},
         {"grade", filter.grade},
         {"enchant", filter.enchant},
         {"limit", filter.limit},
         {"orderType", filter.orderType},
         {"order", filter.order}});
}

void getAuctionItemInfo(int rNo, const std::string& type) {
    ask("auction", KEY_GET_AUCTION_ITEM_INFO, {{"rNo", rNo}, {"type", type}});
}

// Here "type" holds a number, though getAuctionItemInfo sends a text under the same name.
void buyAuctionItem(int rNo, int type) {
    trade("auction", KEY_BUY_AUCTION_ITEM, {{"rNo", rNo}, {"type", type}});
}

void getRegistItemInfo(int rNo, int count) {
    ask("auction", KEY_GET_REGIST_ITEM_INFO, {{"rNo", rNo}, {"count", count}});
}

void registrationItem(int rNo, int count, int64_t price) {
    trade("auction", KEY_REGISTRATION_ITEM, {{"rNo", rNo}, {"count", count}, {"price", price}});
}

void getMyAuctionList(int orderType, int order) {
    ask("auction", KEY_GET_MY_AUCTION_LIST, {{"orderType", orderType}, {"order", order}});
}

void cancelAuctionItem(int rNo) {
    ask("auction", KEY_CANCEL_AUCTION_ITEM, {{"rNo", rNo}});
}

void addAuctionSlot() {
    trade("auction", KEY_ADD_AUCTION_SLOT);
}

void getReviewList(int orderType, int order) {
    ask("auction", KEY_GET_REVIEW_LIST, {{"orderType", orderType}, {"order", order}});
}

void reviewAuctionItem(int rNo, int pass) {
    ask("auction", KEY_REVIEW_AUCTION_ITEM, {{"rNo", rNo}, {"pass", pass}});
}

}  // namespace request
}  // namespace game
