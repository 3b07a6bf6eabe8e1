#pragma once

#include <cstdint>
#include <string>

#include "lib/JsonView.h"
#include "model/Item.h"

namespace game {

// What the device's store sells: diamonds, or a package with more in it.
struct CashProduct {
    static CashProduct read(const JsonView& json);

    // What it costs, as the player reads it; empty until the store has said so.
    std::string getPrice() const;

    int pNo = 0;
    std::string pId;
    std::string name;
    std::string won;  // the price in markets that leave it to the server
    int64_t diamonds = 0;
    int bonusPercent = 0;
    RefPtr<Item> bonusItem;  // number 0 when there is none
};

}  // namespace game
