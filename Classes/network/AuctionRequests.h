/*
 * Declares the auction's requests, the keys they go out under and the filter a search is made
 * from. A caller fills an AuctionFilter and hands it to getAuctionList, which takes it by const
 * reference and changes nothing in it, so the same filter can serve for the next search.
 */
#pragma once

#include <string>

namespace game {

inline constexpr const char* KEY_REGISTRATION_ITEM = "registrationItem";
inline constexpr const char* KEY_BUY_AUCTION_ITEM = "buyAuctionItem";
inline constexpr const char* KEY_CANCEL_AUCTION_ITEM = "cancelAuctionItem";
inline constexpr const char* KEY_GET_AUCTION_LIST = "getAuctionList";
inline constexpr const char* KEY_GET_MY_AUCTION_LIST = "getMyAuctionList";
inline constexpr const char* KEY_GET_REGIST_ITEM_INFO = "getRegistItemInfo";
inline constexpr const char* KEY_ADD_AUCTION_SLOT = "addAuctionSlot";
inline constexpr const char* KEY_GET_REVIEW_LIST = "getReviewList";
inline constexpr const char* KEY_REVIEW_AUCTION_ITEM = "reviewAuctionItem";
inline constexpr const char* KEY_GET_AUCTION_ITEM_INFO = "getAuctionItemInfo";

// What the search screen's filters and its input box hold.
struct AuctionFilter {
    int useJob = 0;
    std::string part;
    std::string type;
    int minLv = 0;
    int maxLv = 0;
    std::string text;
    std::string grade;
    int enchant = 0;
    int limit = 0;
    // The same pair, orderType and order, is sent by getMyAuctionList and getReviewList under the
    // same names.
    int orderType = 0;
    int order = 0;
};

namespace request {

void getAuctionList(const AuctionFilter& filter);
void getAuctionItemInfo(int rNo, const std::string& type);
void buyAuctionItem(int rNo, int type);
// Sends an item's number and count but no price, unlike registrationItem, so it can be called
// before a price is known.
void getRegistItemInfo(int rNo, int count);
// Only the price is 64 bits wide; keep it so on the way here, as a 32-bit int ends at
// 2,147,483,647.
void registrationItem(int rNo, int count, int64_t price);
void getMyAuctionList(int orderType, int order);
void cancelAuctionItem(int rNo);
void addAuctionSlot();
void getReviewList(int orderType, int order);
void reviewAuctionItem(int rNo, int pass);

}  // namespace request

}  // namespace game
