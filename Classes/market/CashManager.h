#pragma once

#include <memory>
#include <set>
#include <string>

#include "core/JavaEvents.h"
#include "engine/base/Ref.h"
#include "engine/base/Value.h"
#include "engine/net/Http.h"
#include "lib/Game.h"
#include "lib/JsonView.h"

namespace game {

// Carries a purchase from the product to the new balance: the game server registers the order, the store takes the
// money, and the server credits what the store's receipt proves. A receipt stays on the device until the server has
// credited it or called its refusal final, so that nothing paid is lost.
class CashManager : public Ref {
public:
    static CashManager* getInstance();

    // The game has started, perhaps not for the first time in this process. From now on, all receipts that are
    // kept are sent again while the player is in the village or chooses a character: a refused one once, others until
    // they are answered.
    void start();

    // The store has said what its products cost, perhaps only now that they are on the screen.
    static void receivePrices(const JsonView& prices);
    void setPurchase(int pNo, const std::string& type, const std::string& pId);
    // The store has ended a purchase. One that came to nothing has an empty receipt.
    void buyCashItem(const StoreReceipt& receipt);

private:
    CashManager() = default;

    static void onRegistered(const HttpResponse& response);
    void confirmAgain();
    void confirm(const ValueMap& order);
    void onConfirmed(const ValueMap& order, const HttpResponse& response);
    void onRefused(const ValueMap& order, const JsonView& reply);

    // Lives as long as the requests that wait for their answer, whether it comes or not.
    std::weak_ptr<void> _confirming;
    // The numbers of the orders that wait for the next start.
    std::set<int> _refused;
};

}  // namespace game
