#pragma once

#include <cstdint>
#include <string>

#include "toolkit/RVKControlButton.h"

namespace game {

// A button that costs something: the price with its picture stands behind the text, or alone. The currency is "GOLD",
// "DIAMOND", "SEAL" or "CRYSTAL".
RVKControlButton* makePriceButton(ButtonOptions options, const std::string& currency, int64_t amount);

}  // namespace game
