#pragma once

namespace game {

// Asks the local server's code for what follows, in every language, so that all pages share the answer.
void fetchGameData();

// Jobs, skins, items and everything else that a player's game knows, in the page's language.
void loadGameData();
// The village's buildings, as a new account has them.
void loadStructures();

}  // namespace game
