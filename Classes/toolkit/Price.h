#pragma once

#include <cstdint>
#include <functional>

#include "model/Currency.h"
#include "toolkit/RVKControlButton.h"

namespace game {

// An amount with the picture of its currency. What names none is priced in gold.
Node* makePriceTag(Currency currency, int64_t amount);

// A button that costs something: the price with its picture stands behind the text, or alone. While the player has too
// little gold or diamonds, a press says so in place of doing anything.
RVKControlButton* makePriceButton(ButtonOptions options, Currency currency, int64_t amount);

// Two price buttons side by side, for what can be paid in gold or in diamonds.
Node* makePriceChoice(const ButtonOptions& look, int64_t gold, int64_t diamonds,
                      const std::function<void(Currency currency, const RefPtr<Control>& button)>& onChoose);

// The player has too little gold or diamonds: says so, with a way to the shop for diamonds, and returns true, and the
// caller does nothing. Of the other currencies only the server knows.
bool refusesWithout(Currency currency, int64_t amount);

}  // namespace game
