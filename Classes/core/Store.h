#pragma once

#include <atomic>
#include <string>
#include <unordered_map>

#include "lib/JsonView.h"

namespace game {

// What the device's store tells the game.
class Store {
public:
    void requestPrices();
    void setPrices(const JsonView& prices);
    // A store that was out of reach may have answered without any.
    bool hasPrices() const;
    // Price texts by product id; empty until the store has answered.
    const std::unordered_map<std::string, std::string>& getPrices() const { return _prices; }
    // The play service's id of a badge.
    static std::string getAchievementId(int badgeNo);

    // Whether this version is newer than the one that the server asks for, as it is while the store still reviews it.
    bool isInReview = false;
    bool offersFreeDiamonds = false;
    // A purchase takes as long as it takes: whether the next return from the background keeps the connection, however
    // long the pause. Any thread may set it.
    std::atomic<bool> isBuying = false;

private:
    std::unordered_map<std::string, std::string> _prices;
};

Store& store();

}  // namespace game
