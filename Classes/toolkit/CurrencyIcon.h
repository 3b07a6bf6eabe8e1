#pragma once

#include "lib/Game.h"
#include "model/Currency.h"

namespace engine {
class Sprite;
}

namespace game {

// The picture of a currency: coins turn and diamonds glitter. Null for `None`.
Sprite* makeCurrencyIcon(Currency currency);

// An arena ticket turns as a coin does.
inline Sprite* makeArenaTicketIcon() {
    return makeCurrencyIcon(Currency::Gold);
}

}  // namespace game
