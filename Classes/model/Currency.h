#pragma once

#include "lib/Game.h"
#include "lib/JsonView.h"

namespace game {

// What something costs, or brings. `None` is for what has no price, and for what the server names and the game doesn't
// know.
enum class Currency { None, Gold, Diamond, Seal, Crystal, EventPoint };

// Reads the name of a currency out of an answer. What is missing or unknown gives the default.
Currency readCurrency(const JsonView& name, Currency fallback = Currency::None);

// The name of a currency in a request. Each request keeps to capitals or to small letters.
const char* getCapitalName(Currency currency);
const char* getSmallName(Currency currency);

}  // namespace game
