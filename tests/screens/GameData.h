#pragma once

namespace game {

// Jobs, skins, items and everything else that a player's game knows, in the page's language.
void loadGameData();

}  // namespace game
