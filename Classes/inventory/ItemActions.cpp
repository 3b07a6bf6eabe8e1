/*
 * Asks the player before an item is sold or bought, and asks the server to equip one. A stack
 * first goes through a popup for the number. Selling then shows the price and sends its own
 * request, while buying leaves the request to the caller's function. The popups answer later, so
 * their callbacks hold on to the asker and check that it is still running.
 */
#include "inventory/ItemActions.h"

#include "core/Texts.h"
#include "lib/Numbers.h"
#include "model/Item.h"
#include "model/Me.h"
#include "network/CharacterInfoRequests.h"
#include "network/ShopRequests.h"
#include "toolkit/Alert.h"
#include "toolkit/Price.h"
#include "toolkit/QuantityInputPopup.h"
#include "toolkit/ShortMessages.h"

namespace game {
namespace {

void askForPrice(Screen* asker, const RefPtr<Item>& item, int count) {
    // Five pieces at a price of 30 make 150. From two pieces on, the text names their number, too.
    const int64_t total = multiplySafely(item->getPrice(), count);
    Alert::show({.message = count > 1 ? text("0519", count, total) : text("0520", total),
                 .label1 = text("0004"),
                 .label2 = text("0003"),
                 .onButton2 =
                     [asker, item, count] {
                         if (startWaiting(asker, KEY_SELL_INVEN_ITEM))
                             request::sellItem(item->getRNo(), item->getSlotNo(), count);
                     },
                 .asker = asker,
                 .item = item});
}

// The text that says why not; null when the character can.
const char* findObstacle(const Item& item) {
    if (item.getType() != "EQUIP" && item.getType() != "USE") return "0539";
    // Job and level matter for gear only, and the job is checked first. If level 30 is required, a
    // character of level 29 gets text 0169 and one of level 30 gets null.
    if (item.getType() == "USE") return nullptr;
    if (!item.isForJob(myJobNo())) return "0168";
    return item.getRequiredLevel() > myLevel() ? "0169" : nullptr;
}

}  // namespace

void askToSell(Screen* asker, Item* item, bool whole) {
    const RefPtr<Item> kept = item;
    if (whole || item->getCount() < 2) {
        // What can't be stacked is sold as one piece, whatever its count says.
        askForPrice(asker, kept, item->isStackable() ? item->getCount() : 1);
        return;
    }
    openPopup(
        QuantityInputPopup::create({.item = kept, .onClose = [kept, asker = RefPtr<Screen>(asker)](int64_t count) {
                                        // A count of 0 sells nothing, and neither does an answer
                                        // that comes after the asker has left the stage.
                                        if (count > 0 && asker->isRunning())
                                            askForPrice(asker, kept, static_cast<int>(count));
                                    }}));
}

void askToBuy(Node* asker, Item* item, int held, const std::function<void(int count)>& buy) {
    const Currency currency = item->getPriceType();
    const int64_t price = item->getPrice();
    // Whoever can't pay for a single piece isn't asked for a number. `close` checks the whole sum
    // once the number is known.
    if (refusesWithout(currency, price)) return;
    if (!item->isStackable()) {
        Alert::show({.message = text("0151"),
                     .label1 = text("0002"),
                     .currency = currency,
                     .amount = price,
                     .onButton2 = [buy] { buy(1); },
                     .asker = asker,
                     .item = item});
        return;
    }
    // The number already held is set on a copy, so the item that was passed in keeps its own
    // count.
    const RefPtr<Item> counted = Item::clone(*item);
    counted->setCount(held);
    const auto close = [=, asker = RefPtr<Node>(asker)](int64_t count) {
        if (count > 0 && asker->isRunning() && !refusesWithout(currency, multiplySafely(price, count)))
            buy(static_cast<int>(count));
    };
    openPopup(QuantityInputPopup::create({.pad = NumberPad::Buy, .item = counted, .onClose = close}));
}

bool equipItem(const Item& item) {
    if (const char* obstacle = findObstacle(item)) {
        showError(text(obstacle));
        return false;
    }
    if (item.getType() == "USE") {
        request::addQuickSlot(item.getRNo(), 0);
    } else {
        request::equipItem(item.getRNo());
    }
    // True means that the request is on its way, not that the server has agreed.
    return true;
}

}  // namespace game
