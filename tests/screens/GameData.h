#pragma once

namespace game {

// Jobs, skins, items and everything else that a player's game knows.
void loadGameData();

}  // namespace game
