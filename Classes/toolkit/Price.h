#pragma once

#include <cstdint>
#include <functional>
#include <string>

#include "toolkit/RVKControlButton.h"

namespace game {

// Currencies are "GOLD", "DIAMOND", "SEAL" and "CRYSTAL", as the server writes them.

// An amount with the picture of its currency.
Node* makePriceTag(const std::string& currency, int64_t amount);

// A button that costs something: the price with its picture stands behind the text, or alone. While the player has too
// little gold or diamonds, a press says so in place of doing anything.
RVKControlButton* makePriceButton(ButtonOptions options, const std::string& currency, int64_t amount);

// Two price buttons side by side, for what can be paid in gold or in diamonds.
Node* makePriceChoice(const ButtonOptions& look, int64_t gold, int64_t diamonds,
                      const std::function<void(const std::string& currency, const RefPtr<Control>& button)>& onChoose);

// The player has too little gold or diamonds: says so, with a way to the shop for diamonds, and returns true, and the
// caller does nothing. Of the other currencies only the server knows.
bool refusesWithout(const std::string& currency, int64_t amount);

}  // namespace game
