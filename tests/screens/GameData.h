#pragma once

namespace game {

// Jobs, skins, items and everything else that a player's game knows, in the page's language.
void loadGameData();
// The village's buildings too, each at a grade of its own.
void loadStructures();

}  // namespace game
