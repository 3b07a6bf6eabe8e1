#pragma once

#include <array>
#include <functional>
#include <string>
#include <vector>

#include "inventory/QuickMenu.h"
#include "toolkit/ListPage.h"

namespace game {

// What somebody offers at the auction house, at the item's price for the whole stack.
struct AuctionOffer {
    RefPtr<Item> item;
    std::string remainTime;
    bool isPassed = true;     // by the review
    int64_t priceLimit = -1;  // of one piece, above which offers are reviewed; negative for none
};

// The price of one piece of a stack.
int64_t getUnitPrice(const Item& item);

// A page of the auction house: offers in rows, below headings by which the player sorts them.
class AuctionPage : public ListPage {
protected:
    AuctionPage() = default;

    // Asks for the list from its top, in the order that the headings show.
    void ask() override = 0;

    struct OfferList {
        float height = 0;
        // Where the columns end, in points of a row: item, count, price, and what the page tells of the offer's state.
        std::array<float, 4> ends{140, 171, 258, 324};
        std::function<void(const AuctionOffer& offer)> onTouch;
        std::function<void()> askForMore = {};
        std::string emptyText = {};
        std::string rowPicture = "list_bg7.png";
        bool alwaysShowsEach = false;  // the price of one piece, not only for stacks
    };
    void makeOffers(OfferList list);

    // The last column, and whatever else a row has on this page.
    virtual void addState(Node* row, const AuctionOffer& offer, Vec2 place);

    int getOrderType() const { return _orderType; }
    int getOrder() const { return _order; }

    // --- The offers ---
    // Takes those of a reply in, in place of the ones before or behind them. Returns how many of them are new.
    size_t readOffers(const ServerMessage& message, bool keepsOthers = false);
    // Shows the offers of an answer in place of all others.
    void showOffers(const ServerMessage& message);
    void removeOffer(int rNo);
    // Opens the item's menu beside the offer's row.
    void openMenu(const AuctionOffer& offer, QuickMenuKind type, std::function<void(ItemAction action)> onAction = {});

private:
    void makeHeadings();
    void sortBy(int column);
    Node* makeRow(const AuctionOffer& offer, RowPlace place);
    // The middle of a column, counted from the row's left edge.
    float getMiddle(size_t column) const;

    OfferList _look;
    std::vector<AuctionOffer> _offers;
    Node* _headings = nullptr;
    int _orderType = 3;  // the heading by which the list is sorted
    int _order = 1;      // 1 for the smallest first
};

}  // namespace game
