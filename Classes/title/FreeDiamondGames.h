#pragma once

namespace game {

// Asks the maker's site for the other games that reward their players with diamonds here. Without an answer the list
// stays as it was; nobody waits for it.
void requestFreeDiamondGames();

}  // namespace game
