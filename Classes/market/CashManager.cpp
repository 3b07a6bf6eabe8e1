/*
 * Takes a purchase through its three steps and repeats the last one until it is settled.
 * setPurchase registers an order, onRegistered passes it to the store, and buyCashItem stores the
 * receipt on the device and sends it to the server. What the server leaves unanswered stays
 * stored, and a timer sends it again through confirmAgain. The stored list is the lasting record;
 * _confirming and _refused only decide what is sent again while the process runs.
 */
#include "market/CashManager.h"

#include <cstdlib>
#include <functional>
#include <utility>

#include "core/Screens.h"
#include "core/ServerAddresses.h"
#include "core/Store.h"
#include "core/Texts.h"
#include "engine/base/Director.h"
#include "engine/base/Log.h"
#include "engine/storage/Settings.h"
#include "lib/JsonValues.h"
#include "market/ProductSeller.h"
#include "model/Player.h"
#include "network/RVKHttpRequest.h"
#include "platform/JNIManager.h"
#include "toolkit/Alert.h"

namespace game {
namespace {

constexpr const char* PAID_ORDERS = "paidOrders";
constexpr const char* REGION = "serverNo";
constexpr float SECONDS_UNTIL_AGAIN = 10;

int myUserNo() {
    return Settings::getInstance()->getInt("userNo");
}

RVKHttpRequest makeRequest(const std::string& name, ValueMap parameters) {
    return {.address = serverAddresses().game + "/inapppurchase/" + name,
            .parameters = std::move(parameters),
            .encrypted = true,
            .tag = name};
}

// Calls each open screen that sells products, so several of them may be reached; other screens are
// passed over.
void forEachSeller(const std::function<void(ProductSeller&)>& call) {
    screens().forEach([&call](Screen& screen) {
        if (auto* seller = dynamic_cast<ProductSeller*>(&screen)) call(*seller);
    });
}

void freeProductButtons() {
    forEachSeller([](ProductSeller& seller) { seller.setButtonsEnabled(true); });
}

// --- Orders that are paid and not yet credited, oldest first ---

ValueList getPaidOrders() {
    return parseValue(Settings::getInstance()->getText(PAID_ORDERS)).list();
}

void storePaidOrders(const ValueList& orders) {
    Settings* settings = Settings::getInstance();
    if (orders.empty()) {
        settings->remove(PAID_ORDERS);
    } else {
        settings->setText(PAID_ORDERS, listToJson(orders));
    }
    // Flushed with each change, since a receipt has to outlast the process.
    settings->flush();
}

void forget(const Value& rNo) {
    ValueList orders = getPaidOrders();
    // The settings are written only if an order was really removed.
    if (std::erase_if(orders, [&rNo](const Value& order) { return order.map()["rNo"] == rNo; }) > 0)
        storePaidOrders(orders);
}

void keep(const ValueMap& order) {
    // Removing the order first keeps each number in the list once and puts the order at the end:
    // keeping 5 when 5 and 7 are stored gives 7, 5.
    forget(order["rNo"]);
    ValueList orders = getPaidOrders();
    orders.emplace_back(order);
    storePaidOrders(orders);
}

}  // namespace

CashManager* CashManager::getInstance() {
    static auto* instance = new CashManager();
    return instance;
}

void CashManager::start() {
    // Requests from before the restart may still hold the old token. Letting go of it here keeps
    // them from holding up the new rounds.
    _confirming.reset();
    _refused.clear();
    Director::getInstance()->getScheduler().schedule(this, "confirmAgain", {.interval = SECONDS_UNTIL_AGAIN},
                                                     [this](float) { confirmAgain(); });
}

void CashManager::receivePrices(const JsonView& prices) {
    // The prices must be stored first, because the cards read them from the store when they are
    // told to show them.
    store().setPrices(prices);
    forEachSeller([](ProductSeller& seller) { seller.showPrices(); });
}

void CashManager::setPurchase(int pNo, const std::string& type, const std::string& pId) {
    store().isBuying = true;
    makeRequest("setPurchase", {{"userNo", myUserNo()}, {"pNo", pNo}, {"type", type}, {"pId", pId}})
        .send(nullptr, onRegistered);
}

void CashManager::onRegistered(const HttpResponse& response) {
    // A failed request is read as an empty answer, so it takes the same path as a refusal. The
    // message then falls back to a description of the failure.
    const JsonDocument order = JsonDocument::parse(response.success ? response.body : "");
    if (order["result"].asInt() == 1) {
        JNI::JNIManager::requestMarket(order["rNo"].asInt(), JNI::JNIManager::getDeviceKey(), myUserNo(),
                                       order["secretToken"].asText(), order["pId"].asText(), 0);
        return;
    }
    LOG_WARNING("No order: %d", response.code);
    store().isBuying = false;
    freeProductButtons();
    showMessage(order["msg"].asText(describeFailure(response)));
}

void CashManager::buyCashItem(const StoreReceipt& receipt) {
    freeProductButtons();
    std::string message = receipt.message;
    std::erase(message, '"');
    // The player and the region are written down with the order, because both may have changed by
    // the time it is sent again. A record number that is not numeric becomes 0.
    const ValueMap order{{"rNo", static_cast<int>(std::strtol(receipt.recordNo.c_str(), nullptr, 10))},
                         {"secretToken", receipt.secretToken},
                         {"orderId", receipt.orderId},
                         {"msg", message},
                         {"receipt", receipt.receipt},
                         {"userNo", myUserNo()},
                         {REGION, Settings::getInstance()->getInt(REGION)}};
    // Stored before it is sent, so that a lost answer leaves it for confirmAgain. A purchase
    // without a receipt is reported to the server once and not kept.
    if (!receipt.receipt.empty()) keep(order);
    confirm(order);
}

void CashManager::confirmAgain() {
    const Screen* root = screens().getRoot();
    const ScreenRole role = root ? root->getRole() : ScreenRole::Other;
    // A new round waits until no request of the last one is open, which keeps a slow answer from
    // causing the same receipt to be sent twice.
    if (!_confirming.expired() || (role != ScreenRole::CharacterSelect && role != ScreenRole::Village)) return;
    const int region = Settings::getInstance()->getInt(REGION);
    for (const Value& entry : getPaidOrders()) {
        const ValueMap& order = entry.map();
        // Orders from another region stay stored until the player is back there.
        if (order[REGION].asInt() == region && !_refused.contains(order["rNo"].asInt())) confirm(order);
    }
}

void CashManager::confirm(const ValueMap& order) {
    ValueMap parameters = order;
    // The region serves only to choose orders on the device; the server is not sent it.
    parameters.remove(REGION);
    std::shared_ptr<void> confirming = _confirming.lock();
    // Requests that overlap share one token, and only its lifetime counts, not its value. With two
    // orders on their way, _confirming expires when the second callback is destroyed.
    if (!confirming) _confirming = confirming = std::make_shared<bool>();
    makeRequest("buyCashItem", parameters).send(nullptr, [this, order, confirming](const HttpResponse& response) {
        onConfirmed(order, response);
    });
}

void CashManager::onConfirmed(const ValueMap& order, const HttpResponse& response) {
    const JsonDocument reply = JsonDocument::parse(response.success ? response.body : "");
    // Without a result nobody knows whether the order was credited. It stays in the list, and a
    // later round sends it again.
    if (!reply["result"]) {
        LOG_WARNING("No answer to a receipt: %d", response.code);
        return;
    }
    if (reply["result"].asInt() != 1) {
        onRefused(order, reply);
        return;
    }
    forget(order["rNo"]);
    // Another player may have logged in since.
    if (order["userNo"].asInt() == myUserNo()) player().setWallet(reply);
    forEachSeller([](ProductSeller& seller) { seller.onPurchased(); });
    showMessage(text("0621"));
}

void CashManager::onRefused(const ValueMap& order, const JsonView& reply) {
    // Whoever has changed their mind in the store knows it.
    if (order["receipt"].text().empty()) return;
    // The server may only have failed to reach the store.
    if (reply["isFinal"].asInt() == 1) {
        forget(order["rNo"]);
    } else {
        // The receipt stays on the device but is left out of the rounds until start clears this
        // set, so the player does not see the same refusal every ten seconds.
        _refused.insert(order["rNo"].asInt());
    }
    showMessage(reply["msg"].asText(text("paymentUnconfirmed")));
}

}  // namespace game
