#pragma once

namespace game {

// Numbers of the character that the player has chosen; 0 for what it lacks.
int myNo();
int myGuildNo();
int myJobNo();
int myJobSkinNo();
int myLevel();

}  // namespace game
