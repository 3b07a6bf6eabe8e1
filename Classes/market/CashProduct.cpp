/*
 * Reads a product from the server's answer and finds its price, either in that answer or in what
 * the store has reported.
 */
#include "market/CashProduct.h"

#include "core/Store.h"
#include "platform/JNIManager.h"

namespace game {

CashProduct CashProduct::read(const JsonView& json) {
    return {.pNo = json["p_no"].asInt(),
            .pId = json["p_id"].asText(),
            .name = json["p_name"].asText(),
            .won = json["price"].asText(),
            .diamonds = json["p_diamond_cnt"].asInt64(),
            .bonusPercent = json["p_diamond_percent"].asInt(),
            .bonusItem = Item::create(json)};
}

std::string CashProduct::getPrice() const {
    const std::string market = JNI::JNIManager::getMarketType();
    // In these two markets the server's own price counts, so "1100" is shown as "1100원" without
    // waiting for the store.
    if (market == "TSTORE" || market == "NSTORE") return won + "원";
    const auto& prices = store().getPrices();
    const auto price = prices.find(pId);
    return price == prices.end() ? std::string() : price->second;
}

}  // namespace game
