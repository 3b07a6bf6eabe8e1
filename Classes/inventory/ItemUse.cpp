/*
 * Spends an item of the bag and turns the server's answer into something to see. A call to ask
 * sends the request, at once or after a question, and onUsed later takes the reply and chooses
 * between a message with a fresh bag, a roulette and a choice of goods. The question's callback
 * holds this object, so it must still exist when the player answers.
 */
#include "inventory/ItemUse.h"

#include <utility>

#include "core/ServerMessage.h"
#include "core/Texts.h"
#include "inventory/InvenLayer.h"
#include "inventory/SelectItemTicketLayer.h"
#include "network/CommonRequests.h"
#include "toolkit/Alert.h"
#include "toolkit/RoulettePopup.h"
#include "toolkit/ShortMessages.h"

namespace game {
namespace {

// Both are opened without a question: the player can hardly regret the box, and can still leave the voucher's choice.
constexpr int MYSTERY_BOX = 106;
constexpr int MATERIAL_VOUCHER = 108;

}  // namespace

void ItemUse::ask(Item* item) {
    // The callback below keeps this number and not the pointer, so it does not need the item to be
    // there still when the player answers.
    const int rNo = item->getRNo();
    const ItemTableLayer* table = _bag.getItemTable();
    // Only the mystery box needs room: with 40 places open, 40 items refuse it and 39 let it
    // through.
    if (item->getNo() == MYSTERY_BOX && table->getItems().countItems() >= table->getOpenCount()) {
        showError(text("0919"));
    } else if (item->getNo() == MYSTERY_BOX || item->getNo() == MATERIAL_VOUCHER) {
        use(rNo);
    } else {
        Alert::show({.message = text("0148"),
                     .label1 = text("0004"),
                     .label2 = text("0003"),
                     .onButton2 = [this, rNo] { use(rNo); },
                     .asker = &_bag,
                     .item = item});
    }
}

void ItemUse::use(int rNo) {
    if (startWaiting(&_bag, KEY_USE_CONSUME_ITEM)) request::useConsumeItem(rNo);
}

void ItemUse::onUsed(const ServerMessage& message) {
    const bool opensPopup = message["miracleBoxItem"] || message["selectItemTicket"] || message["jobChangeItemList"];
    // A reply that opens a popup skips the message and the reload, unless it also brings
    // addFatigue. After a box, the bag is reloaded once the roulette closes.
    if (!opensPopup || message["addFatigue"]) {
        if (!message["msg"].asText().empty()) showMessage(message["msg"].asText());
        InvenLayer::reload();
    }
    if (message["miracleBoxItem"]) {
        openBox(message);
        return;
    }
    // A voucher stays in the bag until the player has chosen.
    for (const auto& [key, ticket] :
         {std::pair{"selectItemTicket", Ticket::Materials}, std::pair{"jobChangeItemList", Ticket::JobChange}}) {
        // The first key found wins, so at most one choice opens for a reply.
        if (!message[key]) continue;
        openPopup(SelectItemTicketLayer::create(ticket, readRecords<Item>(message[key]), message.asked("rNo").asInt(),
                                                _bag.getItemTable()->getItems()));
        return;
    }
}

void ItemUse::openBox(const ServerMessage& message) const {
    openPopup(RoulettePopup::create({.candidates = readRecords<Item>(message["itemList"]),
                                     .won = Item::create(message["itemInfo"]),
                                     .onClose = [] { InvenLayer::reload(); },
                                     .asker = &_bag}));
}

}  // namespace game
