/*
 * Fills a shelf with what one shop sells for the player's job and sends orders for it. A chosen
 * item first goes through the purchase dialogue, which yields the count; replies are handled only
 * if they may belong to this shop's number.
 */
#include "market/ShopLayer.h"

#include "core/Texts.h"
#include "model/Me.h"
#include "network/ShopRequests.h"
#include "toolkit/Alert.h"

namespace game {

bool ShopLayer::init(int shopNo) {
    _shopNo = shopNo;
    return ShopPage::init();
}

void ShopLayer::build() {
    makeShelf({.title = text("0018")});
}

void ShopLayer::ask() {
    request::getSaleItemList(_shopNo, myJobNo());
}

void ShopLayer::onClickBuy(Item* item) {
    askToBuy(item, [this, no = item->getNo()](int count) {
        // If an answer is still awaited, the order is not sent.
        if (startWaiting(this, KEY_BUY_SHOP_ITEM)) request::buyItem(no, count);
    });
}

void ShopLayer::onNetworkCallback(const ServerMessage& message) {
    static constexpr Reply<ShopLayer> REPLIES[] = {
        {KEY_GET_SALE_ITEM_LIST, &ShopLayer::onGoods},
        {KEY_BUY_SHOP_ITEM, &ShopLayer::showBought},
    };
    // The player may have turned to another tab meanwhile.
    if (message.mayAnswer("shopNo", _shopNo)) answer(this, REPLIES, message);
}

void ShopLayer::onGoods(const ServerMessage& message) {
    auto goods = readRecords<Item>(message["shopItemList"]);
    int slotNo = 0;
    // The slots are numbered here in the order of the list, from 1: the third item lands in slot
    // 3.
    for (const auto& item : goods) item->setSlotNo(++slotNo);
    fillShelf(goods);
}

}  // namespace game
