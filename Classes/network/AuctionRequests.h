#pragma once

#include <string>

namespace game {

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
    int orderType = 0;
    int order = 0;
};

struct AuctionRequests {
    static void getAuctionList(const AuctionFilter& filter);
    static void getAuctionitemInfo(int rNo, const std::string& type);
    static void buyAuctionItem(int rNo, int type);
    static void getRegistItemInfo(int rNo, int count);
    static void registrationItem(int rNo, int count, int price);
    static void getMyAuctionList(int orderType, int order);
    static void cancelAuctionItem(int rNo);
    static void addAuctionSlot();
    static void getReviewList(int orderType, int order);
    static void reviewAuctionItem(int rNo, int pass);
};

}  // namespace game
