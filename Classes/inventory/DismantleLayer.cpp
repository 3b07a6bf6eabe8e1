/*
 * Runs the page that takes equipment apart. Taking an item only asks the server what may come out
 * of it; the item goes onto the page when that answer arrives. Starting leads through a question
 * where one is due to dismantle(), and the reply to that ends in finishUpgrade().
 */
#include "inventory/DismantleLayer.h"

#include <utility>

#include "core/Texts.h"
#include "inventory/ItemInfoPopup.h"
#include "network/EnchantRequests.h"

namespace game {
namespace {

constexpr const char* ASKS_FIRST = "dismantleCheckBtn";

}  // namespace

bool DismantleLayer::takeItem(Item* item) {
    if (!wantsItem(*item)) return refuse(text("0626"));
    if (refusesWithoutRoom()) return false;
    // A later item replaces this one while the answer is still awaited; onPossible() checks
    // answers against the latest.
    _asked = item;
    request::getDisassembleInfo(item->getRNo());
    return true;
}

void DismantleLayer::draw() {
    Item* item = getItem();
    if (item) {
        addItem({}, {describeAbility(*item)});
        addArrow("arrow2.png", text("0039"));
        addCandidates(_possible, lookUpItem);
        addStartButton(text("0336"), [this] { onClickStart(); });
    } else {
        addItem(text("0038"), {});
        addArrow("arrow1.png", text("0039"));
        addSecret();
    }
    addQuestionSwitch(ASKS_FIRST);
}

// What has been enchanted is never broken up without a question.
void DismantleLayer::onClickStart() {
    // The switch comes first: with it on, even an enchanted item gets question 0691, and 0980 is
    // asked only with it off.
    if (asksFirst(ASKS_FIRST)) {
        askBeforeStart(text("0691"), [this] { dismantle(); });
    } else if (getItem()->getEnchant() > 0) {
        askBeforeStart(text("0980"), [this] { dismantle(); });
    } else {
        dismantle();
    }
}

void DismantleLayer::dismantle() {
    // The item is checked again, since this may run from a question answered later.
    if (getItem() && beginUpgrade(KEY_GET_DISASSEMBLE_VALUE, Upgrade::Dismantle))
        request::getDisassembleValue(getItem()->getRNo());
}

void DismantleLayer::onNetworkCallback(const ServerMessage& message) {
    static constexpr Reply<DismantleLayer> REPLIES[] = {
        {KEY_GET_DISASSEMBLE_INFO, &DismantleLayer::onPossible},
        {KEY_GET_DISASSEMBLE_VALUE, &DismantleLayer::onDismantled, &DismantleLayer::onWorkRefused},
    };
    answer(this, REPLIES, message);
}

void DismantleLayer::onPossible(const ServerMessage& message) {
    if (!_asked || !message.mayAnswer("rNo", _asked->getRNo())) return;
    _possible = readRecords<Item>(message["materialList"]);
    // Emptying _asked makes a second answer to the same request fall through the check above.
    setItem(std::exchange(_asked, nullptr));
}

void DismantleLayer::onDismantled(const ServerMessage& message) {
    finishUpgrade({.items = readRecords<Item>(message["itemList"]), .isJackpot = message["isJackpot"].asInt() > 0});
}

}  // namespace game
