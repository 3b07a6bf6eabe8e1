/*
 * Shows the tabs of the auction house with invented answers in place of a server's. listOffers
 * joins the goods with prices and remaining times into one JSON list, which the search, the
 * player's own offers and the review all receive. A tab is opened first and answered afterwards,
 * then given time to show. openSearch and openReview are pages themselves and also the start of
 * those that tap further.
 */
#include "core/Texts.h"
#include "engine/storage/Settings.h"
#include "model/StructureNo.h"
#include "screens/Building.h"
#include "screens/Gallery.h"

namespace game {
namespace {

// Passed to openBuilding as tab numbers, so the order counts: MINE is 2, SELL 3 and REVIEW 4.
enum Tab { SEARCH = 1, MINE, SELL, REVIEW };

// Matched with OFFERS by position, so both need the same number of entries, now seven.
constexpr const char* GOODS = R"([
    {"no": 19, "enchant": 4}, {"no": 1, "count": 112}, {"no": 57, "count": 3}, {"no": 11038, "enchant": 8, "magic": 3},
    {"no": 209, "count": 2}, {"no": 45}, {"no": 88006}])";

struct Offer {
    const char* price;
    const char* kr;
    const char* en;
    // Further JSON members, pasted in as they are; the text must begin with its own comma.
    const char* more = "";
};
// The 77 in the third row is the userNo that openSearch stores, which makes that offer the
// player's own.
constexpr Offer OFFERS[] = {
    {"480", "12분", "12 min"},
    {"1344", "3시간", "3 hours"},
    {"450", "5시간", "5 hours", R"(, "user_no": 77)"},
    {"128000", "1일", "1 day"},
    {"999999999", "2일", "2 days", R"(, "isPass": 0)"},
    {"1100", "2일", "2 days"},
    {"23500000", "2일", "2 days"},
};

// The goods as the auction house lists them.
std::string listOffers(const std::string& more = "") {
    std::string list = describeItems(GOODS, 0);
    const std::string mark = "\"i_price\":";
    size_t at = 0;
    for (const auto& [price, kr, en, members] : OFFERS) {
        // Goes from price to price. Each item must have the mark, with a comma somewhere after its
        // value, or the search runs off the end.
        at = list.find(mark, at) + mark.size();
        const std::string words = inLanguage(kr, en);
        // Replaces the old value up to its comma: the first item then reads "i_price":480,
        // "remainTime": "12 min" in English, followed by the rest. The inserted text never
        // contains the mark, so the next search finds the next item.
        list.replace(at, list.find(',', at) - at, price + (", \"remainTime\": \"" + words + "\"") + members + more);
    }
    return R"({"auctionList": )" + list + "}";
}

void openSearch(Gallery& gallery) {
    Settings::getInstance()->setInt("userNo", 77);
    openBuilding(gallery, STRUCTURE_AUCTION, SEARCH);
    gallery.answer("getAuctionList", listOffers());
    gallery.run(1);
}

const GalleryPage search("auction_search", openSearch);

const GalleryPage offer("auction_offer", [](Gallery& gallery) {
    openSearch(gallery);
    // The count of the second item in GOODS serves as the text to tap.
    gallery.tapText("112");
    gallery.run(0.5f);
});

const GalleryPage kinds("auction_kinds", [](Gallery& gallery) {
    openSearch(gallery);
    gallery.tapText(text("0649"));
    gallery.run(1);
    gallery.tapText(text("0486"));
    gallery.run(1);
    // The list hangs over the offers.
    gallery.allowCrowdedTexts();
});

const GalleryPage purchase("auction_purchase", [](Gallery& gallery) {
    openSearch(gallery);
    gallery.tapText("112");
    gallery.run(0.5f);
    gallery.tapText(text("0006"));
    gallery.run(1);
});

const GalleryPage mine("auction_mine", [](Gallery& gallery) {
    openBuilding(gallery, STRUCTURE_AUCTION, MINE);
    gallery.answer("getMyAuctionList", listOffers());
    gallery.run(1);
});

const GalleryPage none("auction_none", [](Gallery& gallery) {
    openBuilding(gallery, STRUCTURE_AUCTION, MINE);
    gallery.answer("getMyAuctionList", R"({"auctionList": []})");
    gallery.run(1);
});

void openReview(Gallery& gallery) {
    openBuilding(gallery, STRUCTURE_AUCTION, REVIEW);
    // The extra member goes into every offer of the list.
    gallery.answer("getReviewList", listOffers(R"(, "limitPrice": 12000)"));
    gallery.run(1);
}

const GalleryPage review("auction_review", openReview);

const GalleryPage reviewQuestion("auction_review_question", [](Gallery& gallery) {
    openReview(gallery);
    gallery.tapText(text("auctionRefuse"));
    gallery.run(1);
});

const GalleryPage emptySale("auction_sell_empty",
                            [](Gallery& gallery) { openBuilding(gallery, STRUCTURE_AUCTION, SELL); });

const GalleryPage sale("auction_sell", [](Gallery& gallery) {
    openBuilding(gallery, STRUCTURE_AUCTION, SELL);
    // Nothing is carried to the page; the answer itself brings the item along with its prices.
    gallery.answer("getRegistItemInfo", R"({"avgPrice": 14, "commission": 5,
                        "registerPrice": 2, "i_limitPrice": 100, "cheapestList": [{"i_price": 9}, {"i_price": 11}],
                        "itemInfo": )" + describeItem(R"({"no": 1, "count": 112, "rNo": 606})", 5) +
                                            "}");
    gallery.run(1);
});

}  // namespace
}  // namespace game
